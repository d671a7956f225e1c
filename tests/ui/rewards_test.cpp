// Rows of rewards, built from the game's template. To look at one:
//   PICTURES=/tmp build/test_ui --gtest_filter=Rewards.Pictures
#include <gmock/gmock.h>

#include <cstdlib>

#include "config/assets/picture_assets.h"
#include "config/records/equipment.h"
#include "tests/support/test_config.h"
#include "tests/ui/stack_fixture.h"
#include "ui/items/reward_group_list_ui.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct Rewards : Stack {
  Ref<RewardGroupUI> MakeRow() {
    const auto canvas = SceneObject::Make("canvas");
    canvas->Add<Canvas>();
    return Instantiate(Templates::Get<RewardGroupUI>("screens/base/rewards"), canvas);
  }
  // A "-" stands for a cell whose count is switched off, whatever text it still holds.
  std::vector<std::string> Texts(const Ref<RewardGroupUI>& row) {
    std::vector<std::string> texts;
    for (const Ref<RewardItemUI>& cell : row->Owner().GetAllInChildren<RewardItemUI>()) {
      const Ref<Text> count = cell->Owner().FindChild("Count")->Get<Text>();
      texts.push_back(count->IsEnabled() ? count->GetText() : "-");
    }
    return texts;
  }
  // The cast cuts off the rest, so 100 means that a cell has fully arrived: an alpha of 0.999
  // gives 99.
  std::vector<int> Opacities(const Ref<RewardGroupUI>& row) {  // in hundredths
    std::vector<int> opacities;
    for (const Ref<CanvasGroup>& cell : row->Owner().GetAllInChildren<CanvasGroup>())
      opacities.push_back(static_cast<int>(cell->Alpha() * 100));
    return opacities;
  }
  static RewardItem Gems(float count) { return {.RewardType = RewardType::Gem, .Quantity = count}; }
};

}  // namespace

TEST_F(Rewards, SayHowMuchAndComeOneAfterAnother) {
  const Ref<RewardGroupUI> row = MakeRow();
  // Three ways to show a quantity: thousands separated, a plus before an attribute, and none for
  // armour. That isn't because it is one: a single gem shows "1".
  row->SetRewards({Gems(1500),
                   {.RewardType = RewardType::MagicAttack, .Quantity = 5},
                   {.RewardType = RewardType::Armor, .ItemId = 7, .Quantity = 1}});
  EXPECT_THAT(Texts(row), ElementsAre("1,500", "+5", "-"));
  // Long enough for the first cell to begin, too short for the second.
  game.Run(0.06);
  EXPECT_THAT(Opacities(row), ElementsAre(testing::Gt(0), 0, 0));
  row->Owner().SetActive(false);  // as when another tab is opened: it must not stay half there
  row->Owner().SetActive(true);
  // No time passes between switching the row on and this check, so the cells must be complete at
  // once rather than start again.
  EXPECT_THAT(Opacities(row), ElementsAre(100, 100, 100));

  // With many cells the delay isn't shortened to fit: the last of 40 waits for 39 others, and
  // begins between 3.8 and 5 seconds. Steps of 0.1 s, for example, would put it at 3.9.
  row->SetRewards(std::vector(40, Gems(1)));
  game.Run(3.8);
  EXPECT_EQ(Opacities(row).back(), 0) << "each has its moment";
  game.Run(1.2);
  EXPECT_GT(Opacities(row).back(), 0);

  row->SetRewards({Gems(1), Gems(2)});
  game.Run(0.3);
  // Replaces the rewards while the earlier ones are still coming. What was running for them must
  // neither hold back the new cell nor leave it at part of its size, hence the check of the scale
  // as well.
  row->SetRewards({Gems(3)});
  EXPECT_THAT(Texts(row), ElementsAre("3"));
  game.Run(1);
  EXPECT_THAT(Opacities(row), ElementsAre(100));
  EXPECT_EQ(row->Owner().GetInChildren<RewardItemUI>()->Owner().LocalScale(), Vector3::One());
  row->Clear();
  EXPECT_FALSE(row->Owner().IsActive());
}

TEST_F(Rewards, ATapTellsAboutEquipmentOnly) {
  Open();
  MakeConfig(R"({"ArmorConfigs": [{"Id": 7, "Rarity": "Epic"}],
                 "RaritySO": {"raritySprites": [{"Rarity": "Epic", "Sprite": "cell_epic"}, {"Rarity": "Rare", "Sprite": "cell_rare"}]},
                 "RewardItemSO": {"rewardItems": [{"RewardType": "Armor", "Icon": "things/loadouts"}]}})");
  const Ref<RewardGroupUI> row = MakeRow();
  // Reads whether the layer is open before hiding it, and hides it so that the next tap can't find
  // it open from the last one.
  const auto tap = [&](const RewardItem& reward) {
    row->SetRewards({reward});
    row->Owner().GetInChildren<Button>()->Click();
    const bool isOpen = Layers().IsLayerActive(LayerType::EquipmentInfo);
    Layers().HideLayer(LayerType::EquipmentInfo);
    return isOpen;
  };
  // The reward says Rare but the config says Epic for armour 7, so the sprite checked below shows
  // which of the two counts.
  EXPECT_TRUE(tap({.RewardType = RewardType::Armor, .ItemId = 7, .Rarity = Rarity::Rare}));
  const Ref<RewardItemUI> cell = row->Owner().GetInChildren<RewardItemUI>();
  EXPECT_EQ(cell->Get<Image>()->GetSprite(), Sprite::Load("cell_epic"));    // the armour's own
  EXPECT_TRUE(cell->Owner().FindChild("Icon")->Get<Image>()->GetSprite());  // that of all armour
  // Without an ItemId there is no piece of equipment to tell about, though the type is the same.
  EXPECT_FALSE(tap({.RewardType = RewardType::Armor}));
  EXPECT_FALSE(tap(Gems(5)));
}

TEST_F(Rewards, ListsFillTheRowsThatThereAre) {
  const auto canvas = SceneObject::Make("canvas");
  canvas->Add<Canvas>();
  const auto list = Instantiate(Templates::Get<RewardGroupListUI>("screens/base/reward_lists"), canvas);
  // Leaves out inactive rows, so rows left over from a longer list don't count as shown.
  const auto shown = [&] {
    std::vector<std::vector<std::string>> rows;
    for (const Ref<RewardGroupUI>& row : list->Owner().GetAllInChildren<RewardGroupUI>())
      if (row->Owner().IsActive()) rows.push_back(Texts(row));
    return rows;
  };
  list->SetRewardGroups({{Gems(1), Gems(2)}, {Gems(3)}, {Gems(4)}, {Gems(5)}});
  // The template has three rows and none is added, so the fourth group is dropped.
  EXPECT_THAT(shown(), ElementsAre(ElementsAre("1", "2"), ElementsAre("3"), ElementsAre("4")));
  list->SetRewardGroups({{Gems(6)}});
  EXPECT_THAT(shown(), ElementsAre(ElementsAre("6")));
  list->Clear();
  EXPECT_THAT(shown(), ElementsAre());
  // Unlike a single row, which switches itself off in Clear, the list stays active and only its
  // rows go.
  EXPECT_TRUE(list->Owner().IsActive());
}

// Not a check: pictures to look at.
TEST_F(Rewards, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  Window::Open({.width = 1080, .height = 700, .shown = false, .samples = 1});
  // Uses the game's own config instead of a small one made for the test; it must have at least
  // five armours for the index 4 below.
  SceneObject::Make("config")->Add<ConfigHolder>();
  const Ref<RewardGroupUI> row = MakeRow();
  row->SetRewards({Gems(1500),
                   {.RewardType = RewardType::Armor, .ItemId = Config().GetArmorConfigs()[4].Id, .Quantity = 1},
                   {.RewardType = RewardType::MagicAttack, .Quantity = 5, .Rarity = Rarity::Epic},
                   {.RewardType = RewardType::UpgradeStone, .Quantity = 20, .Rarity = Rarity::Rare}});
  // Early enough to catch the row while cells are still coming; the second picture shows it
  // complete.
  game.Run(0.3);
  Window::SavePicture(std::string(folder) + "/rewards-coming.png");
  game.Run(1);
  Window::SavePicture(std::string(folder) + "/rewards.png");
  // Hides the row, so that the lists, which go onto the same canvas, are alone in the last
  // picture.
  row->Clear();
  const auto list = Instantiate(Templates::Get<RewardGroupListUI>("screens/base/reward_lists"), row->Owner().Parent());
  list->SetRewardGroups({{Gems(1500), Gems(20)}, {Gems(300)}, {Gems(5), Gems(6), Gems(7)}});
  game.Run(2);
  Window::SavePicture(std::string(folder) + "/reward-lists.png");
}
