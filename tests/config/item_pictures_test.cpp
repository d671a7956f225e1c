// Every piece of equipment as the game's cells show it:
//   PICTURES=/tmp build/test_config --gtest_filter=ItemPictures.*
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <set>

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/image.h"
#include "engine/screen/layout_groups.h"
#include "engine/text/unicode.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

// Each test gets a fresh game and config. game stands before config, so it is constructed first
// and destroyed last.
struct ItemPictures : testing::Test {
  // Name and rarity stay empty for pictures that are not equipment, such as ranks and buried
  // relics; Show then asks for the sprite of the default rarity.
  struct Item {
    std::string name;
    game::Rarity rarity;
    Ref<Sprite> icon;
  };
  // Works for records of whatever type, as long as they have Name, Rarity and Id. The icon is
  // looked up by type and Id together, since Ids are told apart by their reward type here.
  template <class Records>
  std::vector<Item> Of(RewardType type, const Records& records) {
    std::vector<Item> items;
    for (const auto& item : records)
      items.push_back({item.Name, item.Rarity, config->RewardItemSO->GetIcon(type, item.Id)});
    return items;
  }
  std::vector<Item> Armors() { return Of(RewardType::Armor, config->GetArmorConfigs()); }
  // Takes rows with an ItemId up to 2 and an icon under things/, so one reward type can show up to
  // three different pictures. The test that tells icons apart looks at ItemId 0 alone.
  std::vector<Item> Things() {
    std::vector<Item> items;
    for (const auto& row : config->RewardItemSO->rewardItems)
      if (row.ItemId <= 2 && row.Icon.text.starts_with("things/")) items.push_back({"", {}, row.Icon.Load()});
    return items;
  }
  std::vector<Item> Ranks() {
    std::vector<Item> items;
    for (const char* const rank :
         {"novice", "veteran", "elite", "master", "grandmaster", "paragon", "champion", "ascendant"})
      items.push_back({"", {}, Sprite::Load(Format("photos/ranks/{0} 160x160", rank))});
    return items;
  }
  std::vector<Item> Pets() { return Of(RewardType::Pet, config->GetAllPetConfigs()); }
  std::vector<Item> Relics() { return Of(RewardType::Relic, config->GetRelicSystemConfig()->RelicConfigs); }
  std::vector<Item> Weapons() { return Of(RewardType::Weapon, config->GetWeaponConfigs()); }
  void Show(const std::vector<Item>& items, int columns, const std::string& file);
  // With 30 pictures it draws 32 frames: at one a frame all are painted, with two to spare. Saving
  // the picture earlier could leave some cells blank.
  void DrawAll(size_t pictures) {  // a frame paints one at least, and Run draws but a few frames
    for (size_t frame = 0; frame < pictures + 2; ++frame) game.Frame();
  }

  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();
};

TEST_F(ItemPictures, TellAllEquipmentApart) {
  // The set holds the addresses of sprites and insert says false for one that is already there. So
  // it is the same sprite under two items that fails, not two sprites that look alike.
  std::set<const Sprite*> icons;
  for (const auto& items : {Armors(), Weapons(), Pets(), Relics()})
    for (const Item& item : items) EXPECT_TRUE(icons.insert(item.icon.Get()).second) << item.name;
  // The set still holds the equipment, so a thing that borrows the icon of a weapon or pet fails
  // here too.
  for (const auto& row : config->RewardItemSO->rewardItems) {
    if (row.ItemId != 0 || !row.Icon.text.starts_with("things/")) continue;
    EXPECT_TRUE(icons.insert(row.Icon.Load().Get()).second) << row.Icon.text;
  }
}

// Phones may lack that font, and its pictures look like nothing else in the game.
TEST_F(ItemPictures, NoneComesFromTheFontOfEmoji) {
  for (const std::string& file : ContentFiles::List("", ".json")) {
    // Decoded to whole code points first, so that i steps over characters and not over bytes. An
    // emoji may take several of them, which is why a length comes back; 0 means there is none at
    // i.
    const std::u32string text = Decode(ContentFiles::Read(file));
    for (size_t i = 0; i < text.size(); ++i)
      if (const size_t length = EmojiLength(text, i))
        ADD_FAILURE() << file << " has " << Encode(std::u32string_view(text).substr(i, length));
  }
}

// Not a check: pictures to look at.
TEST_F(ItemPictures, SideBySide) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Show(Armors(), 6, std::string(folder) + "/armors.png");
  Show(Weapons(), 12, std::string(folder) + "/weapons.png");
  Show(Things(), 6, std::string(folder) + "/things.png");
  Show(Ranks(), 8, std::string(folder) + "/ranks.png");
}

TEST_F(ItemPictures, PetsSideBySide) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Show(Pets(), 4, std::string(folder) + "/pets.png");
}

TEST_F(ItemPictures, RelicsSideBySide) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Show(Relics(), 6, std::string(folder) + "/relics.png");
  // Five shapes in six rarities make 30 pictures. With six columns each row is one shape and each
  // column one rarity, so the loops must keep this order.
  std::vector<Item> buried;
  for (const char* const shape : {"disc", "sceptre", "horn", "urn", "ring"})
    for (const char* const rarity : {"common", "uncommon", "rare", "epic", "legendary", "prismatic"})
      buried.push_back({"", {}, Sprite::Load(Format("photos/relics/buried/{0}_{1} 160x160", shape, rarity))});
  Show(buried, 6, std::string(folder) + "/buried.png");
}

// Each large, and as small as prices and counters show it. ICONS="gem tower" picks some.
TEST_F(ItemPictures, IconsSideBySide) {
  const char *const folder = std::getenv("PICTURES"), *const only = std::getenv("ICONS");
  if (!folder) GTEST_SKIP();
  std::vector<std::string> icons;
  // The prefix has 14 characters, so substr(14) leaves the bare name. Blanks around both sides
  // make whole words match: ICONS="gem tower" picks gem but not gems. What is kept has lost its
  // first 7 characters and starts with things/.
  for (const std::string& address : Templates::All())
    if (address.starts_with("photos/things/") &&
        (!only || (" " + std::string(only) + " ").find(" " + address.substr(14) + " ") != std::string::npos))
      icons.push_back(address.substr(7));
  constexpr int Columns = 10;
  // Rows are rounded up: 23 icons give (23 + 9) / 10 = 3 rows, 690 high. The division has to come
  // before the multiplication by 230.
  const int width = Columns * 180, height = (static_cast<int>(icons.size()) + Columns - 1) / Columns * 230;
  Window::Open({.width = width, .height = height, .shown = false});
  // The canvas takes the size of the window as its reference, so that ten cells of 180 fill a row
  // exactly.
  const auto shelf = MakeObject(
      R"({"components": {"Canvas": {}, "Image": {"color": "#f6e0ba"}, "GridLayoutGroup": {"cellSize": [180, 230]},
                         "CanvasScaler": {"referenceResolution": )" +
      Format("[{0}, {1}]", width, height) + "}}}");
  for (const std::string& icon : icons) {
    const auto cell = MakeObject(R"({"components": {"RectTransform": {}}, "children": [
      {"components": {"RectTransform": {"place": "top", "sizeDelta": [160, 160]}, "Image": {}}},
      {"components": {"RectTransform": {"place": "bottom-left", "anchoredPosition": [24, 16], "sizeDelta": [40, 40]}, "Image": {}}},
      {"components": {"RectTransform": {"place": "bottom", "anchoredPosition": [4, 10], "sizeDelta": [50, 50]}, "Image": {"sprite": "counter"}}},
      {"components": {"RectTransform": {"place": "bottom", "anchoredPosition": [4, 15], "sizeDelta": [40, 40]}, "Image": {}}},
      {"components": {"RectTransform": {"place": "bottom-right", "anchoredPosition": [-14, 8], "sizeDelta": [52, 54]}, "Image": {"sprite": "button"}}},
      {"components": {"RectTransform": {"place": "bottom-right", "anchoredPosition": [-20, 16], "sizeDelta": [40, 40]}, "Image": {}}}]})",
                                 shelf);
    // The counter and the button have a sprite from the template and keep it. The four images
    // without one get the icon: the large one and three small ones, bare, on the counter and on
    // the button.
    for (const Ref<Image>& image : cell->GetAllInChildren<Image>())
      if (!image->GetSprite()) image->SetSprite(Sprite::Load(icon));
  }
  DrawAll(icons.size());
  Window::SavePicture(std::string(folder) + "/icons.png");
  Window::Close();
  // Skips the 7 characters of things/ and breaks the line after each tenth name, so the printed
  // names stand in the same rows as the icons in the picture.
  for (size_t i = 0; i < icons.size(); ++i) std::printf("%s%s", icons[i].c_str() + 7, (i + 1) % Columns ? " " : "\n");
}

// Lays the items out in rows of that many columns, draws until all are painted, and saves the
// picture. It opens and closes its own window, so a test may call it several times in a row.
void ItemPictures::Show(const std::vector<Item>& items, int columns, const std::string& file) {
  // A cell of 176 and a gap of 2. For 13 items in 6 columns that is 1068 wide and, with (13 + 5) /
  // 6 = 3 rows, 534 high.
  constexpr int Cell = 178;
  const int width = columns * Cell, height = (static_cast<int>(items.size()) + columns - 1) / columns * Cell;
  Window::Open({.width = width, .height = height, .shown = false});
  // Formatted apart from the rest, whose many braces would otherwise be read as places to fill in.
  const std::string scaler = Format(R"("referenceResolution": [{0}, {1}])", width, height);
  const auto shelf = MakeObject(R"({"components": {"Canvas": {}, "Image": {"color": "#f6e0ba"},
    "GridLayoutGroup": {"cellSize": [176, 176], "spacing": [2, 2], "childAlignment": "MiddleCenter"},
    "CanvasScaler": {)" + scaler +
                                "}}}");
  for (const Item& item : items) {
    const auto cell = Instantiate(Templates::Get("widgets/cell"), shelf);
    cell->Get<Image>()->SetSprite(config->GetRaritySprite(item.rarity));
    cell->FindChild("Icon")->Get<Image>()->SetSprite(item.icon);
  }
  // The first frame is timed by itself, before DrawAll, as it is the one that meets the new icons.
  const auto begun = std::chrono::steady_clock::now();
  game.Frame();
  const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begun;
  std::printf("%zu icons: %.0f ms when first seen\n", items.size(), taken.count());
  DrawAll(items.size());
  Window::SavePicture(file);
  Window::Close();
  // Without this the shelf would still be in the scene when the next Show draws, as SideBySide
  // calls it four times with the same game.
  Destroy(shelf);
}

}  // namespace
}  // namespace game
