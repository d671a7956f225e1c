/*
 * Keeps the time of offers that open once for each player. The only thing saved is the moment of
 * the first showing; the rest is worked out from it, the configured duration and the clock, so
 * time goes on while the game is closed. CanExpose only asks, while TryStartOnExposure writes the
 * start, and both treat an offer that has run out as closed for good.
 */
#include "economy/offers/timed_offer_service.h"

#include <optional>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "services/purchases.h"

namespace game {
namespace {

const TimedOfferConfig* ConfigOf(int packId) {
  const auto& offers = Config().timedOfferConfigSO;
  return offers ? offers->GetTimedOfferConfigByPackId(packId) : nullptr;
}

// When it was first shown, in ticks; 0 when it never was.
int64_t StartOf(int packId) {
  if (!DataManager::PlayerData) return 0;
  for (const Saved<TimedOfferState>& state : DataManager::PlayerData->TimedOfferStates)
    if (state && state->PackId == packId && state->StartedAtUtcTicks > 0) return state->StartedAtUtcTicks;
  return 0;
}

// Of an offer that is open.
std::optional<int64_t> TicksLeft(int packId) {
  const TimedOfferConfig* const offer = ConfigOf(packId);
  const int64_t start = offer ? StartOf(packId) : 0;
  if (start == 0) return {};
  // Shown 100 seconds ago with a duration of 3600, it has 3500 seconds left, here in ticks. At
  // exactly 0 it is closed.
  const int64_t left = start + offer->DurationSeconds * TicksPerSecond - Clock::UtcTicks();
  return left > 0 ? std::optional(left) : std::nullopt;
}

}  // namespace

bool TimedOfferService::CanExpose(int packId) {
  return ConfigOf(packId) && Purchases::IsOffered(packId) && DataManager::PlayerData &&
         (StartOf(packId) == 0 || IsActive(packId));
}

bool TimedOfferService::TryStartOnExposure(int packId) {
  if (!ConfigOf(packId) || !DataManager::PlayerData) return false;
  // An offer that was started once keeps its first start, so showing it again does not win more
  // time.
  if (StartOf(packId) > 0) return IsActive(packId);
  DataManager::PlayerData->TimedOfferStates.push_back(
      TimedOfferState{.PackId = packId, .StartedAtUtcTicks = Clock::UtcTicks()});
  // Saved at once, so that closing the game does not bring the full time back. The result does not
  // wait for the save.
  Start(DataManager::SavePlayerDataImmediately());
  return true;
}

bool TimedOfferService::IsActive(int packId) { return TicksLeft(packId).has_value(); }

bool TimedOfferService::GetRemainingSeconds(int packId, int64_t& remainingSeconds) {
  const std::optional<int64_t> left = TicksLeft(packId);
  // Rounded up: 1.2 seconds left are told as 2, so an open offer does not show 0.
  remainingSeconds = left ? (*left + TicksPerSecond - 1) / TicksPerSecond : 0;
  return left.has_value();
}

}  // namespace game
