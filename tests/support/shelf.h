// Content that a test writes for itself, in place of the game's.
#pragma once
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "engine/content/files.h"

namespace engine {

// Makes a temporary folder the only place where content is found, and deletes it at the end. It is
// named after the process, so two shelves at once in one process would share it. Afterwards the
// content folder is "content", whatever it was before.
class Shelf {
 public:
  Shelf() : folder_(std::filesystem::temp_directory_path() / ("shelf" + std::to_string(getpid()))) {
    std::filesystem::create_directories(folder_);
    ContentFiles::SetFolders({folder_.string()});
  }
  ~Shelf() {
    std::filesystem::remove_all(folder_);
    ContentFiles::SetFolders({"content"});
  }
  std::string Folder() const { return folder_.string(); }
  void Put(const std::string& path, std::string_view text) {
    std::filesystem::create_directories((folder_ / path).parent_path());
    std::ofstream(folder_ / path) << text;
  }

 private:
  std::filesystem::path folder_;
};

}  // namespace engine
