// The button on the gameplay screen that opens the auto-play screen, and shows that the character plays by itself.
#pragma once
#include "core/prelude.h"
#include "engine/screen/button.h"

namespace game {

class AutoPlayUI final : public Component {
 public:
  static void OpenScreen();  // it needs a network
  void OnCreated() override;

 private:
  void ShowPlaying(bool isAutoPlaying, bool targetsBosses);
  void ShowFor(int level);  // of the map: newcomers play by themselves

  Ref<Button> _autoPlayButton;
  Ref<SceneObject> _autoPlayContainer;  // seen while it plays
  DESCRIBE(AutoPlayUI, _autoPlayButton, _autoPlayContainer)
};

}  // namespace game
