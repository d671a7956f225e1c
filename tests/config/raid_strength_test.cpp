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
#include "tests/config/kinds_of_players.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

// What one match came to. lowestHealth is a fraction of full health and starts at 1, so that the
// smallest value seen can only lower it; 0 or less counts as a death in the tests. boss stays 0 if
// no boss appeared.
struct Match {
  float damage = 0, boss = 0;  // dealt, and what the boss had
  double seconds = 0;
  float lowestHealth = 1;
  int chests = 0;
};

// Overwrites the boss in the configuration that the game itself reads, so whichever season is
// running has this one. The change lasts, and a later match in the same game must name its own
// boss again. The ticket is added first because the callback on entering consumes one.
void BeginMatch(RunningGame& game, int boss) {
  for (const BossRaidSeason& season : DataManager::GetBossRaidSystemConfig()->SeasonConfig->Seasons)
    const_cast<BossRaidSeason&>(season).BossId = boss;  // every season is his
  DataManager::AddBossRaidTickets(1);
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::BossRaid, {},
                                                     [] { DataManager::ConsumeBossRaidTickets(1); }));
  game.RunUntil(&GameMode::IsInGameMode, 20);
}

// Plays a match frame by frame and leaves the game ready for another. The hand is taken by value,
// so a fight changes only its own copy.
Match FightRaid(RunningGame& game, int boss, AverageHand hand = AverageHand()) {
  BeginMatch(game, boss);
  BossRaidMode& raid = *BossRaidMode::Instance();
  Match match;
  constexpr double Longest = 400;
  // Game time, not real time. The limit ends the loop even if the match doesn't reach its last
  // state.
  for (double time = 0; time < Longest && raid.CurrentState() != BossRaidState::Finished;
       time += SteppedGame::FrameLength) {
    if (raid.CurrentState() == BossRaidState::InProgress) hand.Lead();
    game.Frame();
    // Takes the first card. If the layer is open but the card can't be found yet, the next frame
    // tries again.
    if (raid.CurrentState() == BossRaidState::ChoosingBuff)
      if (const auto card =
              LayerManager::Instance()->GetLayer(LayerType::ChooseBuff)->Owner().FindChild("Panel/Cards/First/Face"))
        card->Get<Button>()->onClick();
    // Asked in each frame, since the boss appears some time after the match begins; the last value
    // read is kept.
    if (const auto& enemy = raid.Spawner()->SpawnedBoss()) match.boss = enemy->MaxHealth();
    match.lowestHealth = std::min(match.lowestHealth, RunningGame::Hero().Health->GetHealthPercentage());
  }
  // Read before the exit is requested, so that nothing done on leaving can alter them.
  match.damage = raid.SessionDamage(), match.seconds = raid.MatchElapsedTime();
  // Counts the milestones that were reached and hold something. With thresholds of 100, 200 and
  // 300, the second without rewards, 250 damage makes one chest.
  for (const auto& chest : DataManager::GetBossRaidSystemConfig()->RewardMilestones)
    match.chests += !chest.Rewards.empty() && match.damage >= chest.DamageThreshold;
  raid.RequestExitAndClaimRewards();
  game.Run(1);
  // Both layers are closed, as the next match may follow in the same game.
  LayerManager::Instance()->HideLayer(LayerType::Reward);
  LayerManager::Instance()->HideLayer(LayerType::BossRaidLayer);
  return match;
}

// Even the player with all maps must deal less than a twentieth of the boss's health: against 100
// health, 4 damage passes and 5 fails.
TEST(RaidStrength, TheFirstChestsAreForBeginnersAndMostWaitBehindTheLastMap) {
  constexpr int Knight = 91;
  const Match first = FightRaid(PlayAs(KindOf("raid_opens"))->Game(), Knight);
  EXPECT_GE(first.chests, 2);
  EXPECT_LE(first.chests, 3);
  const Match last = FightRaid(PlayAs(KindOf("all_maps"))->Game(), Knight);
  EXPECT_GE(last.chests, 3);
  EXPECT_LE(last.chests, 4);
  EXPECT_GT(last.boss, 20 * last.damage);
}

// From the day on which the raid opens to a month later.
TEST(RaidStrength, BossesFellWhoHeedsNoMarkAndSpareWhoHeedsAll) {
  for (const char* const kind : {"raid_opens", "week", "month"}) {
    // One game serves all six matches of a kind, so they follow each other on the same player
    // data.
    const auto play = PlayAs(KindOf(kind));
    int lost = 0, won = 0;
    for (const int boss : {90, 91, 92}) {
      const Match careless = FightRaid(play->Game(), boss, AverageHand(0));
      EXPECT_LT(careless.lowestHealth, 0.5f) << kind << " was hardly hurt by " << boss;
      EXPECT_GT(careless.seconds, 45) << kind << " didn't see what felled him: " << boss;
      // A comparison adds 0 or 1. Two of three are enough below, so one boss may be an exception
      // on either side.
      lost += careless.lowestHealth <= 0;
      won += FightRaid(play->Game(), boss, AverageHand(1)).lowestHealth > 0;
    }
    EXPECT_GE(lost, 2) << kind;
    EXPECT_GE(won, 2) << kind;
  }
}

// Beside a boss who stands still. Up to three quarters of a blow are the weapon's own, which no blessing of an element
// raises.
TEST(RaidStrength, EachBlessingIsFeltInTheFight) {
  // Game seconds for each measurement, long enough to even out single blows.
  constexpr double Measured = 300;
  // Picks the player by seed. If a change of the tables gives him other weapons, the assertion in
  // the loop says so.
  constexpr uint64_t HoldsAllElements = 2;
  const auto play = PlayAs(KindOf("all_maps"), HoldsAllElements);
  RunningGame& game = play->Game();
  auto& rules = const_cast<BossRaidSystemConfig&>(*DataManager::GetBossRaidSystemConfig());
  // Changed before the match starts. The long duration leaves room for about thirty measurements
  // of 300 seconds, all within one match.
  rules.TimeMilestoneConfigs.clear(), rules.MatchDuration = 10'000;
  BeginMatch(game, 92);
  BossRaidMode& raid = *BossRaidMode::Instance();
  // Being in the mode doesn't mean that the boss is there yet, and the pointer is needed from here
  // on.
  ASSERT_TRUE(game.RunUntil([&] { return raid.Spawner()->SpawnedBoss() != nullptr; }, 20));
  PlayerInstance& hero = RunningGame::Hero();
  const Ref<EnemyBase> boss = raid.Spawner()->SpawnedBoss();
  game.Run(2);  // its entrance
  boss->SetPauseEnemy(true);
  game.Run(3);
  hero.MovementController->TeleportTo(boss->Position() + Vector3{0, 0, -2.2f});
  DamageByType dealt;
  // Each hit is added under its own type and under the empty type, which thus holds the sum of
  // all.
  boss->OnTakenDamage.Add(&hero, [&](float damage, DamageType type) { dealt[type] += damage, dealt[{}] += damage; });
  // Measures one stretch. Clearing first drops what was dealt since the last one, and the exchange
  // hands the result out while leaving an empty map for the listener.
  const auto fight = [&](float luck) {  // how often he hits a weak spot; else it decides more than a blessing
    hero.Stats->SetBaseValue(StatType::CritChance, luck);
    dealt.clear();
    game.Run(Measured);
    return std::exchange(dealt, {});
  };
  // What he deals without a blessing, at each luck used below. The keys must be exactly these
  // floats, or the lookup would make an empty entry and the gain would be divided by zero.
  std::map<float, DamageByType> usual{{0.0f, fight(0)}, {0.1f, fight(0.1f)}};
  for (const BuffConfig& blessing : Config().GetAllBuffConfigs()) {
    // More health adds nothing to the damage measured here.
    if (blessing.Type != BuffType::StatBuff || blessing.StatsBonus[0].StatType == StatType::MaxHealth) continue;
    const StatType stat = blessing.StatsBonus[0].StatType;
    // A blessing on critical hits needs some of them to work on: with a chance of 0, stronger ones
    // would change nothing.
    const float luck = stat == StatType::CritChance || stat == StatType::CritDamage ? 0.1f : 0;
    // Stays empty for a blessing that belongs to no element, and is then compared by the total.
    DamageType element{};
    for (const DamageType one : {DamageType::Strike, DamageType::Pierce, DamageType::Slash, DamageType::Magic})
      if (CombatSharedAttributes::GetDamageStat(one) == stat) element = one;
    ASSERT_GT(usual[luck][element], 0) << "he holds no weapon for " << blessing.BuffName << ": take another player";
    hero.Buffs->Apply(blessing);
    // A share of the usual damage: 110 after 100 is a gain of 0.1 and passes, 105 is 0.05 and
    // fails.
    const float gain = fight(luck)[element] / usual[luck][element] - 1;
    // Taken off before the next one, so that each is measured alone.
    hero.Buffs->RemoveAllBuffs();
    EXPECT_GT(gain, 0.07f) << blessing.BuffName;
  }
}

// A report rather than a check: it expects nothing and is skipped unless players are named.
TEST(RaidStrength, OfPlayers) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes a minute for some of them";
  const char* const bosses = std::getenv("BOSSES");
  for (const KindOfPlayer& kind : WishedKinds()) {
    const auto play = PlayAs(kind);
    std::istringstream numbers(bosses ? bosses : "90 91 92");
    // Reading stops at the first word that is no number, so "90 x 92" plays only 90.
    for (int boss; numbers >> boss;) {
      const Match match = FightRaid(play->Game(), boss);
      std::printf("%s against %d: %.3g of %.3g in %.0f s, %d chests, at worst with %.0f %% health\n", kind.name.c_str(),
                  boss, match.damage, match.boss, match.seconds, match.chests, match.lowestHealth * 100);
      // Shows each line as soon as its match is over, even when the output goes to a pipe.
      std::fflush(stdout);
    }
  }
}

}  // namespace
}  // namespace game
