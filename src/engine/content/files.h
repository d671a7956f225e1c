// The game's own data files, below content/. Read only; what the game writes goes through engine/device.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/json.h"

namespace engine {

class ContentFiles {
 public:
  // Later folders cover earlier ones file by file. Before the first call: "content" where the program was started.
  static void AddFolder(std::string folder);
  static void SetFolders(std::vector<std::string> folders);

  static bool Has(std::string_view path);
  static std::string Read(std::string_view path);       // throws with the path when there is none; also for workers
  static JsonDocument ReadJson(std::string_view path);  // may carry // comments; a mistake names the file
  static std::vector<std::string> List(std::string_view folder,
                                       std::string_view ending);  // with all sub-folders, sorted
};

}  // namespace engine
