/*
 * Trades tickets for entry to a mode or for a sweep. Both ways begin with HasTicket, which opens
 * the purchase itself, so callers just return false. Entry pays later, in a callback given to
 * EnterMode; a sweep pays at once and then hands out its rewards.
 */
#include "modes/match/ticket_deals.h"

#include "modes/game_mode_manager.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/tickets.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {

static bool HasTicket(RewardType ticket) {
  if (TicketsFor(ticket)->Count() > 0) return true;
  LayerManager::Instance()->ShowBuyTicketLayer(ticket);
  return false;
}

bool EnterForTicket(GameModeType mode, RewardType ticket, bool (*consume)(int), std::any context,
                    std::function<void()> onEntered) {
  if (!HasTicket(ticket)) return false;
  const auto modes = GameModeManager::Instance();
  // Everything is captured by copy, since this may run after EnterForTicket has returned.
  const auto payOrLeave = [=] {
    if (consume(1)) return onEntered ? onEntered() : void();
    modes->ExitCurrentMode();  // the hall took its time, and he spent it elsewhere
    LayerManager::Instance()->ShowBuyTicketLayer(ticket);
  };
  // True means that the entry was accepted; the payment can still fail later and send the player
  // out.
  if (modes && modes->EnterMode(mode, std::move(context), payOrLeave)) return true;
  LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_loading_failed"));
  return false;
}

bool SweepForTicket(RewardType ticket, int sweepsPerDay, const RewardItems& rewards, const std::string& source) {
  const Tickets& tickets = *TicketsFor(ticket);
  // The order matters: without a ticket no sweep is used up, and without a sweep left no ticket is
  // taken.
  if (!HasTicket(ticket) || !tickets.UseSweep(sweepsPerDay) || !tickets.Consume(1)) return false;
  DataManager::ClaimRewards(rewards, source);
  LayerManager::Instance()->ShowRewardLayer(rewards);
  return true;
}

std::string SweepsLeft(RewardType ticket, int sweepsPerDay) {
  return Format("{0} {1}/{2}", TextUtility::GetI2("ui_remain"), TicketsFor(ticket)->SweepsRemaining(sweepsPerDay),
                sweepsPerDay);
}

}  // namespace game
