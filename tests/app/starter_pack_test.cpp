// Somebody meets the starter pack in the world, pays, and the app is gone before the store has answered.
#include "playerdata/wallet/data_manager_purchases.h"
#include "tests/app/rich_player.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "tests/support/test_services.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

// Buys the starter pack from a test store told to lose its answer, then kills the game and starts
// it again to see whether the goods still arrive. The running game, the screens and the store are
// driven by taps, as a player's finger would do it.
struct StarterPack : PlayTest {
  bool WaitFor(LayerType type) {
    return game.RunUntil([type] { return LayerManager::Instance()->IsLayerActive(type); }, 10);
  }
  static Ref<SceneObject> Part(LayerType type, std::string_view path) {
    return LayerManager::Instance()->GetLayer(type)->Owner().FindChild(path);
  }
  TestServices services;
  std::shared_ptr<TestStore> store = TestServices::OpenStore();
};

}  // namespace

TEST_F(StarterPack, ComesByItselfAndIsThereAtTheNextStartWhoeverWasCutOff) {
  game.PlayAs(1, &MakeRich);
  Deployment::Set("GameServerNeedsNetwork", "no");
  ASSERT_TRUE(WaitFor(LayerType::StarterPack));
  game.Run(2);
  game.Keep("offer");
  store->manner = StoreManner::Lost;
  Tap(Part(LayerType::StarterPack, "Panel/Pack/Buy"));
  ASSERT_TRUE(game.RunUntil([this] { return store->Card() != nullptr; }, 3));
  game.Keep("store", 1);
  Tap(store->Card()->FindChild("Panel/Pay"));
  game.Run(2);
  // Read after paying but before the kill: the 300 gems demanded below must therefore come from
  // the restart, not from the payment itself.
  const int gems = DataManager::PlayerData->Gem;
  EXPECT_FALSE(DataManager::HasPurchased("starter_pack"));

  game.Kill();
  game.Start();
  game.EnterWorld();
  ASSERT_TRUE(WaitFor(LayerType::Reward));
  game.Keep("rewards", 2);
  EXPECT_EQ(DataManager::PlayerData->Gem, gems + 300);
  Tap(Part(LayerType::Reward, "Panel/Ok"));
  game.Run(3);
  EXPECT_FALSE(Part(LayerType::HUD, "Area/StarterPack")->IsActive());
  game.Keep("afterwards");
  // The rewards alone don't prove it: a purchase still open at the store would mean the deal was
  // not closed.
  EXPECT_TRUE(store->Unfinished().empty());
}
