/*
 * Moves saves into folders of their own under "kept" and brings one back from a path outside.
 * Setting the current save aside is all or nothing: a failed move makes it undo the earlier ones.
 * Restoring builds on this, and reads and checks the new files before it touches the current ones.
 */
#include "save/kept_saves.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>
#include <vector>

#include "engine/base/binary.h"
#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/device/files.h"
#include "save/records/player_data.h"

// Compiled once, in local_database_manager.cpp.
extern template std::string engine::ToBinary(const game::PlayerData&);
extern template engine::Saved<game::PlayerData> engine::FromBinary(std::string_view);

namespace game {
namespace {

constexpr const char* PlayerFile = "playerData.dat";

std::string NewFolder() {
  // If "kept/5" already holds files, "kept/5_" is tried next, then "kept/5__", so two saves kept
  // in the same millisecond don't mix.
  std::string folder = Format("kept/{0}", Clock::UtcMilliseconds());
  while (!Files::List(folder).empty()) folder += "_";
  return folder + "/";
}

std::string ReadOutside(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("there is no file " + path.string());
  return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

bool KeepSaveAside() {
  const std::string folder = NewFolder();
  std::vector<std::string> moved;
  try {
    for (const std::string& name : Files::List()) {
      Files::Rename(name, folder + name);  // needs no room on a full disk
      // Noted only after the rename succeeded, so the way back touches just the files that really
      // moved.
      moved.push_back(name);
    }
    return true;
  } catch (const std::exception&) {
    Log::Exception("[Save] nothing could be kept aside");
  }
  for (const std::string& name : moved) {
    // Caught for each file, so one that can't return doesn't hold up the others.
    try {
      Files::Rename(folder + name, name);
    } catch (const std::exception&) {
      Log::Exception(Format("[Save] {0} lies in {1} now", name, folder));
    }
  }
  return false;
}

void KeepAside(const Saved<PlayerData>& save) try {
  if (save) Files::Write(NewFolder() + PlayerFile, ToBinary(*save));
} catch (const std::exception&) {
  Log::Exception("[Save] the save that was given up is not kept aside");
}

void RestoreSave(const std::string& path) {
  const std::filesystem::path chosen(path);
  // All bytes are in memory before anything moves, because the chosen file may itself be among
  // those that KeepSaveAside renames.
  std::map<std::string, std::string> files{{PlayerFile, ReadOutside(chosen)}};
  // Decoded only as a check; what gets written below is the original bytes.
  if (!FromBinary<PlayerData>(files[PlayerFile])) throw std::runtime_error(path + " holds no player");
  // Only a file with the save's own name brings its neighbours along; under another name it is
  // restored alone.
  if (chosen.filename() == PlayerFile)
    for (const auto& beside : std::filesystem::directory_iterator(std::filesystem::absolute(chosen).parent_path()))
      if (beside.path().extension() == ".dat") files[beside.path().filename().string()] = ReadOutside(beside.path());
  if (!KeepSaveAside()) throw std::runtime_error("the save that is there can't be kept aside");
  for (const auto& [name, bytes] : files) Files::Write(name, bytes);
}

}  // namespace game
