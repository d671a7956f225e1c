// What lies over the fight of a game mode instead of the regular HUD: a panel that tells how it stands, a banner, and the
// way out. The joystick stays where it is.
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

  void BeginRun();  // from here on he can leave it
  void EndRun();    // by whatever: panel, banner, way out and question go
  void ShowInfo(bool isShown);

  // "01:05", red once it is over; absent: it has no end. For each frame: the label is written when it changes.
  void ShowTimeLeft(const Ref<Text>& label, std::optional<float> seconds);

  virtual void HandleGameSetting() = 0;  // settingButton: he wants to leave
  // The question closes by itself when the run ends beneath it; then whoever awaits it ends, too.
  Task<bool> AskToLeave(std::string question);

  Ref<MatchBanner> banner;

 private:
  Ref<SceneObject> hudPanel;           // the regular HUD, without the joystick
  Ref<SceneObject> infoGameModePanel;  // how the fight stands
  Ref<Button> settingButton;
  DESCRIBE(MatchHud, banner, hudPanel, infoGameModePanel, settingButton)
  int shownSeconds_ = -2;  // none yet
  CancelSource question_;
};

}  // namespace game
