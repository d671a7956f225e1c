/*
 * Starts the gameplay world from saved data: adding the manager settles the tower floor, and
 * loading places the chosen character with its earned stats.
 */
#include "world/gameplay_manager.h"

#include <gtest/gtest.h>

#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "playerdata/modes/data_manager_tower.h"
#include "save/records/player_data.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"

namespace game {
namespace {

TEST(GameplayManager, TheTowerBeginsOnItsFirstFloor) {
  PlayerGame game;
  // A saved 0 is raised to 1, while 5 is left alone. The world is destroyed after each pair so
  // that the next manager starts anew.
  for (const auto& [saved, floor] : {std::pair{0, 1}, {5, 5}}) {
    DataManager::SetTowerCurrentFloor(saved);
    const auto world = SceneObject::Make("world");
    world->Add<GameplayManager>();
    EXPECT_EQ(DataManager::GetTowerCurrentFloor(), floor);
    Destroy(world);
  }
}

TEST(GameplayManager, AStartThatIsTriedAgainLeavesOneCharacter) {
  PlayerGame game(R"({"Characters": [{"Template": "characters/samurai"}, {}, {"Template": "characters/assassin"}]})");
  // Characters are counted from 0, so 2 is the assassin.
  game.Player().SelectedCharacterId = 2;
  game.Player().PlayerStats = {PlayerStat{.StatType = StatType::MaxHealth, .Value = 777}};
  const auto world = SceneObject::Make("world")->Add<GameplayManager>();
  for (int tries = 0; tries < 2; ++tries) world->LoadGamePlay();
  // The frame lets the character of the first try disappear before they are counted.
  game.Frame();
  EXPECT_EQ(FindAll<PlayerInstance>().size(), 1u);
  EXPECT_EQ(PlayerInstance::Instance()->Owner().Name(), "Assassin");
  EXPECT_EQ(PlayerInstance::Instance()->Health->GetCurrentHealth(), 777);  // as much as the player has earned
  // 7 lies past the three characters and -1 before them; both fall back to the same one.
  EXPECT_EQ(world->GetPvpPrefab(7), world->GetPvpPrefab(-1));
}

}  // namespace
}  // namespace game
