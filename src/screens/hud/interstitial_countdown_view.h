// Says that an advert comes by itself, and when. Its bar drains a step each second, whatever the game's speed.
#pragma once
#include "core/prelude.h"
#include "engine/screen/canvas.h"
#include "engine/screen/slider.h"
#include "engine/screen/text.h"

namespace game {

class InterstitialCountdownView : public Component {
 public:
  void Show(int remainingSeconds);  // the first time appears with a full bar
  void Hide();

  void OnUpdate() override;

 private:
  bool IsValid() const { return root && interstitialCountdownText && interstitialCountdownSlider; }

  Ref<SceneObject> root;
  Ref<Text> interstitialCountdownText;
  Ref<Slider> interstitialCountdownSlider;
  Ref<Canvas> canvas;
  DESCRIBE(InterstitialCountdownView, root, interstitialCountdownText, interstitialCountdownSlider, canvas)
  int totalSeconds_ = 0;
  float from_ = 0, to_ = 0;
  double since_ = 0;
  bool drains_ = false;
};

}  // namespace game
