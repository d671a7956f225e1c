#include "tests/support/test_config.h"

#include "engine/content/address.h"
#include "engine/content/files.h"

namespace game {

Ref<ConfigHolder> MakeConfig(std::string_view json) {
  const auto holder = SceneObject::Make("config")->Add<ConfigHolder>();
  static_cast<ConfigAssets&>(*holder) = {};
  holder->Read(R"({"ChestRollConfig": {}, "ChestDataSO": {}})");  // without which no player's data begins
  constexpr const char* Characters = "config/characters.json";
  if (ContentFiles::Has(Characters))
    holder->Read(ContentFiles::Read(Characters));  // not where a test has its own content
  holder->Read(json);
  return holder;
}

}  // namespace game
