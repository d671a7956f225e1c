// Where rewards are kept, as one sees it: told by screens that lie there while others come and go.
#pragma once
#include "core/prelude.h"
#include "engine/screen/rect_transform.h"

namespace game {

enum class RewardType;

class IRewardPlaces {
 public:
  virtual Ref<RectTransform> PlaceOf(RewardType type) = 0;  // empty when it shows none at the moment

 protected:
  ~IRewardPlaces() = default;
};

}  // namespace game
