// Fog over the map that a camera draws, in hexagonal tiles. A zone is a set of tiles; which zones are open is remembered
// on this device.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/sprite.h"
#include "world/minimap/hex_grid.h"

namespace game {

class MinimapZoneFogManager final : public Component {
 public:
  struct FogZone {
    std::string ZoneName;
    int ZoneId = 0;
    std::vector<HexCell> OwnedCells;
    bool IsRevealed = false;
    DESCRIBE(FogZone, ZoneName, ZoneId, OwnedCells, IsRevealed)
  };
  // The fog lies that high above the world; only the map's own camera looks at it.
  static constexpr float FogHeight = 99000;

  void UnlockZone(int zoneId);
  void LockZone(int zoneId);
  bool IsZoneRevealed(int zoneId) const { return revealedZoneIds_.contains(zoneId); }
  void RevealAllZones();
  void HideAllZones();
  void SaveFogState() const;
  void ClearSavedFogState() const;

  const std::vector<FogZone>& Zones() const { return _zones; }
  HexGrid Grid() const { return {_gridOrigin, _gridSize, _hexSize}; }
  int GetCellOwnerZoneIndex(HexCell cell) const;  // of the first that has it; -1: none

  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void BuildTiles();
  void LoadFogState();
  void Show(FogZone& zone, bool isRevealed);
  FogZone* Find(int zoneId);

  Vector3 _gridOrigin;
  Vector2 _gridSize{500, 500};
  float _hexSize = 30;
  Ref<Sprite> _fogSprite;
  Color _fogColor;
  int _sortingOrder = 500;
  float _spriteScaleMultiplier = 1.15f;
  std::vector<FogZone> _zones;
  std::string _saveKey = "HexFogState";
  DESCRIBE(MinimapZoneFogManager, _gridOrigin, _gridSize, _hexSize, _fogSprite, _fogColor, _sortingOrder,
           _spriteScaleMultiplier, _zones, _saveKey)

  std::map<HexCell, Ref<SceneObject>> fogTiles_;
  Ref<SceneObject> fogContainer_;
  std::set<int> revealedZoneIds_;
};

}  // namespace game
