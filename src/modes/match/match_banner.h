// Tells what happens in a game mode, one thing at a time: the latest replaces what was there.
//
//   banner->ShowNotification("Hunt!", 2);              stands there for two seconds
//   banner->ShowFadingNotification("FLOOR 12", 3);     comes and goes within three
//   banner->ShowCountdownNotification("3");            stays until something else comes
//   banner->ShowWaveStartNotification("WAVE 2", true);   with signs, and a warning when a boss is in it
#pragma once
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/motion/animator.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "engine/sound/sound.h"

namespace game {

struct Appearance;

class MatchBanner : public Component {
 public:
  void ShowNotification(const std::string& text, float seconds);
  void ShowFadingNotification(const std::string& text, float seconds);
  void ShowCountdownNotification(const std::string& text);
  void ShowWaveStartNotification(const std::string& text, bool isBossWave);
  void HideNotification();

 private:
  // How the panel's parts move meanwhile: states of its animator.
  void Begin(const std::string& text, const char* motion, const Ref<SoundClip>& sound = {});
  void ComeAndGo(const Appearance& how);
  Task<> Pass(Appearance how, CancelToken token);
  void SwitchWaveParts(bool areOn);

  Ref<SceneObject> notificationPanel;
  Ref<Text> notificationText;
  Ref<CanvasGroup> notificationCanvasGroup;
  std::vector<Ref<SceneObject>> waveStartImages;  // shown only when a wave begins, with
  Ref<Image> _notiBg, _notiWave;                  // the backdrop of a boss and a sign
  Ref<Text> _notiWaveText;
  std::vector<Ref<Sprite>> _notiSprites;  // the backdrop of a usual wave and of a boss, then the signs of both
  Ref<Animator> animator;
  Ref<SoundClip> countdownSound, waveSound, bossSound;
  DESCRIBE(MatchBanner, notificationPanel, notificationText, notificationCanvasGroup, waveStartImages, _notiBg,
           _notiWave, _notiWaveText, _notiSprites, animator, countdownSound, waveSound, bossSound)
  CancelSource running_;
};

}  // namespace game
