#include "player/weapons/player_weapon_instance.h"

#include "engine/base/register.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerWeaponInstance)

namespace game {

void PlayerWeaponInstance::Initialize(Ref<PlayerInstance> owner, std::shared_ptr<WeaponRuntimeData> data) {
  if (!owner) return Owner().SetActive(false);
  OwnerPlayer = owner;
  weaponRuntimeData_ = std::move(data);
}

void PlayerWeaponInstance::NotifyAttackStarted(int attackIndex, AttackType attackType, bool isSkill) {
  AttackStarted({attackIndex, Ref<PlayerWeaponInstance>(this), attackType, isSkill});
}
void PlayerWeaponInstance::NotifyAttackExecuted(int attackIndex, AttackType attackType, bool isSkill) {
  AttackExecuted({attackIndex, Ref<PlayerWeaponInstance>(this), attackType, isSkill});
}
void PlayerWeaponInstance::NotifyAttackHitEnemy(const WeaponHitEventData& hit) { AttackHitEnemy(hit); }

}  // namespace game
