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
  using Plan = std::map<int, std::string>;  // the instance for each slot; a slot without one stays empty

  // The best one into the first slot, and so on.
  static Plan PlanWeapons(DamageType damage, const Slots& slots);
  // Slots that few of them fit choose first.
  static Plan PlanArmors(DamageType damage, const Slots& slots);

  static void Wear(const Plan& plan, const Slots& slots);
};

}  // namespace game
