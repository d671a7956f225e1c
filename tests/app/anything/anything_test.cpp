// Whoever tries everything, at any moment and in any order, gets no error, loses nothing and always finds a way on.
//   SEEDS=100 MINUTES=30 build/test_app --gtest_filter=*Anything*
//   SEED=7 MINUTES=30 DEEDS= ...                     plays from the seventh on, and tells each deed
//   SEEDS=100 MINUTES=30 UNTOUCHED= ...              tells which buttons nobody has found
#include <gtest/gtest.h>

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "config/records/maps.h"
#include "kinds/game_difficulty.h"
#include "kinds/stat_type.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/app/anything/any_player.h"
#include "tests/app/anything/untouched.h"
#include "tests/app/rich_player.h"
#include "world/biomes/biome_manager.h"

using namespace game;

namespace {

// An unset variable gives the default, while text that is no number becomes 0 by atof, so
// SEEDS=many plays no seed at all.
double Setting(const char* name, double otherwise) {
  const char* const text = std::getenv(name);
  return text ? std::atof(text) : otherwise;
}

// The condition itself moves the hero to a spot above the place at each check, and holds once
// there is ground to walk on within 5 of it. The biome is set only after that. A map that doesn't
// come in time throws, so the test doesn't go on without it.
void GoTo(RunningGame& game, int map, Vector3 place) {
  const auto arrives = [&] {
    RunningGame::Hero().MovementController->TeleportTo(place + Vector3::Up());
    return Navigation::Nearest(place, 5).has_value();
  };
  if (!game.RunUntil(arrives, 20)) throw std::runtime_error("the map does not come");
  BiomeManager::Instance()->SetCurrentBiome(map);
}

void BeginNew(RunningGame&) {}

// With something to spend wherever that can be done.
void ArriveRich(RunningGame& game) {
  game.PlayAs(4, [](PlayerData& player) {
    MakeRich(player);
    player.SkipAdsTicketCount = 3;
    for (const auto& stat : player.PlayerStats)
      if (stat->StatType == StatType::MaxHealth) stat->Value *= 50;
    // Two rounds try to hand out each weapon and armour twice, so that there are pairs to merge.
    for (int enoughToMerge = 2; enoughToMerge > 0; --enoughToMerge) {
      for (const WeaponConfig& weapon : Config().GetWeaponConfigs()) DataManager::TryOwnWeapon(weapon.Id, "before");
      for (const ArmorConfig& armor : Config().GetArmorConfigs()) DataManager::TryOwnArmor(armor.Id, "before");
    }
    // MapStage itself is included: at stage 4 the teleports of maps 1, 2, 3 and 4 are activated.
    for (int map = 1; map <= player.MapStage; ++map) DataManager::ActivateTeleportBiome(map);
    using enum RewardType;
    const RewardItem goods[] = {{EggPet, 0, 100},        {PetStone, 0, 5000},  {RelicDust, 0, 5000},
                                {BossRaidToken, 0, 500}, {ArenaToken, 0, 500}, {Chest, 1, 15},
                                {Chest, 2, 15}};
    DataManager::ClaimRewards(goods, "before");
  });
  // The list counts from 0 and the maps from 1, so map 3 is at index 2.
  GoTo(game, 3, Config().GetMaps()[2].SpawnRegions.front().position);
}

void BeginRich(RunningGame& game) {
  ArriveRich(game);
  const ConfigHolder& rules = Config();
  for (const int opener : {rules.GetIdBossUnlockShop(), rules.GetIdBossUnlockTower(), rules.GetIdBossUnlockPet(),
                           rules.GetIdBossUnlockBossRaid(), rules.GetIdBossUnlockArena()})
    DataManager::RegisterBossKilled(opener);
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());  // there is no season without it
  DataManager::AddBattlePassExp(5000);
}

// HonestBooks::Look keeps no pages once it has seen IsNative, so changes of the record and
// restarts are not compared here.
void BeginAsTester(RunningGame& game) {
  BeginRich(game);
  DataManager::PlayerData->IsNative = true;
}

// Goes to the first region of map 1 that holds a boss; without one the hero stays where PlayAs put
// him.
void BeginAtBoss(RunningGame& game) {
  game.PlayAs(1);
  for (const SpawnPointData& region : Config().GetMaps()[0].SpawnRegions)
    if (IsBoss(Config().GetConfig(region.enemyId)->EnemyType)) return GoTo(game, 1, region.position);
}

void BeginAtTower(RunningGame& game) {
  ArriveRich(game);
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockTower());
  DataManager::AddTowerTickets(30);
  // Floor 14 is the current one and 13 the highest played, so HonestBooks expects 15 after a win.
  DataManager::SetTowerCurrentFloor(14);
  DataManager::SetTowerMaxRealFloorPlayed(13);
}

void BeginAtHunt(RunningGame& game) {
  ArriveRich(game);
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockPet());
  DataManager::AddEssenceHuntTickets(30);
  DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty::Normal);
}

void BeginAtRaid(RunningGame& game) {
  ArriveRich(game);
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockBossRaid());
  DataManager::AddBossRaidTickets(30);
}

void BeginAtArena(RunningGame& game) {
  ArriveRich(game);
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockArena());
  DataManager::AddArenaTickets(30);
}

struct Beginning {
  // Becomes part of the test's name, so it must be unique and made of letters, digits or
  // underscores. It also goes into the seed: another name means another course of play.
  const char* name;
  void (*make)(RunningGame& game);
};
constexpr Beginning Beginnings[] = {{"New", &BeginNew},
                                    {"Rich", &BeginRich},
                                    {"AtABoss", &BeginAtBoss},
                                    {"AtTheTower", &BeginAtTower},
                                    {"AtTheHunt", &BeginAtHunt},
                                    {"AtTheRaid", &BeginAtRaid},
                                    {"AtTheArena", &BeginAtArena},
                                    {"AsATester", &BeginAsTester}};

struct Anything : testing::TestWithParam<Beginning> {
  // Runs once after the last beginning, as they all belong to one suite, and the static set has
  // gathered their paths by then. The games of the tests are gone, so the templates get an engine
  // of their own.
  static void TearDownTestSuite() {
    if (!std::getenv("UNTOUCHED")) return;
    const SteppedEngine engine;
    for (const std::string& button : FindUntouched(touched)) std::puts(button.c_str());
  }
  static inline std::set<std::string> touched;
};

}  // namespace

TEST_P(Anything, GoesWell) {
  const auto first = static_cast<uint64_t>(Setting("SEED", 1)), seeds = static_cast<uint64_t>(Setting("SEEDS", 1));
  // SEED=7 with SEEDS=3 plays 7, 8 and 9, each in a new game.
  for (uint64_t seed = first; seed < first + seeds; ++seed) {
    RunningGame game("Anything");
    GetParam().make(game);
    game.Run(1);  // until it is saved
    // The hash of the name gives each beginning its own course for the same seed. The player is
    // declared after the game and so is destroyed before it, which his destructor needs, as it
    // kills the game.
    AnyPlayer player(game, seed + std::hash<std::string>()(GetParam().name));
    RunningGame::IsInWorld() ? player.Join() : player.Start();
    player.Play(60 * Setting("MINUTES", 1));
    // Only a run without complaints gets this last step; what it finds is still reported, since
    // IsContent is asked again below.
    if (player.IsContent()) player.GetWhatHePaidFor();
    for (const auto& [path, times] : player.Touched()) touched.insert(path);
    if (!player.IsContent()) ADD_FAILURE() << "seed " << seed << "\n" << player.Complaints();
  }
}
INSTANTIATE_TEST_SUITE_P(From, Anything, testing::ValuesIn(Beginnings),
                         [](const auto& info) { return info.param.name; });
