#include "core/game_config.h"

#include "core/prelude.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"

namespace game {

constexpr const char* DeviceIdKey = "device_id";

std::string GameConfig::GetDeviceID() {
  if (!Preferences::Has(DeviceIdKey)) {
    const std::string identity = Device::Identity();
    const size_t first = identity.find_first_not_of(" \t\r\n");
    const size_t last = identity.find_last_not_of(" \t\r\n");
    Preferences::SetText(DeviceIdKey, first == identity.npos ? "" : identity.substr(first, last - first + 1));
  }
  return Preferences::GetText(DeviceIdKey);
}

// A game server on this very machine needs no network.
bool GameConfig::NoInternet() { return !Device::IsOnline() && Deployment::Get("GameServerNeedsNetwork") != "no"; }

}  // namespace game
