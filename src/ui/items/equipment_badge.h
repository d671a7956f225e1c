// The two small signs on an item's picture: its rarity, and its damage type or what it protects from.
#pragma once
#include "core/prelude.h"
#include "engine/screen/image.h"

namespace game {

enum class EquipmentType;
struct OwnedEquipmentData;

struct EquipmentBadgeResolver {
  // False when one of the two is missing.
  static bool TryResolve(EquipmentType type, int equipmentId, Ref<Sprite>& raritySprite, Ref<Sprite>& typeSprite);
  static bool TryResolve(const OwnedEquipmentData& item, Ref<Sprite>& raritySprite, Ref<Sprite>& typeSprite);
};

class EquipmentBadgeView : public Component {
 public:
  void Show(EquipmentType type, int equipmentId);  // hidden when the item has no badge
  void SetBadge(const Ref<Sprite>& raritySprite, const Ref<Sprite>& typeSprite);
  void Clear() { SetBadge({}, {}); }

 private:
  Ref<SceneObject> rootObject;
  Ref<Image> rarityImage, typeImage;
  DESCRIBE(EquipmentBadgeView, rootObject, rarityImage, typeImage)
};

}  // namespace game
