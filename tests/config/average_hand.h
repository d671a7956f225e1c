// Leads the hero of a running game as somebody of average skill: to the nearest enemy, and out of half of what the ground
// warns of.
//
//   AverageHand hand;
//   while (...) hand.Lead(), game.Frame();
#pragma once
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
  void Lead() {  // each frame
    constexpr double Attention = 1.5;  // seconds; then it may have more of it, or less
    if (Time::Now() > wandersAt_) wandersAt_ = Time::Now() + Attention, isWary_ = Random::Value() < 0.5f;
    PlayerInstance& hero = RunningGame::Hero();
    const auto enemy = EnemyRegistry::GetNearestEnemy(hero.Position());
    const auto out = isWary_ ? WayOutOfMarks(hero.Owner()) : std::nullopt;
    const Vector3 way = enemy ? (enemy->Position() - hero.Position()).Flat() : Vector3();
    hero.MovementController->SetExternalInputPreference(true);
    hero.MovementController->ApplyExternalMoveDirection(out                          ? *out
                                                        : way.Length() > Near(enemy) ? way.Normalized()
                                                                                     : Vector3());
  }

 private:
  static float Near(const Ref<EnemyBase>& enemy) {
    const auto body = enemy ? enemy->Get<CapsuleCollider>() : nullptr;
    return 1.3f + (body ? body->Radius() * body->Owner().Scale().x : 0);
  }

  double wandersAt_ = 0;
  bool isWary_ = false;
};

}  // namespace game
