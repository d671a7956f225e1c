// How long the character may still play by itself today, and the button that lets it begin.
#pragma once
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "engine/screen/toggle.h"
#include "ui/layer_base.h"

namespace game {

class AutoPlayLayer final : public LayerBase {
 public:
  void InitLayer();
  void RegisterEvents() override { EverySecond(&AutoPlayLayer::Refresh); }
  static std::string FormatTime(int seconds);  // 01:23:45

  void OnCreated() override;

 private:
  void Refresh();
  void ShowRenewal(bool isUsedUp);
  void OnStartClicked();
  void OnEndClicked();
  void OnTargetingChanged(bool targetsBosses);

  Ref<Image> _fillImage;
  Ref<Text> _remainText, _timeResetText;
  Ref<Button> _startButton, _endButton;
  std::vector<Ref<Button>> _closeButtons;
  Ref<Toggle> targetingBossToggle;
  DESCRIBE_MORE(AutoPlayLayer, LayerBase, _fillImage, _remainText, _timeResetText, _startButton, _endButton,
                _closeButtons, targetingBossToggle)
};

}  // namespace game
