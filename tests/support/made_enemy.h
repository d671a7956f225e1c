// An enemy for tests: whole and real, but its mind and its legs only note what is wanted of them. Each test program
// that uses it registers both in one of its files: COMPONENT(game::NotedMind) COMPONENT(game::NotedMovement).
#pragma once
#include <string>
#include <vector>

#include "combat/stats/character_stats.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_hurtbox.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/content/layers.h"
#include "engine/motion/animator.h"
#include "engine/space/collider.h"
#include "engine/space/nav_agent.h"

namespace game {

class NotedMind : public EnemyAI {
 public:
  void OnCreated() override {}
  void OnEnabled() override {}
  void OnDisabled() override {}
  void ResetAI() override {}
  void OnProvokedByAttack(Ref<IDamageSource>) override { ++provocations; }
  void ForceDetectPlayer(Ref<SceneObject> player) override { seen = player; }
  int provocations = 0;
  Ref<SceneObject> seen;
};

class NotedMovement : public EnemyMovement {
 public:
  bool TryPush(Vector3, float pushForce, float, bool forced) override {
    pushes.push_back(forced ? -pushForce : pushForce);
    return true;
  }
  bool TryPullTowards(Vector3, float pullDistance) override {
    pulls.push_back(pullDistance);
    return true;
  }
  std::vector<float> pushes;  // below 0: forced
  std::vector<float> pulls;
};

inline Ref<EnemyBase> MakeEnemy(Vector3 place = {0, 0, 5}) {
  const auto body = SceneObject::Make("enemy");
  body->SetActive(false);
  body->SetPosition(place);
  body->Add<CharacterStats>()->_database = StatDefinitionDatabase::Load("enemy");
  body->Add<NotedMovement>();
  const auto mind = body->Add<NotedMind>();
  mind->movementPushForce = 2, mind->maxPushForce = 3, mind->spawnDelay = 0;
  const auto enemy = body->Add<EnemyBase>();
  body->SetActive(true);
  return enemy;
}
// One that can be struck: with two colliders, as large enemies have, and much health.
inline Ref<EnemyBase> MakeTarget(Vector3 place, std::string name = "enemy") {
  const auto enemy = MakeEnemy(place);
  enemy->Owner().SetName(std::move(name));
  enemy->SetOverrideHealth(1e5f);
  for (const char* part : {"body", "head"}) {
    const auto collider = SceneObject::Make(part, enemy->Owner())->Add<SphereCollider>();
    collider->Owner().SetLayer(Layers::Number("Enemy"));
    collider->Owner().SetLocalPosition({0, 0.5f, 0});
    collider->Owner().Add<EnemyHurtbox>();
    const ComponentField* const aim = enemy->GetType().FindField(*enemy, "enemyLockTargetPosition");
    *static_cast<Ref<SceneObject>*>(aim->In(*enemy)) = collider->Owner();  // else it lies in the ground, out of sight
  }
  return enemy;
}
inline std::vector<float>& PushesOf(const Ref<EnemyBase>& enemy) { return enemy->Get<NotedMovement>()->pushes; }

}  // namespace game
