// Makes the document with which the content server changes the balance without a new build, from the built-in one.
// RemoteConfigManager takes it in.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "config/config_assets.h"
#include "engine/base/records.h"

namespace game {

// What the content server says about its document. Every published change has a number of its own.
struct VersionManifest {
  int configVersion = 0;
  DESCRIBE(VersionManifest, configVersion)
};

class GameConfigExporter {
 public:
  enum class ExportFormat { Json = 0, Bytes = 1, Both = 2 };
  ExportFormat exportFormat = ExportFormat::Both;
  bool prettyPrint = true;

  // Writes GameConfigRemote and GameConfigVersion.txt into the game's folder on this device. False, with a line in the
  // log, when that is impossible or the game would refuse the document.
  bool ExportConfig(const ConfigAssets& assets) const;
  static std::string Compress(std::string_view text);

  // What documents carry of the records is copied from row to row, as far as both lists go; the rest stays.
  template <class Row>
  static void OverwriteList(const std::vector<Row>& source, std::vector<Row>& target);
};

template <class Row>
void GameConfigExporter::OverwriteList(const std::vector<Row>& source, std::vector<Row>& target) {
  JsonReading how;
  for (size_t i = 0; i < source.size() && i < target.size(); ++i)
    ReadJson(JsonDocument::Parse(ToJson(source[i])).Root(), target[i], how);
}

}  // namespace game
