// What hides the parts of a map that the player has not unlocked yet. A zone is a biome: 0 is open from the beginning,
// and the others as far as the save says, or once they are unlocked.
//
// The two maps differ in what covers a zone: a picture on the screen, or one that lies over the world.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "core/game_events.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Image;
class SpriteRenderer;
}  // namespace engine

namespace game {

int UnlockedBiomes();  // as the save says

template <class Zone>
class BiomeFog : public Component {
 public:
  const std::vector<Zone>& Zones() const { return _zones; }
  bool IsZoneRevealed(int zoneId) const { return revealedZoneIds_.contains(zoneId); }

  void UnlockZone(int zoneId) {
    Zone* const zone = Find(zoneId);
    if (zone && !IsZoneRevealed(zoneId)) Reveal(*zone, true);
  }
  void LockZone(int zoneId) {
    if (Zone* const zone = Find(zoneId)) Reveal(*zone, false);
  }
  void RevealAllZones() {
    for (const Zone& zone : _zones) UnlockZone(zone.ZoneId);
  }
  void HideAllZones() {
    for (const Zone& zone : _zones)
      if (IsZoneRevealed(zone.ZoneId)) LockZone(zone.ZoneId);
  }

  void OnStarted() override {
    GameEvents::OnBiomeUnlocked.Add(this, &BiomeFog::UnlockZone);
    for (Zone& zone : _zones) Reveal(zone, false);
    const int unlocked = UnlockedBiomes();
    for (const Zone& zone : _zones)
      if (zone.ZoneId < unlocked) UnlockZone(zone.ZoneId);
    UnlockZone(0);
  }
  void OnDestroyed() override { GameEvents::OnBiomeUnlocked.Remove(this, &BiomeFog::UnlockZone); }

 protected:
  std::vector<Zone> _zones;

 private:
  Zone* Find(int zoneId) {
    const auto found = std::ranges::find(_zones, zoneId, &Zone::ZoneId);
    return found == _zones.end() ? nullptr : &*found;
  }
  void Reveal(Zone& zone, bool isRevealed) {
    if (const Ref<SceneObject> cover = zone.Cover()) cover->SetActive(!isRevealed);
    zone.IsRevealed = isRevealed;
    isRevealed ? void(revealedZoneIds_.insert(zone.ZoneId)) : void(revealedZoneIds_.erase(zone.ZoneId));
  }
  std::set<int> revealedZoneIds_;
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
