// Who this device is for the game's server, and whether there is a network at all.
#pragma once
#include <string>

#include "core/prelude.h"

namespace game {

class GameConfig {
 public:
  // Stays the same once known. Not for logs.
  static std::string DeviceId() { return GetDeviceID(); }
  static std::string GetDeviceID();
  // A phone's backup brings the game to the player's next phone, which goes by the other's name until it has what the
  // server knows under that. True when that ends here.
  static bool TakeOwnDeviceId();
  static bool NoInternet();
};

}  // namespace game
