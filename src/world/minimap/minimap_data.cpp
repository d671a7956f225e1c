/*
 * Reads a map's description from its JSON file and turns down one that has unknown members or
 * bounds without extent.
 */
#include "world/minimap/minimap_data.h"

#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/content/assets.h"
#include "engine/content/files.h"

namespace game {
namespace {

PerRun<AssetTable<MinimapData>> loaded;

}  // namespace

Ref<MinimapData> MinimapData::Load(std::string_view address) {
  return loaded->Get(address, [&](MinimapData& data) {
    const std::string file = Format("minimaps/{0}.json", address);
    const JsonDocument document = ContentFiles::ReadJson(file);
    JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
    try {
      ReadJson(document.Root(), data, how);
    } catch (const JsonError& error) {
      throw error.Inside(file);
    }
    // Equal bounds would make GetNormalizedPosition divide by zero, and swapped ones would mirror
    // the map.
    if (data.WorldBoundsMin.x >= data.WorldBoundsMax.x || data.WorldBoundsMin.y >= data.WorldBoundsMax.y)
      throw JsonError(Format("{0}: the map covers nothing of the world", file));
  });
}

}  // namespace game
