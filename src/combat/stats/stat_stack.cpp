/*
 * Sorts loose bonuses by kind, stably so that the last override given still wins, and stacks them.
 */
#include "combat/stats/stat_stack.h"

#include <algorithm>

namespace game {

float StackByKind(float base, std::vector<EquipmentStatBonus> bonuses) {
  std::ranges::stable_sort(bonuses, {}, &EquipmentStatBonus::ModifierType);
  StatStack stack(base);
  for (const EquipmentStatBonus& bonus : bonuses) stack.Add(bonus.ModifierType, bonus.Value);
  return stack.Value();
}

}  // namespace game
