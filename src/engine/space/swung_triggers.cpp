/*
 * Gathers the colliders of one figure and all below it, keeps them until the figure or its family
 * version changes, and hands those that are running triggers to the world.
 */
#include "engine/space/swung_triggers.h"

#include <algorithm>

#include "engine/space/world.h"

namespace engine {

static bool IsOn(const Ref<Collider>& collider) { return collider && collider->IsRunning() && collider->IsTrigger(); }

bool SwungTriggers::AreOn(const SceneObject& figure) {
  if (figure_ != &figure || familyVersion_ != figure.FamilyVersion()) {
    figure_ = &figure, familyVersion_ = figure.FamilyVersion();
    colliders_.clear();
    Find(figure);
  }
  // Asked anew each time, since triggers go on and off while the list stays.
  return std::ranges::any_of(colliders_, &IsOn);
}

void SwungTriggers::Find(const SceneObject& object) {
  for (Component* component : object.Components())
    if (auto* const collider = dynamic_cast<Collider*>(component)) colliders_.emplace_back(collider);
  for (const SceneObject* child : object.Children()) Find(*child);
}

void SwungTriggers::Pass() const {
  for (const Ref<Collider>& collider : colliders_)
    if (IsOn(collider)) World::Get().Pass(*collider);
}

}  // namespace engine
