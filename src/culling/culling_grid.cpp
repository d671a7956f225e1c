/*
 * Sorts objects into square cells by x and z and keeps one entry for each, indexed by place_. When
 * the player enters another cell, or the distance has changed, Update hides what lies in the cells
 * left behind and tests the 3 x 3 block around the new one by distance. Far objects of a batch
 * wait in a queue that is worked off a little every frame. Places stay fixed while an object is
 * registered and are reused afterwards.
 */
#include "culling/culling_grid.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/time.h"

namespace game {

// Corners count: around (2, 2), cell (3, 1) is inside and (4, 2) is not.
static bool IsInBlock(Vector2Int cell, Vector2Int center) {
  return std::abs(cell.x - center.x) <= 1 && std::abs(cell.y - center.y) <= 1;
}

// Registers an object, or files it anew if it has a place already. The reference holds only until
// entries_ grows.
CullingGrid::Entry& CullingGrid::Keep(Object& object, bool visible) {
  if (object.place_ < 0) {
    if (freePlaces_.empty()) freePlaces_.push_back(static_cast<int32_t>(entries_.size())), entries_.emplace_back();
    object.place_ = freePlaces_.back();
    freePlaces_.pop_back();
  } else {
    // Otherwise a second registration would leave its place listed twice.
    LeaveCell(entries_[static_cast<size_t>(object.place_)], object.place_);
  }
  Entry& entry = entries_[static_cast<size_t>(object.place_)];
  entry = {Ref<Object>(object), CellOf(object.Position(), settings_.cellSize), object.Position(), visible};
  cells_[entry.cell].push_back(object.place_);
  return entry;
}

void CullingGrid::LeaveCell(const Entry& entry, int32_t place) {
  const auto cell = cells_.find(entry.cell);
  if (cell == cells_.end()) return;
  std::erase(cell->second, place);
  // Empty cells go, so the map does not grow with all the ground ever covered.
  if (cell->second.empty()) cells_.erase(cell);
}

void CullingGrid::Show(Entry& entry, bool visible) {
  if (!entry.object || entry.visible == visible || entry.object->AlwaysVisible()) return;
  // Set before the call: a handler may add objects, and entries_ may then move.
  entry.visible = visible;
  entry.object->SetVisible(visible);
}

void CullingGrid::Add(Object& object) {
  Keep(object, false);
  object.SetVisible(false);  // the next pass shows what is near
}

void CullingGrid::AddBatch(std::span<const Ref<Object>> objects, const std::optional<CullingPlayer>& player) {
  const float distance = settings_.cullingDistance;
  for (const Ref<Object>& object : objects) {
    if (!object) continue;
    // Near objects are shown at once; the others, or all but the always visible when there is no
    // player, are queued for hiding.
    const bool isNear = object->AlwaysVisible() ||
                        (player && (object->Position() - player->ownPosition).SquaredLength() <= distance * distance);
    Keep(*object, isNear);
    if (isNear)
      object->SetVisible(true);
    else
      hiddenLater_.push_back(object->place_);
  }
}

void CullingGrid::Remove(Object& object) {
  if (object.place_ < 0) return;
  Entry& entry = entries_[static_cast<size_t>(object.place_)];
  // Must come before the entry is cleared, as it looks up the entry's cell.
  LeaveCell(entry, object.place_);
  entry = {};
  // The queue or a running pass may still hold this place; the empty object in the entry makes
  // them pass over it.
  freePlaces_.push_back(std::exchange(object.place_, -1));
}

void CullingGrid::Moved(Object& object) {
  if (object.place_ < 0) return;
  Entry& entry = entries_[static_cast<size_t>(object.place_)];
  entry.position = object.Position();
  const Vector2Int cell = CellOf(entry.position, settings_.cellSize);
  if (cell == entry.cell) return;
  LeaveCell(entry, object.place_);
  entry.cell = cell;
  cells_[cell].push_back(object.place_);
}

void CullingGrid::HideFarObjects() {
  // With a limit of 100, 250 queued objects take three frames: 100, 100 and 50. Those shown or
  // removed meanwhile are dropped, but count towards the limit.
  for (int i = 0; i < settings_.maxInitialHidesPerFrame && !hiddenLater_.empty(); ++i) {
    const Entry& entry = entries_[static_cast<size_t>(hiddenLater_.front())];
    hiddenLater_.pop_front();
    if (entry.object && !entry.visible) entry.object->SetVisible(false);
  }
}

void CullingGrid::Update(const std::optional<CullingPlayer>& player) {
  HideFarObjects();
  // The queue above moves on even in frames without a pass. A frequency of 0 or less means a pass
  // may run in any frame.
  if (!player || (settings_.updateFrequency > 0 && Time::Frame() % settings_.updateFrequency != 0)) return;
  const Vector2Int cell = CellOf(player->position, settings_.cellSize);
  // The request is used up here. Before the first pass playerCell_ is empty and equals no cell, so
  // that pass runs.
  if (!std::exchange(mustCull_, false) && cell == playerCell_) return;
  if (playerCell_) LeaveBlockAround(*playerCell_, cell);
  CullAround(cell, player->position);
  playerCell_ = cell;
}

void CullingGrid::AddCandidates(Vector2Int cell) {
  const auto list = cells_.find(cell);
  if (list != cells_.end()) candidates_.insert(candidates_.end(), list->second.begin(), list->second.end());
}

// Hides only cells outside the new block: from (0, 0) to (1, 0), the three with x = -1.
void CullingGrid::LeaveBlockAround(Vector2Int oldCell, Vector2Int newCell) {
  candidates_.clear();
  for (int x = -1; x <= 1; ++x)
    for (int y = -1; y <= 1; ++y)
      if (const Vector2Int cell = oldCell + Vector2Int{x, y}; !IsInBlock(cell, newCell)) AddCandidates(cell);
  for (const int32_t place : candidates_) Show(entries_[static_cast<size_t>(place)], false);
}

void CullingGrid::CullAround(Vector2Int cell, Vector3 player) {
  const float reach = settings_.cullingDistance * settings_.cullingDistance;
  candidates_.clear();
  for (int x = -1; x <= 1; ++x)
    for (int y = -1; y <= 1; ++y) AddCandidates(cell + Vector2Int{x, y});
  // Goes through copied places, since handlers may change the lists in cells_ during the loop.
  for (const int32_t place : candidates_) {
    Entry& entry = entries_[static_cast<size_t>(place)];
    if (entry.object && entry.object->IsMoving())
      entry.position = entry.object->Position();  // also while it is inactive
    // Unlike the cells, this distance counts height too.
    Show(entry, (entry.position - player).SquaredLength() < reach);
  }
}

void CullingGrid::SetActive(bool active) {
  // Switching off shows everything; switching on hides all but the always visible, without a
  // distance test. Walked by index, as a handler may add entries.
  for (size_t i = 0; i < entries_.size(); ++i) Show(entries_[i], !active);
}

}  // namespace game
