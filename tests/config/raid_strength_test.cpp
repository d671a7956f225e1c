// What players of several strengths reach in the boss raid, against each of its bosses, in real matches:
//   PLAYERS="raid_opens third_day month" BOSSES="90 91 92" build/test_config --gtest_filter=RaidStrength.OfPlayers
// docs/balance.md has the table. SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "combat/buffs/character_buffs.h"
#include "combat/hits/combat_shared_attributes.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/boss_raid_spawner.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/config/average_hand.h"
#include "tests/config/balance_player.h"
#include "tests/config/self_play.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

constexpr int LastMap = 3;

struct Kind {
  const char* name;
  int boss;      // of the last map, that he has just beaten
  double hours;  // played since then: one a day
  int gems = 0;  // paid for
};
constexpr Kind Kinds[] = {{"raid_opens", 19, 0}, {"all_maps", 24, 0}, {"third_day", 24, 3},
                          {"week", 24, 7},       {"month", 24, 30},   {"paying", 24, 30, 20000}};

void Grow(BalancePlayer& player, const Kind& kind) {
  for (int map = 1; map < LastMap; ++map) player.BeatMap(map, 400);
  player.PlayUntilBoss(LastMap, kind.boss);
  if (kind.hours > 0) player.Stay(LastMap, kind.hours * 60);
  player.Buy(kind.gems);
}

struct Match {
  float damage = 0, boss = 0;  // dealt, and what the boss had
  double seconds = 0;
  float lowestHealth = 1;
  int chests = 0;
};

void BeginMatch(RunningGame& game, int boss) {
  for (const BossRaidSeason& season : DataManager::GetBossRaidSystemConfig()->SeasonConfig->Seasons)
    const_cast<BossRaidSeason&>(season).BossId = boss;  // every season is his
  DataManager::AddBossRaidTickets(1);
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::BossRaid, {},
                                                     [] { DataManager::ConsumeBossRaidTickets(1); }));
  game.RunUntil(&GameMode::IsInGameMode, 20);
}

Match FightRaid(RunningGame& game, int boss) {
  AverageHand hand;
  BeginMatch(game, boss);
  BossRaidMode& raid = *BossRaidMode::Instance();
  Match match;
  constexpr double Longest = 400;
  for (double time = 0; time < Longest && raid.CurrentState() != BossRaidState::Finished;
       time += SteppedGame::FrameLength) {
    if (raid.CurrentState() == BossRaidState::InProgress) hand.Lead();
    game.Frame();
    if (raid.CurrentState() == BossRaidState::ChoosingBuff)
      if (const auto card =
              LayerManager::Instance()->GetLayer(LayerType::ChooseBuff)->Owner().FindChild("Panel/Cards/First/Face"))
        card->Get<Button>()->onClick();
    if (const auto& enemy = raid.Spawner()->SpawnedBoss()) match.boss = enemy->MaxHealth();
    match.lowestHealth = std::min(match.lowestHealth, RunningGame::Hero().Health->GetHealthPercentage());
  }
  match.damage = raid.SessionDamage(), match.seconds = raid.MatchElapsedTime();
  for (const auto& chest : DataManager::GetBossRaidSystemConfig()->RewardMilestones)
    match.chests += !chest.Rewards.empty() && match.damage >= chest.DamageThreshold;
  raid.RequestExitAndClaimRewards();
  game.Run(1);
  LayerManager::Instance()->HideLayer(LayerType::Reward);
  LayerManager::Instance()->HideLayer(LayerType::BossRaidLayer);
  return match;
}

std::unique_ptr<SelfPlay> PlayAs(const Kind& kind, int seed) {
  auto play = std::make_unique<SelfPlay>(
      SelfPlay::Wish{.map = LastMap, .seed = static_cast<uint64_t>(seed), .past = [&kind](BalancePlayer& player) {
                       Grow(player, kind);
                     }});
  play->LookAfter();
  play->Game().Run(1);
  return play;
}

TEST(RaidStrength, TheFirstChestsAreForBeginnersAndTheLastForWhoHasAllMapsBehindHim) {
  constexpr int Knight = 91;
  const Match first = FightRaid(PlayAs(Kinds[0], 1)->Game(), Knight);
  EXPECT_GE(first.chests, 2);
  EXPECT_LE(first.chests, 3);
  const Match last = FightRaid(PlayAs(Kinds[1], 1)->Game(), Knight);
  EXPECT_EQ(last.chests, 7);
  EXPECT_GT(last.boss, 20 * last.damage);
}

// Beside a boss who stands still. Up to three quarters of a blow are the weapon's own, which no blessing of an element
// raises.
TEST(RaidStrength, EachBlessingIsFeltInTheFight) {
  constexpr double Measured = 100;
  const auto play = PlayAs(Kinds[1], 1);
  RunningGame& game = play->Game();
  auto& rules = const_cast<BossRaidSystemConfig&>(*DataManager::GetBossRaidSystemConfig());
  rules.TimeMilestoneConfigs.clear(), rules.MatchDuration = 10'000;
  BeginMatch(game, 92);
  BossRaidMode& raid = *BossRaidMode::Instance();
  ASSERT_TRUE(game.RunUntil([&] { return raid.Spawner()->SpawnedBoss() != nullptr; }, 20));
  PlayerInstance& hero = RunningGame::Hero();
  const Ref<EnemyBase> boss = raid.Spawner()->SpawnedBoss();
  boss->SetPauseEnemy(true);
  game.Run(5);
  hero.MovementController->TeleportTo(boss->Position() + Vector3{0, 0, -2.2f});
  DamageByType dealt;
  boss->OnTakenDamage.Add(&hero, [&](float damage, DamageType type) { dealt[type] += damage, dealt[{}] += damage; });
  const auto fight = [&](float luck) {  // how often he hits a weak spot; else it decides more than a blessing
    hero.Stats->SetBaseValue(StatType::CritChance, luck);
    dealt.clear();
    game.Run(Measured);
    return std::exchange(dealt, {});
  };
  std::map<float, DamageByType> usual{{0.0f, fight(0)}, {0.1f, fight(0.1f)}};
  for (const BuffConfig& blessing : Config().GetAllBuffConfigs()) {
    if (blessing.Type != BuffType::StatBuff || blessing.StatsBonus[0].StatType == StatType::MaxHealth) continue;
    const StatType stat = blessing.StatsBonus[0].StatType;
    const float luck = stat == StatType::CritChance || stat == StatType::CritDamage ? 0.1f : 0;
    DamageType element{};
    for (const DamageType one : {DamageType::Strike, DamageType::Pierce, DamageType::Slash, DamageType::Magic})
      if (CombatSharedAttributes::GetDamageStat(one) == stat) element = one;
    hero.Buffs->Apply(blessing);
    const float gain = fight(luck)[element] / usual[luck][element] - 1;
    hero.Buffs->RemoveAllBuffs();
    EXPECT_GT(gain, 0.07f) << blessing.BuffName;
  }
}

TEST(RaidStrength, OfPlayers) {
  const char* const wished = std::getenv("PLAYERS");
  if (!wished) GTEST_SKIP() << "it takes a minute for some of them";
  const char *const bosses = std::getenv("BOSSES"), *const seed = std::getenv("SEED");
  std::istringstream names(wished);
  for (std::string name; names >> name;) {
    const auto play = PlayAs(*std::ranges::find(Kinds, name, &Kind::name), seed ? std::atoi(seed) : 1);
    std::istringstream numbers(bosses ? bosses : "90 91 92");
    for (int boss; numbers >> boss;) {
      const Match match = FightRaid(play->Game(), boss);
      std::printf("%s against %d: %.3g of %.3g in %.0f s, %d chests, at worst with %.0f %% health\n", name.c_str(),
                  boss, match.damage, match.boss, match.seconds, match.chests, match.lowestHealth * 100);
      std::fflush(stdout);
    }
    EXPECT_EQ(play->Problems(), std::vector<std::string>());
  }
}

}  // namespace
}  // namespace game
