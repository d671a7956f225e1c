// Fog over a map, zone by zone. A zone is hidden until it is unlocked.
// Nothing in the game calls RevealAllZones and HideAllZones yet.
#pragma once
#include <algorithm>
#include <set>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

template <class Zone>
class ZoneFog : public Component {
 public:
  const std::vector<Zone>& Zones() const { return _zones; }
  bool IsZoneRevealed(int zoneId) const { return revealedZoneIds_.contains(zoneId); }

  void UnlockZone(int zoneId) {
    Zone* const zone = Find(zoneId);
    if (zone && !IsZoneRevealed(zoneId)) Reveal(*zone, true), OnZonesChanged();
  }
  void LockZone(int zoneId) {
    if (Zone* const zone = Find(zoneId)) Reveal(*zone, false), OnZonesChanged();
  }
  void RevealAllZones() {
    for (const Zone& zone : _zones) UnlockZone(zone.ZoneId);
  }
  void HideAllZones() {
    for (const Zone& zone : _zones)
      if (IsZoneRevealed(zone.ZoneId)) LockZone(zone.ZoneId);
  }

 protected:
  virtual void Cover(const Zone& zone, bool isCovered) = 0;  // what is seen of it
  virtual void OnZonesChanged() {}

  Zone* Find(int zoneId) {
    const auto found = std::ranges::find(_zones, zoneId, &Zone::ZoneId);
    return found == _zones.end() ? nullptr : &*found;
  }
  void Reveal(Zone& zone, bool isRevealed) {
    Cover(zone, !isRevealed);
    zone.IsRevealed = isRevealed;
    if (isRevealed)
      revealedZoneIds_.insert(zone.ZoneId);
    else
      revealedZoneIds_.erase(zone.ZoneId);
  }

  std::vector<Zone> _zones;
  std::set<int> revealedZoneIds_;
};

}  // namespace game
