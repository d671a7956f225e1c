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
  static bool NoInternet();
};

}  // namespace game
