// Where equipment goes: the slots, when they open, what raising them costs, and what unwanted pieces are worth.
// Nothing in the game calls CalculateShovels and CalculateRemainderPoints yet.
#pragma once
#include <span>
#include <vector>

#include "config/assets/lookup.h"
#include "config/growing_price.h"
#include "config/records/economy.h"
#include "config/records/equipment_kinds.h"

namespace game {

// Declared only, as this header uses them just through pointers.
struct PlayerData;
struct OwnedEquipmentData;

struct WeaponSlotConfigData {
  int SlotId = 0;
  int LevelOpen = 1;  // the map stage
  DESCRIBE(WeaponSlotConfigData, SlotId, LevelOpen)
};
struct ArmorSlotConfigData {
  int SlotId = 0;
  // Compared with the player's MapStage: a slot with 5 is closed at stage 4 and opens at 5.
  int LevelOpen = 1;
  bool HasArmorTypeRestriction = false;
  // Read only when HasArmorTypeRestriction is set; otherwise its value has no effect.
  ArmorType AllowedArmorType{};
  DESCRIBE(ArmorSlotConfigData, SlotId, LevelOpen, HasArmorTypeRestriction, AllowedArmorType)
};

// Keeps the rows as authored in the public lists, but answers from a filtered copy made at the
// first question. Fill both lists before asking anything.
class InventorySlotConfigSO {
 public:
  std::vector<WeaponSlotConfigData> weaponSlotConfigs;
  std::vector<ArmorSlotConfigData> armorSlotConfigs;
  DESCRIBE(InventorySlotConfigSO, weaponSlotConfigs, armorSlotConfigs)

  // Without rows whose slot is of another kind, or was there before.
  const std::vector<WeaponSlotConfigData>& GetWeaponSlotConfigs() const { return Accepted().weapons; }
  const std::vector<ArmorSlotConfigData>& GetArmorSlotConfigs() const { return Accepted().armors; }

  // Without a player the present one is asked. A slot that no row names is open.
  bool IsSlotUnlocked(int slotId, const PlayerData* playerData = nullptr) const;
  bool IsSlotUnlocked(const WeaponSlotConfigData* slot, const PlayerData* playerData = nullptr) const;
  bool IsSlotUnlocked(const ArmorSlotConfigData* slot, const PlayerData* playerData = nullptr) const;
  // The one place where a stage is compared; the IsSlotUnlocked overloads pass their LevelOpen on
  // to it.
  bool MeetsUnlockRequirement(int levelOpen, const PlayerData* playerData = nullptr) const;
  // False for a null item, an incompatible kind, a closed slot, or armor of a type that the slot
  // does not allow.
  bool CanEquipToSlot(int slotId, const OwnedEquipmentData* item, const PlayerData* playerData = nullptr) const;

 private:
  // The accepted rows together with the lookups that search them; each lookup must be given the
  // list beside it.
  struct Slots {
    std::vector<WeaponSlotConfigData> weapons;
    std::vector<ArmorSlotConfigData> armors;
    Lookup<&WeaponSlotConfigData::SlotId> weaponById;
    Lookup<&ArmorSlotConfigData::SlotId> armorById;
  };
  const Slots& Accepted() const;
  // Mutable so that const questions can fill it on first use.
  mutable std::optional<Slots> accepted_;
};

class SlotUpgradeConfigSO {
 public:
  SlotUpgradeConfigData ConfigData;

  int GetCost(int currentLevel) const {
    return GrowingPrice(currentLevel, ConfigData.BaseCostLevel2, ConfigData.R_Parameter);
  }
};

struct RarityPointConfig {
  game::Rarity Rarity{};
  int Points = 0;
  DESCRIBE(RarityPointConfig, Rarity, Points)
};

class ForgeConfigSO {
 public:
  int pointsPerShovel = 9;
  // Each rarity is worth three times the one before. At 9 points per shovel a Rare piece makes one
  // shovel and a Prismatic one 243 / 9 = 27.
  std::vector<RarityPointConfig> rarityPointConfigs = {{Rarity::Common, 1},     {Rarity::Uncommon, 3},
                                                       {Rarity::Rare, 9},       {Rarity::Epic, 27},
                                                       {Rarity::Legendary, 81}, {Rarity::Prismatic, 243}};
  DESCRIBE(ForgeConfigSO, pointsPerShovel, rarityPointConfigs)

  int PointsPerShovel() const { return pointsPerShovel; }
  // A rarity without a row is worth nothing.
  int GetPointsByRarity(Rarity rarity) const {
    const RarityPointConfig* row = byRarity_.Find(rarityPointConfigs, rarity);
    return row ? row->Points : 0;
  }
  // Rounds down: 30 points at 9 each make 3 shovels, and CalculateRemainderPoints gives the 3 left
  // over. A price below 1 yields 0 instead of dividing by zero.
  int CalculateShovels(int totalPoints) const { return pointsPerShovel < 1 ? 0 : totalPoints / pointsPerShovel; }
  int CalculateRemainderPoints(int totalPoints) const {
    return pointsPerShovel < 1 ? 0 : totalPoints % pointsPerShovel;
  }

 private:
  Lookup<&RarityPointConfig::Rarity> byRarity_;
};

}  // namespace game
