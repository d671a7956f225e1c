#include "core/game_config.h"

#include "core/prelude.h"
#include "engine/base/blanks.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"

namespace game {

constexpr const char* DeviceIdKey = "device_id";

std::string GameConfig::GetDeviceID() {
  if (!Preferences::Has(DeviceIdKey)) Preferences::SetText(DeviceIdKey, Trimmed(Device::Identity()));
  return Preferences::GetText(DeviceIdKey);
}

// A game server on this very machine needs no network.
bool GameConfig::NoInternet() { return !Device::IsOnline() && Deployment::Get("GameServerNeedsNetwork") != "no"; }

}  // namespace game
