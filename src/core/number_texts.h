// Numbers as players read them: 1.5K, 2.34M, 5B, 1T.
#pragma once
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/math.h"

namespace game::InfinityHelper {

std::string FormatValue(float value);                  // below 1000 one decimal, if any
std::string FormatValue(float value, int decimals);    // below 1000 exactly so many
std::string FormatValue(float value, bool isPercent);  // the value is one of 100
std::string FormatValueVer2(float value);              // below 1000 without decimals
std::string BuildStringColor(std::string_view text, Color color);

}  // namespace game::InfinityHelper
