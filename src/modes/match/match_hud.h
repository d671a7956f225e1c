// What lies over the fight of a game mode instead of the regular HUD: a panel that tells how it stands, a banner, and the
// way out. The joystick stays as long as there is somebody to lead.
#pragma once
#include <optional>
#include <string>

#include "engine/base/task.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "modes/match/match_banner.h"

namespace game {

class MatchHud : public Component {
 public:
  void OnCreated() override;

 protected:
  void ReplaceHud();
  void RestoreHud();

  void BeginRun();       // from here on he leads his hero, and can leave
  void AwaitDecision();  // he is asked whether it goes on, and sees how it stands
  // By whatever: with it go panel, banner, joystick, way out, and the question whether he wants to leave.
  void EndRun();
  void ShowInfo(bool isShown);

  static std::string ClockText(int seconds);  // "01:05"
  // The same, red once it is over; absent: it has no end. For each frame: the label is written when it changes.
  void ShowTimeLeft(const Ref<Text>& label, std::optional<float> seconds);

  virtual void HandleGameSetting() = 0;  // settingButton: he wants to leave
  // The question closes by itself when the run ends beneath it; then whoever awaits it ends, too.
  Task<bool> AskToLeave(std::string question);

  Ref<MatchBanner> banner;

 private:
  void SwitchSteering(bool isOn);

  Ref<SceneObject> hudPanel, joystick;  // of the regular HUD: all of it but the second
  Ref<SceneObject> infoGameModePanel;   // how the fight stands
  Ref<Button> settingButton;
  Ref<SceneObject> autoPlay;  // lets his hero fight by itself
  DESCRIBE(MatchHud, banner, hudPanel, joystick, infoGameModePanel, settingButton, autoPlay)
  int shownSeconds_ = -2;  // none yet
  CancelSource question_;
};

}  // namespace game
