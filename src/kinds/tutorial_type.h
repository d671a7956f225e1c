// The tutorials. Saves carry the numbers: they never change.
#pragma once
#include "engine/base/describe.h"

namespace game {

// None is 0, so a value-initialized TutorialType means no tutorial. A new one needs a number that
// none here has.
enum class TutorialType {
  None = 0,
  TutMove = 1,
  TutAttack = 2,
  TutBonfire = 3,
  TutOpenChest = 4,
  TutMerge = 5,
  TutUpgradeSlot = 6,
  TutEquipWeapon = 7,
  TutTeleport = 8,
  TutPetSystem = 9,
  TutRelicSystem = 10,
  TutEssenceHunt = 11,
  TutBossRaid = 12,
  TutArena = 13
};
// Repeats the enumerators by hand: one added above has to be added here too.
DESCRIBE_ENUM(TutorialType, None, TutMove, TutAttack, TutBonfire, TutOpenChest, TutMerge, TutUpgradeSlot,
              TutEquipWeapon, TutTeleport, TutPetSystem, TutRelicSystem, TutEssenceHunt, TutBossRaid, TutArena)

}  // namespace game
