// The best of what the player owns, for fights with one kind of damage: weapons that deal it, armour that stops it.
#pragma once
#include <map>
#include <string>
#include <vector>

namespace game {

enum class DamageType;

class AutoEquip {
 public:
  using Slots = std::vector<int>;
  using Plan = std::map<int, std::string>;  // the instance for each slot; one without keeps what it has

  // Those of the wanted kind into the first slots, the best one in hand. What is worn of another kind keeps the slots that
  // they leave, the rarest first.
  static Plan PlanWeapons(DamageType damage, const Slots& slots);
  // Slots that few of them fit choose first.
  static Plan PlanArmors(DamageType damage, const Slots& slots);

  static bool HasAnyFor(DamageType damage);

  static bool Wear(const Plan& plan);  // false when all of it is worn already
};

}  // namespace game
