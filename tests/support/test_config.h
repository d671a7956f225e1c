// The game's configuration for one test: nothing but the characters and what the test writes down, in the shape
// of the files below content/config/.
//
//   const auto config = MakeConfig(R"({"WeaponConfigs": [{"Id": 111}]})");
#pragma once
#include <string_view>

#include "config/config_holder.h"

namespace game {

Ref<ConfigHolder> MakeConfig(std::string_view json = "{}");

}  // namespace game
