// The enemies of the first map, as a player finds them: in their places, and worth a fight.
//   PICTURES=/tmp build/test_app --gtest_filter=FirstHunt.*      leaves pictures of what they leave
#include <gtest/gtest.h>

#include <cstdlib>
#include <iterator>
#include <set>
#include <sstream>

#include "combat/records/weapon_runtime_data.h"
#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"

using namespace game;

namespace {

class FirstHunt : public testing::Test {
 protected:
  FirstHunt() {
    game.Phone().isOnline = false;
    if (Folder) Window::Open({.width = 540, .height = 1170, .shown = false});
    Loop::SetDrawing(false);
    const auto config = SceneObject::Make("Config");
    config->Add<ConfigHolder>();  // a new player's first stats are there
    DataManager::InitData();
    Destroy(config);
    DataManager::PlayerData->SelectedCharacterId = 1;
    DataManager::SaveData();
    game.Run(1);
    game.Quit();
    Scenes::Load("S_Loading");
    EXPECT_TRUE(game.RunUntil([] { return PlayerInstance::Instance() && !Scene::Find("S_Loading"); }, 20));
    game.Run(8);  // the rest of the map comes
  }
  ~FirstHunt() override {
    EXPECT_EQ(game.Problems(), std::vector<std::string>());
    Loop::SetDrawing(true);
    Window::Close();
  }

  void GoTo(Vector3 place) {
    PlayerInstance::Instance()->MovementController->TeleportTo(Navigation::Nearest(place, 5).value_or(place));
  }
  void Keep(const std::string& name) {
    if (!Folder) return;
    Loop::SetDrawing(true);
    game.Frame();
    Loop::SetDrawing(false);
    Window::SavePicture(Format("{0}/hunt_{1}.png", Folder, name));
  }

  const char* const Folder = std::getenv("PICTURES");
  engine::SteppedGame game;
};

}  // namespace

TEST_F(FirstHunt, EveryRegionHasItsEnemiesOnFirmGround) {
  const MapSpawnData& map = Config().GetMaps().front();
  for (const SpawnPointData& region : map.SpawnRegions) {
    if (IsBoss(Config().GetConfig(region.enemyId)->EnemyType)) continue;
    SCOPED_TRACE(region.regionName);
    GoTo(region.position + Vector3{0, 0, -10});
    game.Run(6);
    int found = 0;
    for (const auto& enemy : EnemyRegistry::AllEnemies()) {
      if (enemy->RegionID != region.regionId) continue;
      ++found;
      EXPECT_TRUE(Navigation::Nearest(enemy->Position(), 0.6f)) << enemy->Position().x << " " << enemy->Position().z;
      EXPECT_LT(Distance(enemy->Position(), region.position), region.dynamicRadius * 2);
    }
    EXPECT_EQ(found, region.spawnCount);
    Keep(region.regionName);
  }
}

TEST_F(FirstHunt, WhatFallsPays) {
  const auto player = PlayerInstance::Instance();
  GoTo({22, 2.4f, -55});
  game.Run(4);
  const int gems = DataManager::PlayerData->Gem, stones = DataManager::PlayerData->UpgradeStone;
  const auto prey = EnemyRegistry::GetNearestEnemy(player->Position());
  ASSERT_TRUE(prey);
  GoTo(prey->Position() + Vector3{0, 0, -2});
  game.Run(1);
  RewardItems rewards = prey->RewardItems();
  rewards.push_back({RewardType::Armor, 221, 1, Rarity::Common});
  rewards.push_back({RewardType::Weapon, 112, 1, Rarity::Common});
  rewards.push_back({RewardType::Chest, 1, 1});
  rewards.push_back({RewardType::TeleportTicket, 0, 1});
  prey->InitData(nullptr, rewards);
  prey->ObjectTakeDamage(1e6f, player);
  for (const char* moment : {"lies", "flies"}) {
    game.Run(0.9);
    Keep(std::string("pay_") + moment);
  }
  game.Run(2);
  EXPECT_GT(DataManager::PlayerData->Gem, gems);
  EXPECT_GT(DataManager::PlayerData->UpgradeStone, stones);
}

// PICTURES=/tmp WHERE="22 -58" WALK="0 1" build/test_app --gtest_filter=FirstHunt.Films   leaves moments of the hero there,
// who walks that way. ARMS="Hammer Sword Bow": what it holds, and what floats beside it.
TEST_F(FirstHunt, Films) {
  const char* const where = std::getenv("WHERE");
  if (!Folder || !where) GTEST_SKIP();
  const auto read = [](const char* name, std::vector<double> usual) {
    std::istringstream words(std::getenv(name) ? std::getenv(name) : "");
    std::vector<double> numbers{std::istream_iterator<double>(words), {}};
    return numbers.empty() ? usual : numbers;
  };
  const auto hero = PlayerInstance::Instance();
  std::istringstream arms(std::getenv("ARMS") ? std::getenv("ARMS") : "");
  auto mount = WeaponMountMode::MainEquipped;
  for (std::string name; arms >> name; mount = WeaponMountMode::FloatingEquipped)
    for (const WeaponConfig& config : Config().GetWeaponConfigs()) {
      if (NameOf(config.WeaponType) != name || config.Rarity != static_cast<Rarity>(read("RARITY", {0})[0])) continue;
      const auto weapon = std::make_shared<WeaponRuntimeData>();
      weapon->SetData(config, *Config().GetWeaponDefinition(config.Id), 1);
      hero->Loadout->EquipWeaponToLoadout(weapon, mount, {});
    }
  const auto place = read("WHERE", {}), walk = read("WALK", {0, 0});
  GoTo({static_cast<float>(place[0]), 3, static_cast<float>(place[1])});
  game.Run(read("LATER", {3})[0]);
  hero->MovementController->ApplyExternalMoveDirection({static_cast<float>(walk[0]), 0, static_cast<float>(walk[1])});
  for (int moment = 0; moment < static_cast<int>(read("MOMENTS", {24})[0]); ++moment) {
    game.Run(read("STEP", {0.06})[0]);
    Keep(Format("{0:D2}", moment));
  }
}
