// Matches of the boss raid in the whole game.
#include <gmock/gmock.h>

#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/raid/bishop_clone.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/screen/text.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/boss_raid_spawner.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/mode_visit.h"
#include "ui/text_utility.h"

using namespace game;
using enum BossRaidState;

namespace {

struct BossRaidRun : ModeVisit {
  BossRaidRun() : ModeVisit([](PlayerData&) {}) {
    DataManager::AddBossRaidTickets(20);
    game.Run(5);
  }
  static BossRaidMode& Raid() { return *BossRaidMode::Instance(); }
  static BossRaidSystemConfig& Rules() {
    return const_cast<BossRaidSystemConfig&>(*Config().GetBossRaidSystemConfig());
  }
  void Enter() {
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::BossRaid, {},
                                                       [] { DataManager::ConsumeBossRaidTickets(1); }));
    ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
    ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == InProgress; }, 10));
  }
  void GoHome() {
    Raid().RequestExitAndClaimRewards();
    game.Run(0.5);
    for (const LayerType screen : {LayerType::Reward, LayerType::BossRaidLayer})
      LayerManager::Instance()->HideLayer(screen);
  }
};

// What a blessing may change: his stats, and how well he is.
std::vector<float> StateOf(PlayerInstance& hero) {
  std::vector<float> state;
  for (const StatType stat : hero.Stats->GetAllStatTypes()) state.push_back(hero.Stats->GetStat(stat));
  return state;
}

}  // namespace

TEST_F(BossRaidRun, EachBlessingIsFeltAndToldAndGoneAfterwards) {
  const std::vector<BuffConfig> blessings = Config().GetAllBuffConfigs();
  ASSERT_EQ(blessings.size(), 12u);
  Rules().TimeMilestoneConfigs.clear();
  for (const BuffConfig& blessing : blessings)
    Rules().TimeMilestoneConfigs.push_back({.TimeThreshold = 0.1f, .BuffIds = {blessing.Id}});
  Rules().BuffChoiceCount = 1, Rules().BossSpawnWaitTime = 1000;
  PlayerInstance& hero = RunningGame::Hero();
  const std::vector<float> before = StateOf(hero);
  Enter();
  for (const BuffConfig& blessing : blessings) {
    SCOPED_TRACE(blessing.BuffName);
    ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == ChoosingBuff; }, 1));
    const std::vector<float> unblessed = StateOf(hero);
    const auto gain = [&](auto&& deed) {
      constexpr float Begin = 0.3f;
      hero.Health->ResetHealthPercentage(Begin);
      deed();
      game.Run(1.1);
      return hero.Health->GetHealthPercentage() - Begin;
    };
    game.Run(1);
    const float usual = gain([] {});
    const float blessed = gain([&] {
      Tap(LayerManager::Instance()->GetLayer(LayerType::ChooseBuff)->Owner().FindChild("Panel/Cards/First/Face"));
      EXPECT_EQ(Part("RaidHud/Banner/News/Words")->Get<Text>()->GetText(), TextUtility::GetI2(blessing.BuffName));
      Raid().PauseGame();
    });
    const bool heals = blessing.Type != BuffType::StatBuff;
    EXPECT_EQ(StateOf(hero) == unblessed, heals);
    EXPECT_EQ(blessed > usual + 0.01f, heals);
    Raid().ResumeGame();
  }
  EXPECT_EQ(Raid().ReceivedBuffs.size(), blessings.size());
  GoHome();
  EXPECT_EQ(StateOf(hero), before);
}

// The Bishop's images of himself were paused with him when the time was up.
TEST_F(BossRaidRun, TheBossAndHisClonesFightInEachMatch) {
  constexpr int Bishop = 90;
  for (BossRaidSeason& season : Rules().SeasonConfig->Seasons) season.BossId = Bishop;
  Rules().MatchDuration = 40, Rules().TimeMilestoneConfigs.clear();
  for (int match = 0; match < 3; ++match) {
    SCOPED_TRACE(match);
    Enter();
    RunningGame::Hero().Health->BeginInvincibility();
    const auto attacks = [](bool byClone) {
      for (const auto& clone : FindAll<BishopClone>())
        if (byClone && clone->ThisEnemy->enemyAI->IsEnabled() && clone->ThisEnemy->combatHandler->IsPerformingAttack())
          return true;
      const auto& boss = Raid().Spawner()->SpawnedBoss();
      return !byClone && boss && boss->combatHandler->IsPerformingAttack();
    };
    EXPECT_TRUE(game.RunUntil([&] { return attacks(false); }, 10));
    EXPECT_TRUE(game.RunUntil([&] { return attacks(true); }, 30));
    ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == Finished; }, 60));
    GoHome();
  }
}
