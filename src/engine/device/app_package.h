// Files that came with the app: in its package on phones, where the program was started on a desktop.
#pragma once
#include <optional>
#include <string>

namespace engine {

class AppPackage {
 public:
  static std::optional<std::string> Read(const std::string& name);  // nothing when there is none; also for workers
};

}  // namespace engine
