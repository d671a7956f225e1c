#include "modes/layers.h"

#include "engine/base/register.h"

COMPONENT(game::TowerClimbingLayer)
COMPONENT(game::TowerRepeatSweepLayer)
COMPONENT(game::MileStoneTowerLayer)
COMPONENT(game::EssenceHuntLayer)
COMPONENT(game::BossRaidLayer)
COMPONENT(game::BossRaidMissionLayer)
COMPONENT(game::BossRaidShopLayer)
COMPONENT(game::ArenaLayer)
COMPONENT(game::ArenaChallengeLayer)
COMPONENT(game::ArenaShopLayer)
COMPONENT(game::ArenaHistoryLayer)
COMPONENT(game::RankingRewardsLayer)
COMPONENT(game::LeaderBoardLayer)
