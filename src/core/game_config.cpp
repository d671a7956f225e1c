/*
 * Keeps two preferences: the id this device goes by, and the identity of the device that stored
 * it. Both start out equal; when the stored owner is another device, the id is replaced by this
 * device's own.
 */
#include "core/game_config.h"

#include "core/prelude.h"
#include "engine/base/blanks.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"

namespace game {

constexpr const char *DeviceIdKey = "device_id", *OwnerKey = "device_id_owner";  // the device that goes by it

std::string GameConfig::GetDeviceID() {
  if (!Preferences::Has(DeviceIdKey)) Preferences::SetText(DeviceIdKey, Trimmed(Device::Identity()));
  // An id stored without an owner counts as this device's own from here on.
  if (!Preferences::Has(OwnerKey)) Preferences::SetText(OwnerKey, Trimmed(Device::Identity()));
  return Preferences::GetText(DeviceIdKey);
}

bool GameConfig::TakeOwnDeviceId() {
  const std::string own = Trimmed(Device::Identity());
  // A missing owner reads as this device, so nothing is replaced then.
  if (Preferences::GetText(OwnerKey, own) == own) return false;
  Preferences::SetText(DeviceIdKey, own);
  Preferences::SetText(OwnerKey, own);
  Preferences::Flush();
  return true;
}

// A game server on this very machine needs no network.
bool GameConfig::NoInternet() { return !Device::IsOnline() && Deployment::Get("GameServerNeedsNetwork") != "no"; }

}  // namespace game
