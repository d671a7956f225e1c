/*
 * Converts between damage kinds, stats, rewards and weapon types. Apart from the weapon switch
 * this is arithmetic on enum numbers, so renumbering any of those enums means changing the offsets
 * here too.
 */
#include "config/attack_families.h"

#include <algorithm>
#include <stdexcept>

#include "config/records/equipment_kinds.h"
#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/format.h"
#include "kinds/damage_type.h"
#include "kinds/stat_type.h"

namespace game {

// The numbers of the families line up.
static bool IsBetween(int value, int first, int last) { return first <= value && value <= last; }
// Only 1 to 4 are cast; anything else becomes None, so callers may subtract their offset without
// checking the range first.
static DamageType DamageAt(int number) {
  return IsBetween(number, 1, 4) ? static_cast<DamageType>(number) : DamageType::None;
}

bool InfinityHelper::IsAtkStat(RewardType type) { return IsBetween(static_cast<int>(type), 200, 204); }

DamageType InfinityHelper::GetDamageTypeFromRewardType(RewardType attack) {
  // 203 gives damage kind 3, while 200 gives 0 and thus None.
  return DamageAt(static_cast<int>(attack) - 200);
}
DamageType InfinityHelper::GetDamageTypeFromResistant(StatType resistance) {
  // Resistances count from 301, so 304 gives 4 and 305 already gives None.
  return DamageAt(static_cast<int>(resistance) - 300);
}
RewardType InfinityHelper::GetRewardTypeFromDamageType(DamageType damage) {
  // Negative kinds are raised to 0 and end at 200.
  return static_cast<RewardType>(200 + std::max(static_cast<int>(damage), 0));
}
RewardType InfinityHelper::GetRewardTypeFromStatType(StatType stat) {
  const int number = static_cast<int>(stat);
  // These two ranges keep their number across both enums; every other stat falls back to Attack.
  return IsBetween(number, 201, 204) || IsBetween(number, 305, 308) ? static_cast<RewardType>(number)
                                                                    : RewardType::Attack;
}

RewardType InfinityHelper::GetRewardTypeFromWeaponType(WeaponType type) {
  switch (type) {
    case WeaponType::Sword:
    case WeaponType::DualBlades: return RewardType::SlashAttack;
    case WeaponType::Bow:
    case WeaponType::Gun: return RewardType::PierceAttack;
    case WeaponType::Axe:
    case WeaponType::Hammer: return RewardType::StrikeAttack;
    case WeaponType::Staff:
    case WeaponType::Book: return RewardType::MagicAttack;
    default: throw std::out_of_range(Format("weaponType: {0} has no attack of its own", type));
  }
}

}  // namespace game
