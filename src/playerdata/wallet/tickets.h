// What the player can get more of every day: by watching ads, and in bundles of 5 and 10 for gems. The tickets that
// open a game mode are also filled up once a day. The kinds differ only in the values of TicketKind.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/game_event.h"
#include "playerdata/daily_counter.h"

namespace game {

enum class Bundle { X5, X10 };
enum class RewardType;

// The configuration's word on a kind. Limits are those of a day; 0 or less is none.
struct TicketTerms {
  int gemCost = 0;     // of one
  float discount = 0;  // the share taken off a bundle of 10
  bool isSold = true;  // for gems
  int adsLimit = 0, limitX5 = 0, limitX10 = 0;
  int perAd = 1;
  int dailyFill = 0;
};

// Where a mode's record keeps its tickets. All null while there is none.
struct TicketBalance {
  int* count = nullptr;
  int64_t* fillDay = nullptr;
  int* sweepsToday = nullptr;  // only of modes that have sweeps
};

struct TicketKind {
  std::string key;                        // begins its names in the preferences
  std::string word;                       // begins what analytics is told
  std::optional<TicketTerms> (*terms)();  // none without a configuration
  void (*grant)(int count, const std::string& source);
  int usualCost = 5;  // without a configuration
  bool isGivenForAds = true;

  // ---- of tickets that open a mode ----
  TicketBalance (*balance)(bool isMade) = nullptr;  // `isMade`: the record is made when it is absent
  const GameEvent<>* changed = nullptr;
  int usualFill = 3;
};

class Tickets {
 public:
  explicit Tickets(TicketKind kind);

  int GemCost() const;
  float Discount() const;  // the share taken off a bundle of 10

  int AdsToday() const { return ads_.Today(); }
  int AdsRemaining() const;  // DailyCounter::Unlimited without a limit, as below
  int PerAd() const;
  bool ClaimByAd() const;
  void CountAd() const { ads_.Increment(); }

  int BundlesToday(Bundle size) const { return CounterOf(size).Today(); }
  int BundlesRemaining(Bundle size) const;
  int BundleCost(Bundle size) const;  // in gems
  bool BuyBundle(Bundle size) const { return BuyBundle(size, BundleCost(size)); }
  bool BuyBundle(Bundle size, int cost) const;  // for what the player was told
  void CountBundle(Bundle size) const { CounterOf(size).Increment(); }
  bool CanGetMoreToday() const;  // for an ad or for gems

  // ---- tickets that open a mode ----
  int DailyFill() const;
  bool FillOncePerDay() const;  // raises the balance to the daily fill, if it is below
  int Count() const;            // filled up, when this is the first look of the day
  void Set(int count) const;
  void Add(int count) const;
  bool Consume(int count, void (*onSpent)() = nullptr) const;  // `onSpent` runs before anybody hears of it

  // Sweeps bring the rewards of what was beaten before, without playing it.
  int SweepsToday() const;
  int SweepsRemaining(int limit) const;
  bool UseSweep(int limit) const;

 private:
  const DailyCounter& CounterOf(Bundle size) const { return size == Bundle::X5 ? fives_ : tens_; }

  TicketKind kind_;
  DailyCounter ads_, fives_, tens_;
  std::string useSource_, adSource_, gemSource_;
};

// Of tower, essence hunt, boss raid and arena tickets, of teleport tickets and shovels. None for other types.
const Tickets* TicketsFor(RewardType type);

}  // namespace game
