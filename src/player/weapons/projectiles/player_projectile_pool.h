// The projectiles of one attack of one weapon. All that fire the same template share its stock.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerProjectile;

class PlayerProjectilePool : public Component {
 public:
  Ref<PlayerProjectile> TrySpawn();  // none without a template; it goes back by itself
  void OnCreated() override;

 private:
  Ref<PlayerProjectile> projectileTemplate;
  int preloadCount = 8;
  DESCRIBE(PlayerProjectilePool, projectileTemplate, preloadCount)
};

}  // namespace game
