// Every piece of equipment as the game's cells show it:
//   PICTURES=/tmp build/test_config --gtest_filter=ItemPictures.*
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <set>

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/image.h"
#include "engine/screen/layout_groups.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

struct ItemPictures : testing::Test {
  Ref<Sprite> IconOf(const ArmorConfig& armor) { return config->RewardItemSO->GetIcon(RewardType::Armor, armor.Id); }
  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();
};

TEST_F(ItemPictures, TellAllArmoursApart) {
  std::set<const Sprite*> icons;
  for (const ArmorConfig& armor : config->GetArmorConfigs())
    EXPECT_TRUE(icons.insert(IconOf(armor).Get()).second) << armor.Name;
}

// Not a check: a picture to look at.
TEST_F(ItemPictures, SideBySide) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Window::Open({.width = 1080, .height = 1440, .shown = false});
  const auto shelf = MakeObject(R"({"components": {
    "Canvas": {}, "CanvasScaler": {"referenceResolution": [1080, 1440]}, "Image": {"color": "#f6e0ba"},
    "GridLayoutGroup": {"cellSize": [176, 176], "spacing": [2, 2], "childAlignment": "MiddleCenter"}}})");
  for (const ArmorConfig& armor : config->GetArmorConfigs()) {
    const auto cell = Instantiate(Templates::Get("widgets/cell"), shelf);
    cell->Get<Image>()->SetSprite(config->GetRaritySprite(armor.Rarity));
    cell->FindChild("Icon")->Get<Image>()->SetSprite(IconOf(armor));
  }
  const auto begun = std::chrono::steady_clock::now();
  game.Frame();
  const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begun;
  std::printf("%zu icons: %.0f ms when first seen\n", config->GetArmorConfigs().size(), taken.count());
  game.Run(0.1);
  Window::SavePicture(std::string(folder) + "/items.png");
  Window::Close();
}

}  // namespace
}  // namespace game
