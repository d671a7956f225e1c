// A player of average skill who follows the main quests, for judging the numbers of the game. It fights by the game's
// own formulas and is paid from its own tables; only walking, dodging and shopping are guesses.
#pragma once
#include <map>
#include <set>
#include <vector>

#include "config/config_holder.h"
#include "config/records/maps.h"
#include "config/records/reward_item.h"

namespace game {

class BalancePlayer {
 public:
  explicit BalancePlayer(const ConfigHolder& config);

  // Plays until the map's boss is dead, or the time is up. The answer is the minutes played so far.
  double BeatMap(int mapId, double mostMinutes);
  double PlayUntilBoss(int mapId, int boss);  // as he comes to it
  // One quest of the map that it plays on; and its reward.
  void Follow(const QuestData& quest);

  // Stays on a map without quests, and goes round all enemies that it can beat.
  void Stay(int mapId, double minutes);

  // Spends gems that it has paid for.
  void Buy(int gems);

  // What gems buy everybody at this point of the game; and how many times stronger and tougher so many gems of it make him.
  struct Good {
    int price = 0;
    RewardItem reward;
  };
  std::vector<Good> Goods() const;
  double GrowthBy(const Good& good, int gems) const;

  // What everybody buys. Chests hold equipment of the maps that are open, else stones.
  static RewardItem DrawFromChest(const ConfigHolder& config, int id, int mapId);
  static RewardItem BoostOf(const ConfigHolder& config, RewardType stat, int mapId);

  double Minutes() const { return seconds_ / 60; }
  double HitsFor(DamageType element) const;  // damage a second against no armour
  double Power() const;
  float Stat(StatType stat) const;
  const std::map<int, int>& SlotLevels() const { return slotLevels_; }
  std::vector<const WeaponConfig*> Weapons() const { return weapons_; }
  std::vector<const ArmorConfig*> Armors() const { return armors_; }
  bool HasBeaten(int enemy) const { return killed_.contains(enemy); }
  const std::map<StatType, float>& BareStats() const { return stats_; }
  int Deaths() const { return deaths_; }
  int Kills() const { return kills_; }

 private:
  struct Fight {
    double seconds = 0;  // until the enemy is dead
    double damage = 0;   // that the player takes meanwhile
  };
  Fight Against(const EnemyData& enemy, const MapSpawnData& map) const;
  bool CanWin(const Fight& fight) const;
  const SpawnPointData* NearestOf(const QuestData& quest) const;
  void Kill(const SpawnPointData& region);
  void Farm(RewardType wanted);  // one kill
  void Do(const QuestData& quest);
  void Earn(const RewardItem& reward);
  void Earn(const RewardItems& rewards);
  void SpendStones();
  void SpendGems();
  Good ChestFor(int id) const;
  void MergeAndEquip();
  double WeaponDamage(const WeaponConfig& weapon, int slot) const;

  const ConfigHolder& config_;
  int mapId_ = 1;
  Vector3 here_;
  double seconds_ = 0, limit_ = 0;
  std::map<StatType, float> stats_;
  std::map<int, int> slotLevels_;
  std::map<int, int> ownedWeapons_, ownedArmors_;  // by identifier
  std::vector<const WeaponConfig*> weapons_;       // by slot, the held one first
  std::vector<const ArmorConfig*> armors_;
  std::map<int, double> nextSpawn_;  // of bosses, by region
  std::set<int> killed_;             // enemies: the first kill pays more
  int stones_ = 0, gems_ = 0, upgrades_ = 0, merges_ = 0, chests_ = 0, deaths_ = 0, kills_ = 0;
  Good wish_;
  int gemsForWish_ = 0;  // then he thinks again
  bool needsChest_ = false;
};

}  // namespace game
