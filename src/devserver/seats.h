// By what names players know each other. The identity of a device opens its whole save, so nobody else ever hears it:
// the boards name a seat, which leads to no more than rivals may see. Seats last as long as the server runs.
#pragma once
#include <map>
#include <string>

#include "core/prelude.h"

namespace game {

class Seats {
 public:
  const std::string& Of(const std::string& device);
  const std::string* DeviceAt(const std::string& seat) const;  // null for what is no seat

 private:
  std::map<std::string, std::string> byDevice_, bySeat_;
};

std::string SeenByRivals(const std::string& player, const std::string& seat);  // both are JSON of a player

}  // namespace game
