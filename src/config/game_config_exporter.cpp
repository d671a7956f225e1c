#include "config/game_config_exporter.h"

#include "config/config_holder.h"
#include "config/replaceable_records.h"
#include "engine/device/files.h"
#include "engine/device/gzip.h"

namespace game {

bool GameConfigExporter::ApplyRemoteConfig(std::string_view json) {
  const auto holder = ConfigHolder::Instance();
  if (json.empty() || !holder) return false;
  try {
    holder->ApplyRemoteData(ReadGameConfig(json));
    return true;
  } catch (const std::exception& error) {
    Log::Error("[GameConfigExporter] a document with new balance was refused: {0}", error.what());
    return false;
  }
}

static bool TakeAllRecords(const ConfigAssets& assets, GameConfigWrapper& document) {
  bool isComplete = true;
  ForEachReplaceable(document, assets, [&](auto& record, const auto& asset, auto member) {
    if (asset)
      record = std::make_shared<std::remove_cvref_t<decltype(*record)>>((*asset).*member);
    else
      isComplete = false;
  });
  return isComplete;
}

bool GameConfigExporter::ExportConfig(const ConfigAssets& assets) const {
  GameConfigWrapper document;
  if (!TakeAllRecords(assets, document)) {
    Log::Error("[GameConfigExporter] nothing is exported: the configuration is incomplete");
    return false;
  }
  const std::string text = prettyPrint ? IndentedJson(ToJson(document)) : ToJson(document);
  try {
    if (exportFormat != ExportFormat::Bytes) Files::Write("GameConfigRemote.json", text);
    if (exportFormat != ExportFormat::Json) Files::Write("GameConfigRemote.bytes", Compress(text));
    Files::Write("GameConfigVersion.txt", ToJson(VersionManifest{.configVersion = 1}));
    return true;
  } catch (const std::exception& error) {
    Log::Error("[GameConfigExporter] {0}", error.what());
    return false;
  }
}

std::string GameConfigExporter::Compress(std::string_view text) { return Gzip(text); }

}  // namespace game
