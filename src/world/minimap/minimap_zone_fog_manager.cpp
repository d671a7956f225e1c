/*
 * Lays a fog sprite over each cell of a hexagonal grid and hides the tiles of the zones that are
 * open. The tiles are built before the saved state is read, because Cover can only switch tiles
 * that are already in fogTiles_. Open zones are kept in the preferences as a list of ids, written
 * again after loading and whenever the zones change.
 */
#include "world/minimap/minimap_zone_fog_manager.h"

#include <charconv>

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/content/layers.h"
#include "engine/device/preferences.h"
#include "engine/picture/sprite_renderer.h"

COMPONENT(game::MinimapZoneFogManager)

namespace game {

void MinimapZoneFogManager::OnStarted() {
  BuildTiles();
  LoadFogState();
}
void MinimapZoneFogManager::OnDestroyed() {
  if (fogContainer_) Destroy(fogContainer_);
}

void MinimapZoneFogManager::BuildTiles() {
  if (!_fogSprite) return;
  fogContainer_ = SceneObject::Make("HexFogContainer", Owner());
  const HexGrid grid = Grid();
  // The sprite's own width is divided out, so a tile is two hex sizes wide times the multiplier.
  // With size 30 and 1.15 that is 69 units; a sprite 2 units wide gets the scale 34.5.
  const float scale = _hexSize * 2 * _spriteScaleMultiplier / (_fogSprite->Size().x / SpriteRenderer::PixelsPerUnit);
  for (int column = 0; column < grid.Columns(); ++column)
    for (int row = 0; row < grid.Rows(); ++row) {
      const Vector3 place = grid.CellToWorld({column, row});
      const Ref<SceneObject> tile = SceneObject::Make(Format("HexFog_{0}_{1}", column, row), fogContainer_);
      tile->SetLayer(Layers::Number("UI"));
      tile->SetPosition({place.x, FogHeight, place.z});
      // A sprite stands upright by itself; the quarter turn lays it flat over the ground.
      tile->SetLocalEulerAngles({90, 0, 0});
      tile->SetLocalScale({scale, scale, 1});
      const auto renderer = tile->Add<SpriteRenderer>();
      renderer->SetSprite(_fogSprite);
      renderer->SetColor(_fogColor);
      renderer->SetSortingOrder(_sortingOrder);
      fogTiles_[{column, row}] = tile;
    }
}

// ---- zones ----

void MinimapZoneFogManager::Cover(const FogZone& zone, bool isCovered) {
  // Cells without a tile are skipped, be it that they lie outside the grid or that there is no fog
  // sprite and so no tiles.
  for (const HexCell cell : zone.OwnedCells)
    if (const auto tile = fogTiles_.find(cell); tile != fogTiles_.end()) tile->second->SetActive(isCovered);
}

int MinimapZoneFogManager::GetCellOwnerZoneIndex(HexCell cell) const {
  const auto owns = [&](const FogZone& zone) { return std::ranges::count(zone.OwnedCells, cell) > 0; };
  const auto found = std::ranges::find_if(_zones, owns);
  return found == _zones.end() ? -1 : static_cast<int>(found - _zones.begin());
}

// ---- what is remembered: "0,2,4" ----

// It is written again only when all of it was read: the app may be killed at any moment.
void MinimapZoneFogManager::LoadFogState() {
  const auto open = [this](int zoneId) {
    if (FogZone* const zone = Find(zoneId)) Reveal(*zone, true);
  };
  // Zone 0 is opened whatever was saved, so a first start has it too.
  open(0);
  std::string saved = Preferences::GetText(_saveKey);
  std::erase(saved, ' ');
  for (size_t start = 0; start < saved.size();) {
    // After the last comma find gives npos, which min turns into the text's end. "0,2,4" is read
    // at 0, 2 and 4; then start is 6 and the loop ends.
    const size_t end = std::min(saved.find(',', start), saved.size());
    int zoneId = 0;
    const auto read = std::from_chars(saved.data() + start, saved.data() + end, zoneId);
    // An entry counts only if the number fills it: an empty one, "2x" or one too large for an int
    // is passed over, and the rest is still read.
    if (read.ec == std::errc() && read.ptr == saved.data() + end) open(zoneId);
    start = end + 1;
  }
  SaveFogState();
}

void MinimapZoneFogManager::SaveFogState() const {
  std::string text;
  for (const int zoneId : revealedZoneIds_) text += Format(text.empty() ? "{0}" : ",{0}", zoneId);
  Preferences::SetText(_saveKey, text);
  Preferences::Flush();
}
void MinimapZoneFogManager::ClearSavedFogState() const {
  Preferences::Remove(_saveKey);
  Preferences::Flush();
}

}  // namespace game
