/*
 * Reads the configuration's assets from a folder of JSON files, or lays one JSON text over those
 * already loaded. Both ways fill a ConfigFile, where replaceable records and assets stand side by
 * side, and then move the records into their assets. Callers get the assets alone.
 */
#include "config/config_assets.h"

#include "config/assets/battle_pass_config_so.h"
#include "config/assets/economy_assets.h"
#include "config/assets/equipment_assets.h"
#include "config/assets/opener_assets.h"
#include "config/assets/pet_mapping_so.h"
#include "config/assets/picture_assets.h"
#include "config/assets/quest_assets.h"
#include "config/assets/service_assets.h"
#include "config/assets/slot_assets.h"
#include "config/assets/survival_config.h"
#include "config/assets/system_assets.h"
#include "config/assets/world_assets.h"
#include "config/characters.h"
#include "config/replaceable_records.h"
#include "engine/base/records.h"
#include "engine/content/address.h"
#include "engine/content/files.h"
#include "save/records/player_stats_config.h"

// Has to stand outside namespace game, as the template belongs to engine.
template void engine::ReadJson(const JsonValue&, game::GameConfigWrapper&, JsonReading&);

namespace game {

template <class T>
void ConfigAsset<T>::ReadJson(const JsonValue& value, JsonReading& how) {
  engine::ReadJson(value, Fill(), how);
}

namespace {

// What a file may name: the records that a remote document may replace, and the assets that it may not.
struct ConfigFile : GameConfigWrapper, ConfigAssets {
  // Joins the members of both bases, so one JSON object can name records and assets alike.
  static constexpr auto Fields() { return Join(GameConfigWrapper::Fields(), ConfigAssets::Fields()); }
};

void ReadFile(const JsonDocument& document, ConfigFile& file) {
  JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
  ReadJson(document.Root(), file, how);
}

void PutRecordsIntoAssets(ConfigFile& file) {
  GameConfigWrapper& records = file;
  ConfigAssets& assets = file;
  ForEachReplaceable(records, assets, [](auto& record, auto& asset, auto member) {
    // A record that was given replaces the asset's own member; one that wasn't leaves it alone.
    if (record) asset.Fill().*member = std::move(*record);
  });
}

}  // namespace

// Other sub-folders are their owners'.
static bool IsConfiguration(std::string_view folder, std::string_view path) {
  // Cuts off the folder and its slash, so the path must begin with both: "tables/maps.json" is
  // left of "content/config/tables/maps.json" and is taken, while "other/maps.json" is not.
  const std::string_view name = path.substr(folder.size() + 1);
  return name.find('/') == name.npos || name.starts_with("tables/");
}

ConfigAssets ConfigAssets::Load(std::string_view folder) {
  // All files are read into this one object, so they can each bring a part.
  ConfigFile all;
  for (const std::string& path : ContentFiles::List(folder, ".json")) {
    if (!IsConfiguration(folder, path)) continue;
    try {
      ReadFile(ContentFiles::ReadJson(path), all);
    } catch (const JsonError& error) {
      throw error.Inside(path);
    }
  }
  // Waits for the last file, so that a record wins over its asset whichever of their files came
  // first.
  PutRecordsIntoAssets(all);
  return all;
}

void ConfigAssets::Read(std::string_view json) {
  ConfigFile file;
  // Begins with the present assets, so those that the text doesn't name stay.
  static_cast<ConfigAssets&>(file) = *this;
  ReadFile(JsonDocument::Parse(json, JsonDocument::Comments::Allowed), file);
  PutRecordsIntoAssets(file);
  *this = std::move(file);
}

}  // namespace game
