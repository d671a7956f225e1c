/*
 * Gives worn weapons and scheduled attacks their view of the shared weapon runtime data, with a
 * default value or null where a pointer on the way is unset.
 */
#include "combat/records/combat_runtime.h"

#include "combat/records/weapon_runtime_data.h"
#include "player/weapons/player_weapon_instance.h"

namespace game {

WeaponType EquippedWeaponRuntime::ThisWeaponType() const {
  return RuntimeData && RuntimeData->Config ? RuntimeData->Config->WeaponType : WeaponType{};
}

void EquippedWeaponRuntime::UpdateAttackDefinitions() {
  // Without runtime data the definitions fetched earlier stay in place; they are not cleared.
  if (!RuntimeData) return;
  ActiveAttackDefinition = RuntimeData->GetAttacksDefinition(MountMode);
  ActiveSkillDefinition = RuntimeData->GetSkillAttackDefinition();
}

Ref<AttachmentFollower> RuntimeAttackEntry::GetAttachmentFollower() const {
  return WeaponInstance ? WeaponInstance->attachmentFollower : nullptr;
}
std::shared_ptr<WeaponRuntimeData> RuntimeAttackEntry::GetWeaponRuntimeData() const {
  return WeaponInstance ? WeaponInstance->GetWeaponRuntimeData() : nullptr;
}

}  // namespace game
