/*
 * Fills a card with the details of one item. Show looks up the weapon or armour config, takes the
 * level from the slot record and passes both on to the parts for strength, rank and skill. The
 * card does not remember the item, so it has to be shown again after a change. FindSlotHolding and
 * LevelOf serve callers that need the slot record and its level. Write and Draw skip a text or
 * image that the card does not have.
 */
#include "screens/inventory/equipment_card.h"

#include <algorithm>

#include "combat/hits/damage_calculator.h"
#include "config/assets/equipment_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::EquipmentCard)

namespace game {

namespace {

// The cast cuts the fraction off before formatting could round it: 12.9 is shown as 12.
std::string Whole(float value) { return FormatLocal("{0:N0}", static_cast<int64_t>(value)); }

void Write(const Ref<Text>& text, std::string_view value) {
  if (text) text->SetText(value);
}
void Draw(const Ref<Image>& image, const Ref<Sprite>& sprite) {
  if (!image) return;
  image->SetSprite(sprite);
  // Without a sprite the image is switched off, and the next sprite switches it on again, so one
  // card can show items in turn.
  image->SetEnabled(static_cast<bool>(sprite));
}

// Of the items that merging makes of this one, the first whose skill is awake.
std::optional<Rarity> RarityWithSkill(const WeaponConfig& weapon) {
  const WeaponConfig* better = &weapon;
  // The limit on steps ends the walk even if the next rarities lead round in a circle. A chain
  // without repeats can't be longer than the list of weapons.
  for (size_t steps = 0; better && steps < Config().GetWeaponConfigs().size(); ++steps) {
    const WeaponDefinition* const definition = Config().GetWeaponDefinition(better->Id);
    // The weapon itself is tested first, so one with an active skill gives its own rarity.
    if (definition && definition->SkillAttack.Active) return better->Rarity;
    better = Config().GetWeaponConfig(better->NextRarityWeaponID);
  }
  return {};
}

}  // namespace

Saved<SlotEquipment> FindSlotHolding(const OwnedEquipmentData& item, int preferredSlot) {
  Saved<SlotEquipment> first;
  // A slot with nothing in it has an empty id too, so an item without an id would seem to be worn
  // there.
  if (item.InstanceID.empty() || !DataManager::PlayerData) return first;
  for (const auto& slot : DataManager::PlayerData->SlotEquipments) {
    if (!slot || slot->EquipmentInsId != item.InstanceID) continue;
    if (slot->SlotID == preferredSlot) return slot;
    // The search goes on after the first hit, as the preferred slot may come later: found in 3 and
    // 7 with 7 preferred, the result is 7.
    if (!first) first = slot;
  }
  return first;
}
// A stored level below 1 is read as 1.
int LevelOf(const Saved<SlotEquipment>& slot) { return slot ? std::max(slot->Level, 1) : 1; }

void EquipmentCard::Show(const OwnedEquipmentData& item, const Saved<SlotEquipment>& slot) {
  const int level = LevelOf(slot);
  const bool isWeapon = item.EquipmentType == EquipmentType::Weapon;
  const bool isArmor = item.EquipmentType == EquipmentType::Armor;
  // At most one of these two is set, by the item's type, and an id that the config does not know
  // leaves both null.
  const WeaponConfig* const weapon = isWeapon ? Config().GetWeaponConfig(item.EquipmentId) : nullptr;
  const ArmorConfig* const armor = isArmor ? Config().GetArmorConfig(item.EquipmentId) : nullptr;
  if (picture) picture->Show(item);
  Write(slotLevel, slot ? Format("Lv.{0}", level) : "");
  Write(equipmentIdText, weapon ? TextUtility::GetI2(weapon->Name) : armor ? TextUtility::GetI2(armor->Name) : "");
  if (weapon) ShowStrength(*weapon, level);
  if (armor) ShowStrength(*armor, level);
  const auto known = EquipmentDisplayData::Of(item);
  ShowRank(known ? std::optional(known->Rarity) : std::nullopt);
  UI_Utility::Switch(strengthRow, known.has_value());
  UI_Utility::Switch(attackSpeedRow, weapon);
  // Called for armour as well, with null, to hide the skill panel that a weapon shown before may
  // have left open.
  ShowSkill(weapon);
  if (rarityStatBonusGroup) rarityStatBonusGroup->Show(EquipmentRarityStatBonusPreviewBuilder::Build(item));
}

void EquipmentCard::ShowRank(std::optional<Rarity> rarity) {
  Draw(qualityTitleImage, rarity ? Config().GetRarityTitleSprite(*rarity) : nullptr);
  Write(qualityTitleText, rarity ? TextUtility::GetI2(NameOf(*rarity)) : "");
}

void EquipmentCard::ShowStrength(const WeaponConfig& weapon, int level) {
  Write(damageLabelText, TextUtility::GetI2("ui_damage"));
  Write(damageText, Whole(DamageCalculator::GetWeaponDamage(weapon, level)));
  Draw(damageTypeImage, Config().GetStatIconByWeaponType(weapon.DamageType));
  Write(attackSpeedText, FormatLocal("{0:0.##}", weapon.WeaponStat.AttackSpeed));
}
void EquipmentCard::ShowStrength(const ArmorConfig& armor, int level) {
  Write(damageLabelText, TextUtility::GetI2("ui_stat_defense"));
  Write(damageText, Whole(DamageCalculator::GetArmorDefense(armor, level)));
  Draw(damageTypeImage, Config().GetStatIcon(armor.DefenseBonus.StatType));
}

void EquipmentCard::ShowSkill(const WeaponConfig* weapon) {
  const WeaponDefinition* const definition = weapon ? Config().GetWeaponDefinition(weapon->Id) : nullptr;
  const SkillVisualConfigSO* const visuals = Config().SkillVisualConfigSO.Get();
  const SkillVisualConfig* const visual =
      definition && visuals ? visuals->GetSkillVisualConfig(definition->SkillAttack.WeaponAttackType) : nullptr;
  // Must come before the return, or a card without a skill would keep the former one on screen.
  // Past the return weapon and definition are set, since visual can't be found without them.
  UI_Utility::Switch(panelSkill, visual);  // never an empty one
  if (!visual) return;
  Draw(skillImage, visual->sprite.Load());
  // The skill's damage is kept as a fraction: 1.5 reads as 150%.
  Write(skillText, TextUtility::GetI2Format(visual->Description, FormatLocal("{0:0}%", weapon->SkillDamage * 100)));
  UI_Utility::Switch(lockSkillGO, !definition->SkillAttack.Active);
  // For a sleeping skill this is the rarity to merge up to. If none in the chain has it active,
  // the image is switched off.
  const std::optional<Rarity> rarity = RarityWithSkill(*weapon);
  Draw(skillRank, rarity ? Config().GetRarityTitleSprite(*rarity) : nullptr);
}

}  // namespace game
