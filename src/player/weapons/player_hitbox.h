// The blades of player characters: on a hand, and on a weapon that floats.
#pragma once
#include "combat/hits/hitbox.h"

namespace game {

class PlayerInstance;

class PlayerHitbox : public Hitbox {
 public:
  void SetOwner(Ref<PlayerInstance> player);  // whom it never hits, nor its allies
  void SetSize(Vector3 size);                 // of a box; other shapes stay

  void OnCreated() override;

 private:
  bool CanHit(const Ref<Collider>& other) const override;

  Ref<PlayerInstance> thisPlayer;  // none: that of its parents
  DESCRIBE(PlayerHitbox, thisPlayer, hitboxCollider, startDisabled)
};

class WeaponLocalHitbox : public Hitbox {
  DESCRIBE(WeaponLocalHitbox, hitboxCollider, startDisabled)
};

}  // namespace game
