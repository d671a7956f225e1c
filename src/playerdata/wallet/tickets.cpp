/*
 * Hands out tickets for ads or gems within daily limits, and keeps the balance of those that open
 * a mode. That balance is reached through pointers into the player's record, and changes to it
 * follow one order: alter, save, then raise the kind's event. Reads of the balance and of the
 * sweeps run the daily fill first, so a new day takes effect at the first look.
 */
#include "playerdata/wallet/tickets.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/wallet/data_manager_currencies.h"

namespace game {

// The names are built from kind_ because the argument has been moved from by then, so kind_ must
// stay declared before the counters and sources.
Tickets::Tickets(TicketKind kind)
    : kind_(std::move(kind)),
      ads_(kind_.key + "_Ads"),
      fives_(kind_.key + "_PurchaseX5"),
      tens_(kind_.key + "_PurchaseX10"),
      useSource_(kind_.word + "_use"),
      adSource_(kind_.word + "_ads"),
      gemSource_(kind_.word + "_purchase_gem") {}

int Tickets::GemCost() const {
  const std::optional<TicketTerms> terms = kind_.terms();
  return terms ? terms->gemCost : kind_.usualCost;
}

float Tickets::Discount() const { return kind_.terms().value_or(TicketTerms{}).discount; }

// ---- ads ----

int Tickets::AdsRemaining() const {
  const std::optional<TicketTerms> terms = kind_.terms();
  // Without terms the limit passed is 0, which means no limit, yet ClaimByAd still refuses.
  return ads_.Remaining(terms ? terms->adsLimit : 0);
}

int Tickets::PerAd() const { return kind_.terms().value_or(TicketTerms{}).perAd; }

bool Tickets::ClaimByAd() const {
  const std::optional<TicketTerms> terms = kind_.terms();
  if (!DataManager::PlayerData || !terms || ads_.Remaining(terms->adsLimit) == 0) return false;
  ads_.Increment();
  kind_.grant(terms->perAd, adSource_);
  DataManager::SaveData();
  return true;
}

// ---- bundles ----

static int SizeOf(Bundle size) { return size == Bundle::X5 ? 5 : 10; }

// At a price of 5 and a discount of 0.25, X5 costs 25 and X10 costs 0.75 * 50 = 37.5, cut to 37.
// The clamp keeps an odd discount from raising the price or turning it negative.
static int CostOf(Bundle size, const TicketTerms& terms) {
  const int full = SaturatingMultiply(terms.gemCost, SizeOf(size));
  if (size == Bundle::X5) return full;
  return Truncate((1 - std::clamp(terms.discount, 0.0f, 1.0f)) * static_cast<float>(full));
}

int Tickets::BundlesRemaining(Bundle size) const {
  const std::optional<TicketTerms> terms = kind_.terms();
  if (!terms) return DailyCounter::Unlimited;
  return CounterOf(size).Remaining(size == Bundle::X5 ? terms->limitX5 : terms->limitX10);
}

int Tickets::BundleCost(Bundle size) const {
  return CostOf(size, kind_.terms().value_or(TicketTerms{.gemCost = kind_.usualCost}));
}

bool Tickets::BuyBundle(Bundle size, int cost) const {
  const std::optional<TicketTerms> terms = kind_.terms();
  // These refusals come before TakeGem, so no gems leave for a bundle that can't be given.
  if (!DataManager::PlayerData || !terms || !terms->isSold || BundlesRemaining(size) == 0) return false;
  if (!DataManager::TakeGem(static_cast<float>(cost), gemSource_)) return false;
  CounterOf(size).Increment();
  kind_.grant(SizeOf(size), gemSource_);
  DataManager::SaveData();
  GameEvents::OnGemChange();
  return true;
}

bool Tickets::CanGetMoreToday() const {
  return (kind_.isGivenForAds && AdsRemaining() != 0) || BundlesRemaining(Bundle::X5) != 0 ||
         BundlesRemaining(Bundle::X10) != 0;
}

// ---- tickets that open a mode ----

int Tickets::DailyFill() const {
  const std::optional<TicketTerms> terms = kind_.terms();
  return terms ? terms->dailyFill : kind_.usualFill;
}

// With a fill of 3, a balance of 1 becomes 3 and one of 7 stays. While the day is unknown nothing
// is noted, so a later call can still fill.
bool Tickets::FillOncePerDay() const {
  int64_t today;
  if (!DataManager::PlayerData || !DataManager::TryGetToday(today)) return false;
  const TicketBalance balance = kind_.balance(true);
  // The day is noted before listeners hear, so one that calls Count from there doesn't fill again.
  if (*balance.fillDay == today) return false;
  *balance.fillDay = today;
  *balance.count = std::max(*balance.count, DailyFill());
  if (balance.sweepsToday) *balance.sweepsToday = 0;
  DataManager::SaveData();
  (*kind_.changed)();
  return true;
}

int Tickets::Count() const {
  if (!DataManager::PlayerData || !kind_.balance(false).count) return 0;
  FillOncePerDay();
  return *kind_.balance(true).count;
}

void Tickets::Set(int count) const {
  if (!DataManager::PlayerData) return;
  *kind_.balance(true).count = std::max(count, 0);
  DataManager::SaveData();
  (*kind_.changed)();
}

void Tickets::Add(int count) const {
  if (DataManager::PlayerData && count > 0) Set(SaturatingAdd(*kind_.balance(true).count, count));
}

bool Tickets::Consume(int count, void (*onSpent)()) const {
  const int owned = Count();  // with those of a day that has just begun
  // Without player data Count gives 0, so that case ends here too. A negative count would add
  // tickets.
  if (count < 1 || owned < count) return false;
  *kind_.balance(true).count = owned - count;
  TrackingService::TrackSpendVirtualCurrency(kind_.word, count, owned, owned - count, useSource_);
  // Runs before the save, so what it changes in the player data is stored along with the spending.
  if (onSpent) onSpent();
  DataManager::SaveData();
  (*kind_.changed)();
  return true;
}

// ---- sweeps ----

int Tickets::SweepsToday() const {
  if (!DataManager::PlayerData) return 0;
  FillOncePerDay();
  return std::max(*kind_.balance(true).sweepsToday, 0);
}

// Here a limit of 0 leaves no sweeps, unlike in TicketTerms. A limit of 3 with 2 used leaves 1.
int Tickets::SweepsRemaining(int limit) const { return std::max(limit - SweepsToday(), 0); }

bool Tickets::UseSweep(int limit) const {
  if (!DataManager::PlayerData || SweepsRemaining(limit) == 0) return false;
  ++*kind_.balance(true).sweepsToday;
  DataManager::SaveData();
  (*kind_.changed)();
  return true;
}

}  // namespace game
