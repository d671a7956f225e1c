// Numbers that mean the same wherever they stand.
#include "config/check/config_rules.h"

namespace game {
namespace {

struct Limits {
  std::string_view member;
  double least, most;
};

// What a document leaves out is 0 in most records: then everybody could buy all there is.
constexpr double Dearest = 1'000'000;
constexpr Limits NumberLimits[] = {
    {"GemCostPerTicket", 1, Dearest},
    {"GemCostPerTeleport", 1, Dearest},
    {"RealPrice", 1, Dearest},
    {"PurchasesX10Sale", 0, 0.9},
    // from level to level
    {"BaseCostLevel2", 1, Dearest},
    {"R_Parameter", 1, 10},
    {"LevelBonusRatio", 0, 1},
    // how the shop's boosts and stones grow from map to map; factors below 0 would take some away
    {"ShopStatA", -10, 10},
    {"ShopStatK", 0, 1000},
    {"ShopStatC", -10, 10},
    {"ShopUpgradeScrollMultiplier", 0, 1000},
    // of a weapon
    {"BaseDamage", 0, 1e9},
    {"AttackSpeed", 0.1, 20},
    {"AttackRange", 0.5, 100},
    // rounds, which are multiplied
    {"SpawnMaxPerDay", -1e9, 1000},  // 0 or less: no limit
    // seconds
    {"delayRespawn", 0, 60},
};

}  // namespace

void ConfigRules::CheckNumber(double value) {
  const auto limits = std::ranges::find(NumberLimits, place_->name, &Limits::member);
  if (limits != std::end(NumberLimits)) RequireWithin(value, limits->least, limits->most, "it");
}

}  // namespace game
