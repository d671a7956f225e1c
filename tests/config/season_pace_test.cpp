// How far players come in a season of the battle pass, with the game's own tables. docs/balance.md says what is wanted.
#include <gtest/gtest.h>

#include <cstdio>

#include "config/assets/battle_pass_config_so.h"
#include "config/config_holder.h"
#include "engine/base/random.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

struct Habit {
  const char* name;
  int visits;            // a day, each beginning and ending with a look at the pass
  double minutes;        // of each
  int earliest, latest;  // days until the last level
};

constexpr double KillsAMinute = 13.4;
constexpr int KillsABoss = 60;  // come between two bosses

class Season {
 public:
  explicit Season(const Habit& habit) : habit_(habit) {
    SceneObject::Make("config")->Add<ConfigHolder>();
    DataManager::PlayerData = PlayerData{.MapStage = 3};
    const int64_t start =
        Config().BattlePassConfigSO->FirstSeasonStartEpoch + *Config().BattlePassConfigSO->CycleDuration() * 2;
    game_.Pass(static_cast<double>(start - Clock::UtcSeconds()));
    DataManager::ApplyServerTimeSnapshot(start);
    pass_ = SceneObject::Make("pass")->Add<BattlePassManager>();
  }

  void PlayADay() {
    for (int visit = 0; visit < habit_.visits; ++visit) {
      LookAtThePass();
      for (int kill = 0; kill < static_cast<int>(habit_.minutes * KillsAMinute); ++kill) Kill();
      game_.Pass(habit_.minutes * 60);
      LookAtThePass();
      game_.Pass(86400.0 / habit_.visits - habit_.minutes * 60);
    }
  }
  int Level() const { return pass_->GetCurrentLevel(); }
  bool IsAtTheTop() const { return Level() == pass_->GetMaxLevel(); }

 private:
  void LookAtThePass() {
    for (int slot = 0; slot < BattlePassManager::SlotCount; ++slot)
      if (const auto task = pass_->GetActiveTask(slot)) pass_->ClaimTaskReward(task->TaskID);
    pass_->CheckAndAutoRenewExpiredTasks();
    pass_->EnsureTasksAssigned();
    ExchangeWhatHeWontDo();
  }
  void ExchangeWhatHeWontDo() {
    for (int slot = 0; slot < BattlePassManager::SlotCount; ++slot) {
      const auto task = pass_->GetActiveTask(slot);
      const auto* const config = task ? pass_->GetTaskConfig(task->TaskID) : nullptr;
      if (config && config->QuestType == QuestType::KillEnemy) pass_->RenewTask(task->TaskID, false);
    }
  }

  // On the last map, to which he can go: he doesn't seek the enemies of the first one, whatever the tasks say.
  void Kill() {
    constexpr int Regions = 9, LastMap = 3;
    pass_->UpdateProgressByType(QuestType::KillEnemy, Random::Between(0, Regions), LastMap, 1);
    pass_->UpdateProgressByType(QuestType::KillAnyEnemy, -1, -1, 1);
    if (++kills_ % KillsABoss == 0) pass_->UpdateProgressByType(QuestType::KillAnyBoss, -1, -1, 1);
  }

  SteppedGame game_;
  const Habit habit_;
  Ref<BattlePassManager> pass_;
  int kills_ = 0;
};

TEST(SeasonPace, RewardsAPlayerOfEachDayUntilItsEnd) {
  const Habit habits[] = {{"half an hour in two visits", 2, 15, 20, 27},
                          {"an hour in three visits", 3, 20, 13, 22},
                          {"five hours by itself, with five looks", 5, 60, 9, 18}};
  for (const Habit& habit : habits) {
    Season season(habit);
    int day = 0, first = 0, week = 0;
    for (; day < 27 && !season.IsAtTheTop(); ++day) {
      season.PlayADay();
      if (day == 0) first = season.Level();
      if (day == 6) week = season.Level();
    }
    std::printf("%s: level %d after a day, %d after a week, %d on day %d\n", habit.name, first, week, season.Level(),
                day);
    EXPECT_TRUE(season.IsAtTheTop()) << habit.name;
    EXPECT_GE(day, habit.earliest) << habit.name;
    EXPECT_LE(day, habit.latest) << habit.name;
  }
}

}  // namespace
}  // namespace game
