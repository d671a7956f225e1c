#include "tests/app/finger/thumb.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/maps.h"
#include "engine/picture/camera.h"
#include "player/movement/floating_joystick.h"
#include "tests/app/finger/eyes.h"
#include "tests/support/running_game.h"

namespace game {

void Thumb::Wait(double seconds) {
  for (const double end = seconds_ + seconds; seconds_ < end; seconds_ += SteppedGame::FrameLength) runFrame_();
}

void Thumb::Touch(const Ref<SceneObject>& element) {
  PutDown();
  Tap(element);
  Wait(Glance);
}

bool Thumb::Swipe(const SceneObject& list) {
  constexpr int Steps = 12;
  const auto below = Touches::ElementAt(Finger::MiddleOf(list));
  if (!below || !below->IsBelow(list)) return false;
  PutDown();
  Finger finger(below);
  for (int i = 0; i < Steps; ++i) {
    finger.MoveBy({0, static_cast<float>(Window::Size().y) * 0.3f / Steps});
    runFrame_();
  }
  finger.Lift();
  Wait(1);  // it glides on
  return true;
}

bool Thumb::Steer(Vector3 way) {
  constexpr float Reach = 120;  // pixels
  constexpr float LeastStep = 0.02f;
  const auto joystick = FindFirst<FloatingJoystick>();
  const auto camera = Camera::Main();
  if (!stick_) {
    if (!joystick || !camera || !Eyes::CanTouch(joystick->Owner())) return false;
    stick_.emplace(joystick->Owner());
    stickAt_ = {};
  }
  const Vector3 ahead = camera->Owner().Forward().Flat().Normalized(), right{ahead.z, 0, -ahead.x};
  const Vector3 to = way.Flat().Normalized() * Reach;
  const Vector2 next{Dot(to, right), Dot(to, ahead)};
  stick_->MoveBy(next - std::exchange(stickAt_, next));
  const Vector3 here = RunningGame::Hero().Position();
  Wait(Step);
  held_ = RunningGame::IsInWorld() && Distance(here, RunningGame::Hero().Position()) < LeastStep ? held_ + Step : 0;
  return true;
}

// A large enemy stops him for a while; ground that does so for longer is a trap.
bool Thumb::IsTrapped() {
  constexpr double Patience = 30;
  if (held_ < Patience) return false;
  held_ = 0;
  return true;
}

// From a ledge where no way begins: in one direction after the other.
bool Thumb::GetDown() {
  constexpr int Steps = 4;
  constexpr float Turn = 75;
  const Vector3 way = Quaternion::Euler(0, Turn * static_cast<float>(++turns_), 0) * Vector3::Forward();
  for (int i = 0; i < Steps; ++i)
    if (!Steer(way)) return false;
  return true;
}

// Round what stands in the way, as anybody would who sees it. What lies in a land that is not there yet is reached from
// one place that he knows to the next.
bool Thumb::WalkTo(Vector3 place) {
  const Vector3 here = RunningGame::Hero().Position();
  if (held_ >= Annoying && !Navigation::Nearest(here, 0.4f)) return GetDown();
  const std::optional<Vector3> goal = Navigation::Nearest(place, 12);
  std::optional<Vector3> next;
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions) {
      const auto there = goal ? std::nullopt : Navigation::Nearest(region.position, 12);
      const float left = Distance(region.position, place);
      if (there && left < Distance(here, place) - 12 && (!next || left < Distance(*next, place))) next = there;
    }
  Navigation::FindPath(here, goal ? *goal : next.value_or(place), way_);
  const auto isAhead = [here](Vector3 corner) { return (corner - here).Flat().Length() > 0.5f; };
  const auto corner = std::ranges::find_if(way_.corners, isAhead);
  return Steer((corner == way_.corners.end() ? place : *corner) - here);
}

}  // namespace game
