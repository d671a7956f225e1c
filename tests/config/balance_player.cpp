/*
 * Works out by formula, without running the game, how long a player takes for a map and how strong
 * he is by then. BeatMap, PlayUntilBoss and Stay set the map and a time limit, then lead through
 * quests or regions to Kill. Kill moves the clock and, after a win, collects rewards, spends
 * stones and gems and puts on better gear, which changes the next fights. Damage is an average
 * while rewards are drawn at random, so runs differ. Gear is worn only after MergeAndEquip, which
 * has to follow a change of what he owns or of the map.
 */
#include "tests/config/balance_player.h"

#include <algorithm>
#include <cmath>

#include "combat/hits/damage_calculator.h"
#include "config/assets/economy_assets.h"
#include "config/assets/slot_assets.h"
#include "config/map_growth.h"
#include "config/records/enemies.h"
#include "config/records/quests.h"
#include "core/fight_formulas.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/grown_rewards.h"
#include "save/records/player_stats_config.h"

namespace game {
namespace {

constexpr double SecondsBetween = 1.8;  // from one enemy to the next
constexpr double HitsTaken = 0.5;       // the rest is dodged
constexpr double SecondsLost = 30;      // by a death
constexpr int FirstArmorSlot = 201;
constexpr int WhoOpensTheShop = 4;
constexpr int PriceOfBoosts = 49;  // of the smallest

template <class List>
const auto& Any(const List& list) {
  return Random::Pick(list);
}

}  // namespace

BalancePlayer::BalancePlayer(const ConfigHolder& config) : config_(config) {
  for (const StatValue& stat : config.PlayerStatsConfig->BaseStats) stats_[stat.StatType] = stat.Value;
  ownedWeapons_ = {{111, 1}, {211, 1}};  // the second comes out of the first chest
  MergeAndEquip();
}

// ---- what the player is worth ----

double BalancePlayer::WeaponDamage(const WeaponConfig& weapon, int slot) const {
  const auto level = slotLevels_.find(slot);
  return DamageCalculator::GetWeaponDamage(weapon, level == slotLevels_.end() ? 1 : level->second);
}

// Armour goes through the weapon formula, with its bonuses hung on an invented weapon. Those of
// the real weapons are left to HitsFor, as they count for that weapon's own hits. at() throws for
// a stat that neither the base stats nor a reward has set.
float BalancePlayer::Stat(StatType stat) const {
  WeaponConfig worn;  // its bonuses are all that the armour gives
  for (size_t i = 0; i < armors_.size(); ++i) {
    if (!armors_[i]) continue;
    EquipmentStatBonus defense = armors_[i]->DefenseBonus;
    const auto level = slotLevels_.find(FirstArmorSlot + static_cast<int>(i));
    if (level != slotLevels_.end()) defense.Value = DamageCalculator::GetArmorDefense(*armors_[i], level->second);
    worn.StatBonuses.push_back(defense);
    worn.StatBonuses.insert(worn.StatBonuses.end(), armors_[i]->StatBonuses.begin(), armors_[i]->StatBonuses.end());
  }
  return DamageCalculator::ApplyWeaponStatBonuses(stats_.at(stat), worn, stat);
}

// Average damage a second with the weapons of one element. A critical hit adds its surplus by its
// chance: 0.2 and 1.5 give 0.2 * 0.5 + 1 = 1.1. The skill of an epic or better weapon is spread
// over its cooldown. The place in weapons_ plus one is the slot number.
double BalancePlayer::HitsFor(DamageType element) const {
  double sum = 0;
  for (size_t i = 0; i < weapons_.size(); ++i) {
    const WeaponConfig* weapon = weapons_[i];
    if (!weapon || weapon->DamageType != element) continue;
    const auto own = [&](StatType stat) { return DamageCalculator::ApplyWeaponStatBonuses(Stat(stat), *weapon, stat); };
    const double hit =
        own(static_cast<StatType>(200 + static_cast<int>(element))) + WeaponDamage(*weapon, static_cast<int>(i) + 1);
    const double critical = own(StatType::CritChance) * (own(StatType::CritDamage) - 1) + 1;
    const double skill = weapon->Rarity >= Rarity::Epic ? hit * weapon->SkillDamage / weapon->SkillCooldown : 0;
    sum += critical * (hit * weapon->WeaponStat.AttackSpeed + skill);
  }
  return sum;
}

double BalancePlayer::Power() const {
  double sum = 0;
  for (int element = 1; element <= 4; ++element) sum += HitsFor(static_cast<DamageType>(element));
  return sum;
}

// ---- fights ----

BalancePlayer::Fight BalancePlayer::Against(const EnemyData& enemy, const MapSpawnData& map) const {
  // operator[] gives 0 for a stat the enemy lacks, which then means no resistance or no attack.
  std::map<StatType, float> its;
  for (const StatValue& stat : enemy.BaseStats) its[stat.StatType] = stat.Value;
  double perSecond = 0;
  for (int element = 1; element <= 4; ++element)
    perSecond += HitsFor(static_cast<DamageType>(element)) * (1 - its[static_cast<StatType>(300 + element)]);
  // A fight lasts at least 0.7 seconds. Without damage the division gives infinity, which CanWin
  // refuses.
  Fight fight{.seconds = std::max<double>(its[StatType::MaxHealth] / perSecond, 0.7)};

  const float defense = Stat(static_cast<StatType>(304 + static_cast<int>(enemy.EnemyDamageType)));
  const double hit = its[StatType::Attack] * (1 - InfinityHelper::CalculateArmorDamageReduction(defense, map.K));
  double attacks = 0;
  // Turns an attack into a rate: a cooldown of 2 and a cast delay of 0.4 give one in 2.6 seconds,
  // and a skill is weighted by SkillDamage. The attacks run side by side, so their rates are
  // summed.
  const auto add = [&](const AttackDefinitionConfig& attack) {  // it rests when its clip is over
    attacks += (attack.IsSkill ? its[StatType::SkillDamage] : 1) / (attack.Cooldown + 1.5 * attack.AttackCastDelay);
  };
  for (const auto& attack : enemy.MeleeAttackDefinitions) add(attack.AttackConfig);
  for (const auto& attack : enemy.ProjectileAttackDefinitions) add(attack.AttackConfig);
  for (const auto& attack : enemy.AreaAttackDefinitions) add(attack.Attack);
  fight.damage = fight.seconds * attacks * hit * HitsTaken;
  return fight;
}

// Regeneration during the fight counts as extra health: with 100 health and 2 a second, he
// survives less than 140 damage in 20 seconds. Three minutes or more count as lost.
bool BalancePlayer::CanWin(const Fight& fight) const {
  return fight.damage < Stat(StatType::MaxHealth) + Stat(StatType::HealthRegen) * fight.seconds && fight.seconds < 180;
}

// Measured from here_, which Kill moves; the first of equals wins. Map ids start at 1, hence the
// index. Do uses the answer without a check, so a kill quest has to name a region of the current
// map.
const SpawnPointData* BalancePlayer::NearestOf(const QuestData& quest) const {
  const SpawnPointData* nearest = nullptr;
  for (const SpawnPointData& region : config_.GetMaps()[static_cast<size_t>(mapId_ - 1)].SpawnRegions) {
    if (std::ranges::count(quest.TargetIDs, region.regionId) == 0) continue;
    if (!nearest || Distance(here_, region.position) < Distance(here_, nearest->position)) nearest = &region;
  }
  return nearest;
}

void BalancePlayer::Kill(const SpawnPointData& region) {
  here_ = region.position;
  const MapSpawnData& map = config_.GetMaps()[static_cast<size_t>(mapId_ - 1)];
  const EnemyData& enemy = *config_.GetConfig(region.enemyId);
  const Fight fight = Against(enemy, map);
  const double cycle = fight.seconds + SecondsBetween;
  // Several enemies share the cooldown: 30 seconds for 5 of them make one in 6 seconds, and that
  // is the pace when a cycle is shorter.
  const double respawn = region.spawnCount > 1 ? region.pointCooldown / region.spawnCount : 0;
  // What regeneration doesn't restore within the cycle is made up at three times its speed: 50
  // damage at 1 a second over 10 seconds leaves 40, or about 13 seconds of rest.
  const double rest = std::max(0.0, fight.damage - Stat(StatType::HealthRegen) * cycle) /
                      (Stat(StatType::HealthRegen) * 3);  // at a fire
  seconds_ += std::max(cycle, respawn) + rest;
  if (!CanWin(fight)) {
    ++deaths_, seconds_ += SecondsLost;
    return;
  }
  ++kills_;
  // It goes by enemy, not by region, and the bonus takes the place of the usual drop.
  const bool isFirst = killed_.insert(enemy.ID).second;
  if (isFirst && !region.FirstBonusRewards.empty())
    Earn(region.FirstBonusRewards);
  else
    Earn(Any(region.Rewards));
  // Chests bought by SpendGems may hold gear, so MergeAndEquip comes last.
  SpendStones();
  SpendGems();
  MergeAndEquip();
}

// Where the most of it can be won in the time, among enemies that are not too strong.
void BalancePlayer::Farm(RewardType wanted) {
  const MapSpawnData& map = config_.GetMaps()[static_cast<size_t>(mapId_ - 1)];
  const SpawnPointData* best = nullptr;
  double most = -1;
  for (const SpawnPointData& region : map.SpawnRegions) {
    const EnemyData& enemy = *config_.GetConfig(region.enemyId);
    const Fight fight = Against(enemy, map);
    if (region.pointType != SpawnPointType::Dynamic || region.SpawnMaxPerDay > 0 || !CanWin(fight)) continue;
    double worth = 0;
    // One reward of the list is drawn for a kill, so each counts for its share: 10 gems in a list
    // of two are worth 5.
    for (const RewardItem& reward : region.Rewards)
      if (reward.RewardType == wanted) worth += reward.Quantity / static_cast<double>(region.Rewards.size());
    worth /= fight.seconds + SecondsBetween;
    if (worth > most) most = worth, best = &region;
  }
  // If no region qualifies he tries the first one anyway. Even a defeat moves the clock, so the
  // loops around Farm reach their limit.
  Kill(best ? *best : map.SpawnRegions.front());
}

// ---- quests ----

double BalancePlayer::BeatMap(int mapId, double mostMinutes) {
  // limit_ is a point on his clock, not a duration. The map has to be set before MergeAndEquip,
  // which opens weapon slots by it.
  mapId_ = mapId, limit_ = seconds_ + mostMinutes * 60;
  MergeAndEquip();
  for (const QuestData* quest : config_.GetSortedQuestsForGroup(mapId)) {
    Follow(*quest);
    if (seconds_ >= limit_) break;
  }
  return Minutes();
}

// Stops before the kill quest whose first target is the region of the boss, which has to be on
// this map. Once 400 minutes have passed, the remaining quests take no time and pay nothing.
double BalancePlayer::PlayUntilBoss(int mapId, int boss) {
  mapId_ = mapId, limit_ = seconds_ + 400 * 60;
  MergeAndEquip();
  const auto& regions = config_.GetMaps()[static_cast<size_t>(mapId - 1)].SpawnRegions;
  const auto home = std::ranges::find(regions, boss, &SpawnPointData::enemyId);
  for (const QuestData* quest : config_.GetSortedQuestsForGroup(mapId)) {
    if (quest->QuestType == QuestType::KillEnemy && quest->TargetIDs.front() == home->regionId) break;
    Follow(*quest);
  }
  return Minutes();
}

// Ten turns for a region, then the next: turns 0 to 9 go to the first, 10 to 19 to the second. A
// region passed over costs no time, so the map needs one that qualifies for the loop to end.
void BalancePlayer::Stay(int mapId, double minutes) {
  constexpr size_t KillsInARow = 10;
  mapId_ = mapId, limit_ = seconds_ + minutes * 60;
  MergeAndEquip();
  const MapSpawnData& map = config_.GetMaps()[static_cast<size_t>(mapId - 1)];
  for (size_t turn = 0; seconds_ < limit_; ++turn) {
    const SpawnPointData& region = map.SpawnRegions[turn / KillsInARow % map.SpawnRegions.size()];
    const EnemyData& enemy = *config_.GetConfig(region.enemyId);
    const bool isOrdinary = region.pointType == SpawnPointType::Dynamic && region.SpawnMaxPerDay == 0;
    if (isOrdinary && !IsBoss(enemy.EnemyType) && (region.regionId == 0 || CanWin(Against(enemy, map)))) Kill(region);
  }
  limit_ = INFINITY;
}

// A quest cut off by the limit counts as unfinished and pays nothing.
void BalancePlayer::Follow(const QuestData& quest) {
  Do(quest);
  if (seconds_ < limit_) Earn(quest.NormalRewards);
}

void BalancePlayer::Do(const QuestData& quest) {
  const MapSpawnData& map = config_.GetMaps()[static_cast<size_t>(mapId_ - 1)];
  const auto farmUntil = [&](RewardType wanted, auto isDone) {
    while (!isDone() && seconds_ < limit_) Farm(wanted);
  };
  // The goal is fixed at the start, on top of what was counted before: with 3 upgrades done and 2
  // asked for, he farms until 5. The counter is held by reference because Kill raises it through
  // the methods it calls.
  const auto countUntil = [&](RewardType wanted, const int& counter) {
    farmUntil(wanted, [&, goal = counter + quest.TargetCount] { return counter >= goal; });
  };
  const auto growUntil = [&](auto isDone) {
    for (size_t turn = 0; !isDone() && seconds_ < limit_; ++turn)
      Farm(map.StatsUnlocked[turn / 10 % map.StatsUnlocked.size()]);
  };
  switch (quest.QuestType) {
    case QuestType::KillEnemy: {
      const SpawnPointData* const region = NearestOf(quest);
      const EnemyData& enemy = *config_.GetConfig(region->enemyId);
      for (int count = 0; count < quest.TargetCount && seconds_ < limit_; ++count) {
        growUntil([&] { return CanWin(Against(enemy, map)); });
        Kill(*region);
      }
      break;
    }
    case QuestType::UpgradeSlot: return countUntil(RewardType::UpgradeStone, upgrades_);
    case QuestType::Merge: return countUntil(RewardType::Weapon, merges_);
    case QuestType::OpenChestShop: needsChest_ = true; return countUntil(RewardType::Gem, chests_);
    case QuestType::FarmStat: {
      // The target is the number of both the reward and the stat, and TargetCount is a total to
      // reach, not a gain.
      const int stat = quest.TargetIDs.front();
      return farmUntil(static_cast<RewardType>(stat),
                       [&] { return stats_[static_cast<StatType>(stat)] >= static_cast<float>(quest.TargetCount); });
    }
    case QuestType::PlayTimeMinutes:
      return growUntil([this, end = seconds_ + 60 * quest.TargetCount] { return seconds_ >= end; });
    default: break;  // it takes place elsewhere
  }
}

// ---- rewards ----

void BalancePlayer::Earn(const RewardItems& rewards) {
  for (const RewardItem& reward : rewards) Earn(reward);
}
// Gear counts as one piece whatever the quantity. Chests call this again for what they hold, which
// is gear or stones, never another chest. From 100 on, the reward's number is also the stat's;
// other kinds are dropped.
void BalancePlayer::Earn(const RewardItem& reward) {
  const int count = static_cast<int>(reward.Quantity);
  switch (reward.RewardType) {
    case RewardType::Gem: gems_ += count; break;
    case RewardType::UpgradeStone: stones_ += count; break;
    case RewardType::Weapon: ++ownedWeapons_[reward.ItemId]; break;
    case RewardType::Armor: ++ownedArmors_[reward.ItemId]; break;
    case RewardType::Chest:
      for (int i = 0; i < count; ++i) Earn(DrawFromChest(config_, reward.ItemId, mapId_));
      break;
    default:
      if (static_cast<int>(reward.RewardType) >= 100)
        stats_[static_cast<StatType>(reward.RewardType)] += reward.Quantity;
  }
}

RewardItem BalancePlayer::DrawFromChest(const ConfigHolder& config, int id, int mapId) {
  const ChestData& chest = *config.ChestDataSO->GetChestDataByID(id);
  // The rates take their shares off the draw until nothing is left: with 0.5 and 0.3, a draw of
  // 0.6 falls to 0.1, then below zero, and gets the second rarity. What the rates leave over, here
  // 0.2, gives stones.
  float left = Random::Value();
  for (const RarityRate& rate : chest.RarityRates) {
    left -= rate.Rate;
    if (left > 0) continue;
    const Rarity rarity = rate.Rarity;
    const auto weapons =
        InfinityHelper::GetListWeaponByRarity(rarity, config.GetWeaponConfigs(), mapId, config.GetMaps());
    const auto armors = InfinityHelper::GetListArmorByRarity(rarity, config.GetArmorConfigs(), mapId, config.GetMaps());
    // Weapons and armour share one draw: with 6 and 2 of them, 0 to 5 is a weapon, 6 and 7 are
    // armour.
    const size_t pick = static_cast<size_t>(Random::Range(0, static_cast<int>(weapons.size() + armors.size())));
    if (pick < weapons.size()) return {RewardType::Weapon, weapons[pick], 1, rarity};
    return {RewardType::Armor, armors[pick - weapons.size()], 1, rarity};
  }
  constexpr float Pack = 70;  // on average
  return {RewardType::UpgradeStone, 0, Pack};
}

// The lowest slot first.
void BalancePlayer::SpendStones() {
  std::vector<int> slots;
  for (size_t i = 0; i < weapons_.size(); ++i) slots.push_back(static_cast<int>(i) + 1);
  for (size_t i = 0; i < armors_.size(); ++i) slots.push_back(FirstArmorSlot + static_cast<int>(i));
  for (;;) {
    const int slot = *std::ranges::min_element(slots, {}, [&](int id) { return std::max(slotLevels_[id], 1); });
    int& level = slotLevels_[slot];
    level = std::max(level, 1);
    const int cost = config_.GetSlotUpgradeCost(level);
    if (stones_ < cost) return;
    stones_ -= cost, ++level, ++upgrades_;
  }
}

void BalancePlayer::Buy(int gems) {
  gems_ += gems;
  SpendGems();
  MergeAndEquip();
}

// What serves him best, unless a quest asks for a chest. He thinks of a thousand gems, as a single chest tells little.
void BalancePlayer::SpendGems() {
  constexpr int ThinksOf = 1000, ThinksAgainAfter = 250;
  if (!HasBeaten(WhoOpensTheShop)) return;
  for (;;) {
    // The wish holds until 250 gems are spent, chests for a quest included: with boosts at 49 that
    // takes six, or 294 gems.
    if (gemsForWish_ <= 0) {
      const auto growth = [this](const Good& good) { return GrowthBy(good, ThinksOf); };
      wish_ = std::ranges::max(Goods(), {}, growth), gemsForWish_ = ThinksAgainAfter;
    }
    const Good good = needsChest_ ? ChestFor(1) : wish_;
    // He saves up for the chosen good instead of taking something cheaper.
    if (gems_ < good.price) return;
    gems_ -= good.price, gemsForWish_ -= good.price;
    Earn(good.reward);
    if (good.reward.RewardType == RewardType::Chest) ++chests_, needsChest_ = false;
    SpendStones();
  }
}

std::vector<BalancePlayer::Good> BalancePlayer::Goods() const {
  std::vector<Good> goods{ChestFor(1), ChestFor(2)};
  const auto add = [&](RewardType boost) { goods.push_back({PriceOfBoosts, BoostOf(config_, boost, mapId_)}); };
  add(RewardType::MaxHealth);
  add(RewardType::UpgradeStone);
  for (const WeaponConfig* weapon : weapons_) add(static_cast<RewardType>(200 + static_cast<int>(weapon->DamageType)));
  return goods;
}

// Tries the good on a copy, which gets it as often as the gems allow: 1000 at 49 make 20. The
// ratio is 1 for no gain, while a tenth more of both power and health gives 1.21. The copy must
// not call SpendGems, which would lead back here.
double BalancePlayer::GrowthBy(const Good& good, int gems) const {
  BalancePlayer other = *this;
  for (int left = gems; left >= good.price; left -= good.price) other.Earn(good.reward);
  other.SpendStones();
  other.MergeAndEquip();
  return other.Power() * other.Stat(StatType::MaxHealth) / (Power() * Stat(StatType::MaxHealth));
}

BalancePlayer::Good BalancePlayer::ChestFor(int id) const {
  return {config_.ChestDataSO->GetChestDataByID(id)->GemCost, {RewardType::Chest, id, 1}};
}

RewardItem BalancePlayer::BoostOf(const ConfigHolder& config, RewardType stat, int mapId) {
  // The price is compared without its fraction. Such a product has to exist, as the search result
  // is used directly.
  const auto isCheapest = [&](const StatProduct& product) {
    return product.Reward.RewardType == stat && Truncate(product.RealPrice) == PriceOfBoosts;
  };
  const RewardItem& boost = std::ranges::find_if(config.GetStatProducts(), isCheapest)->Reward;
  return {stat, 0, std::floor(ValueOnMap(boost, mapId))};
}

void BalancePlayer::MergeAndEquip() {
  // Three pieces become one of the next rarity as long as four are there: 10 turn into 1 and 3
  // better ones. Adding to a std::map leaves its iterators and references valid, and a next id
  // that is higher is reached in the same pass, so merges can chain.
  const auto merge = [&](std::map<int, int>& owned, auto nextOf) {
    for (auto& [id, count] : owned)
      if (const int next = nextOf(id); next > 0)
        while (count >= 4) count -= 3, ++owned[next], ++merges_;  // one stays in its slot
  };
  merge(ownedWeapons_, [&](int id) { return config_.GetWeaponConfig(id)->NextRarityWeaponID; });
  merge(ownedArmors_, [&](int id) { return config_.GetArmorConfig(id)->NextRarityArmorID; });

  std::vector<const WeaponConfig*> best;  // of each element
  for (const auto& [id, count] : ownedWeapons_)
    if (count > 0) best.push_back(config_.GetWeaponConfig(id));
  // Rarest first; equals stay in the order of their ids, as the map gave them.
  std::ranges::stable_sort(best, std::greater(), [](const WeaponConfig* weapon) { return weapon->Rarity; });
  weapons_.clear();
  // An open slot takes the rarest weapon of an element not yet worn. If there is none it adds
  // nothing, so weapons_ holds no null entries.
  for (const WeaponSlotConfigData& slot : config_.InventorySlotConfigSO->weaponSlotConfigs) {
    if (slot.LevelOpen > mapId_) continue;
    const auto isNew = [&](const WeaponConfig* weapon) {
      return !std::ranges::count(weapons_, weapon->DamageType, &WeaponConfig::DamageType);
    };
    const auto found = std::ranges::find_if(best, isNew);
    if (found != best.end()) weapons_.push_back(*found);
  }
  armors_.assign(2, nullptr);
  for (const auto& [id, count] : ownedArmors_) {
    const ArmorConfig* armor = config_.GetArmorConfig(id);
    // A reference to the pointer, so the assignment below changes armors_ itself. Among equal
    // rarities the lower id stays on.
    const ArmorConfig*& worn = armors_[armor->ArmorType == ArmorType::Helmet ? 0 : 1];
    if (count > 0 && (!worn || worn->Rarity < armor->Rarity)) worn = armor;
  }
}

}  // namespace game
