// How an enemy's attack lands on a character, whatever it comes from: claws, a projectile, a zone. One path for all of
// them, so that damage, life steal, staggers and pushes come in the same order.
//
//   if (const auto struck = EnemyBlow::FindCharacter(touched)) blow.Land(struck, where, projectile->Owner());
#pragma once
#include <span>

#include "combat/hits/damageable.h"
#include "engine/content/layers.h"

namespace engine {
class Collider;
}

namespace game {

class EnemyBase;
class PlayerInstance;
struct AttackDefinition;

struct EnemyBlow {
  static constexpr float ShortPush = 0.1f;

  Ref<EnemyBase> attacker;
  bool isSkill = false;
  float damageMultiplier = 1;
  float staggerSeconds = 0;
  float pushForce = 0;  // away from where it comes from; below 0: towards it
  float pushSeconds = ShortPush;

  EnemyBlow() = default;
  EnemyBlow(Ref<EnemyBase> attacker, const AttackDefinition& attack);

  // Whose hurtbox it is; none: nobody's.
  static Ref<PlayerInstance> FindCharacter(const Ref<Collider>& touched);

  // Nothing happens to the dead. Who is invincible is thrown about all the same.
  DamageResult Land(const Ref<PlayerInstance>& struck, Vector3 where, const SceneObject& from) const;
  // Each character once, however many colliders it has. Returns how many.
  int LandOn(std::span<const Ref<Collider>> touched, const SceneObject& from) const;
  int LandAround(const SceneObject& middle, float radius, LayerMask layers) const;

  // Another enemy in the way is shoved aside, twice as hard, and suffers if the attack says so.
  static void LandOnEnemy(const Ref<EnemyBase>& attacker, const AttackDefinition& attack, const Ref<EnemyBase>& other,
                          float shove = 2);

  // Pushes them without a blow; towards the place with a force below 0.
  static void Push(std::span<const Ref<Collider>> touched, Vector3 from, float force);
};

}  // namespace game
