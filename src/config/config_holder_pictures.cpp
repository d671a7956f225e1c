/*
 * Finds the sprites for equipment, stats, rarities, badges and quests by handing each request to
 * the configuration asset that holds them. Each getter checks that its asset is set, itself or
 * through the getter it forwards to, and otherwise gives an empty reference. The stat getters all
 * end in GetStatIcon(RewardType), so they rely on how StatType and DamageType are numbered against
 * RewardType.
 */
#include "config/assets/picture_assets.h"
#include "config/assets/quest_assets.h"
#include "config/config_holder.h"

namespace game {

// Only weapons and armour have icons here: another type, such as an accessory, gives an empty
// reference even when the asset is set.
Ref<Sprite> ConfigHolder::GetEquipmentIcon(EquipmentType type, int id) const {
  if (!RewardItemSO) return {};
  if (type == EquipmentType::Weapon) return RewardItemSO->GetIcon(RewardType::Weapon, id);
  return type == EquipmentType::Armor ? RewardItemSO->GetIcon(RewardType::Armor, id) : nullptr;
}
Ref<Sprite> ConfigHolder::GetEquipmentIcon(int weaponId) const {
  return GetEquipmentIcon(EquipmentType::Weapon, weaponId);
}

Ref<Sprite> ConfigHolder::GetStatIcon(RewardType stat) const {
  return RewardItemSO ? RewardItemSO->GetIcon(stat, 0) : nullptr;
}
// The cast keeps the number, so a StatType must have the same value as the RewardType whose icon
// it shows.
Ref<Sprite> ConfigHolder::GetStatIcon(StatType stat) const { return GetStatIcon(static_cast<RewardType>(stat)); }
Ref<Sprite> ConfigHolder::GetStatIconByWeaponType(DamageType type) const {
  const bool hasOwnAttack = type >= DamageType::Strike && type <= DamageType::Magic;
  // Inside the range, a damage type numbered 3 would ask for reward type 203; outside it, the
  // PierceAttack icon is used. Renumbering either enum changes the icons without a compile error.
  return GetStatIcon(hasOwnAttack ? static_cast<RewardType>(200 + static_cast<int>(type)) : RewardType::PierceAttack);
}

Ref<Sprite> ConfigHolder::GetRaritySprite(Rarity rarity) const {
  return RaritySO ? RaritySO->GetSprite(rarity) : nullptr;
}
Ref<Sprite> ConfigHolder::GetRarityTitleSprite(Rarity rarity) const {
  return RaritySO ? RaritySO->GetTitleSprite(rarity) : nullptr;
}
Ref<Sprite> ConfigHolder::GetRarityRelicSprite(Rarity rarity) const {
  return RaritySO ? RaritySO->GetRelicSprite(rarity) : nullptr;
}

Ref<Sprite> ConfigHolder::GetEquipmentBadgeRaritySprite(Rarity rarity) const {
  return EquipmentBadgeConfigSO ? EquipmentBadgeConfigSO->GetRarityBadgeSprite(rarity) : nullptr;
}
Ref<Sprite> ConfigHolder::GetDamageTypeBadgeSprite(DamageType type) const {
  return EquipmentBadgeConfigSO ? EquipmentBadgeConfigSO->GetDamageTypeBadgeSprite(type) : nullptr;
}
Ref<Sprite> ConfigHolder::GetArmorTypeBadgeSprite(StatType defense) const {
  return EquipmentBadgeConfigSO ? EquipmentBadgeConfigSO->GetArmorTypeBadgeSprite(defense) : nullptr;
}
Ref<Sprite> ConfigHolder::GetQuestIcon(QuestType type, int questId) const {
  return QuestIconConfigSO ? QuestIconConfigSO->GetIcon(type, questId) : nullptr;
}

}  // namespace game
