// Whoever tries everything, at any moment and in any order, gets no error, loses nothing and always finds a way on.
//   SEEDS=100 MINUTES=30 build/test_app --gtest_filter=*Anything*
//   SEED=7 MINUTES=30 DEEDS= ...                     plays from the seventh on, and tells each deed
#include <gtest/gtest.h>

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "config/records/maps.h"
#include "kinds/game_difficulty.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/app/anything/any_player.h"
#include "tests/app/rich_player.h"
#include "world/biomes/biome_manager.h"

using namespace game;

namespace {

double Setting(const char* name, double otherwise) {
  const char* const text = std::getenv(name);
  return text ? std::atof(text) : otherwise;
}

void GoTo(RunningGame& game, int map, Vector3 place) {
  const auto arrives = [&] {
    RunningGame::Hero().MovementController->TeleportTo(place + Vector3::Up());
    return Navigation::Nearest(place, 5).has_value();
  };
  if (!game.RunUntil(arrives, 20)) throw std::runtime_error("the map does not come");
  BiomeManager::Instance()->SetCurrentBiome(map);
}

void BeginNew(RunningGame&) {}

void BeginRich(RunningGame& game) {
  game.PlayAs(4, &MakeRich);
  GoTo(game, 3, Config().GetMaps()[2].SpawnRegions.front().position);
}

void BeginAtBoss(RunningGame& game) {
  game.PlayAs(1);
  for (const SpawnPointData& region : Config().GetMaps()[0].SpawnRegions)
    if (IsBoss(Config().GetConfig(region.enemyId)->EnemyType)) return GoTo(game, 1, region.position);
}

void BeginAtTower(RunningGame& game) {
  BeginRich(game);
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockTower());
  DataManager::AddTowerTickets(30);
  DataManager::SetTowerCurrentFloor(14);
  DataManager::SetTowerMaxRealFloorPlayed(13);
}

void BeginAtHunt(RunningGame& game) {
  BeginRich(game);
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockPet());
  DataManager::AddEssenceHuntTickets(30);
  DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty::Normal);
}

struct Beginning {
  const char* name;
  void (*make)(RunningGame& game);
};
constexpr Beginning Beginnings[] = {
    {"New", &BeginNew}, {"Rich", &BeginRich}, {"AtABoss", &BeginAtBoss}, {"AtTheTower", &BeginAtTower},
    {"AtTheHunt", &BeginAtHunt}};

class Anything : public testing::TestWithParam<Beginning> {};

}  // namespace

TEST_P(Anything, GoesWell) {
  const auto first = static_cast<uint64_t>(Setting("SEED", 1)), seeds = static_cast<uint64_t>(Setting("SEEDS", 1));
  for (uint64_t seed = first; seed < first + seeds; ++seed) {
    RunningGame game("Anything");
    GetParam().make(game);
    AnyPlayer player(game, seed);
    RunningGame::IsInWorld() ? player.Join() : player.Start();
    player.Play(60 * Setting("MINUTES", 1.5));
    if (!player.IsContent()) ADD_FAILURE() << "seed " << seed << "\n" << player.Complaints();
  }
}
INSTANTIATE_TEST_SUITE_P(From, Anything, testing::ValuesIn(Beginnings),
                         [](const auto& info) { return info.param.name; });
