// Marks a collider as the place where a player character takes hits.
#pragma once
#include "combat/hits/damageable.h"
#include "engine/base/component.h"

namespace game {

class PlayerInstance;

class PlayerHurtbox : public Component {
 public:
  Ref<PlayerInstance> ThisPlayer;
  DESCRIBE(PlayerHurtbox, ThisPlayer)

  Ref<IDamageable> Damageable() const;

  void OnCreated() override;
};

}  // namespace game
