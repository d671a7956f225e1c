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
  // The instance for each slot, empty for one that nothing is left for. Who owns nothing of the kind keeps what he wears.
  using Plan = std::map<int, std::string>;

  // The best one into the first slot, and so on.
  static Plan PlanWeapons(DamageType damage, const Slots& slots);
  // Slots that few of them fit choose first.
  static Plan PlanArmors(DamageType damage, const Slots& slots);

  static bool HasAnyFor(DamageType damage);

  static bool Wear(const Plan& plan);  // false when all of it is worn already
};

}  // namespace game
