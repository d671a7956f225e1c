// What must hold in a configuration: one Check for each kind of record that has rules. FindFaults walks through all
// records and calls them.
#pragma once
#include <algorithm>
#include <set>
#include <string>
#include <vector>

#include "config/assets/economy_assets.h"
#include "config/assets/opener_assets.h"
#include "config/assets/quest_assets.h"
#include "config/check/config_walk.h"
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "config/records/battle_pass.h"
#include "config/records/boss_raid.h"
#include "config/records/enemies.h"
#include "config/records/essence_hunt.h"
#include "config/records/maps.h"
#include "config/records/tower.h"
#include "engine/base/format.h"

namespace game {

class ConfigRules {
 public:
  explicit ConfigRules(const ConfigHolder& config, bool tellsOddities = true);

  ConfigRules& At(const Place& place) { return place_ = &place, *this; }
  std::vector<std::string> TakeFaults() { return std::move(faults_); }

  // Documents have numbers for them, and many choose from a list by that number.
  template <DescribedEnum T>
  void CheckKind(T value) {
    if (value != T{} && NameOf(value).empty()) Report("there is no kind {0}", value);
  }
  void CheckNumber(double value);
  void Check(const RewardItem& reward);

  // Equipment and collections
  void Check(const WeaponConfig& weapon);
  void Check(const ArmorConfig& armor);
  void Check(const ChestData& chest);
  void Check(const ChestRollConfig& bags);
  void Check(const PetSystemConfig& pets);
  void Check(const RelicSystemConfig& relics);
  void Check(const RelicConfig& relic);
  void Check(const RelicMinigameConfig& digging);

  // The world and its fights
  void Check(const CombatGlobalAttribute& combat);
  void Check(const MapConfigData& world);
  void Check(const MapSpawnData& map);
  void Check(const SpawnPointData& region);
  void Check(const EnemyData& enemy);
  void Check(const AttackDefinitionConfig& attack);
  void Check(const ProjectileAttackDefinitionConfig& attack);
  void Check(const AreaAttackDefinitionConfig& attack);

  // Modes
  void Check(const OpenerConfigSO& openers);
  void Check(const TowerClimbingData& tower);
  void Check(const FloorData& floor);
  void Check(const WaveEnemyEntry& entry);
  void Check(const EssenceHuntSystemConfig& hunt);
  void Check(const EssenceHuntDifficultyConfig& difficulty);
  void Check(const EssenceHuntSpawnPhaseConfig& phase);
  void Check(const SurvivalConfig& survival);
  void Check(const BossRaidSystemConfig& raid);
  void Check(const BossRaidSeasonConfig& calendar);
  void Check(const BossRaidTimeMilestoneConfig& milestone);
  void Check(const ArenaSystemConfig& arena);
  void Check(const ArenaSeasonConfig& calendar);
  void Check(const ArenaCompetitorConfig& opponents);

  // Of a season's shop.
  template <class ShopItem>
  requires requires(ShopItem item) { item.MaxPurchasePerSeason; }
  void Check(const ShopItem& item) {
    Require(item.Price > 0 || item.MaxPurchasePerSeason > 0, "item {0} is free, as often as one likes", item.Id);
  }

  // Quests
  void Check(const QuestData& quest);
  void Check(const QuestGroupData& chapter);
  void Check(const BattlePassTaskConfig& task);

 private:
  static constexpr int MostAtOnce = 100;  // of anything that one record brings into play

  template <class... Arguments>
  void Require(bool holds, std::string_view otherwise, const Arguments&... arguments) {
    if (!holds) Report(otherwise, arguments...);
  }
  template <class... Arguments>
  void Expect(bool holds, std::string_view otherwise, const Arguments&... arguments) {
    if (tellsOddities_) Require(holds, otherwise, arguments...);
  }
  template <class... Arguments>
  void Report(std::string_view fault, const Arguments&... arguments) {
    constexpr size_t Most = 20;  // a document from outside may have millions
    if (faults_.size() < Most) faults_.push_back(place_->Text() + ": " + Format(fault, arguments...));
  }
  // Members with another name are read over: what was meant by them is missing then.
  void RequireAll(const auto&... lists) { Require((!lists.empty() && ...), "half of it is missing"); }
  void RequireWithin(double value, double least, double most, std::string_view what) {
    Require(least <= value && value <= most, "{0} is {1}, and may be {2} to {3}", what, value, least, most);
  }
  void RequireEnemy(int id) { Require(config_.GetConfig(id), "there is no enemy {0}", id); }
  void RequireModeEnemy(int id) {
    RequireEnemy(id);
    Require(modeEnemies_.contains(id), "enemy {0} has no template for modes", id);
  }
  void RequireRegion(int mapId, int regionId);
  void RequireOpener(int enemyId);  // of a feature; 0 or less: open from the start
  template <class Level>
  void CheckOdds(const std::vector<Level>& levels, const std::set<Rarity>& inStock, double most);
  void CheckLevels(const std::vector<LevelUpgrade>& bands);
  template <class Calendar>
  void CheckSeasons(const Calendar& calendar);

  const ConfigHolder& config_;
  const bool tellsOddities_;
  const Place* place_ = nullptr;
  std::vector<std::string> faults_;

  std::set<std::pair<int, int>> regions_;   // map and region
  std::set<int> inhabitants_;               // enemies of all regions
  std::set<int> modeEnemies_;               // who have a template there
  std::set<Rarity> pets_, relics_, buffs_;  // of which there are some
  std::set<int> quests_;
};

}  // namespace game
