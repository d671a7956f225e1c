/*
 * Keeps the numbers for the distance test in one array and the objects in another, both indexed by
 * the object's place_. On its frames, Update first works out in parallel who should be visible,
 * then tells the objects whose state differs, one after the other. Removing fills the gap with the
 * last entry, so places change and must be kept in step.
 */
#include "culling/culling_entities.h"

#include <algorithm>
#include <functional>

#include "engine/base/time.h"
#include "engine/base/waiting.h"

namespace game {

void CullingEntities::Add(Object& object) {
  if (object.place_ >= 0) return Moved(object);
  object.place_ = static_cast<int32_t>(entities_.size());
  // Radius and constant visibility are read only here; Moved refreshes nothing but the position.
  entities_.push_back(
      {object.Position(), object.BoundsRadius(), object.AlwaysVisible(), false, object.AlwaysVisible()});
  objects_.emplace_back(object);
  // Comes after both arrays have grown, since telling the object may lead to further adds and
  // removes.
  if (!object.TryInitializeBakedHiddenState()) object.SetVisible(object.AlwaysVisible());
}

void CullingEntities::AddBatch(std::span<const Ref<Object>> objects, const std::optional<CullingPlayer>&) {
  for (const Ref<Object>& object : objects)
    if (object) Add(*object);
}

void CullingEntities::Remove(Object& object) {
  if (object.place_ < 0) return;
  // The -1 marks the object as not registered, so a second Remove does nothing.
  const auto place = static_cast<size_t>(std::exchange(object.place_, -1));
  entities_[place] = entities_.back();  // the last one moves into the gap
  objects_[place] = objects_.back();
  // If the removed object was itself the last, there is nobody to renumber, and it must keep its
  // -1.
  if (place + 1 < objects_.size() && objects_[place]) objects_[place]->place_ = static_cast<int32_t>(place);
  entities_.pop_back();
  objects_.pop_back();
}

void CullingEntities::Moved(Object& object) {
  if (object.place_ >= 0) entities_[static_cast<size_t>(object.place_)].position = object.Position();
}

void CullingEntities::Update(const std::optional<CullingPlayer>& player) {
  if (Time::Frame() % std::max(settings_.updateFrequency, 1) != 0) return;
  SetTargets(player);
  Present();
}

void CullingEntities::SetTargets(const std::optional<CullingPlayer>& player) {
  constexpr size_t Piece = 8192;
  const float distance = settings_.cullingDistance * settings_.cullingDistance;
  const auto look = [&](size_t begin, size_t end) {
    for (size_t i = begin; i < end; ++i) {
      Entity& entity = entities_[i];
      const float reach = entity.radius * entity.radius + distance;
      const auto isNear = [&](Vector3 place) { return (entity.position - place).SquaredLength() <= reach; };
      // Without a player only the always visible ones remain.
      entity.targetVisible = entity.alwaysVisible || (player && (isNear(player->position) || isNear(player->seen)));
    }
  };
  // Each piece writes to its own entries and calls no object, which is why the telling waits for
  // Present.
  ParallelFor(entities_.size(), Piece, std::ref(look));  // by reference: a copy would be allocated
}

// Telling an object may add and remove others. Backwards, since the last one moves into a gap.
void CullingEntities::Present() {
  for (size_t i = entities_.size(); i-- > 0;) {
    // A handler may have removed several objects, leaving i beyond the new end.
    if (i >= entities_.size()) continue;
    Entity& entity = entities_[i];
    if (entity.currentVisible == entity.targetVisible || !objects_[i]) continue;
    // Noted before the call, because an add during it may move the array and leave the reference
    // dangling.
    entity.currentVisible = entity.targetVisible;
    objects_[i]->SetVisible(entity.targetVisible);
  }
}

void CullingEntities::SetActive(bool active) {
  if (active) return;  // the next update hides what is far
  // Present shows them at once, without waiting for an update frame. Their state is then visible,
  // so a later pass finds the far ones changed.
  for (Entity& entity : entities_) entity.targetVisible = true;
  Present();
}

}  // namespace game
