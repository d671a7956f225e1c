// When adverts come by themselves. For AdService.
#pragma once

namespace game {

struct InterstitialSchedule {
  static void
  BeginAnew();  // the player has just seen an advert: a countdown ends, and the next one is a whole interval away
};

}  // namespace game
