// Switches that the content server can turn.
#pragma once
#include "engine/base/describe.h"

namespace game {

struct FeatureFlagData {
  bool isStoreChecking = false;  // everything is open to everyone, and tutorials stay away
  DESCRIBE(FeatureFlagData, isStoreChecking)
};

}  // namespace game
