// Strikes by itself with all that the character wears, each attack and each skill as often as it can.
//
// What a weapon in its hands lets fly or places waits for the character's gesture: the combo begins it, and tells here
// when it has come to its hit. Weapons that float fly out and strike by themselves.
#pragma once
#include <memory>
#include <vector>

#include "combat/records/combat_runtime.h"
#include "engine/base/component.h"

namespace game {

class PlayerInstance;

class PlayerAutoAttackController : public Component {
 public:
  using Entry = std::shared_ptr<RuntimeAttackEntry>;

  void SetAutoCombatState(bool enabled) { autoCombatEnabled = enabled; }  // off: nothing gets ready meanwhile, either
  bool IsAutoCombatOn() const { return autoCombatEnabled; }
  void ResetAutoAttackRuntimeState();  // all attacks are ready, and nothing more comes of the last ones

  // The gesture for it has come to its hit: what flies or falls begins. False for a blow by hand.
  bool TryExecuteRuntimeAttackPayload(const Entry& entry, const Ref<IDamageable>& target);

  // Whoever strikes for an entry tells it here.
  void NotifyWeaponAttackStartTriggered(const Entry& entry);
  void NotifyWeaponAttackExecuteTriggered(const Entry& entry);

  void OnCreated() override;
  void OnUpdate() override;

 private:
  // ---- the schedule ----
  void Rebuild();
  void Schedule(const EquippedWeaponRuntime& weapon);
  bool CanFire(const Entry& entry) const;
  void StartCooldown(RuntimeAttackEntry& entry) const;
  void HoldCooldowns();

  // ---- attacks: true when one is on its way ----
  bool Execute(const Entry& entry);
  bool Strike(const Entry& entry, const Ref<IDamageable>& target);
  bool PlaceZones(const Entry& entry);

  bool autoCombatEnabled = true;
  Ref<PlayerInstance> ThisPlayer;
  float skillGlobalCooldown = 1;  // seconds between two skills, of whatever weapons
  DESCRIBE(PlayerAutoAttackController, autoCombatEnabled, ThisPlayer, skillGlobalCooldown)

  std::vector<Entry> runtimeEntries_;
  double lastSkillTime_ = -std::numeric_limits<double>::infinity();
};

}  // namespace game
