// The damage zones of one attack of an enemy. All that place the same template share its stock.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyAreaDamageZone;

class EnemyAreaDamageZonePool : public Component {
 public:
  Ref<EnemyAreaDamageZone> TrySpawn();  // none without a template; it goes back by itself
  void OnCreated() override;

 private:
  Ref<EnemyAreaDamageZone> zoneTemplate;
  int preloadCount = 8;
  DESCRIBE(EnemyAreaDamageZonePool, zoneTemplate, preloadCount)
};

}  // namespace game
