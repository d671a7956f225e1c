// Which picture belongs to which reward, rarity, element, quest and enemy. What has no row has no picture.
// Nothing in the game calls TryGetSprite, TryGetTitleSprite, TryGetEquipmentSprite, TryGetRelicSprite and
// SyncArmorTypeEntries yet.
#pragma once
#include <string>
#include <vector>

#include "config/assets/lookup.h"
#include "config/records/attacks.h"
#include "config/records/quests.h"
#include "config/records/reward_item.h"
#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace game {

using Pictures = std::vector<Address<Sprite>>;

// The picture in the place of an enumeration's value or an index; empty beyond the list.
inline Ref<Sprite> PictureAt(const Pictures& pictures, size_t index) {
  return index < pictures.size() ? pictures[index].Load() : nullptr;
}

// ---- rewards ----

struct RewardItemSOData {
  int ItemId = 0;  // 0: the kind as such
  game::RewardType RewardType{};
  Address<Sprite> Icon;
  DESCRIBE(RewardItemSOData, ItemId, RewardType, Icon)
};

class RewardItemSO {
 public:
  std::vector<RewardItemSOData> rewardItems;
  DESCRIBE(RewardItemSO, rewardItems)

  const RewardItemSOData* GetRewardItem(RewardType type, int itemId) const {
    return byItem_.Find(rewardItems, KeyOf(type, itemId));
  }
  Ref<Sprite> GetIcon(RewardType type, int itemId) const {
    return byItem_.Load(rewardItems, KeyOf(type, itemId), &RewardItemSOData::Icon);
  }
  void RebuildCache() const { byItem_.Rebuild(rewardItems); }

 private:
  static int64_t KeyOf(RewardType type, int itemId) {
    return static_cast<int64_t>(type) << 32 | static_cast<uint32_t>(itemId);
  }
  static int64_t KeyOfRow(const RewardItemSOData& row) { return KeyOf(row.RewardType, row.ItemId); }
  Lookup<&KeyOfRow> byItem_;
};

// ---- rarities, elements and armour ----

struct RaritySpriteData {
  game::Rarity Rarity{};
  Address<engine::Sprite> Sprite;  // the frame
  Address<engine::Sprite> RarityTitle;
  Address<engine::Sprite> RarityEquipment;
  Address<engine::Sprite> RarityRelic;
  DESCRIBE(RaritySpriteData, Rarity, Sprite, RarityTitle, RarityEquipment, RarityRelic)
};

class RaritySO {
 public:
  std::vector<RaritySpriteData> raritySprites;
  DESCRIBE(RaritySO, raritySprites)

  Ref<Sprite> GetSprite(Rarity rarity) const { return Get(rarity, &RaritySpriteData::Sprite); }
  Ref<Sprite> GetTitleSprite(Rarity rarity) const { return Get(rarity, &RaritySpriteData::RarityTitle); }
  Ref<Sprite> GetEquipmentSprite(Rarity rarity) const { return Get(rarity, &RaritySpriteData::RarityEquipment); }
  Ref<Sprite> GetRelicSprite(Rarity rarity) const { return Get(rarity, &RaritySpriteData::RarityRelic); }
  // Whether the rarity has a row, and its picture.
  bool TryGetSprite(Rarity rarity, Ref<Sprite>& sprite) const { return sprite = GetSprite(rarity), HasRow(rarity); }
  bool TryGetTitleSprite(Rarity rarity, Ref<Sprite>& sprite) const {
    return sprite = GetTitleSprite(rarity), HasRow(rarity);
  }
  bool TryGetEquipmentSprite(Rarity rarity, Ref<Sprite>& sprite) const {
    return sprite = GetEquipmentSprite(rarity), HasRow(rarity);
  }
  bool TryGetRelicSprite(Rarity rarity, Ref<Sprite>& sprite) const {
    return sprite = GetRelicSprite(rarity), HasRow(rarity);
  }

  // For designers: a row for every rarity, in their order; and the second, after rows were changed in place.
  void SyncEnumValues();
  void RebuildCache() const { byRarity_.Rebuild(raritySprites); }

 private:
  bool HasRow(Rarity rarity) const { return byRarity_.Find(raritySprites, rarity); }
  Ref<Sprite> Get(Rarity rarity, Address<engine::Sprite> RaritySpriteData::*picture) const {
    return byRarity_.Load(raritySprites, rarity, picture);
  }
  Lookup<&RaritySpriteData::Rarity> byRarity_;
};

struct RarityBadgeSpriteData {
  game::Rarity Rarity{};
  Address<engine::Sprite> Sprite;
  DESCRIBE(RarityBadgeSpriteData, Rarity, Sprite)
};
struct DamageTypeBadgeSpriteData {
  game::DamageType DamageType{};
  Address<engine::Sprite> Sprite;
  DESCRIBE(DamageTypeBadgeSpriteData, DamageType, Sprite)
};
struct ArmorTypeBadgeSpriteData {
  StatType ArmorType{};  // the defence stat that the armour carries
  Address<engine::Sprite> Sprite;
  DESCRIBE(ArmorTypeBadgeSpriteData, ArmorType, Sprite)
};

class EquipmentBadgeConfigSO {
 public:
  std::vector<RarityBadgeSpriteData> rarityBadgeSprites;
  std::vector<DamageTypeBadgeSpriteData> damageTypeBadgeSprites;
  std::vector<ArmorTypeBadgeSpriteData> armorTypeBadgeSprites;
  DESCRIBE(EquipmentBadgeConfigSO, rarityBadgeSprites, damageTypeBadgeSprites, armorTypeBadgeSprites)

  Ref<Sprite> GetRarityBadgeSprite(Rarity rarity) const {
    return byRarity_.Load(rarityBadgeSprites, rarity, &RarityBadgeSpriteData::Sprite);
  }
  Ref<Sprite> GetDamageTypeBadgeSprite(DamageType type) const {
    return byDamageType_.Load(damageTypeBadgeSprites, type, &DamageTypeBadgeSpriteData::Sprite);
  }
  Ref<Sprite> GetArmorTypeBadgeSprite(StatType defense) const {
    return byDefense_.Load(armorTypeBadgeSprites, defense, &ArmorTypeBadgeSpriteData::Sprite);
  }

  // For designers: rows for all rarities and elements, and for all stats, in their order; and the last, after rows were
  // changed in place.
  void SyncEnumValues();
  void SyncArmorTypeEntries();
  void RebuildCache() const {
    byRarity_.Rebuild(rarityBadgeSprites), byDamageType_.Rebuild(damageTypeBadgeSprites);
    byDefense_.Rebuild(armorTypeBadgeSprites);
  }

 private:
  Lookup<&RarityBadgeSpriteData::Rarity> byRarity_;
  Lookup<&DamageTypeBadgeSpriteData::DamageType> byDamageType_;
  Lookup<&ArmorTypeBadgeSpriteData::ArmorType> byDefense_;
};

// ---- equipment that lies in the world, and weapon skills ----

struct RewardEquipmentModelData {
  int EquipmentID = 0;
  Address<SceneObject> ModelPrefab;
  DESCRIBE(RewardEquipmentModelData, EquipmentID, ModelPrefab)
};

class RewardEquipmentModelSO {
 public:
  std::vector<RewardEquipmentModelData> RewardEquipmentModels;
  DESCRIBE(RewardEquipmentModelSO, RewardEquipmentModels)

  Ref<SceneObject> GetModelPrefab(int equipmentId) const {
    return byId_.Load(RewardEquipmentModels, equipmentId, &RewardEquipmentModelData::ModelPrefab);
  }

 private:
  Lookup<&RewardEquipmentModelData::EquipmentID> byId_;
};

struct SkillVisualConfig {
  game::AttackType AttackType{};
  Address<Sprite> sprite;
  std::string Description;  // a term with one place for a number
  DESCRIBE(SkillVisualConfig, AttackType, sprite, Description)
};

class SkillVisualConfigSO {
 public:
  std::vector<SkillVisualConfig> skillVisualConfigs;
  DESCRIBE(SkillVisualConfigSO, skillVisualConfigs)

  const SkillVisualConfig* GetSkillVisualConfig(AttackType type) const {
    return byAttack_.Find(skillVisualConfigs, type);
  }

 private:
  Lookup<&SkillVisualConfig::AttackType> byAttack_;
};

// ---- stats, buffs and enemies ----

struct StatTypeName {
  game::StatType StatType{};
  std::string Name;  // a term
  DESCRIBE(StatTypeName, StatType, Name)
};

class StatTypeNameSO {
 public:
  std::vector<StatTypeName> StatTypeNames;
  DESCRIBE(StatTypeNameSO, StatTypeNames)

  std::string GetRewardTypeName(StatType type) const {  // empty when it has none
    const StatTypeName* row = byStat_.Find(StatTypeNames, type);
    return row ? row->Name : std::string();
  }

 private:
  Lookup<&StatTypeName::StatType> byStat_;
};

struct IconConfig {
  int Id = 0;
  Address<engine::Sprite> Sprite;
  DESCRIBE(IconConfig, Id, Sprite)
};

class IconConfigById {
 public:
  std::vector<IconConfig> IconConfigs;
  DESCRIBE(IconConfigById, IconConfigs)

  Ref<Sprite> GetSprite(int id) const { return byId_.Load(IconConfigs, id, &IconConfig::Sprite); }
  Ref<Sprite> GetIcon(int id) const { return GetSprite(id); }

 private:
  Lookup<&IconConfig::Id> byId_;
};

struct EnemyIconConfigData {
  int EnemyID = 0;
  Address<Sprite> Icon;
  DESCRIBE(EnemyIconConfigData, EnemyID, Icon)
};

class EnemyIconConfig {
 public:
  std::vector<EnemyIconConfigData> EnemyIconMappings;
  DESCRIBE(EnemyIconConfig, EnemyIconMappings)

  Ref<Sprite> GetIconForEnemyID(int enemyId) const {
    return byId_.Load(EnemyIconMappings, enemyId, &EnemyIconConfigData::Icon);
  }

 private:
  Lookup<&EnemyIconConfigData::EnemyID> byId_;
};

}  // namespace game
