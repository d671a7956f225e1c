// Five named sets of equipment that the player switches between.
#pragma once

namespace game {

class LoadoutPrefsManager {
 public:
  static void EnsureInitialized() {}  // once the player's record is settled
  static void ResetRuntimeState() {}  // when it is gone
};

}  // namespace game
