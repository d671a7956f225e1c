/*
 * Turns the given assets into a configuration document, checks it and writes it in the chosen
 * forms. Nothing is written unless all records are present and FindFaults reports nothing.
 */
#include "config/game_config_exporter.h"

#include "config/check/config_check.h"
#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "engine/base/log.h"
#include "engine/content/address.h"
#include "engine/device/files.h"
#include "engine/device/gzip.h"

namespace game {

bool GameConfigExporter::ExportConfig(const ConfigAssets& assets) const {
  ConfigHolder config;
  // Only the ConfigAssets part is assigned; the rest of the holder stays as it was constructed.
  static_cast<ConfigAssets&>(config) = assets;
  const GameConfigWrapper document = config.GetRecords();
  bool isComplete = true;
  ForEachField(document, [&](std::string_view, const auto& record) { isComplete &= record != nullptr; });
  // FindFaults runs only on a complete configuration; a single null record is reported as
  // incomplete instead.
  const std::vector<std::string> faults =
      isComplete ? FindFaults(config) : std::vector<std::string>{"it is incomplete"};
  for (const std::string& fault : faults) Log::Error("[GameConfigExporter] the configuration has a fault: {0}", fault);
  if (!faults.empty()) return false;

  const std::string text = prettyPrint ? IndentedJson(ToJson(document)) : ToJson(document);
  // The version file is written last, so an exception from an earlier write leaves it untouched.
  try {
    // Each test rules out only the opposite form, so Both passes the two of them.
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
