// The settings: sound, music, vibration and language, a save at once, and the ways to the maker and the community.
#pragma once
#include "engine/screen/text.h"
#include "ui/layer_base.h"
#include "ui/widgets/toggles.h"

namespace game {

class SettingLayer : public LayerBase {
 public:
  void InitLayer();
  void RegisterEvents() override;
  void OnCreated() override;

 private:
  void ShowLanguage();
  void OnVibrationToggleValueChanged(bool isOn);
  void OnForceSaveButtonClicked() { Start(SaveNow(forceSaveButton)); }
  static Task<> SaveNow(Ref<Button> button);
  struct WayOutside {
    Ref<Button> button;
    std::string (*address)();  // none: the button is left out
  };
  std::vector<WayOutside> WaysOutside() const;

  Ref<SwitchToggleAnimator> soundToggle, musicToggle, vibrationToggle;
  Ref<Button> languageButton, forceSaveButton, guideButton;
  Ref<Button> supportButton, policyButton, termsButton, newsButton, forumButton, chatButton;
  Ref<Text> languageText, versionText;
  DESCRIBE_MORE(SettingLayer, LayerBase, soundToggle, musicToggle, vibrationToggle, languageButton, forceSaveButton,
                guideButton, supportButton, policyButton, termsButton, newsButton, forumButton, chatButton,
                languageText, versionText)
};

}  // namespace game
