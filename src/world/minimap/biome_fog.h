// What hides the parts of a map that the player has not unlocked yet. A zone is a biome: 0 is open from the beginning,
// and the others as far as the save says, or once they are unlocked.
//
// The two maps differ in what covers a zone: a picture on the screen, or one that lies over the world.
#pragma once
#include <string>

#include "core/game_events.h"
#include "world/minimap/zone_fog.h"

namespace engine {
class Image;
class SpriteRenderer;
}  // namespace engine

namespace game {

int UnlockedBiomes();  // as the save says

template <class Zone>
class BiomeFog : public ZoneFog<Zone> {
 public:
  void OnStarted() override {
    GameEvents::OnBiomeUnlocked.Add(this, &BiomeFog::UnlockZone);
    for (Zone& zone : this->_zones) this->Reveal(zone, false);
    const int unlocked = UnlockedBiomes();
    for (const Zone& zone : this->_zones)
      if (zone.ZoneId < unlocked) this->UnlockZone(zone.ZoneId);
    this->UnlockZone(0);
  }
  void OnDestroyed() override { GameEvents::OnBiomeUnlocked.Remove(this, &BiomeFog::UnlockZone); }

 private:
  void Cover(const Zone& zone, bool isCovered) override {
    if (const Ref<SceneObject> cover = zone.Cover()) cover->SetActive(isCovered);
  }
};

struct StaticFogZone {
  std::string ZoneName;
  int ZoneId = 0;
  Ref<Image> FogImage;
  bool IsRevealed = false;
  DESCRIBE(StaticFogZone, ZoneName, ZoneId, FogImage, IsRevealed)
  Ref<SceneObject> Cover() const;
};

struct SimpleFogZone {
  std::string ZoneName;
  int ZoneId = 0;
  Ref<SpriteRenderer> FogSprite;
  bool IsRevealed = false;
  DESCRIBE(SimpleFogZone, ZoneName, ZoneId, FogSprite, IsRevealed)
  Ref<SceneObject> Cover() const;
};

// Over the map on the gameplay screen.
class StaticMinimapFogManager final : public BiomeFog<StaticFogZone> {
  DESCRIBE(StaticMinimapFogManager, _zones)
};

// Over the world, for the map that a camera draws. Nothing in the game uses it yet.
class MinimapSimpleFogManager final : public BiomeFog<SimpleFogZone> {
  DESCRIBE(MinimapSimpleFogManager, _zones)
};

}  // namespace game
