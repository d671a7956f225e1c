// The game's own data files, below content/. Read only; what the game writes goes through engine/device.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/json.h"

namespace engine {

class ContentFiles {
 public:
  // Later folders cover earlier ones file by file. Before the first call: "content" where the program was started.
  static void AddFolder(const std::string& folder);
  static void SetFolders(const std::vector<std::string>& folders);
  // Instead of them: where files can be opened but not looked for, as in a phone's package. Its PackageList names all
  // others, one on each line. Workers read there, too.
  using Reader = std::function<std::optional<std::string>(const std::string& path)>;
  static void SetPackage(Reader read);
  static constexpr const char* PackageList = "files.txt";

  static bool Has(std::string_view path);
  static std::string Read(std::string_view path);       // throws with the path when there is none; also for workers
  static JsonDocument ReadJson(std::string_view path);  // may carry // comments; a mistake names the file
  static std::vector<std::string> List(std::string_view folder,
                                       std::string_view ending);  // with all sub-folders, sorted
};

}  // namespace engine
