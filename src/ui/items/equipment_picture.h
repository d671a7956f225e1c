// How an item looks in any cell: its photo on the frame of its rarity, with its two signs. What cells show besides is
// theirs.
#pragma once
#include <optional>

#include "config/records/equipment_kinds.h"
#include "ui/items/equipment_badge.h"

namespace game {

struct EquipmentDisplayData {
  int Id = 0;
  EquipmentType Type = EquipmentType::None;
  game::Rarity Rarity{};

  static std::optional<EquipmentDisplayData> Of(EquipmentType type, int equipmentId);  // none for an unknown item
  static std::optional<EquipmentDisplayData> Of(const OwnedEquipmentData& item);
};

class EquipmentPicture : public Component {
 public:
  bool Show(EquipmentType type, int equipmentId);  // false, and clear, when nobody knows the item
  bool Show(const OwnedEquipmentData& item);
  void HideBadge();  // until it shows another item
  void Clear();

 private:
  void Draw(const Ref<Sprite>& photo, const Ref<Sprite>& frame);
  Ref<Image> icon, quality;
  Ref<EquipmentBadgeView> badgeView;
  Ref<Sprite> emptyFrame;  // while there is none for what it shows
  DESCRIBE(EquipmentPicture, icon, quality, badgeView, emptyFrame)
};

}  // namespace game
