// A player's first relic, from the HUD on.
//   PICTURES=/tmp build/test_collection --gtest_filter=FirstRelic.*
#include "collection/relics/digging/buried.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_relics.h"
#include "save/records/relic_save_data.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

// The save has the boss that unlocks relics killed and the lessons through TutArena completed, so
// a tap on the HUD can lead straight to the relics.
struct FirstRelic : PlayTest {
  FirstRelic() {
    game.PlayAs(1, [](PlayerData& player) {
      player.KilledBosses.push_back(Config().GetIdBossUnlockRelic());
      player.MapStage = 2;
      for (int lesson = 1; lesson <= static_cast<int>(TutorialType::TutArena); ++lesson)
        player.TutorialProgresses.push_back(
            TutorialProgressData{.TutorialType = static_cast<TutorialType>(lesson), .State = TutorialState::Completed});
    });
    game.Run(2);
  }
  // The layer is used without a check, so a test may ask only for parts of a screen that is open
  // by then.
  static Ref<SceneObject> Part(LayerType screen, std::string_view path) {
    return LayerManager::Instance()->GetLayer(screen)->Owner().FindChild(path);
  }
  void Touch(LayerType screen, std::string_view path, Finger::Place place = Finger::Place::current()) {
    Tap(Part(screen, path), place);
    game.Run(1);
  }
};

TEST_F(FirstRelic, IsDugAndCollected) {
  Touch(LayerType::HUD, "Area/Main/Inventory");
  Touch(LayerType::Inventory, "Panel/Ways/Relics");
  game.Keep("none yet");
  Touch(LayerType::RelicLayer, "Panel/Tabs/Ground");
  game.Keep("ground");
  const auto relic = DataManager::GetRelicMinigameData()->ShapeDatas[0];
  // Digs just the cells under the first relic, read from the player's data, so no tap is a miss
  // and the last one completes it. The children of Earth are in the order of the cells, so a
  // cell's number is also its index there.
  for (const int cell : CellsOf(*relic)) {
    Tap(Ref<SceneObject>(*Part(LayerType::RelicLayer, "Panel/Page/Ground/Site/Board/Earth")->Children()[cell]));
    for (int i = 0; i < 14; ++i) game.Keep(Format("dig {0} {1:D2}", cell, i), 0.05);
    game.Run(0.7);
  }
  // The relic is owned as soon as it is dug up, before the reward screen is confirmed.
  EXPECT_EQ(DataManager::GetOwnedRelics().size(), 1u);
  game.Run(0.7);
  game.Keep("find");
  // Together with the 0.7 above, 2.5 seconds pass before the reward screen gets its tap.
  game.Run(1.8);
  game.Keep("found");
  Touch(LayerType::Reward, "Panel/Ok");
  Touch(LayerType::RelicLayer, "Panel/Tabs/Collection");
  game.Keep("collection");
  Touch(LayerType::RelicLayer, "Panel/Page/Collection/Viewport/Content/Row/First/Frame");
  game.Keep("relic");
  Touch(LayerType::RelicInfoLayer, "Panel/CloseButton");
  Touch(LayerType::RelicLayer, "Panel/Tabs/Sets");
  game.Keep("sets");
}

}  // namespace
}  // namespace game
