// Screens that so far have only their frame: a title and a way to close them. Who builds one gives it files of its own.
#pragma once
#include <functional>
#include <vector>

#include "kinds/leaderboard_type.h"
#include "kinds/rank_type.h"
#include "ui/layer_base.h"

namespace game {

struct ArenaOpponentData;

class EssenceHuntLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class ArenaLayer : public LayerBase {
 public:
  void InitLayer() {}
};

class ArenaChallengeLayer : public LayerBase {
 public:
  void InitLayer(const std::vector<ArenaOpponentData>&, float /*playerCombatPower*/,
                 std::function<void()> /*onResetOpponents*/) {}
};

class ArenaShopLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer) { CallOnceHidden(std::move(onHideLayer)); }
};

class ArenaHistoryLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer) { CallOnceHidden(std::move(onHideLayer)); }
};

class RankingRewardsLayer : public LayerBase {
 public:
  void InitLayer(RankType, int /*currentRank*/) {}
};

class LeaderBoardLayer : public LayerBase {
 public:
  void InitLayer(LeaderboardType) {}
  void HideLayer() override;
};

}  // namespace game
