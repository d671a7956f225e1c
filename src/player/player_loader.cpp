#include "player/player_loader.h"

#include "combat/character_stats.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

COMPONENT(game::PlayerLoader)

namespace game {

void PlayerLoader::OnChecked() {
  if (!thisPlayer) thisPlayer = Get<PlayerInstance>();
}

void PlayerLoader::OnCreated() {
  if (_useTestStats) LoadStats(_testStats);
  GameEvents::OnPlayerRewardStat.Add(this, &PlayerLoader::OnPlayerRewardStat);
}
void PlayerLoader::OnDestroyed() { GameEvents::OnPlayerRewardStat.Remove(this, &PlayerLoader::OnPlayerRewardStat); }

void PlayerLoader::LoadPlayer() { LoadPlayerStats(); }

void PlayerLoader::LoadStats(const std::vector<StatValue>& stats) {
  for (const StatValue& stat : stats) OnPlayerRewardStat(stat.StatType, stat.Value);
}

void PlayerLoader::LoadPlayerStats() {
  if (!DataManager::PlayerData) return;
  for (const auto& stat : DataManager::PlayerData->PlayerStats)
    if (stat) OnPlayerRewardStat(stat->StatType, stat->Value);
}

void PlayerLoader::OnPlayerRewardStat(StatType stat, float value) {
  if (thisPlayer && thisPlayer->Stats) thisPlayer->Stats->SetBaseValue(stat, value);
}

}  // namespace game
