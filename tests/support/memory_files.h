// Files in memory, with a place to make them fail.
#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <mutex>
#include <stdexcept>

#include "engine/device/files.h"

namespace engine {

// Keeps each file as a string in a map under its full name, and lets a test watch or fail each
// change through onChange. A change is announced first and made afterwards under the mutex, so a
// throw leaves the files as they were. Since the mutex is free during the announcement, onChange
// may itself read or change files here; under the lock that would hang.
class MemoryFiles : public Files::Store {
 public:
  // Runs before every change ("write", "replace", "rename", "copy", "remove", "settle"), on the thread that makes it.
  // What it throws is the failure of that change.
  std::function<void(std::string_view change, const std::string& name)> onChange;

  bool Has(const std::string& name) override {
    const std::lock_guard lock(mutex_);
    return files_.contains(name);
  }
  int64_t Size(const std::string& name) override {
    const std::lock_guard lock(mutex_);
    // A missing file has size 0, while Read throws for it. The check also keeps [] from creating
    // the file.
    return files_.contains(name) ? static_cast<int64_t>(files_[name].size()) : 0;
  }
  std::string Read(const std::string& name) override {
    const std::lock_guard lock(mutex_);
    return Existing(name);
  }
  std::string ReadAt(const std::string& name, int64_t offset, size_t most) override {
    const std::lock_guard lock(mutex_);
    const std::string bytes = Existing(name);
    // An offset beyond the end gives an empty string, where substr alone would throw.
    return bytes.substr(std::min(static_cast<size_t>(offset), bytes.size()), most);
  }
  void Write(const std::string& name, std::string_view bytes) override {
    Announce("write", name);
    const std::lock_guard lock(mutex_);
    files_[name] = bytes;
  }
  // Creates the file if needed and fills a gap with zero bytes: 2 bytes at offset 5 of a 3-byte
  // file make 7, with bytes 3 and 4 zero.
  void WriteAt(const std::string& name, int64_t offset, std::string_view bytes) override {
    Announce("write", name);
    const std::lock_guard lock(mutex_);
    std::string& file = files_[name];
    const auto start = static_cast<size_t>(offset);
    file.resize(std::max(file.size(), start + bytes.size()));
    file.replace(start, bytes.size(), bytes);
  }
  void Replace(const std::string& next, const std::string& main, const std::string& backup) override {
    Announce("replace", main);
    const std::lock_guard lock(mutex_);
    // Taken before anything changes, so a missing `next` throws with main and backup intact.
    // Without a main, an old backup stays.
    std::string bytes = Existing(next);
    if (files_.contains(main)) files_[backup] = files_[main];
    files_[main] = std::move(bytes);
    files_.erase(next);
  }
  void Rename(const std::string& from, const std::string& to) override {
    Announce("rename", from);
    const std::lock_guard lock(mutex_);
    std::string bytes = Existing(from);
    // Erased before the new name is set, so a file renamed to its own name survives.
    files_.erase(from);
    files_[to] = std::move(bytes);
  }
  void Copy(const std::string& from, const std::string& to) override {
    Announce("copy", from);
    const std::lock_guard lock(mutex_);
    // The right side is evaluated first, so a missing source leaves no empty target behind.
    files_[to] = Existing(from);
  }
  void Remove(const std::string& name) override {
    Announce("remove", name);
    const std::lock_guard lock(mutex_);
    files_.erase(name);
  }
  // Full names, sorted, of the files directly in the folder: "a" finds "a/b" but neither "a/c/d"
  // nor "ab". An empty folder name finds the names without a slash.
  std::vector<std::string> List(const std::string& folder) override {
    const std::lock_guard lock(mutex_);
    const std::string start = folder.empty() ? "" : folder + "/";
    std::vector<std::string> names;
    for (const auto& [name, bytes] : files_)
      if (name.starts_with(start) && name.find('/', start.size()) == std::string::npos) names.push_back(name);
    return names;
  }
  std::vector<std::string> AllNames() {  // in every folder
    const std::lock_guard lock(mutex_);
    std::vector<std::string> names;
    for (const auto& [name, bytes] : files_) names.push_back(name);
    return names;
  }
  // Changes nothing here; it only gives onChange the chance to fail.
  void Settle(const std::string& name) override { Announce("settle", name); }

 private:
  void Announce(std::string_view change, const std::string& name) const {
    if (onChange) onChange(change, name);
  }
  // The reference points into the map, so the caller must hold mutex_ while using it.
  const std::string& Existing(const std::string& name) const {
    const auto found = files_.find(name);
    if (found == files_.end()) throw std::runtime_error("there is no " + name);
    return found->second;
  }
  std::mutex mutex_;
  std::map<std::string, std::string> files_;
};

}  // namespace engine
