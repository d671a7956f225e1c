// Fires the projectiles of an attack: one, some at once, or one after the other.
//
//   ProjectileVolleys{.shooter = player, .entry = entry}.Fire(*this, target);
//
// The kind of attack decides whom they fly at: the target, several, any that are near, or all around.
#pragma once
#include "combat/records/combat_runtime.h"
#include "engine/base/component.h"

namespace game {

class PlayerInstance;

struct ProjectileVolleys {
  Ref<PlayerInstance> shooter;
  std::shared_ptr<RuntimeAttackEntry> entry;
  // ---- of a weapon that shoots from beside its owner ----
  Ref<SceneObject> muzzle;  // none: the weapon's fire points, one after the other
  float extraRange = 0;

  // False when nothing left. Those that have to wait for their turn are a routine of the host.
  bool Fire(Component& host, const Ref<IDamageable>& target) const;
};

}  // namespace game
