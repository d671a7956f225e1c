// One reward: what kind, which item of that kind, how much.
#pragma once
#include <vector>

#include "config/records/equipment_kinds.h"

namespace game {

// Saves and downloaded configuration carry the numbers: they never change. From 100 on they are those of StatType: such
// a reward adds to the stat of its number.
enum class RewardType {
  None = 0,
  Gem = 2,
  Weapon = 3,  // ItemId: the weapon
  Armor = 4,   // ItemId: the armour
  UpgradeStone = 5,
  Chest = 6,  // ItemId: the chest
  TeleportTicket = 7,
  MainQuestVipUnlock = 8,  // ItemId: the group of quests
  TowerTicket = 9,
  EggPet = 10,
  Pet = 11,  // ItemId: the pet
  PetStone = 12,
  EssenceHuntTicket = 13,
  Relic = 14,  // ItemId: the relic
  RelicDust = 15,
  DiggingShovel = 16,
  SkipAdsTicket = 17,
  BossRaidTicket = 18,
  BossRaidToken = 19,
  ArenaTicket = 20,
  ArenaToken = 21,

  MaxHealth = 100,
  HealthRegen = 101,
  AttackSpeed = 102,
  CritChance = 103,
  CritDamage = 104,
  AttackRange = 105,
  MoveSpeed = 106,
  LifeSteal = 107,
  SkillDamage = 108,
  CooldownReduction = 109,
  SkillCooldown = 110,
  Attack = 200,
  StrikeAttack = 201,
  PierceAttack = 202,
  SlashAttack = 203,
  MagicAttack = 204,
  Defense = 300,
  StrikeResistance = 301,
  PierceResistance = 302,
  SlashResistance = 303,
  MagicResistance = 304,
  StrikeDefense = 305,
  PierceDefense = 306,
  SlashDefense = 307,
  MagicDefense = 308,
  XpMultiplier = 400,
  DropRate = 401
};
DESCRIBE_ENUM(RewardType, None, Gem, Weapon, Armor, UpgradeStone, Chest, TeleportTicket, MainQuestVipUnlock,
              TowerTicket, EggPet, Pet, PetStone, EssenceHuntTicket, Relic, RelicDust, DiggingShovel, SkipAdsTicket,
              BossRaidTicket, BossRaidToken, ArenaTicket, ArenaToken, MaxHealth, HealthRegen, AttackSpeed, CritChance,
              CritDamage, AttackRange, MoveSpeed, LifeSteal, SkillDamage, CooldownReduction, SkillCooldown, Attack,
              StrikeAttack, PierceAttack, SlashAttack, MagicAttack, Defense, StrikeResistance, PierceResistance,
              SlashResistance, MagicResistance, StrikeDefense, PierceDefense, SlashDefense, MagicDefense, XpMultiplier,
              DropRate)

// How a pet or a relic came: for the first time, or as fragments, since the player has it already.
enum class Arrival : uint8_t { Untold, New, Fragments };

struct RewardItem {
  game::RewardType RewardType = game::RewardType::None;
  int ItemId = 0;
  float Quantity = 0;  // whole for what is counted, the value itself for a stat
  game::Rarity Rarity = game::Rarity::Common;
  Arrival CameAs = Arrival::Untold;  // for who shows it; never stored
  DESCRIBE(RewardItem, RewardType, ItemId, Quantity, Rarity)
  bool operator==(const RewardItem&) const = default;
};
using RewardItems = std::vector<RewardItem>;

// Adds up what is of the same kind, in the order of its first appearance.
RewardItems CombineRewards(const RewardItems& rewards);

}  // namespace game
