// A player's first relic, from the HUD on, led by nothing but a finger on the screen.
//   PICTURES=/tmp build/test_collection --gtest_filter=FirstRelic.*
#include "engine/motion/clip_player.h"
#include "playerdata/collection/data_manager_relics.h"
#include "save/records/relic_save_data.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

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
  static Ref<SceneObject> Part(LayerType screen, std::string_view path) {
    return LayerManager::Instance()->GetLayer(screen)->Owner().FindChild(path);
  }
  void Touch(LayerType screen, std::string_view path, Finger::Place place = Finger::Place::current()) {
    Tap(Part(screen, path), place);
    game.Run(1);
  }
  // What lies below the hand.
  void TouchWhereItPoints(const Ref<SceneObject>& hand) {
    ASSERT_TRUE(hand->IsActiveInScene());
    const Vector2 place = Finger::MiddleOf(*hand);
    for (const auto phase : {TouchEvent::Phase::Pressed, TouchEvent::Phase::Released})
      Window::Touched()({phase, 0, place});
  }
};

TEST_F(FirstRelic, IsFoundWithoutReading) {
  Touch(LayerType::HUD, "Area/Main/Inventory");
  Touch(LayerType::Inventory, "Panel/Ways/Relics");
  game.Keep("none yet");
  TouchWhereItPoints(Part(LayerType::RelicLayer, "Panel/Tabs/Ground/Hand"));
  game.Run(1);
  const auto hand = Part(LayerType::RelicLayer, "Panel/Page/Ground/Site/Board/Hand");
  game.Keep("ground");
  for (int digs = 0; digs < 4 && DataManager::GetOwnedRelics().empty(); ++digs) {
    TouchWhereItPoints(hand);
    for (int i = 0; i < 14 && digs < 2; ++i) game.Keep(Format("dig {0} {1:D2}", digs, i), 0.05);
    game.Run(0.5);
    const auto goesOn = [&] { return hand->IsActiveInScene() || !DataManager::GetOwnedRelics().empty(); };
    EXPECT_TRUE(game.RunUntil(goesOn, 2));
  }
  EXPECT_EQ(DataManager::GetOwnedRelics().size(), 1u);
  game.Run(0.7);
  game.Keep("find");
  game.Run(1.8);
  game.Keep("found");
  Touch(LayerType::Reward, "Panel/Ok");
  EXPECT_FALSE(hand->IsActiveInScene());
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
