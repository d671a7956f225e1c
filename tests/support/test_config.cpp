#include "tests/support/test_config.h"

#include "engine/content/address.h"
#include "engine/content/files.h"

namespace game {

Ref<ConfigHolder> MakeConfig(std::string_view json) {
  const auto holder = SceneObject::Make("config")->Add<ConfigHolder>();
  static_cast<ConfigAssets&>(*holder) = {};
  holder->Read(R"({"ChestRollConfig": {}, "ChestDataSO": {}})");  // without which no player's data begins
  holder->Read(ContentFiles::Read("config/characters.json"));
  holder->Read(json);
  return holder;
}

}  // namespace game
