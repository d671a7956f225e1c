// From a cold start to walking through the first map, as a player would do it.
//   PICTURES=/tmp build/test_app --gtest_filter=FirstSteps.*      leaves pictures of the way there
#include <gtest/gtest.h>

#include "config/records/maps.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "engine/picture/camera.h"
#include "engine/screen/button.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "screens/account/account_steps.h"
#include "start/selection/ui_select_character_layer.h"
#include "tests/app/rich_player.h"
#include "tests/support/finger.h"
#include "tests/support/moody_servers.h"
#include "tests/support/play_test.h"
#include "tests/support/shelf.h"
#include "ui/layer_manager.h"
#include "world/loading/ui_loading_layer.h"

using namespace game;

using FirstSteps = PlayTest;

// The second half leans on the first: the game is quit and started again on what the first run
// left, and the place where the hero first stood is the measure for where he comes back.
TEST_F(FirstSteps, ANewPlayerChoosesWalksAndComesBackAsTheSameCharacter) {
  game.Start();
  // Asserted rather than expected, because the layer is dereferenced below.
  ASSERT_TRUE(game.RunUntil([] { return FindFirst<UISelectCharacterLayer>() != nullptr; }, 20));
  game.Run(1);
  game.Keep("choice");
  const auto choice = FindFirst<UISelectCharacterLayer>();
  Tap(choice->Owner().FindChild("Forth"));
  game.Run(1);
  Tap(choice->Owner().FindChild("Start"));
  const auto cover = FindFirst<UILoadingLayer>()->Get<CanvasGroup>();
  // The wait ends on the first check that finds the hero in the world and the cover below 0.6. A
  // cover that jumped from 1 to 0 instead of fading would be caught by the 0.4 on the next line.
  EXPECT_TRUE(game.RunUntil([&] { return PlayerInstance::Instance() && cover && cover->Alpha() < 0.6f; }, 10));
  EXPECT_GT(cover->Alpha(), 0.4f);  // the world comes up through the picture
  game.Keep("fade");
  game.EnterWorld();
  EXPECT_EQ(PlayerInstance::Instance()->Owner().Name(), "Barbarian");
  game.Run(1);
  game.Keep("beach");

  const Vector3 start = PlayerInstance::Instance()->Position();
  EXPECT_TRUE(game.Walk(
      "Up", [&] { return PlayerInstance::Instance()->Position().z > start.z + 8; }, 6));
  game.Keep("village");

  game.Quit();
  game.Start();
  game.EnterWorld();
  // No card is tapped after the restart, so the choice has to come from what was saved.
  EXPECT_EQ(DataManager::PlayerData->SelectedCharacterId, 1);
  EXPECT_EQ(PlayerInstance::Instance()->Owner().Name(), "Barbarian");
  // He had walked more than 8 away, so a distance below 1 shows that he returns to the start and
  // not to where he left off.
  EXPECT_LT(Distance(PlayerInstance::Instance()->Position(), start), 1);
}

TEST_F(FirstSteps, WhoFallsIsAskedAndComesBackToTheVillage) {
  game.PlayAs(4);
  game.Run(1);
  const auto player = PlayerInstance::Instance();
  // The camera's offset from the hero is kept, not its place, so that it can be compared again
  // after both have moved.
  const Vector3 home = player->Position(), view = Camera::Main()->Owner().Position() - home;
  player->MovementController->TeleportTo(home + Vector3{0, 1, 60});
  game.Run(1);
  player->Health->ReceiveAttack({.BaseDamage = 1e6f, .DamageType = DamageType::Slash}, player);
  game.Run(1);
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Revive));
  game.Keep("fall");
  // Nothing is tapped on the revive layer: he has to become active again without an answer.
  EXPECT_TRUE(game.RunUntil([&] { return player->IsActive(); }, 10));
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::Revive));
  // Height is ignored. He fell 60 away, so rising on the spot would miss the limit of 15.
  EXPECT_LT(Distance(player->Position().Flat(), home.Flat()), 15);
  EXPECT_LT(Distance(Camera::Main()->Owner().Position() - player->Position(), view), 3) << "it did not fly there";
  game.Keep("back");
}

// Who unlinks his account may put the phone aside before he starts the game anew.
TEST_F(FirstSteps, TheHeroOfBeforeFightsForNoNewAccount) {
  game.PlayAs(4, &MakeRich);
  game.GoTo(Config().GetMaps().front().SpawnRegions.front().position);
  int kills = 0;
  GameplayEventManager::OnEnemyKilledByPlayer.Add(
      &game.Hero(), [&](Ref<EnemyBase>, Ref<PlayerInstance>) { ++kills; }, 1);
  game.Run(30);
  // Without this the zero kills expected further down would prove nothing, as he might never have
  // fought at all.
  EXPECT_GT(kills, 0);
  const auto servers = MoodyServers::Begin();
  servers->mood = MoodyServers::Mood::Slow;
  game.Phone().isOnline = true;
  // Dropped just before the account changes, so the 7 gems are still under way when the new player
  // takes over.
  RewardDropManager::Instance()->DropRewards({{.RewardType = RewardType::Gem, .Quantity = 7}}, game.Hero().Position());
  Start(StartNewAccount(true));
  kills = 0;
  const auto isAsked = [] { return LayerManager::Instance()->IsLayerActive(LayerType::Confirmation); };
  EXPECT_FALSE(game.RunUntil(isAsked, 3)) << "it takes its time to be saved";
  EXPECT_TRUE(game.RunUntil(isAsked, 30));
  // As long as the run above in which he did kill something.
  game.Run(30);
  EXPECT_EQ(kills, 0);
  EXPECT_EQ(DataManager::PlayerData->Gem, 0) << "nor does it get what his last enemy left";
}

TEST_F(FirstSteps, AFailedLoadIsToldAndCanBeTriedAgain) {
  engine::Shelf shelf;
  // The same name as the first map's scene, in a folder added after the real content, so this
  // broken one is loaded in its place.
  shelf.Put("scenes/World_01_Biome_01.json", R"({"objects": [{"name": "Hill", "from": "nowhere"}]})");
  ContentFiles::SetFolders({"content", shelf.Folder()});
  game.Start();
  // Gives an empty Ref while there is no loading layer or none of its buttons is visible, so it
  // can be polled from the start.
  const auto retry = []() -> Ref<engine::Button> {
    const auto loading = FindFirst<UILoadingLayer>();
    for (const auto& button :
         loading ? loading->Owner().GetAllInChildren<engine::Button>() : std::vector<Ref<engine::Button>>())
      if (button->Owner().IsActiveInScene()) return button;
    return {};
  };
  ASSERT_TRUE(game.RunUntil([&] { return retry() != nullptr; }, 20));
  game.Keep("failure");
  EXPECT_FALSE(game.TakeProblems().empty());
  // With the shelf gone the real scene is found again, and the retry can succeed.
  ContentFiles::SetFolders({"content"});
  Tap(Ref<SceneObject>(retry()->Owner()));
  EXPECT_TRUE(game.RunUntil([] { return FindFirst<UISelectCharacterLayer>() != nullptr; }, 20));
}
