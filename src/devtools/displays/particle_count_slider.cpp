/*
 * Each update turns an effect's particle count into a share of its limit, and shows it as slider
 * position and colour.
 */
#include "devtools/displays/particle_count_slider.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/image.h"
#include "engine/screen/slider.h"

COMPONENT(game::ParticleCountSlider)

namespace game {

void ParticleCountSlider::OnUpdate() {
  if (!system) return;
  // A limit of 0 counts as 1, which avoids dividing by zero. 50 of 200 particles give 0.25.
  const float fill = static_cast<float>(system->Count()) / static_cast<float>(std::max<size_t>(system->MostCount(), 1));
  if (slider) slider->SetValue(fill);
  if (capacityImage) capacityImage->SetColor(gradient.At(fill));
}

}  // namespace game
