/*
 * Shows the daily gift and lets the player claim it. While enabled, a routine reads the claim
 * state and the clock anew each second, so the button gives way to a countdown and comes back
 * without a touch. Claiming uses the same refresh, so what is seen follows the stored state.
 */
#include "economy/offers/daily_free_reward_ui.h"

#include "config/game_constant.h"
#include "core/date_time_helper.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::DailyFreeRewardUI)

namespace game {

void DailyFreeRewardUI::OnEnabled() {
  rewardGroupUI->SetRewards(rewards);
  StartRoutine(KeepFresh());
}

Task<> DailyFreeRewardUI::KeepFresh() {
  while (true) {
    RefreshUI();
    co_await RealSeconds(1);
  }
}

void DailyFreeRewardUI::RefreshUI() {
  const bool isAvailable = DataManager::CanClaimDailyFreeReward();
  // Has no value until the call below succeeds, so it is read only where `isTimeKnown` holds.
  int64_t left;
  const bool isTimeKnown = DataManager::GetRemainingSecondsUntilNewDay(left);
  claimButton->Owner().SetActive(isAvailable);
  // If the gift can't be claimed and the time is unknown, neither button nor mark is shown, only
  // the text that says why.
  claimedGo->SetActive(isTimeKnown && !isAvailable);
  timerText->Owner().SetActive(!isAvailable);
  timerText->SetText(isTimeKnown ? TextUtility::InOwnUnits(DateTimeHelper::FormatTime(std::chrono::seconds(left),
                                                                                      TimeDisplayFormat::Standard))
                                 : TextUtility::WhyTimeIsUnknown());
}

// The mark and the rewards in one turn: a save holds both or neither.
void DailyFreeRewardUI::OnClaimClicked() {
  if (DataManager::TryClaimDailyFreeReward()) {
    DataManager::ClaimRewards(rewards, GameConstant::daily_free_reward);
    LayerManager::Instance()->ShowRewardLayer(rewards);
    GameEvents::OnClaimDailyReward();
  }
  // Runs after a refused claim too, so a button that was out of date goes at once.
  RefreshUI();
}

}  // namespace game
