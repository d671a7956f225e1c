// What a player does with all that he gets, without a world around him: he opens and hatches it, digs, merges, raises,
// and wears what serves him best.
//
//   Household home("/tmp/month/free/day07.json");    // a save that tools/month has left
//   const double before = home.Strength();
//   home.Get({{RewardType::EggPet, 0, 100}});
//   home.Strength() - before                         // per cent, of damage a second and health together
#pragma once
#include <string>

#include "config/records/reward_item.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "tests/support/stepped_game.h"

namespace game {

struct PlayerData;

// ---- each for itself, for whoever is the player; they answer how often ----
int MergeAll();    // three of a kind, while one stays
int RaiseSlots();  // the lowest first
Rarity RarityOf(const OwnedItem& item);

struct Finds {
  int boards = 0, relics = 0;
};
Finds DigAll();  // follows what it has found, and else digs anywhere
void RaiseRelics();

PlayerData ReadSave(const std::string& file);

class Household {
 public:
  explicit Household(const std::string& save, uint64_t seed = 1);
  void Get(const RewardItems& rewards);
  double Strength() const;

 private:
  void Wear();
  void HatchAll();
  void UseOnce();
  void UseAll();

  SteppedGame game_;
};

}  // namespace game
