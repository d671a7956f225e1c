// Makes a fighter of the player's saved record: its stats, then its equipment, pets and relics.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/stat_type.h"

namespace game {

class PlayerInstance;

class PlayerLoader final : public Component {
 public:
  void OnChecked() override;
  void OnCreated() override;
  void OnDestroyed() override;

  void LoadPlayer();
  void LoadStats(const std::vector<StatValue>& stats);

 private:
  void OnPlayerRewardStat(StatType stat, float value);  // the stat's new total

  Ref<PlayerInstance> thisPlayer;
  bool _useTestStats = false;
  std::vector<StatValue> _testStats;
  DESCRIBE(PlayerLoader, thisPlayer, _useTestStats, _testStats)
};

}  // namespace game
