// When adverts come by themselves. For AdService.
#pragma once

namespace game {

struct InterstitialSchedule {
  // The player has just seen an advert: a countdown ends, and the next one is a whole interval away.
  static void BeginAnew();
};

}  // namespace game
