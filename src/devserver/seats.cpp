/*
 * Gives each device a random seat, keeps the way back from seat to device, and prepares the JSON
 * that rivals see, with the seat in place of the device.
 */
#include "devserver/seats.h"

#include <random>

#include "engine/base/format.h"
#include "save/player_json.h"
#include "save/records/player_data.h"
#include "save/seen_by_others.h"

namespace game {

const std::string& Seats::Of(const std::string& device) {
  std::string& seat = byDevice_[device];
  // Empty means that the lookup has just made the entry.
  if (seat.empty()) {
    std::random_device chance;  // the game's own could be foretold
    // A 32-bit draw has at most ten digits, so four padded ones make 40.
    for (int i = 0; i < 4; ++i) seat += Format("{0:D10}", chance());
    bySeat_[seat] = device;
  }
  return seat;
}

const std::string* Seats::DeviceAt(const std::string& seat) const {
  const auto device = bySeat_.find(seat);
  return device == bySeat_.end() ? nullptr : &device->second;
}

std::string SeenByRivals(const std::string& player, const std::string& seat) {
  PlayerData seen = SeenByOthers(*PlayerFromJson(player));
  seen.DeviceId = seat;
  return ToJson(seen);
}

}  // namespace game
