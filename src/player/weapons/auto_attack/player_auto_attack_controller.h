// Strikes by itself with what the character wears, as often as each attack can.
#pragma once
#include <memory>
#include <vector>

#include "combat/records/combat_runtime.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerInstance;

class PlayerAutoAttackController : public Component {
 public:
  using Entry = std::shared_ptr<RuntimeAttackEntry>;

  void SetAutoCombatState(bool enabled) { autoCombatEnabled = enabled; }
  void ResetAutoAttackRuntimeState();

  // The gesture for it has come to its hit: what flies or falls begins. False for a blow by hand.
  bool TryExecuteRuntimeAttackPayload(const Entry&, const Ref<IDamageable>& /*target*/) { return false; }

  // Whoever strikes for an entry tells it here.
  void NotifyWeaponAttackStartTriggered(const Entry& entry);
  void NotifyWeaponAttackExecuteTriggered(const Entry& entry);

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Rebuild();

  bool autoCombatEnabled = true;
  Ref<PlayerInstance> ThisPlayer;
  DESCRIBE(PlayerAutoAttackController, autoCombatEnabled, ThisPlayer)

  std::vector<Entry> runtimeEntries_;  // blows by hand of the main weapon, so far
};

}  // namespace game
