// What an item from the bag would do better, or worse, than the one that is worn: before and after.
#pragma once
#include <optional>

#include "engine/screen/text.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "ui/items/equipment_picture.h"

namespace game {

// Where an item would do the most good: instead of the one that it beats by most, else in a free slot. One that beats none
// comes nearest to what is worn there.
struct BestPlace {
  int SlotId = 0;
  int Level = 1;
  OwnedItem Worn;  // absent: it is empty

  static std::optional<BestPlace> Find(const OwnedEquipmentData& item);  // none when it fits nowhere
};

class EquipmentComparison : public Component {
 public:
  void Show(const OwnedEquipmentData& item, const BestPlace& place);

 private:
  struct Change {
    Ref<SceneObject> row;
    Ref<Text> before, after;
    DESCRIBE(Change, row, before, after)
  };
  void Tell(const Change& change, float before, float after, std::string_view format) const;

  Ref<EquipmentPicture> worn;
  Ref<Text> slotLevel;
  Ref<Image> damageTypeImage;
  Change damage, attackSpeed;
  Color better{0.15f, 0.43f, 0.09f, 1}, worse{0.8f, 0.2f, 0.15f, 1}, alike{0.42f, 0.29f, 0.19f, 1};
  DESCRIBE(EquipmentComparison, worn, slotLevel, damageTypeImage, damage, attackSpeed, better, worse, alike)
};

}  // namespace game
