// All about one item: its photo, its rank, how strong it is in its slot, its skill, and what other rarities of it add.
#pragma once
#include "engine/screen/text.h"
#include "save/records/equipment.h"
#include "ui/items/equipment_picture.h"
#include "ui/items/rarity_stat_bonuses.h"

namespace game {

struct ArmorConfig;
struct WeaponConfig;

// The record of the slot that holds the item: that one if it does, else the first. None when it is not worn.
Saved<SlotEquipment> FindSlotHolding(const OwnedEquipmentData& item, int preferredSlot);
int LevelOf(const Saved<SlotEquipment>& slot);  // 1 for none

class EquipmentCard : public Component {
 public:
  void Show(const OwnedEquipmentData& item, const Saved<SlotEquipment>& slot);  // that holds it; none: its own strength

 private:
  void ShowRank(std::optional<Rarity> rarity);
  void ShowStrength(const WeaponConfig& weapon, int level);
  void ShowStrength(const ArmorConfig& armor, int level);
  void ShowSkill(const WeaponConfig* weapon);

  Ref<Image> qualityTitleImage;
  Ref<Text> qualityTitleText;
  Ref<EquipmentPicture> picture;
  Ref<Text> equipmentIdText;  // its name
  Ref<Text> slotLevel;        // by which its strength is told
  Ref<SceneObject> strengthRow;
  Ref<Text> damageLabelText, damageText;
  Ref<Image> damageTypeImage;
  Ref<SceneObject> attackSpeedRow;
  Ref<Text> attackSpeedText;
  Ref<SceneObject> panelSkill, lockSkillGO;
  Ref<Image> skillImage, skillRank;  // the rarity that wakes it
  Ref<Text> skillText;
  Ref<EquipmentRarityStatBonusRows> rarityStatBonusGroup;
  DESCRIBE(EquipmentCard, qualityTitleImage, qualityTitleText, picture, equipmentIdText, slotLevel, strengthRow,
           damageLabelText, damageText, damageTypeImage, attackSpeedRow, attackSpeedText, panelSkill, lockSkillGO,
           skillImage, skillRank, skillText, rarityStatBonusGroup)
};

}  // namespace game
