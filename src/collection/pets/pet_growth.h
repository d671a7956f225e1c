// How far a pet has come, and what its next level takes. One that the player doesn't own stands at level 1.
//
//   const PetGrowth pet = PetGrowth::Of(petId);
//   if (!pet.IsAtTop && pet.HasFragments()) ...
#pragma once
#include <string>

namespace game {

struct EquipmentStatBonus;
struct PetConfig;

struct PetGrowth {
  static PetGrowth Of(int petId);

  bool IsOwned = false;
  int Level = 1;
  int Fragments = 0;
  bool IsAtTop = false;                 // no level comes after this one
  int FragmentCost = 0, StoneCost = 0;  // of the next level

  bool HasFragments() const { return Fragments >= FragmentCost; }
  float Progress() const { return IsAtTop ? 1 : static_cast<float>(Fragments) / static_cast<float>(FragmentCost); }
};

namespace InfinityHelper {
int GetFragmentCountForNextLevel(int currentLevel);  // of a pet; -1 at its highest level
}

// What a bonus of the pet has grown to at a level.
EquipmentStatBonus BonusAt(int level, const EquipmentStatBonus& bonus, const PetConfig& pet);
std::string BonusText(const EquipmentStatBonus& bonus);  // 12.5%

}  // namespace game
