// The maps as one walk: a guard falls, a gate opens, and the next land lies behind it.
//   PICTURES=/tmp build/test_app --gtest_filter=WorldWalk.*      leaves pictures of the way
#include <gtest/gtest.h>

#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/screen/text.h"
#include "engine/space/navigation.h"
#include "player/camera/gameplay_camera.h"
#include "player/health/player_health.h"
#include "player/weapons/player_hitbox.h"
#include "playerdata/data_manager_teleports.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"
#include "world/biomes/biome_manager.h"
#include "world/gates/cutscene_camera_manager.h"
#include "world/gates/gate_trigger.h"
#include "world/ground.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/teleports/portal_way.h"
#include "world/teleports/teleport_manager.h"
#include "world/teleports/teleport_trigger.h"
#include "world/teleports/teleport_tutorial_gate.h"

using namespace game;

namespace {

// Sends a hero through the maps and checks that lands, enemies, gates and portals are there when
// he needs them and gone when he is far. The constructor makes him invincible, so tests about
// dying must end that first. GoTo puts him down at once, while WalkNorth steers him on foot and
// Open unlocks a gate and waits for its cutscene. Lands and enemies come and go while the game
// runs, so most checks wait with a time limit instead of looking once.
class WorldWalk : public PlayTest {
 protected:
  WorldWalk() {
    game.PlayAs(1);
    Hero().Health->BeginInvincibility();
  }

  static PlayerInstance& Hero() { return RunningGame::Hero(); }
  static bool IsThere(const char* scene) { return MapSceneLoadManager::IsLoaded(scene); }
  static void GoTo(float x, float z) { RunningGame::GoTo({x, 0, z}); }
  // Gives null while the enemy hasn't appeared or is dead, so callers ask again each frame until
  // he is there.
  static Ref<EnemyBase> FindEnemy(int map, int enemyId) {
    const auto met = EnemiesMonitor::Instance()->GetEnemiesInMap(map);
    const auto found =
        std::ranges::find_if(met, [&](const auto& enemy) { return enemy->EnemyId() == enemyId && enemy->IsAlive(); });
    return found == met.end() ? nullptr : Ref<EnemyBase>(*found);
  }
  // Steers by the navigation mesh, as a player does by eye. Nobody stands in the way.
  bool WalkNorth(float end, double seconds) {
    NavPath path;
    const bool arrived = game.RunUntil(
        [&] {
          // Repeated at every step, because new enemies appear as the hero comes into new land.
          for (int map = 1; map <= 3; ++map)
            for (const auto& enemy : EnemiesMonitor::Instance()->GetEnemiesInMap(map)) enemy->Owner().SetActive(false);
          const Vector3 here = Hero().Position();
          // Aims at most 25 ahead and 1 beyond the end, so that he really crosses it: at z 80 with
          // the end at 96 the aim is 97.
          Vector3 ahead{3, here.y, std::min(here.z + 25, end + 1)};
          // Brings the aim to the height of the ground, as the search for the mesh reaches only 15
          // around it. Where there is no ground yet, his own height must do.
          if (const auto ground = Ground::Below(ahead)) ahead.y = ground->HeightAt(ahead);
          const auto goal = Navigation::Nearest(ahead, 15);
          // No way yet is no failure: he stands still and tries again at the next step, until the
          // time is over.
          if (!goal || !Navigation::FindPath(here, *goal, path)) return game.Steer({}), false;
          // Corners closer than 0.25 are passed over, among them the one he stands on, which would
          // give no direction.
          const auto corner =
              std::ranges::find_if(path.corners, [here](Vector3 c) { return (c - here).Flat().Length() > 0.25f; });
          game.Steer(corner == path.corners.end() ? Vector3() : *corner - here);
          return here.z >= end;
        },
        seconds);
    // Lets go of the stick in any case, or he would walk on after the goal or the time limit.
    game.Steer({});
    return arrived;
  }
  void Open(int guard) {
    BiomeManager::Instance()->UnlockBiomeByEnemyID(guard);
    // The result isn't looked at: if the gate stays shut, the walk that follows fails.
    game.RunUntil([] { return !CutsceneCameraManager::Instance()->IsPlayingCutscene(); }, 12);
  }
};

}  // namespace

TEST_F(WorldWalk, AGuardFallsAndTheNextLandLiesBehindItsGate) {
  GoTo(0, 84);
  ASSERT_TRUE(game.RunUntil([] { return FindEnemy(1, 7) != nullptr; }, 12));
  FindEnemy(1, 7)->SetPauseEnemy(true);  // he would not let anybody stand there
  game.Run(8);
  ASSERT_TRUE(IsThere("World_01_Biome_02"));
  const auto isNear = [] { return Hero().Position().z > 99; };
  EXPECT_TRUE(game.Walk("Up", isNear, 6));
  game.Run(0.6);
  const auto says = FindFirst<GateTrigger>()->Owner().Parent()->Parent()->FindChild("Sign/Text")->Get<Text>();
  // The writing must be fully visible once he stands before the gate.
  EXPECT_EQ(says->GetColor().a, 1) << says->GetText();
  game.Keep("shut");
  const auto fire = says->Owner().Parent()->Parent()->FindChild("Fires/Left/Flames/Fire");
  EXPECT_FALSE(fire->IsActive());
  const auto isBehind = [] { return Hero().Position().z > 104; };
  // He pushes against the shut gate for 4 seconds and must not get through, so here running out of
  // time is the success.
  EXPECT_FALSE(game.Walk("Up", isBehind, 4));
  GoTo(0, 84);
  game.Run(1);

  const auto cutscenes = CutsceneCameraManager::Instance();
  // Not by Open, which would wait until the cutscene is over; here it is to be watched from its
  // first moment.
  BiomeManager::Instance()->UnlockBiomeByEnemyID(7);
  ASSERT_TRUE(cutscenes->IsPlayingCutscene());
  // Gives it 20 steps of half a second, so a cutscene that doesn't end fails the test after 10
  // seconds instead of holding it up.
  for (int step = 0; cutscenes->IsPlayingCutscene() && step < 20; ++step) {
    game.Keep(Format("gate_{0:D2}", step));
    game.Run(0.5);
  }
  EXPECT_FALSE(cutscenes->IsPlayingCutscene());
  EXPECT_TRUE(fire->IsActive());
  // The cutscene must give the camera back to the hero.
  EXPECT_EQ(GameplayCamera::Instance()->target, Ref<SceneObject>(Hero().Owner()));
  EXPECT_TRUE(game.Walk(
      "Up", [] { return Hero().Position().z > 135; }, 15))
      << Hero().Position().z;
  game.Keep("behind");
}

TEST_F(WorldWalk, TheBossesOfAllMapsAreAtHome) {
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions) {
      // Relies on the order of the enemy types: everything from MiniBoss upward is looked for,
      // ordinary enemies are not.
      if (Config().GetConfig(region.enemyId)->EnemyType < EnemyType::MiniBoss) continue;
      const Vector3 home = region.position;
      GoTo(home.x, home.z - 7);
      const auto isThere = [&] {
        const auto boss = FindEnemy(map.MapId, region.enemyId);
        // Near his home, not merely alive: a boss who fell through the ground or wandered off
        // doesn't count.
        return boss && Distance(boss->Position(), home) < 10;
      };
      EXPECT_TRUE(game.RunUntil(isThere, 12)) << region.regionName;
      for (int i = 0; RunningGame::TakesPictures() && i < 5; ++i) {
        game.Keep(Format("boss_{0}_{1}", region.enemyId, i));
        game.Run(0.7);
      }
    }
}

TEST_F(WorldWalk, FromTheFirstVillageToTheLastGateAndBack) {
  const Vector3 home = Hero().Position();
  const auto biome = [] { return BiomeManager::Instance()->CurrentBiomeID(); };
  game.Run(5);
  ASSERT_TRUE(WalkNorth(96, 120)) << Hero().Position().z;
  Open(7);
  ASSERT_TRUE(WalkNorth(150, 60)) << Hero().Position().z;
  EXPECT_EQ(biome(), 2);
  ASSERT_TRUE(WalkNorth(334, 120)) << Hero().Position().x << " " << Hero().Position().z;
  // What lies far behind has to be unloaded on the way, or the whole world would pile up in
  // memory.
  EXPECT_FALSE(IsThere("World_01_Biome_01"));
  Open(14);
  ASSERT_TRUE(WalkNorth(390, 60)) << Hero().Position().z;
  EXPECT_EQ(biome(), 3);
  ASSERT_TRUE(WalkNorth(572, 120)) << Hero().Position().z;
  EXPECT_FALSE(IsThere("World_01_Biome_02"));

  Task<bool> journey = TeleportManager::Instance()->Prepare(1);
  // The land must be ready before the jump, or there would be no ground to arrive on.
  ASSERT_TRUE(game.RunUntil([&] { return journey.IsDone(); }, 20));
  TeleportManager::Instance()->TeleportTo(1);
  game.Run(3);
  EXPECT_LT(Distance(Hero().Position(), home), 60);
  // Standing on the ground, neither sunk into it nor hanging above.
  EXPECT_NEAR(Hero().Position().y, Ground::Below(Hero().Position())->HeightAt(Hero().Position()), 0.4f);
}

TEST_F(WorldWalk, WhoFallsFarAwayComesBackToTheVillage) {
  const Vector3 home = Hero().Position();
  GoTo(0, 100);
  game.Run(8);
  GoTo(0, 250);
  EXPECT_TRUE(game.RunUntil([] { return !IsThere("World_01_Biome_01"); }, 8));
  const auto enemies = EnemiesMonitor::Instance();
  const auto isAmongEnemiesOf = [&](int map) {
    const auto met = enemies->GetEnemiesInMap(map);
    // Without the check for an empty list all_of would be true with no enemy at all. Each must be
    // within 1 of the mesh, which one who fell where no ground was loaded would not be.
    return !met.empty() && std::ranges::all_of(met, [](const auto& enemy) {
      return Navigation::Nearest(enemy->Position(), 1).has_value();
    });
  };
  EXPECT_TRUE(game.RunUntil([&] { return isAmongEnemiesOf(2); }, 8));
  EXPECT_TRUE(IsThere("World_01_Biome_02"));

  Hero().Health->EndInvincibility();
  Hero().Health->ReceiveAttack({.BaseDamage = 1e9f, .DamageType = DamageType::Slash}, PlayerInstance::Instance());
  float lowest = 100;
  EXPECT_TRUE(game.RunUntil([&] { return Hero().IsActive() && Distance(Hero().Position(), home) < 15; }, 10));
  // Answers false each time, so that it runs the full 2 seconds and notes the lowest point. Had he
  // been set down before the village was loaded, he would fall below it.
  game.RunUntil([&] { return lowest = std::min(lowest, Hero().Position().y), false; }, 2);
  EXPECT_GT(lowest, home.y - 1);
  EXPECT_TRUE(IsThere("World_01_Biome_01"));
  EXPECT_EQ(BiomeManager::Instance()->CurrentBiomeID(), 1);
  EXPECT_TRUE(game.RunUntil([&] { return isAmongEnemiesOf(1) && enemies->GetEnemiesInMap(2).empty(); }, 8));
}

TEST_F(WorldWalk, WhoDiesOnAJourneyStaysWhereHeFell) {
  DataManager::PlayerData->MapStage = 3;
  DataManager::ActivateTeleportBiome(3);
  // Pays for the revival further down.
  DataManager::PlayerData->Gem = 1000;
  game.Run(6);
  const Vector3 home = Hero().Position();
  const auto screens = LayerManager::Instance();
  TeleportManager::Instance()->ActiveTeleportUI(1);
  game.Run(0.5);
  Tap(screens->GetLayer(LayerType::Teleport)->Owner().FindChild("Panel/Map/Woods"));
  game.Run(0.5);
  Tap(screens->GetLastLayer()->Owner().FindChild("Panel/Buttons/Yes"));
  // Short enough that the journey has begun but not arrived: death must call it off.
  game.Run(0.2);
  Hero().Health->EndInvincibility();
  Hero().Health->ReceiveAttack({.BaseDamage = 1e9f, .DamageType = DamageType::Slash}, PlayerInstance::Instance());
  game.Run(2.5);
  EXPECT_FALSE(screens->IsLayerActive(LayerType::Teleport));
  Tap(screens->GetLayer(LayerType::Revive)->Owner().FindChild("Panel/Buttons/Gem"));
  game.Run(1);
  EXPECT_TRUE(Hero().IsActive());
  // Neither the woods nor the village's point of return: he gets up within 1 of where he was.
  EXPECT_LT(Distance(Hero().Position(), home), 1);
  EXPECT_EQ(BiomeManager::Instance()->CurrentBiomeID(), 1);
}

TEST_F(WorldWalk, APortalLeadsToALandThatIsFarAway) {
  DataManager::PlayerData->MapStage = 3;
  DataManager::ActivateTeleportBiome(3);
  game.Run(6);
  Ref<TeleportTrigger> portal;
  for (const auto& found : FindAll<TeleportTrigger>())
    if (!portal || found->Position().z < portal->Position().z) portal = found;
  Hero().MovementController->TeleportTo(portal->Position() + Vector3{0, 0.3f, -0.3f});
  game.Run(3);
  game.Keep("portal");
  const auto screens = LayerManager::Instance();
  // Switches his hitboxes on at frames 20, 40 and so on, and off ten frames after each. They come
  // and go inside the portal, which must still take him for somebody who stays there.
  const auto opensWhileHeStrikes = [&, frame = 0]() mutable {
    const bool begins = ++frame % 20 == 0, ends = frame % 20 == 10;
    for (const auto& blow : Hero().Owner().GetAllInChildren<PlayerHitbox>())
      if (begins || ends) begins ? blow->Activate({}) : blow->Deactivate();
    return screens->IsLayerActive(LayerType::Teleport);
  };
  ASSERT_TRUE(game.RunUntil(opensWhileHeStrikes, 4));
  game.Run(0.5);
  game.Keep("map");
  Tap(screens->GetLayer(LayerType::Teleport)->Owner().FindChild("Panel/Map/Woods"));
  game.Run(0.5);
  Tap(screens->GetLastLayer()->Owner().FindChild("Panel/Buttons/Yes"));
  for (int step = 0; step < 4; ++step) game.Run(0.4), game.Keep(Format("journey_{0}", step));
  EXPECT_TRUE(game.RunUntil([&] { return !screens->IsLayerActive(LayerType::Teleport); }, 20));
  // The maps are counted from 0, the lands from 1: index 2 is land 3.
  EXPECT_LT(Distance(Hero().Position(), MapSceneLoadManager::Instance()->Maps()[2].Portals.front()), 5);
  EXPECT_NEAR(Hero().Position().y, Ground::Below(Hero().Position())->HeightAt(Hero().Position()), 0.4f);
  EXPECT_EQ(BiomeManager::Instance()->CurrentBiomeID(), 3);
  game.Run(1);
  game.Keep("woods");
}

TEST_F(WorldWalk, TheWayLeadsThroughPortalsWhereTheyAreQuicker) {
  const Vector3 village{4.5f, 1, -84}, gate{0, 1, 110}, dunes{0, 8, 140}, deepInTheDunes{0, 8, 320}, woods{0, 9, 410};
  const auto leads = [](Vector3 here, Vector3 goal) { return PortalWay::Find(here, goal) ? "through" : "on foot"; };
  DataManager::PlayerData->MapStage = 2;
  EXPECT_STREQ(leads(village, dunes), "on foot") << "that of the dunes sleeps";
  DataManager::ActivateTeleportBiome(2);
  EXPECT_STREQ(leads(village, dunes), "through");
  // Only 30 apart, so the detour by a portal doesn't pay.
  EXPECT_STREQ(leads(gate, dunes), "on foot");
  EXPECT_STREQ(leads(dunes, deepInTheDunes), "on foot");
  // The portal of the woods isn't activated here, but the one in the dunes is, and it shortens the
  // way.
  DataManager::PlayerData->MapStage = 3;
  EXPECT_STREQ(leads(village, woods), "through") << "he has never been there, but half the way is known";

  for (const MapSceneEntry& map : MapSceneLoadManager::Instance()->Maps())
    for (const Vector3 place : map.Portals) {
      const auto isAtHome = [place](const auto& gate) { return gate && Distance(gate->WorldPosition(), place) < 0.1f; };
      EXPECT_TRUE(game.RunUntil(
          [&] {
            // Put back at every step, as he may fall while the land below him is still loading.
            GoTo(place.x, place.z - 5);
            return std::ranges::any_of(TeleportTutorialGate::ActiveGates(), isAtHome);
          },
          20))
          << map.MapName << " " << place.z;
    }
}
