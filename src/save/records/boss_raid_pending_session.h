// A run of the boss raid that was paid for and not yet settled. It lies in the preferences, so that the run counts even
// when the app is gone before its end.
#pragma once
#include <map>
#include <vector>

#include "core/prelude.h"
#include "kinds/damage_type.h"

namespace game {

using DamageByType = std::map<DamageType, float>;

struct BossRaidDamageByTypeEntry {
  game::DamageType DamageType = game::DamageType::None;
  float Damage = 0;
  DESCRIBE(BossRaidDamageByTypeEntry, DamageType, Damage)
};

struct BossRaidPendingSession {
  bool IsActive = false;
  float SessionDamage = 0;
  std::vector<BossRaidDamageByTypeEntry> DamageByTypeList;
  int SeasonNumber = 0;
  bool MatchEndRecorded = false;  // the run counts in the player's season already
  DESCRIBE(BossRaidPendingSession, IsActive, SessionDamage, DamageByTypeList, SeasonNumber, MatchEndRecorded)

  DamageByType GetDamageByTypeDict() const {
    DamageByType damage;
    for (const BossRaidDamageByTypeEntry& entry : DamageByTypeList) damage[entry.DamageType] = entry.Damage;
    return damage;
  }
  void SetDamageByTypeDict(const DamageByType& damage) {
    DamageByTypeList.clear();
    for (const auto& [type, amount] : damage) DamageByTypeList.push_back({type, amount});
  }
};

}  // namespace game
