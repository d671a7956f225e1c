// What a player's record is worth in a fight, with all that is worn. Of the player at this device it is what the hero
// has at this moment.
#pragma once

namespace game {

enum class StatType;
struct PlayerData;

struct PlayerNumbers {
  static float CombatPower(const PlayerData& player);
  static float BaseStat(const PlayerData& player, StatType stat);
  static float FinalStat(const PlayerData& player, StatType stat);
  static bool IsPercent(StatType stat);
};

}  // namespace game
