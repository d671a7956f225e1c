/*
 * Computes a damage share that flattens as armour grows, and a speed bonus from a saturating part
 * plus a linear one.
 */
#include "core/fight_formulas.h"

#include <cmath>

#include "core/prelude.h"
#include "engine/base/numbers.h"

namespace game {

float InfinityHelper::CalculateArmorDamageReduction(float armorValue, float k) {
  return DivideOrZero(armorValue, armorValue + k);
}

float InfinityHelper::CalculateBonusSpeed(float x, float k, float c) {
  return k * (1 - std::exp(-0.02f * x)) + c * x / 1000;
}

}  // namespace game
