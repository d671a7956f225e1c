/*
 * Registers seven screens as components and gives LayerManager the calls that open them. Each of
 * those calls names a screen class and its layer type to Open, along with the values that the
 * screen's InitLayer takes. The essence hunt, the arena and its shop also bring up the top bar,
 * after their own screen is open.
 */
#include "modes/layers.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "save/records/arena_opponent_data.h"
#include "ui/layer_manager.h"

COMPONENT(game::EssenceHuntLayer)
COMPONENT(game::ArenaLayer)
COMPONENT(game::ArenaChallengeLayer)
COMPONENT(game::ArenaShopLayer)
COMPONENT(game::ArenaHistoryLayer)
COMPONENT(game::RankingRewardsLayer)
COMPONENT(game::LeaderBoardLayer)

namespace game {

void LeaderBoardLayer::HideLayer() {
  LayerBase::HideLayer();
  GameEvents::OnTogglePreviewEnemy(true);  // the lobby below had its figures rest
}
void LayerManager::ShowLeaderBoardLayer(LeaderboardType leaderboardType) {
  Open<LeaderBoardLayer>(LayerType::LeaderBoardLayer, leaderboardType);
}
void LayerManager::ShowEssenceHuntLayer() {
  Open<EssenceHuntLayer>(LayerType::EssenceHuntLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowArenaLayer() {
  // The call fills secondsLeft by reference. While the season is still waiting, the waiting screen
  // takes the place of the arena, and the top bar isn't asked for either.
  if (int64_t secondsLeft; DataManager::IsArenaSeasonWaiting(secondsLeft)) return ShowSeasonWaiting(secondsLeft);
  Open<ArenaLayer>(LayerType::ArenaLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowRankingRewardsLayer(RankType rankType, int currentRank) {
  Open<RankingRewardsLayer>(LayerType::RankingRewards, rankType, currentRank);
}
void LayerManager::ShowArenaChallengeLayer(const std::vector<ArenaOpponentData>& opponentDatas, float playerCombatPower,
                                           Callback onResetOpponents) {
  Open<ArenaChallengeLayer>(LayerType::ArenaChallengeLayer, opponentDatas, playerCombatPower,
                            std::move(onResetOpponents));
}
void LayerManager::ShowArenaShopLayer(Callback onHideLayer) {
  // ArenaShopLayer's InitLayer gives this callback to CallOnceHidden, as the history screen does
  // with its own.
  Open<ArenaShopLayer>(LayerType::ArenaShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}
void LayerManager::ShowArenaHistoryLayer(Callback onHideLayer) {
  Open<ArenaHistoryLayer>(LayerType::ArenaHistoryLayer, std::move(onHideLayer));
}

}  // namespace game
