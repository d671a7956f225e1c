// The enemies of the maps, as a player finds them: in their places, and worth a fight.
//   PICTURES=/tmp build/test_app --gtest_filter=FirstHunt.*      leaves pictures of what they leave
#include <gtest/gtest.h>

#include <cstdlib>
#include <iterator>
#include <set>
#include <sstream>

#include "combat/records/weapon_runtime_data.h"
#include "config/config_holder.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/space/navigation.h"
#include "player/health/player_health.h"
#include "player/player_animation_handler.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/support/marks.h"
#include "tests/support/play_test.h"

using namespace game;

namespace {

// Each test begins with a fresh fixture, so what one of them kills or wins is not missing in the
// next.
struct FirstHunt : PlayTest {
  FirstHunt() {
    game.PlayAs(1);
    game.Run(8);  // the rest of the map comes
  }
};

}  // namespace

// Of all maps; the ground of far ones comes with the player.
TEST_F(FirstHunt, EveryRegionHasItsEnemiesOnFirmGround) {
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions) {
      // Bosses are left out of the count and of the check of their ground.
      if (IsBoss(Config().GetConfig(region.enemyId)->EnemyType)) continue;
      SCOPED_TRACE(region.regionName);
      std::vector<Ref<EnemyBase>> enemies;
      // Asked again and again by RunUntil. Each time it heals the hero, so that he lasts until the
      // camp is full, and fills the list anew; what it found last is what the message and the
      // checks below use.
      const auto areAllThere = [&] {
        PlayerInstance::Instance()->Health->Heal(1e6f);
        enemies = EnemyRegistry::AllEnemies();
        std::erase_if(enemies, [&](const Ref<EnemyBase>& enemy) {
          return enemy->MapID != map.MapId || enemy->RegionID != region.regionId;
        });
        // Exactly as many as the region says: too many would fail as well as too few.
        return std::ssize(enemies) == region.spawnCount;
      };
      game.GoTo(region.position + Vector3{0, 0, -10});
      EXPECT_TRUE(game.RunUntil(areAllThere, 20)) << enemies.size();
      for (const auto& enemy : enemies) {
        EXPECT_TRUE(Navigation::Nearest(enemy->Position(), 0.6f)) << enemy->Position().x << " " << enemy->Position().z;
        EXPECT_LT(Distance(enemy->Position(), region.position), region.dynamicRadius * 2);
      }
      game.Keep(region.regionName);
    }
}

// As new players fight: towards the next enemy, and some of them out of the marks.
TEST_F(FirstHunt, NewPlayersWinAndDodgingIsWorthIt) {
  const auto hero = PlayerInstance::Instance();
  struct {
    int kills = 0;
    // The two listeners write to whatever now points at. fights[0] is for walking straight on and
    // fights[1] for dodging; rest takes what happens on the way and while he recovers, so that it
    // spoils neither.
    float lost = 0;
  } fights[2], rest, *now = &rest;
  GameEvents::OnAnyMonsterKilled.Add(&*hero, [&](int) { ++now->kills; });
  hero->Health->OnTakenDamage.Add(&*hero, [&](float damage) { now->lost += damage; });
  for (const bool dodges : {false, true}) {
    for (const int number : {0, 1, 5}) {
      const SpawnPointData& region = Config().GetMaps().front().SpawnRegions[static_cast<size_t>(number)];
      SCOPED_TRACE(Format("{0}{1}", region.regionName, dodges ? ", dodging" : ""));
      game.GoTo(region.position + Vector3{0, 0, -9});
      game.Run(10);  // wounds close, and enemies come back
      now = &fights[dodges];
      for (int frame = 0; frame < 15 * 50; ++frame) {
        const auto enemy = EnemyRegistry::GetNearestEnemy(hero->Position());
        const Vector3 way = enemy ? (enemy->Position() - hero->Position()).Flat() : Vector3();
        // Nearer than 1.6 he stops and strikes: at a distance of 5 he walks on, at 1.5 he stands
        // still.
        const Vector3 onwards = way.Length() > 1.6f ? way.Normalized() : Vector3();
        // He dodges only when Marks knows a way out; otherwise he goes for the enemy as in the
        // first round, so the marks are the only difference between the two.
        hero->MovementController->ApplyExternalMoveDirection(
            dodges ? Marks::WayOut(hero->Position(), hero->Position() + way).value_or(onwards) : onwards);
        game.Frame();
      }
      // The direction is taken back before now changes, so that he does not walk on into the next
      // region's rest.
      hero->MovementController->ApplyExternalMoveDirection({});
      now = &rest;
      EXPECT_FALSE(hero->IsDead());
    }
    // Over all three regions together, for each way of fighting.
    EXPECT_GE(fights[dodges].kills, 6);  // usually 12
  }
  EXPECT_GT(fights[false].lost, 50);
  // If he lost 100 without dodging, he must lose less than 70 with it. The check before it makes
  // sure that there was damage worth avoiding.
  EXPECT_LT(fights[true].lost, fights[false].lost * 0.7f);  // usually a third
}

// However strong he is: they come back before he falls asleep. Asleep he would lie among them for good.
TEST_F(FirstHunt, WhoKillsAWholeCampAtOnceStaysAwakeForTheNext) {
  const auto hero = PlayerInstance::Instance();
  for (const MapSpawnData& map : Config().GetMaps()) {
    const SpawnPointData& region = map.SpawnRegions[1];
    SCOPED_TRACE(region.regionName);
    // Heals him with each question, so that the wait for his next attack cannot end with his
    // death.
    const auto fights = [&] {
      hero->Health->Heal(1e6f);
      return hero->CombatController->IsPerformingAttack();
    };
    // He is put there a second time, since the ground of a far map comes only once he is near.
    for (int i = 0; i < 2; ++i) game.GoTo(region.position), game.Run(2);
    hero->AnimationHandler->WakeUp();
    // Four times in a row he has to attack by himself within 20 seconds after all around him fell.
    // ASSERT stops at the first failure, as the later rounds would only repeat it.
    for (int camp = 0; camp < 4; ++camp) {
      ASSERT_TRUE(game.RunUntil(fights, 20)) << camp;
      // Goes through a copy, because those who die may leave the registry during the loop.
      for (const Ref<EnemyBase>& enemy : std::vector(EnemyRegistry::AllEnemies())) enemy->ObjectTakeDamage(1e9f, hero);
      game.Run(1);
    }
  }
}

// Kills one enemy with a richer reward than its own and checks that gems and stones arrive. The
// four things added here are there for the pictures; no check asks for them.
TEST_F(FirstHunt, WhatFallsPays) {
  const auto player = PlayerInstance::Instance();
  game.GoTo({22, 2.4f, -55});
  game.Run(4);
  // Read before the kill, so that only what is gained after it counts.
  const int gems = DataManager::PlayerData->Gem, stones = DataManager::PlayerData->UpgradeStone;
  const auto prey = EnemyRegistry::GetNearestEnemy(player->Position());
  ASSERT_TRUE(prey);
  game.GoTo(prey->Position() + Vector3{0, 0, -2});
  game.Run(1);
  RewardItems rewards = prey->RewardItems();
  rewards.push_back({RewardType::Armor, 221, 1, Rarity::Common});
  rewards.push_back({RewardType::Weapon, 112, 1, Rarity::Common});
  rewards.push_back({RewardType::Chest, 1, 1});
  rewards.push_back({RewardType::TeleportTicket, 0, 1});
  prey->InitData(nullptr, rewards);
  prey->ObjectTakeDamage(1e6f, player);
  // Two pictures, 0.9 and 1.8 seconds after the death; the two seconds that follow leave time for
  // the reward to arrive before the checks.
  for (const char* moment : {"lies", "flies"}) {
    game.Run(0.9);
    game.Keep(std::string("pay_") + moment);
  }
  game.Run(2);
  EXPECT_GT(DataManager::PlayerData->Gem, gems);
  EXPECT_GT(DataManager::PlayerData->UpgradeStone, stones);
}

// Something has grown over it. Once it is broken, nothing grows there again.
TEST_F(FirstHunt, TreasuresAtTheEndOfAWayAreWonOnce) {
  const auto hero = PlayerInstance::Instance();
  int hoards = 0;
  for (const SpawnPointData& region : Config().GetMaps().front().SpawnRegions) {
    if (region.spawnRule != SpawnPointRule::OneTimeOnly) continue;
    SCOPED_TRACE(region.regionName);
    ++hoards;
    // Looks it up anew on each call instead of keeping the first one found, so that the same
    // question still holds after he has been away.
    const auto find = [&] {
      return EnemiesMonitor::Instance()->GetClosestActiveEnemyByRegion(region.regionId, region.position, 1);
    };
    const auto isThere = [&] { return find() && find()->IsAlive(); };
    game.GoTo(region.position + Vector3{0.4f, 0, -1.9f});
    // ASSERT, because the lines below use what find returns without asking whether it is there.
    ASSERT_TRUE(game.RunUntil(isThere, 20));
    hero->AnimationHandler->WakeUp();
    const auto isHurt = [&] { return !find()->IsFullHealth(); };
    EXPECT_TRUE(game.RunUntil(isHurt, 10)) << "he strikes it by himself";
    game.Keep(region.regionName + " struck");
    const auto gems = DataManager::PlayerData->Gem;
    find()->ObjectTakeDamage(1e6f, hero);
    game.Run(0.8);
    game.Keep(region.regionName + " broken");
    game.Run(2);
    EXPECT_GT(DataManager::PlayerData->Gem, gems);
    // He has to leave and come back, since staying would not show whether the place fills again.
    // The last wait is meant to run out: 8 seconds in which nothing may appear.
    game.GoTo({0, 0, 0});
    game.Run(3);
    game.GoTo(region.position);
    EXPECT_FALSE(game.RunUntil(isThere, 8));
  }
  // Without any such region the loop would check nothing and the test would still pass.
  EXPECT_GT(hoards, 0);
}

// PICTURES=/tmp WHERE="22 -58" WALK="0 1" build/test_app --gtest_filter=FirstHunt.Films   leaves moments of the hero there,
// who walks that way. ARMS="Hammer Sword Bow": what it holds, and what floats beside it.
TEST_F(FirstHunt, Films) {
  const char* const where = std::getenv("WHERE");
  if (!RunningGame::TakesPictures() || !where) GTEST_SKIP();
  // Reads numbers parted by blanks, and takes the usual ones if the variable is unset or does not
  // begin with a number. WHERE and WALK need two each.
  const auto read = [](const char* name, std::vector<double> usual) {
    std::istringstream words(std::getenv(name) ? std::getenv(name) : "");
    std::vector<double> numbers{std::istream_iterator<double>(words), {}};
    return numbers.empty() ? usual : numbers;
  };
  const auto hero = PlayerInstance::Instance();
  std::istringstream arms(std::getenv("ARMS") ? std::getenv("ARMS") : "");
  auto mount = WeaponMountMode::MainEquipped;
  // The mount changes after the first name, whether or not a weapon was found for it: of "Hammer
  // Sword Bow" the hammer is held, the other two float.
  for (std::string name; arms >> name; mount = WeaponMountMode::FloatingEquipped)
    for (const WeaponConfig& config : Config().GetWeaponConfigs()) {
      if (NameOf(config.WeaponType) != name || config.Rarity != static_cast<Rarity>(read("RARITY", {0})[0])) continue;
      const auto weapon = std::make_shared<WeaponRuntimeData>();
      weapon->SetData(config, *Config().GetWeaponDefinition(config.Id), 1);
      hero->Loadout->EquipWeaponToLoadout(weapon, mount, {});
    }
  const auto place = read("WHERE", {}), walk = read("WALK", {0, 0});
  // WHERE gives x and z, the height is fixed: "22 -58" becomes {22, 3, -58}.
  game.GoTo({static_cast<float>(place[0]), 3, static_cast<float>(place[1])});
  game.Run(read("LATER", {3})[0]);
  hero->MovementController->ApplyExternalMoveDirection({static_cast<float>(walk[0]), 0, static_cast<float>(walk[1])});
  // Unless told otherwise, 24 pictures 0.06 seconds apart, named 00 to 23, which is about 1.4
  // seconds of walking.
  for (int moment = 0; moment < static_cast<int>(read("MOMENTS", {24})[0]); ++moment) {
    game.Run(read("STEP", {0.06})[0]);
    game.Keep(Format("{0:D2}", moment));
  }
}
