// The damage zones of one attack of one weapon. All that place the same template share its stock.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerAreaDamageZone;

class PlayerAreaDamageZonePool : public Component {
 public:
  Ref<PlayerAreaDamageZone> TrySpawn();  // none without a template; it goes back by itself
  void OnCreated() override;

 private:
  Ref<PlayerAreaDamageZone> zoneTemplate;
  int preloadCount = 8;
  DESCRIBE(PlayerAreaDamageZonePool, zoneTemplate, preloadCount)
};

}  // namespace game
