// Heals the character all the time, as fast as its HealthRegen stat says.
// Nothing in the game calls SetRegenerationState yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class CharacterStats;
class PlayerHealth;

class HearthRegenationModule : public Component {
 public:
  void SetRegenerationState(bool isEnabled);

  void OnCreated() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  void HandleRegenChanged(float newValue) { healPerTick = newValue; }
  void Announce(bool isRegenerating);

  Ref<CharacterStats> characterStats;
  Ref<PlayerHealth> playerHealth;
  bool regenerationEnabled = true;
  float healPerTick = 2;  // a second
  DESCRIBE(HearthRegenationModule, characterStats, playerHealth, regenerationEnabled, healPerTick)

  float pendingHeal_ = 0;  // given in whole points
  bool isRegenerating_ = false;
};

}  // namespace game
