// Packs for money.
//
//   if (const std::string price = Purchases::PriceOf(packId); !price.empty()) button->SetText(price);
//   Purchases::Buy(packId);
//
// What is in a pack and the mark that it was granted are one change of the player's save. The store hears that a
// purchase is done once nothing can take that change back, and until then it tells of it again at each start. So what
// was paid and not granted is granted then, and nothing is granted twice.
#pragma once
#include <string>

#include "config/records/reward_item.h"
#include "core/game_event.h"

namespace game {

struct PlayerData;

class Purchases {
 public:
  static void Begin();  // as early as possible: the store may have something left from the last run

  static std::string PriceOf(int packId);  // in the store's own words; empty when this player can't buy it
  static bool IsOffered(int packId) { return !PriceOf(packId).empty(); }

  static void Buy(int packId);                    // the store asks the player to pay. What he gets is shown to him
  static bool IsAsking();                         // he can buy one thing at a time
  static inline constinit GameEvent<> OnChanged;  // the store was asked, or has answered

  static RewardItems TakeNews();  // what he got while he looked elsewhere: each is told once

  // Two saves met, and the player gave this one up for the one that is played: what he paid for there comes along.
  static void TakeAlong(const PlayerData& givenUp);
};

}  // namespace game
