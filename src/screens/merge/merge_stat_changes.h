// What an item does better than the ones it is made of.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "core/prelude.h"
#include "engine/screen/text.h"

namespace game {

struct MergeEquipmentStatChangeRowData {
  std::string Label, OldValueText, NewValueText;
  bool operator==(const MergeEquipmentStatChangeRowData&) const = default;
};

struct MergeEquipmentStatChangeBuilder {
  // Damage and attack speed of weapons, at that level of their slot; the defence of armours. Only what changes.
  static std::vector<MergeEquipmentStatChangeRowData> Build(EquipmentType sourceType, int sourceId,
                                                            EquipmentType targetType, int targetId,
                                                            int displaySlotLevel);
};

class MergeEquipmentResultStatRowView : public Component {
 public:
  void SetData(std::string_view label, std::string_view oldValue, std::string_view newValue);

 private:
  Ref<Text> labelText, oldValueText, newValueText;
  DESCRIBE(MergeEquipmentResultStatRowView, labelText, oldValueText, newValueText)
};

// As many lines as there are changes; copies of the first when the template has too few. Hidden without any.
class MergeEquipmentStatChangeRows : public Component {
 public:
  void Show(const std::vector<MergeEquipmentStatChangeRowData>& changes);

 private:
  std::vector<Ref<MergeEquipmentResultStatRowView>> rows;
  DESCRIBE(MergeEquipmentStatChangeRows, rows)
};

}  // namespace game
