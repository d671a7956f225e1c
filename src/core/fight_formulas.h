// What armour and speed are worth.
#pragma once

namespace game::InfinityHelper {

float CalculateArmorDamageReduction(float armorValue, float k);  // the share of a hit that armour takes
float CalculateBonusSpeed(float x, float k, float c);            // on top of the base speed

}  // namespace game::InfinityHelper
