#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct PetSlotData {
  int SlotID = 0;  // 1 to 3
  int PetID = 0;
  DESCRIBE(PetSlotData, SlotID, PetID)
};

struct PetData {
  int PetID = 0;
  int Level = 0;
  int FragmentCount = 0;
  DESCRIBE(PetData, PetID, Level, FragmentCount)
};

struct PetSaveData {
  SavedList<Saved<PetSlotData>> PetSlots;  // the occupied ones, in the order of equipping
  SavedList<Saved<PetData>> OwnPets;
  int GachaCount = 0;  // eggs opened towards the next summon level
  int RemainingPetEggCount = 0;
  int PetStoneCount = 0;
  int GachaLevel = 0;  // below 1 counts as 1
  DESCRIBE(PetSaveData, PetSlots, OwnPets, GachaCount, RemainingPetEggCount, PetStoneCount, GachaLevel)
};

}  // namespace game
