/*
 * Builds records by value and stores them nowhere; weapons and armor get a fresh instance id,
 * while a slot holds -1 and an empty id until something is put in.
 */
#include "save/equipment_instance_factory.h"

#include "engine/base/random.h"

namespace game {

std::string EquipmentInstanceFactory::CreateInstanceId() { return Random::Identifier().substr(0, 8); }
OwnedWeapon EquipmentInstanceFactory::CreateWeapon(int equipmentId) { return {equipmentId, CreateInstanceId()}; }
OwnedArmor EquipmentInstanceFactory::CreateArmor(int equipmentId) { return {equipmentId, CreateInstanceId()}; }
SlotEquipment EquipmentInstanceFactory::CreateSlot(int slotId) {
  return {.EquipmentInsId = "", .EquipmentId = -1, .SlotID = slotId, .Level = 1};
}

}  // namespace game
