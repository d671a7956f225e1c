// Whether the battle pass is open to the player, and whether something in it waits to be claimed.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class BattlePassManager : public MonoSingleton<BattlePassManager> {
 public:
  bool IsBattlePassUnlocked() const;
  bool HasAnyClaimable() const;          // a reward of a reached level, or of a task
  void TryTrackStartBattlePass() const;  // reports that the player can see the season, once in each
};

}  // namespace game
