// From the world into the tower: it rises as its guardian falls, and its door leads to the lobby.
//   PICTURES=/tmp build/test_modes --gtest_filter=TowerDoor.*      leaves pictures of it
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/scene.h"
#include "engine/screen/canvas.h"
#include "player/camera/gameplay_camera.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

constexpr int Guardian = 25;
constexpr Vector3 Yard{66, 0, 468};

struct TowerDoor : PlayTest {
  // Records the guardian's death, if wanted, before he goes to the yard, so that the tower is met
  // in that state. He stays invincible until a test ends it.
  void BeginInWoods(bool isGuardianDead) {
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
    if (isGuardianDead) DataManager::RegisterBossKilled(Guardian);
    RunningGame::Hero().Health->BeginInvincibility();
    // The ground there is not known to navigation at once. He is sent to the yard again on each
    // try, until there is ground within 1 of him.
    game.RunUntil(
        [] { return RunningGame::GoTo(Yard), Navigation::Nearest(RunningGame::Hero().Position(), 1).has_value(); }, 20);
    game.Run(2);
  }
  // Looks among the roots of the biome's scene, so it has to be there already: call it after
  // BeginInWoods. Empty if no root has that name.
  static Ref<SceneObject> Tower() {
    for (SceneObject* const root : Scene::Find("World_01_Biome_03")->Roots())
      if (root->Name() == "WatchTower") return root;
    return {};
  }
  static bool IsLobbyOpen() { return LayerManager::Instance()->IsLayerActive(LayerType::TowerClimbingMode); }
  static void CloseLobby() { LayerManager::Instance()->HideLayer(LayerType::TowerClimbingMode); }
};

}  // namespace

TEST_F(TowerDoor, ItRisesAsItsGuardianFalls) {
  BeginInWoods(false);
  const Ref<SceneObject> tower = Tower(), body = tower->FindChild("Tower");
  EXPECT_FALSE(body->IsActive());
  game.Keep("before");
  // At this moment the death is not yet recorded; that follows in the next line.
  GameEvents::OnDisplayTowerClimbing();
  DataManager::RegisterBossKilled(Guardian);
  // Four pictures, 0.75 seconds apart, show the first 3 seconds of the rise.
  for (const char* const moment : {"0", "1", "2", "3"}) {
    game.Run(0.75);
    game.Keep(moment);
  }
  EXPECT_TRUE(game.RunUntil(&IsLobbyOpen, 5)) << "it shows itself once";
  // Having risen, the body stands exactly where its parent does.
  EXPECT_LT(Distance(body->Position(), tower->Position()), 0.01f);
  game.Keep("lobby", 2);
  CloseLobby();
  game.Keep("stands", 2);
}

TEST_F(TowerDoor, ItRisesEvenlyThoughTheHeroFallsMeanwhile) {
  BeginInWoods(false);
  const Ref<SceneObject> body = Tower()->FindChild("Tower");
  GameEvents::OnDisplayTowerClimbing();
  game.Run(0.5);
  RunningGame::Hero().Health->EndInvincibility();
  // Half a second into the rise, so his death and what it does to the view fall in the middle of
  // it.
  RunningGame::Hero().Health->Suffer(1e9f);
  float before = body->Position().y;
  // Compares the height with that of the last call and remembers the new one: after 2, a 1.5
  // counts as sinking, while 2 or more does not. RunUntil has to run out of time for the test to
  // pass.
  const auto sinks = [&] { return body->Position().y < std::exchange(before, body->Position().y); };
  EXPECT_FALSE(game.RunUntil(sinks, 3));
}

// His last shot may still fell the guardian. He wakes in the village, and sees that.
TEST_F(TowerDoor, ItDoesNotCallBackWhoFellBeforeItsGuardian) {
  BeginInWoods(false);
  const auto& hero = RunningGame::Hero();
  hero.Health->EndInvincibility();
  hero.Health->Suffer(1e9f);
  game.Run(0.5);
  // He is already dead here. The tower's show must not take the camera from him when he wakes.
  GameEvents::OnDisplayTowerClimbing();
  DataManager::RegisterBossKilled(Guardian);
  ASSERT_TRUE(game.RunUntil([&] { return !hero.IsDead(); }, 8));
  game.Run(2);
  // The camera is with him and not at the tower he left behind.
  EXPECT_LT(Distance(GameplayCamera::Instance()->Position(), hero.Position()), 30);
}

// He fights on by himself meanwhile.
TEST_F(TowerDoor, ItWaitsForWhoLooksAtSomethingElse) {
  BeginInWoods(false);
  const auto layers = LayerManager::Instance();
  layers->ShowSettingLayer();
  layers->ShowInventoryLayer({});
  GameEvents::OnDisplayTowerClimbing();
  DataManager::RegisterBossKilled(Guardian);
  // From the top page down. The first look is taken with both open, the second with only the
  // settings left, and the tower must stay hidden in both. It may rise after the last one is
  // closed.
  for (const auto screen : {LayerType::Inventory, LayerType::Setting}) {
    game.Run(1);
    EXPECT_FALSE(Tower()->FindChild("Tower")->IsActive());
    Tap(layers->GetLayer(screen)->Owner().FindChild("Panel/CloseButton"));
  }
  EXPECT_TRUE(game.RunUntil(&IsLobbyOpen, 8));
}

TEST_F(TowerDoor, WhoStaysAtItsDoorGetsIn) {
  BeginInWoods(true);
  // Goes through a copy, since slaying them may change the registry during the loop. Entries may
  // be empty, hence the check.
  for (const auto& enemy : std::vector(EnemyRegistry::AllEnemies()))  // who would push him away from there
    if (enemy && enemy->Owner().IsActiveInScene()) enemy->ObjectTakeDamage(1e9f, RunningGame::Hero());
  game.Run(5);
  const Vector3 door = Tower()->FindChild("Door")->Position();
  RunningGame::GoTo(door);
  // Three seconds are not enough to open the door, while six are, as seen below.
  game.Run(3);
  game.Keep("door");
  RunningGame::GoTo(Yard);
  game.Run(3);
  EXPECT_FALSE(IsLobbyOpen()) << "he left too early";

  const auto layers = LayerManager::Instance();
  RunningGame::GoTo(door);
  // He stands there as long as it would take, but the lobby must not open above another screen.
  // Once that is closed he need not step away first.
  layers->ShowSettingLayer();
  EXPECT_FALSE(game.RunUntil(&IsLobbyOpen, 6)) << "another screen is open";
  layers->HideLayer(LayerType::Setting);
  EXPECT_TRUE(game.RunUntil(&IsLobbyOpen, 6));
  CloseLobby();
  // He has not moved since the lobby was closed. If the door opened again by itself he could
  // hardly get away from it.
  EXPECT_FALSE(game.RunUntil(&IsLobbyOpen, 6)) << "he has to come anew";

  DataManager::AddTowerTickets(1);
  for (const float gems : {1.0f, 2.0f})  // two lists, and its page opens above them
    layers->ShowRewardLayer({{.RewardType = RewardType::Gem, .Quantity = gems}});
  layers->ShowTowerModeLayer({});
  game.Run(2);
  // Read after the page has opened, and compared after entry: climbing costs exactly one.
  const int tickets = DataManager::GetTowerTickets();
  Tap(layers->GetLayer(LayerType::TowerClimbingMode)->Owner().FindChild("Panel/Ways/Climb"));
  EXPECT_TRUE(game.RunUntil(&GameMode::IsInGameMode, 10));
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets - 1);
  // The lobby and both lists of rewards have to be gone, however they were stacked.
  EXPECT_THAT(layers->GetActiveLayers(), testing::ElementsAre(LayerType::HUD));
  game.Keep("inside", 6);
}
