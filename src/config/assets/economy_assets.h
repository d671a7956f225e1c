// What the shops sell, what chests hold, and small settings of the economy.
// Nothing in the game calls GetSoundDataByName and GetLevelConfigData yet.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/assets/lookup.h"
#include "config/records/economy.h"
#include "config/records/equipment_kinds.h"
#include "core/prelude.h"
#include "engine/base/math.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace engine {
class SoundClip;
}

namespace game {

class StatProductSO {
 public:
  std::vector<StatProduct> StatProductList;

  const StatProduct* GetStatProductByPackID(int packId) const { return byPack_.Find(StatProductList, packId); }
  void RebuildCache() const { byPack_.Rebuild(StatProductList); }

 private:
  Lookup<&StatProduct::PackID, Repeated::LastCounts> byPack_;
};

struct FreeShopStatConfigSO {
  FreeShopStatConfigData Data;
  DESCRIBE(FreeShopStatConfigSO, Data)
};

// Multipliers of several modes. One that is not above 0 is off; docs/balance.md tells which are, and why.
struct BonusMultiplierConfigSO {
  float MoveSpeedBonus = 0;
  float TowerStatBonus = 0;
  float TowerRewardBonus = 0;
  float TowerFastSweep = 0;
  float TreasureSecondaryRewardBonus = 0;
  DESCRIBE(BonusMultiplierConfigSO, MoveSpeedBonus, TowerStatBonus, TowerRewardBonus, TowerFastSweep,
           TreasureSecondaryRewardBonus)
};

struct ProfileConfigSO {
  int InitialRenameCost = 0;  // gems
  int RenameCostIncrement = 50;
  DESCRIBE(ProfileConfigSO, InitialRenameCost, RenameCostIncrement)
};

// ---- chests ----

enum class ChestType { Silver = 0, Gold = 1, Epic = 2 };
DESCRIBE_ENUM(ChestType, Silver, Gold, Epic)

struct ChestData {
  int ChestID = 0;
  std::string ChestName, ChestDescription;  // terms
  game::ChestType ChestType{};
  Address<Sprite> ChestIcon, ChestBackground;
  int GemCost = 0;
  std::vector<RarityRate> RarityRates;  // fractions of 1, as shown to the player; the rest are stones
  std::string ChestInfoTextI2;          // a term with one place for the rolls that are left
  RewardItems FirstGift;                // what the one holds that a tutorial gives away; none: it gives none
  DESCRIBE(ChestData, ChestID, ChestName, ChestDescription, ChestType, ChestIcon, ChestBackground, GemCost, RarityRates,
           ChestInfoTextI2, FirstGift)
};

class ChestDataSO {
 public:
  std::vector<ChestData> ChestDataList;
  DESCRIBE(ChestDataSO, ChestDataList)

  const ChestData* GetChestDataByID(int id) const { return byId_.Find(ChestDataList, id); }

 private:
  Lookup<&ChestData::ChestID> byId_;
};

// The bags of results that chests draw from. Slots count from 1; ranges are x to y.
struct ChestRollConfig {
  int NormalPoolSize = 10;
  int EpicPoolSize = 25;
  bool UsePacing = true;  // rare results late, stones spread
  int MaxEquipmentPacks = 6;
  Vector2Int EquipmentBonusRange{1, 2};  // without y
  int GuaranteedRareCount = 1;
  int RareMinSlot = 7;
  int EpicGuaranteedCount = 1;
  int EpicMinSlot = 21;
  Vector2Int TotalStoneRange{500, 800};
  Vector2Int StonePackValueRange{30, 120};
  DESCRIBE(ChestRollConfig, NormalPoolSize, EpicPoolSize, UsePacing, MaxEquipmentPacks, EquipmentBonusRange,
           GuaranteedRareCount, RareMinSlot, EpicGuaranteedCount, EpicMinSlot, TotalStoneRange, StonePackValueRange)
};

// ---- offers ----

struct TimedOfferConfig {
  int PackId = 0;
  int64_t DurationSeconds = 0;
  DESCRIBE(TimedOfferConfig, PackId, DurationSeconds)
};

class TimedOfferConfigSO {
 public:
  std::vector<TimedOfferConfig> TimedOfferConfigs;
  DESCRIBE(TimedOfferConfigSO, TimedOfferConfigs)

  const TimedOfferConfig* GetTimedOfferConfigByPackId(int packId) const {
    return byPack_.Find(TimedOfferConfigs, packId);
  }

 private:
  static std::optional<int> PackOf(const TimedOfferConfig& row) {  // only rows that can ever be offered
    return row.PackId > 0 && row.DurationSeconds > 0 ? std::optional(row.PackId) : std::nullopt;
  }
  Lookup<&PackOf> byPack_;
};

enum class IAPProductType { None = 0, RemoveAds = 1 };
DESCRIBE_ENUM(IAPProductType, None, RemoveAds)

struct IAPProduct {
  int PackID = 0;
  std::string ProductId;  // as the store knows it
  IAPProductType ProductType{};
  RewardItems Rewards;
  float RealPrice = 0;  // in dollars, for analytics: the store has its own
  DESCRIBE(IAPProduct, PackID, ProductId, ProductType, Rewards, RealPrice)
};

class IAPProductSO {
 public:
  std::vector<IAPProduct> Products;
  DESCRIBE(IAPProductSO, Products)

  const IAPProduct* GetIAPProductByPackID(int packId) const { return byPack_.Find(Products, packId); }

 private:
  Lookup<&IAPProduct::PackID> byPack_;
};

// ---- sounds ----

enum class AudioClipName {
  None = 0,
  ButtonClick = 1,
  OpenChest = 2,
  ButtonClose = 3,
  DropItem = 4,
  MergeItem = 5,
  LevelUp = 6,
  Fushion = 7,
  Digging = 8,
};
DESCRIBE_ENUM(AudioClipName, None, ButtonClick, OpenChest, ButtonClose, DropItem, MergeItem, LevelUp, Fushion, Digging)

struct SoundData {
  AudioClipName Name{};
  Address<SoundClip> Clip;
  float VolumeDefault = 1;
  DESCRIBE(SoundData, Name, Clip, VolumeDefault)
};

class SoundDataSO {
 public:
  std::vector<SoundData> soundDataList;
  DESCRIBE(SoundDataSO, soundDataList)

  const SoundData* GetSoundData(AudioClipName name) const { return byName_.Find(soundDataList, name); }
  std::vector<SoundData> GetSoundDataByName(std::string_view search) const;  // all whose name has it, in any case
  void RebuildCache() const { byName_.Rebuild(soundDataList); }

 private:
  Lookup<&SoundData::Name> byName_;
};

// ---- authored, though nothing in the game asks for it ----

struct HeartConfigSO {
  int MaxHeart = 5;
  int RecoverTime = 600;
  int GoldRefill = 500;
  DESCRIBE(HeartConfigSO, MaxHeart, RecoverTime, GoldRefill)
};

enum class BoosterType : uint8_t { None = 0, SampleBooster = 1 };
DESCRIBE_ENUM(BoosterType, None, SampleBooster)
struct BoosterDataSO {
  game::BoosterType BoosterType{};
  int BoosterCost = 0;
  int LevelOpen = 0;
  Address<Sprite> BoosterIcon;
  DESCRIBE(BoosterDataSO, BoosterType, BoosterCost, LevelOpen, BoosterIcon)
};

enum class LevelType { None = 0, Normal = 1, Medium = 2, Hard = 3, Extreme = 4 };
DESCRIBE_ENUM(LevelType, None, Normal, Medium, Hard, Extreme)
struct LevelConfigData {
  int Level = 0;
  int GoldReward = 0;
  Address<Sprite> LevelIcon;
  game::LevelType LevelType{};
  DESCRIBE(LevelConfigData, Level, GoldReward, LevelIcon, LevelType)
};

class LevelConfigSO {
 public:
  int LevelStartLoopCampaign = 0;
  std::vector<LevelConfigData> LevelConfigDataList;
  DESCRIBE(LevelConfigSO, LevelStartLoopCampaign, LevelConfigDataList)

  int GetLevelToLoad(int level) const;  // past the list it repeats from LevelStartLoopCampaign
  const LevelConfigData* GetLevelConfigData(int level) const {
    return byLevel_.Find(LevelConfigDataList, GetLevelToLoad(level));
  }

 private:
  Lookup<&LevelConfigData::Level> byLevel_;
};

struct CharacterData {
  int characterID = 0;
  std::string characterName;
  Address<Sprite> characterSprite;
  DESCRIBE(CharacterData, characterID, characterName, characterSprite)
};
struct CharacterConfigSO {
  std::vector<CharacterData> characters;
  DESCRIBE(CharacterConfigSO, characters)
};

}  // namespace game
