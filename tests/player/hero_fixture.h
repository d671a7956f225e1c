// A character on a meadow, and what may happen to it there.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/space/character_mover.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/test_config.h"

namespace game {

// An enemy that only stands there.
class Dummy : public EnemyBase {
 public:
  Ref<SceneObject> Transform() override { return Owner(); }
  Ref<SceneObject> PivotTransform() override { return Owner(); }
  bool MultipleLockTargetPosition() override { return false; }
  Ref<SceneObject> GetNearestTargetLockPos(Ref<SceneObject>) override { return Owner(); }
  Ref<SceneObject> DamageNotifierPosition() override { return Owner(); }
  void ObjectTakeDamage(float, Ref<IDamageSource>) override {}
  bool IsBehaviourActive() override { return true; }
  bool IsDead() override { return isDead; }
  bool IsDamageable() override { return true; }
  DamageResult ReceiveAttack(const AttackPayload&, Ref<IDamageSource>) override { return {}; }
  DamageType EnemyDamageType() override { return DamageType::Strike; }
  float GetStat(StatType) override { return 0; }
  void Heal(float) override {}
  void ApplyKnockBack(Vector3, float) override {}
  bool CanBePushed() override { return true; }
  float MovementPushForce() override { return 2; }
  float MaxPushForce() override { return 3; }
  bool isDead = false;
};
class DummyMovement : public EnemyMovement {
 public:
  bool TryPush(Vector3, float pushForce, float, bool forced) override {
    pushes.push_back(forced ? -pushForce : pushForce);
    return true;
  }
  std::vector<float> pushes;  // below 0: forced
};

class HeroTest : public testing::Test {
 protected:
  HeroTest() : ground(engine::MakeBox("ground", {0, -0.5f, 0}, {200, 1, 200})) {}

  // With these parts, in the middle, ready to go.
  template <class... Parts>
  Ref<PlayerInstance> MakeHero(const char* name = "hero", Vector3 place = {}) {
    const auto body = SceneObject::Make(name);
    body->SetActive(false);
    body->SetPosition(place);
    body->SetLayer(Layers::Number("Player"));
    const auto player = body->Add<PlayerInstance>();
    player->Primary = player->ActiveFromTheStart = true;
    body->Add<CharacterStats>()->_database = stats;
    (body->Add<Parts>(), ...);
    body->SetActive(true);
    return player;
  }
  Ref<Dummy> MakeEnemy(Vector3 place = {0, 0, 5}) {
    const auto enemy = SceneObject::Make("enemy")->Add<Dummy>();
    enemy->Owner().SetPosition(place);
    enemy->movementHandler = enemy->Owner().Add<DummyMovement>();
    return enemy;
  }
  static std::vector<float>& PushesOf(const Ref<Dummy>& enemy) { return enemy->Get<DummyMovement>()->pushes; }

  engine::SteppedEngine engine;
  StatDefinitionDatabase definitions{{{.StatType = StatType::MaxHealth, .BaseValue = 100},
                                      {.StatType = StatType::HealthRegen, .BaseValue = 2},
                                      {.StatType = StatType::MoveSpeed, .BaseValue = 1},
                                      {.StatType = StatType::StrikeDefense, .BaseValue = 0}}};
  Ref<StatDefinitionDatabase> stats{definitions};
  Ref<Collider> ground;
};

}  // namespace game
