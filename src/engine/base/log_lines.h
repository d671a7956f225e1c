// The last lines of the log, for whoever shows them on the device.
#pragma once
#include <string>
#include <vector>

namespace engine {

struct LogLines {
  static std::vector<std::string> Last();  // the oldest first
  static void Clear();
};

}  // namespace engine
