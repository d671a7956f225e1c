// How a blow of a player character lands, whatever it comes from: a blade, a projectile, a zone. One path for all of
// them, so that numbers, sparks, life steal, pushes and sounds come in the same order.
//
//   if (player->CanDealDamageTo(touched)) blow.Land(CombatSharedAttributes::TryResolveDamageTarget(touched), where);
#pragma once
#include <span>

#include "combat/hits/combat_shared_attributes.h"
#include "engine/content/layers.h"

namespace game {

class PlayerInstance;
class PlayerWeaponInstance;

struct PlayerBlow {
  Ref<PlayerInstance> attacker;
  AttackPayload payload;
  Vector3 from;              // sparks and the struck fly away from there
  float knockBackForce = 0;  // a factor on the enemy's own
  Ref<PlayerWeaponInstance> weapon;
  AttackType attackType = AttackType::None;

  // That of a projectile or a zone.
  template <class SpawnInfo>
  static PlayerBlow Of(const SpawnInfo& attack, Vector3 from, float knockBackForce) {
    return {attack.sourceAttacker, attack.payload, from, knockBackForce, attack.sourceWeapon, attack.attackType};
  }

  // 0 and no word to anybody but the weapon, where the target takes no hit now.
  DamageResult Land(const CachedDamageTarget& target, Vector3 hitPoint) const;
  // On everybody within a sphere, once each.
  void LandAround(Vector3 center, float radius, LayerMask layers) const;
};

// Grass and bushes among what was touched.
void CutDown(std::span<const Ref<Collider>> touched);

}  // namespace game
