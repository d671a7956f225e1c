#include "engine/content/files.h"

#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>
#include <sstream>

namespace engine {
namespace {

std::mutex mutex;
std::vector<std::string>& Folders() {
  static auto& folders = *new std::vector<std::string>{"content"};
  return folders;
}

std::vector<std::string> CopyOfFolders() {
  const std::lock_guard lock(mutex);
  return Folders();
}

std::string Find(std::string_view path) {
  const auto folders = CopyOfFolders();
  for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder) {
    std::string full = *folder + "/" + std::string(path);
    std::error_code ignored;
    if (std::filesystem::is_regular_file(full, ignored)) return full;
  }
  return {};
}

}  // namespace

void ContentFiles::AddFolder(std::string folder) {
  const std::lock_guard lock(mutex);
  Folders().push_back(std::move(folder));
}
void ContentFiles::SetFolders(std::vector<std::string> folders) {
  const std::lock_guard lock(mutex);
  Folders() = std::move(folders);
}

bool ContentFiles::Has(std::string_view path) { return !Find(path).empty(); }

std::string ContentFiles::Read(std::string_view path) {
  const std::string full = Find(path);
  std::ifstream file(full, std::ios::binary | std::ios::ate);
  if (full.empty() || !file) throw std::runtime_error("there is no content file " + std::string(path));
  std::string text(static_cast<size_t>(file.tellg()), '\0');
  file.seekg(0).read(text.data(), static_cast<std::streamsize>(text.size()));
  if (!file) throw std::runtime_error("content file " + full + " cannot be read");
  return text;
}

JsonDocument ContentFiles::ReadJson(std::string_view path) {
  const std::string text = Read(path);
  try {
    return JsonDocument::Parse(text, JsonDocument::Comments::Allowed);
  } catch (const JsonError& error) {
    throw error.Inside(path);
  }
}

std::vector<std::string> ContentFiles::List(std::string_view folder, std::string_view ending) {
  std::set<std::string> found;
  for (const std::string& root : CopyOfFolders()) {
    std::error_code ignored;
    const std::filesystem::path start = std::filesystem::path(root) / folder;
    for (std::filesystem::recursive_directory_iterator entry(start, ignored), end; entry != end;
         entry.increment(ignored))
      if (entry->is_regular_file() && entry->path().string().ends_with(ending))
        found.insert(entry->path().lexically_relative(root).string());
  }
  return {found.begin(), found.end()};
}

}  // namespace engine
