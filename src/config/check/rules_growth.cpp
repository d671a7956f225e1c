// Rewards, and what grows with them: equipment, pets, relics, quests.
#include <algorithm>
#include <numeric>

#include "config/assets/world_assets.h"
#include "config/check/config_rules.h"
#include "config/records/battle_pass.h"
#include "config/records/combat.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "config/records/relics.h"

namespace game {

// Gathers in advance what the checks look up, so that a quest can be held against a region
// whichever of them Walk reaches first. Only a reference to the configuration is kept, so it must
// outlive the rules.
ConfigRules::ConfigRules(const ConfigHolder& config, bool tellsOddities)
    : config_(config), tellsOddities_(tellsOddities) {
  for (const MapSpawnData& map : config.GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions)
      regions_.emplace(map.MapId, region.regionId), inhabitants_.insert(region.enemyId);
  // Without this asset modeEnemies_ stays empty, and then RequireModeEnemy reports every enemy it
  // is asked about.
  if (config.EnemyMappingGameMode)
    for (const EnemyPoolConfig& enemy : config.EnemyMappingGameMode->EnemyPrefabMappings)
      modeEnemies_.insert(enemy.enemyId);
  for (const PetConfig& pet : config.GetAllPetConfigs()) pets_.insert(pet.Rarity);
  for (const BuffConfig& buff : config.GetAllBuffConfigs()) buffs_.insert(buff.Rarity);
  if (const RelicSystemConfig* relics = config.GetRelicSystemConfig())
    for (const RelicConfig& relic : relics->RelicConfigs) relics_.insert(relic.Rarity);
}

// Reports through Require alone, so these faults count whether or not oddities are told. That lets
// CanBeGiven use it as a plain yes or no.
void ConfigRules::Check(const RewardItem& reward) {
  const int id = reward.ItemId;
  const auto exists = [&] {
    switch (reward.RewardType) {
      case RewardType::None: return false;
      case RewardType::Weapon: return config_.GetWeaponConfig(id) != nullptr;
      case RewardType::Armor: return config_.GetArmorConfig(id) != nullptr;
      case RewardType::Chest: return config_.ChestDataSO && config_.ChestDataSO->GetChestDataByID(id);
      case RewardType::Pet: return config_.GetPetConfig(id) != nullptr;
      case RewardType::Relic: return config_.GetRelicConfig(id) != nullptr;
      // Kinds without a table to look in pass here. A number that is no kind at all passes too,
      // and is left to CheckKind.
      default: return true;
    }
  };
  // Of these a reward is always one, whatever number stands beside it.
  constexpr RewardType Single[] = {RewardType::Weapon, RewardType::Armor, RewardType::Pet, RewardType::Relic,
                                   RewardType::MainQuestVipUnlock};
  Require(exists(), "there is no reward {0} {1}", NameOf(reward.RewardType), id);
  // A weapon with quantity 0 passes, as its kind is in Single; 0 of a kind that isn't listed there
  // is a fault.
  Require(reward.Quantity > 0 || std::ranges::count(Single, reward.RewardType) > 0, "it gives nothing");
  Require(reward.Quantity <= 1'000'000, "it gives too much: {0}", reward.Quantity);
}

// Takes an enemy from any map: 0 passes as open from the start, while 7 needs at least one region
// where enemy 7 lives.
void ConfigRules::RequireOpener(int enemyId) {
  Require(enemyId < 1 || inhabitants_.contains(enemyId), "enemy {0}, who opens it, lives on no map", enemyId);
}

// ---- equipment ----

void ConfigRules::Check(const WeaponConfig& weapon) {
  Require(weapon.WeaponType != WeaponType::None, "weapon {0} is of no kind", weapon.Id);
  // 0 or less ends the chain: there is nothing to merge into, and so nothing to look up.
  if (weapon.NextRarityWeaponID < 1) return;
  const WeaponConfig* next = config_.GetWeaponConfig(weapon.NextRarityWeaponID);
  // A missing successor is only an oddity, so the next rule has to let null pass before it reads
  // the rarity. One that exists must be strictly rarer, which also keeps a weapon from merging
  // into itself.
  Expect(next, "there is no weapon {0}, into which {1} would merge", weapon.NextRarityWeaponID, weapon.Id);
  Require(!next || next->Rarity > weapon.Rarity, "weapon {0} merges into nothing better", weapon.Id);
}
void ConfigRules::Check(const ArmorConfig& armor) {
  // Same rules as for weapons: no successor is fine, a missing one is odd, and one that isn't
  // rarer is a fault.
  if (armor.NextRarityArmorID < 1) return;
  const ArmorConfig* next = config_.GetArmorConfig(armor.NextRarityArmorID);
  Expect(next, "there is no armour {0}, into which {1} would merge", armor.NextRarityArmorID, armor.Id);
  Require(!next || next->Rarity > armor.Rarity, "armour {0} merges into nothing better", armor.Id);
}

// ---- odds ----

static double SumOf(const std::vector<RarityRate>& rates) {
  // The start has to be 0.0: with a plain 0 the running sum would be an int, and rates such as 0.3
  // would be cut to 0 at each step.
  return std::accumulate(rates.begin(), rates.end(), 0.0,
                         [](double sum, const RarityRate& rate) { return sum + rate.Rate; });
}

void ConfigRules::Check(const ChestData& chest) {
  // The margin is for rounding, as ten rates of 0.1 need not add up to exactly 1. Less than 1
  // passes as well: 0.6 and 0.3 are no fault.
  Require(SumOf(chest.RarityRates) < 1.0001, "its odds add up to more than 1");
  RequireWithin(chest.GemCost, 1, 1'000'000, "GemCost");
}
void ConfigRules::Check(const ChestRollConfig& bags) {
  RequireWithin(bags.NormalPoolSize, 1, MostAtOnce, "NormalPoolSize");
  RequireWithin(bags.EpicPoolSize, 1, MostAtOnce, "EpicPoolSize");
  // Both ranges follow one rule: 2 to 5 passes and so does 3 to 3, but 0 to 5 and 5 to 2 don't.
  for (const Vector2Int stones : {bags.TotalStoneRange, bags.StonePackValueRange})
    Require(stones.x > 0 && stones.x <= stones.y, "there can be {0} to {1} stones", stones.x, stones.y);
}

// Of eggs and digs, level by level.
template <class Level>
void ConfigRules::CheckOdds(const std::vector<Level>& levels, const std::set<Rarity>& inStock, double most) {
  // Counts rows, not levels, so a gap is told again for the rows behind it: with levels 1, 3, 4
  // both 3 and 4 are out of turn, as 2 and 3 were due.
  int next = 1;
  for (const Level& level : levels) {
    Expect(level.Level == next++, "odds for level {0} are out of turn", level.Level);
    const double sum = SumOf(level.RarityRates);
    Expect(sum > 0, "level {0} has no odds", level.Level);
    Require(sum < most + 0.0001, "the odds of level {0} add up to {1}", level.Level, sum);
    // A rarity with rate 0 may stand in the list though nothing of that rarity exists, since it
    // can't be drawn.
    for (const RarityRate& rate : level.RarityRates)
      Require(rate.Rate <= 0 || inStock.contains(rate.Rarity), "there is none that is {0}", NameOf(rate.Rarity));
  }
}

// ---- pets and relics ----

void ConfigRules::CheckLevels(const std::vector<LevelUpgrade>& bands) {
  constexpr int Highest = 10'000;
  // Level 1 is where everybody starts, so the first step that needs a price is the one to level 2;
  // UpgradeFrom looks for currentLevel + 1 in the same way.
  int next = 2;
  for (const LevelUpgrade& band : bands) {
    Expect(band.LevelMin == next, "nothing says what level {0} takes", next);
    Expect(band.FragmentCount > 0, "level {0} can't be reached", band.LevelMin);
    RequireWithin(band.LevelMax, band.LevelMin, Highest, "LevelMax");
    // Goes on behind this band, even if it began in the wrong place. Bands 2 to 5 and 7 to 10 are
    // told once, for level 6, and then 11 is due.
    next = band.LevelMax + 1;
  }
}

void ConfigRules::Check(const PetSystemConfig& pets) {
  // One empty list is enough for the fault, and it is told once however many are empty. The checks
  // below then simply find no rows in it.
  RequireAll(pets.PetConfigs, pets.GachaConfigs, pets.LevelUpgrades);
  CheckOdds(pets.GachaConfigs, pets_, 1);  // the rest is common
  CheckLevels(pets.LevelUpgrades);
  RequireOpener(pets.BossIdUnlock);
}

void ConfigRules::Check(const RelicSystemConfig& relics) {
  RequireAll(relics.RelicConfigs, relics.RelicGachaConfigs, relics.LevelUpgrades);
  CheckOdds(relics.RelicGachaConfigs, relics_, 1'000'000);  // weights
  CheckLevels(relics.LevelUpgrades);
  RequireOpener(relics.BossIdUnlockFeature);
}
void ConfigRules::Check(const RelicConfig& relic) {
  // A set number below 1 means that the relic belongs to no set.
  Require(relic.RelicSetId < 1 || config_.GetRelicSetConfig(relic.RelicSetId), "there is no set {0}", relic.RelicSetId);
}

void ConfigRules::Check(const RelicMinigameConfig& digging) {
  Require(digging.RelicCount <= MostAtOnce, "RelicCount is {0}", digging.RelicCount);
  // Cells count from 0, so on a board of 6 by 5 x goes from 0 to 5 and y from 0 to 4. The shape is
  // tried at its own offsets, without moving it about.
  const Vector2Int size = digging.TableSize;
  for (const RelicShapeConfig& shape : digging.Shapes)
    for (const Vector2Int cell : shape.Offsets)
      Require(cell.x >= 0 && cell.x < size.x && cell.y >= 0 && cell.y < size.y, "a relic doesn't fit on the board");
}

// ---- quests ----

void ConfigRules::RequireRegion(int mapId, int regionId) {
  // Looks for the pair, as region numbers are unique only within their map: region 3 of map 1
  // doesn't stand in for region 3 of map 2.
  Require(regions_.contains({mapId, regionId}), "map {0} has no region {1}", mapId, regionId);
}

void ConfigRules::Check(const QuestData& quest) {
  // quests_ fills up while the walk goes on, so the second quest with a number is the one
  // reported, wherever the two stand. Walking the same quests twice with one ConfigRules would
  // report them all.
  Require(quests_.insert(quest.ID).second, "quest {0} is there twice", quest.ID);
  Require(quest.TargetCount > 0, "there is nothing to do");
  Require(!quest.NormalRewards.empty(), "it brings nothing, and could never be claimed");
  // For this type the targets are regions of the quest's map; for other types TargetIDs isn't
  // looked at.
  if (quest.QuestType == QuestType::KillEnemy)
    for (const int region : quest.TargetIDs) RequireRegion(quest.MapID, region);
}
void ConfigRules::Check(const QuestGroupData& chapter) {
  // Equal neighbours count as sorted here; two quests with one number are caught by the check of
  // QuestData.
  Require(std::ranges::is_sorted(chapter.Quests, {}, &QuestData::ID), "quests come by their number, not as they stand");
}
void ConfigRules::Check(const BattlePassTaskConfig& task) {
  // TargetBiomeID is used as the number of a map here, and must match a MapId.
  for (const int region : task.TargetRegionIDs) RequireRegion(task.TargetBiomeID, region);
}

}  // namespace game
