#include "player/movement/footing.h"

#include "engine/base/time.h"
#include "engine/space/character_mover.h"
#include "engine/space/navigation.h"
#include "engine/space/queries.h"

namespace game {
namespace {

constexpr float AcrossAPit = 3;  // who got so far on foot was in none

// What a mover heeds, for as long as this lives.
class Heeding {
 public:
  Heeding(CharacterMover& mover, LayerMask layers, float slopeLimit)
      : mover_(mover), ignored_(mover.IgnoredLayers()), slopeLimit_(mover.SlopeLimit()) {
    mover.SetIgnoredLayers({~layers.bits});
    mover.SetSlopeLimit(slopeLimit);
  }
  ~Heeding() { mover_.SetIgnoredLayers(ignored_), mover_.SetSlopeLimit(slopeLimit_); }
  Heeding(const Heeding&) = delete;

 private:
  CharacterMover& mover_;
  const LayerMask ignored_;
  const float slopeLimit_;
};

// On foot, when nobody is in the way. `direction`: where to try last.
bool CanBeLeft(CharacterMover& mover, Vector3 place, Vector3 direction) {
  const Heeding what(mover, LayerMask::Of("Map", "Scenery", "Barrier"), mover.SlopeLimit());
  for (const float turn : {180.0f, 135.0f, 225.0f, 90.0f, 270.0f, 45.0f, 315.0f, 0.0f}) {
    const Vector3 way = Quaternion::Euler({0, turn, 0}) * direction;
    if (mover.RoomTowards(way, AcrossAPit, place) > AcrossAPit * 0.9f) return true;
  }
  return false;
}

}  // namespace

std::optional<Vector3> Footing::LeadOut(CharacterMover& mover, Vector3 direction, float speed) {
  if (!mover.IsEnabled()) return {};
  if (!goal_ && IsHeld(mover, direction)) {
    GoBack(mover.Position());
    if (!goal_) goal_ = mark_;  // there is no way, or the mesh believes that one begins here
  }
  return goal_ ? std::optional(Scramble(mover, speed)) : std::nullopt;
}

void Footing::GoBack(Vector3 place) {
  constexpr float Farthest = 10, Beside = 0.3f;
  const auto way = Navigation::NearestWay(place, Farthest);
  if (way && Distance(*way, place) > Beside) goal_ = way, scrambledFor_ = 0;
}

// Most frames end at the first question, and most of those that don't at the first way that is tried.
bool Footing::IsHeld(CharacterMover& mover, Vector3 direction) {
  constexpr float Patience = 1;
  const Vector3 place = mover.Position();
  if (!mark_ || Distance(place, *mark_) > AcrossAPit) {
    if (mover.IsGrounded()) mark_ = place;
    steeredFor_ = 0;
  }
  if (direction == Vector3{}) return false;
  steeredFor_ += Time::Delta();
  if (steeredFor_ < Patience) return false;
  steeredFor_ = 0;
  return !CanBeLeft(mover, place, direction.Normalized());
}

Vector3 Footing::Scramble(CharacterMover& mover, float speed) {
  constexpr float LongestScramble = 0.8f, AnySlope = 89;
  const Vector3 way = (*goal_ - mover.Position()).Flat();
  const float step = speed * Time::Delta();
  scrambledFor_ += Time::Delta();
  if (way.Length() > step && scrambledFor_ < LongestScramble) {
    const Heeding what(mover, LayerMask::Of("Map", "Barrier"), AnySlope);
    mover.Move(way.Normalized() * step - Vector3::Up() * step);
    return way.Normalized();
  }
  mover.SetEnabled(false);
  mover.Owner().SetPosition(*goal_);
  mover.SetEnabled(true);
  Forget();
  return way.Normalized();
}

std::optional<Vector3> Footing::FindGround(Vector3 place) const {
  constexpr float Highest = 100, Lowest = -100, Beside = 2, Farthest = 60;
  const auto ground =
      Space::Ray({place.x, Highest, place.z}, -Vector3::Up(), Highest - Lowest, Layers::Walkable(), Triggers::Ignored);
  if (ground && Navigation::Nearest(ground->point, Beside)) return ground->point;
  if (mark_) return mark_;
  return ground ? ground->point : Navigation::Nearest(place.Flat(), Farthest);
}

}  // namespace game
