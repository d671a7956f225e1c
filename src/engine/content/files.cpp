/*
 * Finds, reads and lists content files across a row of places, each a folder or a package. The
 * search runs from the last place to the first, so a file in a later place hides one of the same
 * path in an earlier one. Calls work on a copy of the row taken under the mutex, and the shared
 * pointers keep a place alive while it is read, even when another thread replaces the row
 * meanwhile.
 */
#include "engine/content/files.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>
#include <mutex>
#include <set>
#include <sstream>
#include <stdexcept>

namespace engine {
namespace {

// Used without the mutex and possibly by several threads at once, so an implementation must stand
// parallel calls of its const methods; for a Package this includes the reader it was given.
struct Place {
  virtual ~Place() = default;
  virtual bool Has(const std::string& path) const = 0;
  virtual std::optional<std::string> Read(const std::string& path) const = 0;
  // Adds to `found`, which already holds what other places gave.
  virtual void List(const std::string& folder, std::string_view ending, std::set<std::string>& found) const = 0;
};

class Folder final : public Place {
 public:
  explicit Folder(const std::string& path) : path_(path + "/") {}
  bool Has(const std::string& path) const override {
    // With an error code, a missing or unreachable path counts as "no" instead of throwing.
    std::error_code ignored;
    return std::filesystem::is_regular_file(path_ + path, ignored);
  }
  std::optional<std::string> Read(const std::string& path) const override {
    // Opened at its end, so that tellg gives the size; binary, so that the bytes arrive unchanged.
    std::ifstream file(path_ + path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    std::string text(static_cast<size_t>(file.tellg()), '\0');
    file.seekg(0).read(text.data(), static_cast<std::streamsize>(text.size()));
    // A read that comes up short sets the stream's fail state and yields nothing rather than half
    // a file.
    return file ? std::optional(std::move(text)) : std::nullopt;
  }
  void List(const std::string& folder, std::string_view ending, std::set<std::string>& found) const override {
    std::error_code ignored;
    // A missing folder gives the end iterator at once, and so adds nothing. Names are stored
    // relative to the place, "content/ui/a.json" as "ui/a.json", so that they match across places
    // and can be passed to Read.
    for (std::filesystem::recursive_directory_iterator entry(path_ + folder, ignored), end; entry != end;
         entry.increment(ignored))
      if (entry->is_regular_file() && entry->path().string().ends_with(ending))
        found.insert(entry->path().lexically_relative(path_).string());
  }

 private:
  std::string path_;
};

class Package final : public Place {
 public:
  explicit Package(ContentFiles::Reader read) : read_(std::move(read)) {
    // One path a line. What isn't listed doesn't exist for Has and List, even if the reader could
    // deliver it.
    std::istringstream list(read_(ContentFiles::PackageList).value_or(""));
    for (std::string name; std::getline(list, name);) names_.insert(name);
    if (names_.empty()) throw std::runtime_error("the package has no " + std::string(ContentFiles::PackageList));
  }
  bool Has(const std::string& path) const override { return names_.contains(path); }
  std::optional<std::string> Read(const std::string& path) const override { return read_(path); }
  void List(const std::string& folder, std::string_view ending, std::set<std::string>& found) const override {
    // The slash keeps "ui" from matching "uikit/a.json". Names with the same start lie together in
    // the sorted set, so the loop begins at the first and stops at the first that differs.
    const std::string start = folder.empty() ? "" : folder + "/";
    for (auto name = names_.lower_bound(start); name != names_.end() && name->starts_with(start); ++name)
      if (name->ends_with(ending)) found.insert(*name);
  }

 private:
  ContentFiles::Reader read_;
  std::set<std::string> names_;
};

using Places = std::vector<std::shared_ptr<const Place>>;

std::mutex mutex;
Places& AllPlaces() {
  // The row before anything is set up. It is never destroyed, so it can be used until the process
  // ends.
  static auto& places = *new Places{std::make_shared<Folder>("content")};
  return places;
}
Places CopyOfPlaces() {
  // Held for the copy alone, so slow file access doesn't block other threads.
  const std::lock_guard lock(mutex);
  return AllPlaces();
}
void SetPlaces(Places places) {
  const std::lock_guard lock(mutex);
  AllPlaces() = std::move(places);
}

std::shared_ptr<const Place> Find(const std::string& path) {
  const Places places = CopyOfPlaces();
  const auto found = std::find_if(places.rbegin(), places.rend(), [&](const auto& place) { return place->Has(path); });
  return found == places.rend() ? nullptr : *found;
}

}  // namespace

void ContentFiles::AddFolder(const std::string& folder) {
  Places places = CopyOfPlaces();
  places.push_back(std::make_shared<Folder>(folder));
  SetPlaces(std::move(places));
}
// Replaces the whole row, "content" included; an empty list leaves no place at all.
void ContentFiles::SetFolders(const std::vector<std::string>& folders) {
  Places places;
  for (const std::string& folder : folders) places.push_back(std::make_shared<Folder>(folder));
  SetPlaces(std::move(places));
}
// The package is built first, so when its list is missing the constructor throws and the old
// places stay.
void ContentFiles::SetPackage(Reader read) { SetPlaces({std::make_shared<Package>(std::move(read))}); }

bool ContentFiles::Has(std::string_view path) { return Find(std::string(path)) != nullptr; }

std::string ContentFiles::Read(std::string_view path) {
  const std::string name(path);
  const std::shared_ptr<const Place> place = Find(name);
  if (!place) throw std::runtime_error("there is no content file " + name);
  std::optional<std::string> bytes = place->Read(name);
  // A file that is there but can't be read is an error; earlier places are not tried instead.
  if (!bytes) throw std::runtime_error("content file " + name + " cannot be read");
  return std::move(*bytes);
}

JsonDocument ContentFiles::ReadJson(std::string_view path) {
  const std::string text = Read(path);
  try {
    return JsonDocument::Parse(text, JsonDocument::Comments::Allowed);
  } catch (const JsonError& error) {
    // Adds the path to errors of parsing. Read stands outside the try, as its errors name the file
    // already.
    throw error.Inside(path);
  }
}

std::vector<std::string> ContentFiles::List(std::string_view folder, std::string_view ending) {
  // The set drops paths found in several places and gives the result a sorted order.
  std::set<std::string> found;
  for (const auto& place : CopyOfPlaces()) place->List(std::string(folder), ending, found);
  return {found.begin(), found.end()};
}

}  // namespace engine
