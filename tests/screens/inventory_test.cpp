// What the player wears, and what it does.
#include <gmock/gmock.h>

#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "save/records/player_data.h"
#include "screens/inventory/stat_change_data.h"
#include "tests/support/test_config.h"
#include "tests/ui/stack_fixture.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct Inventory : Stack {
  static bool IsOpen(LayerType type) { return Layers().IsLayerActive(type); }
  static Ref<SceneObject> Part(LayerType type, std::string_view path) {
    return Layers().GetLayer(type)->Owner().FindChild(path);
  }
  // The texts of all elements of that name that can be seen below one.
  static std::vector<std::string> Texts(const SceneObject& below, std::string_view name) {
    std::vector<std::string> texts;
    for (const Ref<Text>& text : below.GetAllInChildren<Text>())
      if (text->Owner().Name() == name && text->Owner().IsActiveInScene()) texts.push_back(text->GetText());
    return texts;
  }
};

}  // namespace

// ---- what a deed changed ----

TEST_F(Inventory, ChangedStatsAreToldInPassing) {
  DataManager::PlayerData = PlayerData{};
  Open();
  const auto before = Layers().CapturePlayerStatSnapshot();
  Layers().ShowPlayerStatChangeLayer(before);
  EXPECT_FALSE(IsOpen(LayerType::StatChange)) << "nothing has changed";

  DataManager::ModifyPlayerStat(StatType::SlashAttack, 10500);
  DataManager::ModifyPlayerStat(StatType::MaxHealth, 20);
  DataManager::ModifyPlayerStat(StatType::CritChance, 1);
  Layers().ShowPlayerStatChangeLayer(before);
  ASSERT_TRUE(IsOpen(LayerType::StatChange));
  const SceneObject& screen = Layers().GetLayer(LayerType::StatChange)->Owner();
  EXPECT_THAT(Texts(screen, "Now"), ElementsAre("20", "10.5k"));
  Time::SetScale(0);
  game.Run(1.4);
  EXPECT_TRUE(IsOpen(LayerType::StatChange));
  game.Run(0.1);
  EXPECT_FALSE(IsOpen(LayerType::StatChange)) << "also while the game stands still";
}
