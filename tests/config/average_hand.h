// Leads the hero of a running game as somebody of average skill: to the nearest enemy, and out of half of what the ground
// warns of.
//
//   AverageHand hand;
//   while (...) hand.Lead(), game.Frame();
//
// HEEDS=0 makes each of them heed no mark, HEEDS=1 all of them.
#pragma once
#include <cstdlib>

#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/random.h"
#include "engine/space/collider.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "tests/support/marks.h"
#include "tests/support/running_game.h"

namespace game {

class AverageHand {
 public:
  explicit AverageHand(float heeds = Wished("HEEDS", 0.5f)) : heeds_(heeds) {}

  void Lead() {                        // each frame
    constexpr double Attention = 1.5;  // seconds; then it may have more of it, or less
    if (Time::Now() > wandersAt_) wandersAt_ = Time::Now() + Attention, isWary_ = Random::Value() < heeds_;
    PlayerInstance& hero = RunningGame::Hero();
    const auto enemy = EnemyRegistry::GetNearestEnemy(hero.Position());
    const Vector3 way = enemy ? (enemy->Position() - hero.Position()).Flat() : Vector3();
    const Vector3 onwards = way.Length() > Near(enemy) ? way.Normalized() : Vector3();
    hero.MovementController->SetExternalInputPreference(true);
    hero.MovementController->ApplyExternalMoveDirection(isWary_ ? Beware(hero.Position(), way, onwards) : onwards);
  }

 private:
  static float Wished(const char* name, float otherwise) {
    const char* const text = std::getenv(name);
    return text ? std::strtof(text, nullptr) : otherwise;
  }
  // Out of the marks, and into none. The blow may come a moment after its mark is gone.
  Vector3 Beware(Vector3 hero, Vector3 toEnemy, Vector3 onwards) {
    constexpr double Moment = 0.5;
    const auto out = Marks::WayOut(hero, hero + toEnemy);
    if (out || Marks::AreAt(hero + onwards * 0.5f)) waitsUntil_ = Time::Now() + Moment;
    return out ? *out : Time::Now() < waitsUntil_ ? Vector3() : onwards;
  }
  static float Near(const Ref<EnemyBase>& enemy) {
    const auto body = enemy ? enemy->Get<CapsuleCollider>() : nullptr;
    return 1.3f + (body ? body->Radius() * body->Owner().Scale().x : 0);
  }

  const float heeds_;  // the part of all marks
  double wandersAt_ = 0, waitsUntil_ = 0;
  bool isWary_ = false;
};

}  // namespace game
