// What a minimap shows: a picture, and which part of the world it covers. content/minimaps/world_01.json is "world_01".
#pragma once
#include <string_view>

#include "core/prelude.h"
#include "engine/base/records.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace game {

class MinimapData final : public Asset {
 public:
  static Ref<MinimapData> Load(std::string_view address);

  // From the lower left corner of the picture to the upper right one: 0 to 1.
  Vector2 GetNormalizedPosition(Vector3 point) const {
    return {(point.x - WorldBoundsMin.x) / (WorldBoundsMax.x - WorldBoundsMin.x),
            (point.z - WorldBoundsMin.y) / (WorldBoundsMax.y - WorldBoundsMin.y)};
  }
  // From the middle of the picture, in its units.
  Vector2 ToPicture(Vector3 point) const { return MapUiSize * (GetNormalizedPosition(point) - Vector2{0.5f, 0.5f}); }

  Address<Sprite> MapSprite;
  Vector2 WorldBoundsMin, WorldBoundsMax{1, 1};  // x and z
  Vector2 MapUiSize{1024, 1024};
  DESCRIBE(MinimapData, MapSprite, WorldBoundsMin, WorldBoundsMax, MapUiSize)
};

}  // namespace game
