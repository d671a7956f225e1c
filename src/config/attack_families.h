// Slash, pierce, strike and magic: the kind of damage, the stats that belong to it, and the weapons that deal it.
// Nothing in the game calls GetRewardTypeFromDamageType, GetRewardTypeFromStatType and GetRewardTypeFromWeaponType yet.
#pragma once

namespace game {

enum class DamageType;
enum class RewardType;
enum class StatType;
enum class WeaponType;

namespace InfinityHelper {

bool IsAtkStat(RewardType type);
DamageType GetDamageTypeFromRewardType(RewardType attack);
DamageType GetDamageTypeFromResistant(StatType resistance);
RewardType GetRewardTypeFromDamageType(DamageType damage);
RewardType GetRewardTypeFromStatType(StatType stat);      // attacks and defences by kind of damage
RewardType GetRewardTypeFromWeaponType(WeaponType type);  // throws for a kind without an attack of its own

}  // namespace InfinityHelper
}  // namespace game
