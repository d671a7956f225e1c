// What screens are opened with.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "save/records/equipment.h"

namespace game {

enum class ConfirmationLayerMode { Default = 0, OK = 1 };  // yes and no, or one button

struct ConfirmationLayerData {
  std::string Content;  // a term, or ready text
  std::function<void()> OnYes, OnNo;
  ConfirmationLayerMode Mode = ConfirmationLayerMode::Default;
};

struct MergeEquipmentResultLayerData {
  OwnedEquipmentData MergedEquipment;
  EquipmentType SourceEquipmentType{};
  int SourceEquipmentId = 0;
  int DisplaySlotLevel = 0;
  std::vector<OwnedEquipmentData> SelectedEquipments;  // that it was made of
};

}  // namespace game
