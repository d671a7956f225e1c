// When the time of each tutorial has come. Whether it was seen before is not asked here.
#pragma once
#include "kinds/tutorial_type.h"

namespace game {

struct TutorialTriggers {
  float bonfireHealth = 0.5f;  // who has that part of his health left, or less, needs a fire

  bool IsItsTime(TutorialType type) const;
};

}  // namespace game
