// Shows a new player the way to a place: an arrow at the hero's feet while it is out of sight, a mark over it when it
// can be seen.
//
//   way_.ShowTo(Nearest(BonfireRegenZone::ActiveZones()), 0.1f);      // each frame
//   way_.End();
#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/reference.h"

namespace game {

using namespace engine;

class PlayerInstance;

// The hero, once there is an arrow at its feet.
Ref<PlayerInstance> GuidedPlayer();

bool IsInView(Vector3 place, float margin);  // parts of the window that it may be away from its edges; below 0: inside
void PointArrowTo(Vector3 place);
void HideArrow();

float SquaredDistanceToPlayer(Vector3 place);

// Of equally near ones the first.
template <class Place>
Ref<Place> Nearest(const std::vector<Ref<Place>>& places) {
  const auto distance = [](const Ref<Place>& place) {
    return place ? SquaredDistanceToPlayer(place->WorldPosition()) : std::numeric_limits<float>::infinity();
  };
  const auto nearest = std::ranges::min_element(places, {}, distance);
  return nearest == places.end() ? nullptr : *nearest;
}

// A place with a mark of its own: a bonfire, a portal.
template <class Place>
class WayMark {
 public:
  void ShowTo(const Ref<Place>& place, float margin) {
    const bool isSeen = IsInView(place->WorldPosition(), margin);
    Mark(isSeen ? place : nullptr);
    if (isSeen)
      HideArrow();
    else
      PointArrowTo(place->WorldPosition());
  }
  void End() {
    Mark(nullptr);
    HideArrow();
  }

 private:
  void Mark(const Ref<Place>& place) {
    if (place == marked_) return;
    if (marked_) marked_->ToggleTutorialIndicator(false);
    marked_ = place;
    if (marked_) marked_->ToggleTutorialIndicator(true);
  }
  Ref<Place> marked_;
};

}  // namespace game
