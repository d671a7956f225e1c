// Which of its two packs the offer against forced advertisements shows.
#pragma once

namespace game {

enum class NoForceAdsOfferDisplayMode { None = 0, SmallDeal = 1, BigDeal = 2, Both = 3 };

}  // namespace game
