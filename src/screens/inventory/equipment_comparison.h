// What an item from the bag would do better, or worse, than the one that is worn: before and after, in the slot where it
// does the most good.
#pragma once
#include <optional>

#include "engine/screen/text.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "ui/items/equipment_picture.h"

namespace game {

struct BestPlace {
  int SlotId = 0;
  int Level = 1;
  OwnedItem Worn;  // absent: it is empty

  static std::optional<BestPlace> Find(const OwnedEquipmentData& item);  // none when it fits nowhere
};

class EquipmentComparison : public Component {
 public:
  void Show(const OwnedEquipmentData& item, const BestPlace& place);  // hidden when nothing is worn there

 private:
  struct Change {
    Ref<Text> before, after;
    Ref<SceneObject> row;  // none: it is always shown
    DESCRIBE(Change, before, after, row)
  };
  void Tell(const Change& change, float before, float after, std::string_view format) const;

  Ref<EquipmentPicture> worn;
  Ref<Text> slotLevel;
  Ref<Image> damageTypeImage;
  Change damage, attackSpeed;
  Color better{0.25f, 0.6f, 0.17f, 1}, worse{0.8f, 0.2f, 0.15f, 1}, alike{0.42f, 0.29f, 0.19f, 1};
  DESCRIBE(EquipmentComparison, worn, slotLevel, damageTypeImage, damage, attackSpeed, better, worse, alike)
};

}  // namespace game
