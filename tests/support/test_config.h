// The game's configuration for one test: nothing but what the test writes down, in the shape of the files below
// content/config/.
//
//   const auto config = MakeConfig(R"({"WeaponConfigs": [{"Id": 111}]})");
#pragma once
#include <string_view>

#include "config/config_holder.h"

namespace game {

inline Ref<ConfigHolder> MakeConfig(std::string_view json = "{}") {
  const auto holder = SceneObject::Make("config")->Add<ConfigHolder>();
  static_cast<ConfigAssets&>(*holder) = {};
  holder->Read(json);
  return holder;
}

}  // namespace game
