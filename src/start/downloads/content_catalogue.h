// Which content there is beyond the game's own, and which of it this device has. A pack is a file on the content server,
// with a size, a version and a checksum; the list of them lies beside the packs:
//
//   VERSION/android/catalogue.json
//   {"Version": 7, "Packs": [{"Name": "Map_RuinedCity1", "File": "packs/ruined_city.bin", "Size": 31457280,
//                             "Version": "3", "Checksum": "<SHA-256>"}]}
//
// The deployment's "ContentServer" may be a folder of this machine as well. What the game brought along counts as there.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/task.h"
#include "engine/device/http.h"

namespace game {

struct ContentPack {
  std::string Name, File;  // the file's place below that of the catalogue
  int64_t Size = 0;
  std::string Version, Checksum;
  DESCRIBE(ContentPack, Name, File, Size, Version, Checksum)
};

class ContentCatalogue {
 public:
  static void Initialize();  // reads the list that this device took last; again: nothing happens
  static void Reload();      // reads it anew

  struct Check {
    bool ok = false, isNewer = false;
    std::string error{};
  };
  static Task<Check> CheckForUpdates();  // asks the server; nothing changes yet
  static Task<bool> Update();            // takes the server's list, if it is newer

  static std::vector<std::string> Keys();  // of all packs
  static const ContentPack* Find(std::string_view key);
  static std::string AddressOf(std::string_view key);  // empty when no server has it
  // 0 for what is there in its newest version; none for an unknown key.
  static std::optional<int64_t> DownloadSize(std::string_view key);

  // For whoever downloads: whether a file is that pack, whole and unchanged; if so, the pack counts as there.
  static Task<bool> Accept(std::string key, std::string file);
  static void ForgetAll();  // removes what was downloaded

  // As Http::Send, also for a file of this machine.
  static Task<HttpResponse> Fetch(HttpRequest request);
};

}  // namespace game
