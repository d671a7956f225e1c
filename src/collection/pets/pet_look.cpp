/*
 * Fades a pet and hides its outline through overrides on its renderers. Take must come first, as
 * the others work on the parts it collected.
 */
#include "collection/pets/pet_look.h"

#include "engine/base/scene_object.h"
#include "engine/picture/renderer.h"

namespace game {

void PetLook::Take(const SceneObject& pet) {
  parts_.clear();
  for (const Ref<Renderer>& renderer : pet.GetAllInChildren<Renderer>(Search::WithInactive))
    parts_.push_back({renderer, renderer->Overrides(), renderer->GetLook().color});
}

void PetLook::SetAlpha(float alpha) {
  // Scales the alpha noted by Take, not the current one, so repeated calls don't add up: 0.8 at
  // 0.5 gives 0.4 each time.
  for (const Part& part : parts_)
    if (part.renderer)
      part.renderer->SetOverride(looks::Tint, {part.color.r, part.color.g, part.color.b, part.color.a * alpha});
}

void PetLook::HideOutline() {
  for (const Part& part : parts_)
    if (part.renderer) part.renderer->SetOverride(looks::Outline, 0);
}

void PetLook::Restore() {
  for (const Part& part : parts_)
    if (part.renderer) part.renderer->SetOverrides(part.asBuilt);
}

}  // namespace game
