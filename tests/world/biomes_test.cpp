#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/game_events.h"
#include "playerdata/data_manager_progress.h"
#include "save/records/player_data.h"
#include "tests/support/player_game.h"
#include "world/biomes/biome_manager.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Biomes : testing::Test {
  Biomes() {
    game.Hear(GameEvents::OnMapDataChanged, "map");
    game.Hear(GameEvents::OnBiomeUnlocked, "open");
  }
  PlayerGame game{R"({"MapConfigData": {"Maps": [
    {"MapId": 1, "UnlockEnemyId": 5}, {"MapId": 2, "UnlockEnemyId": 7}, {"MapId": 3, "UnlockEnemyId": 14}]}})"};
  Ref<BiomeManager> biomes = SceneObject::Make("biomes")->Add<BiomeManager>();
};

}  // namespace

TEST_F(Biomes, OpenWhenTheirGuardHasFallen) {
  for (const int nobody : {5, 99}) biomes->UnlockBiomeByEnemyID(nobody);  // the first map is open
  EXPECT_THAT(game.heard, IsEmpty());
  biomes->UnlockBiomeByEnemyID(14);
  EXPECT_EQ(game.Player().MapStage, 3);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("map 3", "open 0", "open 1", "open 2"));
  biomes->UnlockBiomeByEnemyID(7);
  EXPECT_THAT(game.heard, IsEmpty());
}

TEST_F(Biomes, OpenLaterWhenTheGameEndedBefore) {
  DataManager::RegisterBossKilled(7);
  game.Run(4);
  EXPECT_EQ(game.Player().MapStage, 1);
  game.Run(1.5);
  EXPECT_EQ(game.Player().MapStage, 2);
  EXPECT_EQ(biomes->CurrentBiomeID(), 1);
}
