// A weapon in the world, held or floating beside its owner. Whoever attacks with it says so here; its sounds, its
// effects and others hear of it.
#pragma once
#include <memory>

#include "combat/records/combat_runtime.h"
#include "engine/base/component.h"
#include "engine/base/event.h"

namespace game {

class PlayerInstance;

class PlayerWeaponInstance : public Component {
 public:
  void Initialize(Ref<PlayerInstance> owner, std::shared_ptr<WeaponRuntimeData> data);
  const std::shared_ptr<WeaponRuntimeData>& GetWeaponRuntimeData() const { return weaponRuntimeData_; }

  void NotifyAttackStarted(int attackIndex, AttackType attackType, bool isSkill);
  void NotifyAttackExecuted(int attackIndex, AttackType attackType, bool isSkill);  // it fires, or the blade comes down
  void NotifyAttackHitEnemy(const WeaponHitEventData& hit);

  Event<const WeaponAttackEventData&> AttackStarted;
  Event<const WeaponAttackEventData&> AttackExecuted;
  Event<const WeaponHitEventData&> AttackHitEnemy;

  Ref<PlayerInstance> OwnerPlayer;
  Ref<AttachmentFollower> attachmentFollower;  // moves it while it floats

 private:
  std::shared_ptr<WeaponRuntimeData> weaponRuntimeData_;
};

}  // namespace game
