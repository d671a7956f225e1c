// The enemies of the first map, as a player finds them: in their places, and worth a fight.
//   PICTURES=/tmp build/test_app --gtest_filter=FirstHunt.*      leaves pictures of what they leave
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>

#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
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
    DataManager::InitData();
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
