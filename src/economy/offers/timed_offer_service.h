// Offers that are open for a while from the moment in which the player first saw them, also while the game is closed.
//
//   if (TimedOfferService::CanExpose(pack) && TimedOfferService::TryStartOnExposure(pack)) ShowOffer();
#pragma once
#include <cstdint>

#include "core/prelude.h"

namespace game {

class TimedOfferService {
 public:
  static bool CanExpose(int packId);           // the store sells it, and it was never shown or is still open
  static bool TryStartOnExposure(int packId);  // it is shown now: the first time its clock begins to run
  static bool IsActive(int packId);
  static bool GetRemainingSeconds(int packId, int64_t& remainingSeconds);  // a begun second counts; false when closed
};

}  // namespace game
