// Items that leave and enter slots. The slots change at once; the character and the screens hear of it when all is in
// its place: first what left, then what entered.
//
//   EquipmentChanges changes;
//   changes.TakeOff(slot);
//   changes.PutOn(slot, *item);
//   DataManager::SaveData();
//   changes.Tell();
#pragma once
#include <span>
#include <string>
#include <vector>

#include "save/records/equipment.h"

namespace game {

class EquipmentChanges {
 public:
  void TakeOff(SlotEquipment& slot);                       // nothing when it is empty
  void TakeOff(std::span<const std::string> instanceIds);  // out of whichever slots hold them
  void PutOn(SlotEquipment& slot, const OwnedEquipmentData& item);
  void Tell() const;

 private:
  std::vector<OwnedEquipmentData> left_;
  struct Worn {
    OwnedEquipmentData item;
    int slotId, slotLevel;
  };
  std::vector<Worn> entered_;
};

}  // namespace game
