/*
 * Holds what the player remembers and would pay. All of it is timed by the thumb's own clock,
 * which moves on only in the thumb's Wait. A puzzle is noted once and then becomes a deed as well,
 * so a printed log shows both in order.
 */
#include "tests/app/finger/somebody.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "playerdata/wallet/data_manager_currencies.h"
#include "tests/app/finger/eyes.h"
#include "ui/widgets/price_button.h"

namespace game {

bool Somebody::KnowsTheGame() const {
  constexpr double Learning = 3600;
  return isCurious && (isExperienced || thumb.Seconds() >= Learning);
}

void Somebody::Write(const std::string& deed) {
  const int seconds = static_cast<int>(thumb.Seconds());
  if (!deeds.empty() && deeds.back().ends_with(" " + deed)) return;
  deeds.push_back(Format("{0:00}:{1:00} {2}", seconds / 60, seconds % 60, deed));
  if (tells_) std::puts(deeds.back().c_str()), std::fflush(stdout);
}

void Somebody::Wonder(const std::string& puzzle) {
  if (std::ranges::count(puzzles, puzzle) > 0) return;
  puzzles.push_back(puzzle);
  Write("wonders: " + puzzle);
}

double Somebody::SecondsSince(const std::string& interest) const {
  const auto last = looked_.find(interest);
  // What he never looked at counts as infinitely long ago, so HasRested is true the first time.
  return last == looked_.end() ? INFINITY : thumb.Seconds() - last->second;
}

bool Somebody::HasRested(const std::string& interest, double seconds) {
  // A refusal leaves the old time in place, so asking often does not put off the next look.
  if (SecondsSince(interest) < seconds) return false;
  looked_[interest] = thumb.Seconds();
  return true;
}

bool Somebody::WouldPay(const SceneObject& button, float share) {
  const Price* const price = Eyes::PriceOn(button);
  if (!price || price->Kind == RewardType::None || price->Kind == RewardType::Weapon) return true;
  if (price->IsWatched) return watchesAdverts;
  const int owned = price->Owned.value_or(DataManager::GetCurrencyAmount(price->Kind));
  // With 100 gems and a share of 0.5 he pays 50 but not 51; other currencies need only suffice.
  if (owned >= price->Amount)
    return price->Kind != RewardType::Gem || static_cast<float>(price->Amount) <= static_cast<float>(owned) * share;
  const std::string kind(NameOf(price->Kind));
  ++shortOf[kind];
  return kind.ends_with("Ticket");
}

}  // namespace game
