// Fog over the map that a camera draws, in hexagonal tiles. A zone is a set of tiles; which zones are open is remembered
// on this device.
// Nothing in the game calls ClearSavedFogState and GetCellOwnerZoneIndex yet.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/picture/sprite.h"
#include "world/minimap/hex_grid.h"
#include "world/minimap/zone_fog.h"

namespace game {

struct HexFogZone {
  std::string ZoneName;
  int ZoneId = 0;
  std::vector<HexCell> OwnedCells;
  bool IsRevealed = false;
  DESCRIBE(HexFogZone, ZoneName, ZoneId, OwnedCells, IsRevealed)
};

class MinimapZoneFogManager final : public ZoneFog<HexFogZone> {
 public:
  using FogZone = HexFogZone;
  // The fog lies that high above the world; only the map's own camera looks at it.
  static constexpr float FogHeight = 99000;

  void SaveFogState() const;
  void ClearSavedFogState() const;

  HexGrid Grid() const { return {_gridOrigin, _gridSize, _hexSize}; }
  int GetCellOwnerZoneIndex(HexCell cell) const;  // of the first that has it; -1: none

  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void BuildTiles();
  void LoadFogState();
  void Cover(const FogZone& zone, bool isCovered) override;
  void OnZonesChanged() override { SaveFogState(); }

  Vector3 _gridOrigin;
  Vector2 _gridSize{500, 500};
  float _hexSize = 30;
  Ref<Sprite> _fogSprite;
  Color _fogColor;
  int _sortingOrder = 500;
  float _spriteScaleMultiplier = 1.15f;
  std::string _saveKey = "HexFogState";
  DESCRIBE(MinimapZoneFogManager, _gridOrigin, _gridSize, _hexSize, _fogSprite, _fogColor, _sortingOrder,
           _spriteScaleMultiplier, _zones, _saveKey)

  std::map<HexCell, Ref<SceneObject>> fogTiles_;
  Ref<SceneObject> fogContainer_;
};

}  // namespace game
