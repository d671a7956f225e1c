// How far a pet or a relic has come, and what its next level takes.
//
//   const Growth pet = Growth::OfPet(petId);
//   if (!pet.IsAtTop && pet.HasFragments()) ...
#pragma once
#include <string>

namespace game {

struct EquipmentStatBonus;
struct PetConfig;

struct Growth {
  static Growth OfPet(int petId);
  static Growth OfRelic(int relicId);

  bool IsOwned = false;
  int Level = 1;  // also of one that the player doesn't own
  int Fragments = 0;
  bool IsAtTop = false;                 // no level comes after this one
  int FragmentCost = 0, StoneCost = 0;  // of the next level; relics take dust for stones

  bool HasFragments() const { return Fragments >= FragmentCost; }
  float Progress() const { return IsAtTop ? 1 : static_cast<float>(Fragments) / static_cast<float>(FragmentCost); }
  std::string ProgressText() const;  // 3/10
};

namespace InfinityHelper {
int GetFragmentCountForNextLevel(int currentLevel);  // of a pet; -1 at its highest level
}

// What a bonus of the pet has grown to at a level.
EquipmentStatBonus BonusAt(int level, const EquipmentStatBonus& bonus, const PetConfig& pet);
std::string BonusText(const EquipmentStatBonus& bonus);  // 12.5%

}  // namespace game
