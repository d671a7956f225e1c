// Who opens the game asks his quest for the way, and is soon in a fight where his story goes on.
//   QUESTS="209 323" PICTURES=/tmp build/test_app --gtest_filter=NextFight.*      tells how long it takes from other quests
#include <gmock/gmock.h>

#include <cstdlib>
#include <sstream>

#include "config/records/quests.h"
#include "kinds/stat_type.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/quests/data_manager_quests.h"
#include "tests/app/finger/one_finger.h"
#include "tests/app/rich_player.h"
#include "tests/support/play_test.h"
#include "world/biomes/biome_manager.h"

using namespace game;

namespace {

struct NextFight : PlayTest {
  NextFight() {
    player.isCurious = false;  // whatever else waits for him can wait
    player.onNews = [this](const std::string& what) { game.Keep(what, 0.3); };
  }
  void PlayFrom(int quest) {
    game.PlayAs(1, [quest](PlayerData& player) {
      MakeRich(player);
      for (const auto& stat : player.PlayerStats)
        if (stat->StatType == StatType::MaxHealth) stat->Value *= 100;  // as much as there
      player.MapStage = quest / 100;
      for (int land = 2; land <= player.MapStage; ++land) DataManager::ActivateTeleportBiome(land);
      Config().ForEachQuest([quest](const QuestData& done) {
        if (done.ID >= quest) return;
        DataManager::SetMainQuestProgressToValue(done.ID, done.TargetCount, done.TargetCount);
        DataManager::TryClaimMainQuestReward(done.ID, false);
      });
    });
  }
  double SecondsToFightIn(int land) {
    land_ = land, fights_ = false;
    const double start = player.thumb.Seconds();
    player.PlayUntil([this] { return fights_; }, 120);
    return player.thumb.Seconds() - start;
  }
  void RunFrame() {  // some fights are over before he looks again
    game.Run(SteppedGame::FrameLength);
    fights_ |= RunningGame::IsInWorld() && RunningGame::Hero().CombatController->IsPerformingAttack() &&
               BiomeManager::Instance()->CurrentBiomeID() == land_;
  }
  int land_ = 0;
  bool fights_ = false;
  OneFinger player{game, [this] { RunFrame(); }};
};

}  // namespace

TEST_F(NextFight, ComesWithinFortySecondsOnEachLand) {
  const char* const wished = std::getenv("QUESTS");
  std::istringstream quests(wished ? wished : "101 116 201 213 223 301 315 334");
  for (int quest; quests >> quest;) {
    PlayFrom(quest);
    const double seconds = SecondsToFightIn(quest / 100);
    if (wished) std::printf("quest %d: %.1f s\n", quest, seconds), std::fflush(stdout);
    EXPECT_LT(seconds, 40) << "quest " << quest;
    game.Kill();
  }
}
