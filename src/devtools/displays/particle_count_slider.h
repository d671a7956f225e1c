// Shows how full an effect is: whether it bears more particles than it may have.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/gradient.h"

namespace engine {
class Image;
class ParticleEffect;
class Slider;
}  // namespace engine

namespace game {

class ParticleCountSlider final : public Component {
 public:
  void OnUpdate() override;

 private:
  Gradient gradient;  // of the picture, from empty to full
  Ref<Slider> slider;
  Ref<Image> capacityImage;
  Ref<ParticleEffect> system;
  DESCRIBE(ParticleCountSlider, gradient, slider, capacityImage, system)
};

}  // namespace game
