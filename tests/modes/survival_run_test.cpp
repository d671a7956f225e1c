// The rules of the survival mode: who comes, how strong, what the time pays, and that nothing else counts.
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "config/assets/survival_config.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "engine/screen/text.h"
#include "modes/survival/survival_mode.h"
#include "modes/survival/survival_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_progress.h"
#include "tests/support/allocations.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

using namespace game;
using enum SurvivalState;

namespace {

constexpr int Slime = 1, GreatSlime = 5, King = 4, Mudbristle = 7;

TimeMilestoneReward Pays(float seconds, float gems) {
  return {.MilestoneSeconds = seconds, .Rewards = {{.RewardType = RewardType::Gem, .Quantity = gems}}};
}

// Ten slimes a second, nobody else.
SurvivalConfig Slimes() {
  // Elites and bosses start at 0, yet the pool below already names one of each, so a test need
  // only raise their Weight to bring them in.
  SurvivalConfig rules;
  rules.CommonSetting = {1, 10, 10}, rules.EliteSetting = {0, 1, 1}, rules.BossSetting = {0, 1, 1};
  rules.MapEnemyPools = {
      {.MapLevel = 1, .CommonEnemyIds = {Slime}, .EliteEnemyIds = {GreatSlime}, .BossEnemyIds = {King}}};
  return rules;
}

// The rules are replaced once the player is in the game, and a test may change them again before
// it enters or in the middle of a run.
struct SurvivalRun : PlayTest {
  SurvivalRun() {
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 2; });
    Rules() = Slimes();
    game.Run(3);
  }

  // Hands out the config itself and not a copy, which is why a changed weight or limit is felt by
  // a run already going on.
  static SurvivalConfig& Rules() { return ConfigHolder::Instance()->SurvivalConfig.Fill(); }
  static SurvivalMode& Survival() { return *SurvivalMode::Instance(); }
  // False if the mode refuses or the hall is not open within 20 seconds. When it returns true the
  // run is usually still waiting to start; Begin waits for that too.
  bool Enter() {
    return GameModeManager::Instance()->EnterMode(GameModeType::Survival) && game.RunUntil(&GameMode::IsInGameMode, 20);
  }
  bool Reach(SurvivalState state, double seconds = 5) {
    return game.RunUntil([state] { return Survival().CurrentState() == state; }, seconds);
  }
  // Invincibility comes last, once the run is active, so that the enemies cannot end it before the
  // test has seen what it wants. A test that needs his death calls Die.
  bool Begin() {
    if (!Enter() || !Reach(Active)) return false;
    RunningGame::Hero().Health->BeginInvincibility();
    return true;
  }
  // Begin has made him invincible, so that has to end before the blow is dealt.
  static void Die() {
    RunningGame::Hero().Health->EndInvincibility();
    RunningGame::Hero().Health->ObjectTakeDamage(1e9f, nullptr);
  }
  // Region -2 tells the mode's enemies from those of the world, and a kind of 0 stands for any. It
  // does not ask whether they are alive, so a test that cares must check that itself. The list is
  // a copy, so its enemies may be slain while a loop goes through it.
  static std::vector<Ref<EnemyBase>> Standing(int kind = 0) {
    std::vector<Ref<EnemyBase>> found;
    for (const auto& enemy : FindAll<EnemyBase>())
      if (enemy->RegionID == -2 && enemy->Owner().IsActiveInScene() && (!kind || enemy->EnemyId() == kind))
        found.push_back(enemy);
    return found;
  }
  static int Gems() { return DataManager::PlayerData->Gem; }
};

}  // namespace

TEST_F(SurvivalRun, FiftyAreEnoughButForBosses) {
  Rules().MaxActiveEnemies = 12;
  ASSERT_TRUE(Begin());
  game.Run(0.9);
  EXPECT_EQ(Standing().size(), 0u);
  // Ten a second would make far more than 12 by now, so it is the limit that holds them back.
  game.Run(3);
  EXPECT_EQ(Standing(Slime).size(), 12u);
  // The hall is full with 12 slimes. Two kings within two seconds show that bosses come in spite
  // of the limit.
  Rules().CommonSetting.Weight = 0, Rules().BossSetting.Weight = 1;
  game.Run(2);
  EXPECT_EQ(Standing(King).size(), 2u);
  // Elites do heed it: 14 are standing, so none may come.
  Rules().EliteSetting.Weight = 1, Rules().BossSetting.Weight = 0;
  game.Run(2);
  EXPECT_EQ(Standing(GreatSlime).size(), 0u);
}

// With room for one enemy, the second can come only after the first has gone, and so belongs to a
// later period. The rule with a period of 0 must add nothing: the attack expected below grows by
// the 2 second rule alone.
TEST_F(SurvivalRun, WhoeverComesLaterIsStronger) {
  Rules().ScalingRules = {{.PeriodSeconds = 2, .StatType = StatType::MaxHealth, .ValueIncrease = 0.5f},
                          {.PeriodSeconds = 2, .StatType = StatType::Attack, .ValueIncrease = 1},
                          {.PeriodSeconds = 0, .StatType = StatType::Attack, .ValueIncrease = 1}};
  Rules().MaxActiveEnemies = 1;
  ASSERT_TRUE(Begin());
  // The first one comes before 2 seconds are over, in period 0, so its values are the plain ones
  // the second is measured against.
  game.Run(1.5);
  const Ref<EnemyBase> first = Standing().at(0);
  const float health = first->MaxHealth(), attack = first->GetStat(StatType::Attack);
  game.Run(3);
  EXPECT_EQ(first->MaxHealth(), health) << "it came when it came";
  first->Die();
  ASSERT_TRUE(game.RunUntil([&] { return !Standing().empty() && Standing()[0]->IsAlive(); }, 8));
  const Ref<EnemyBase> second = Standing()[0];
  // Whole periods count. At 5 seconds there are 2 of them, which makes health 1 + 0.5 * 2 = 2
  // times and attack 1 + 2 = 3 times that of the first.
  const float periods = std::floor(Survival().TimeSurvived() / 2);
  EXPECT_FLOAT_EQ(second->MaxHealth(), health * (1 + 0.5f * periods));
  // Raising the maximum alone would leave it wounded from the start.
  EXPECT_TRUE(second->IsFullHealth());
  EXPECT_FLOAT_EQ(second->GetStat(StatType::Attack), attack * (1 + periods));
}

// Once all who may stand there at a time have been there. The HUD's displays have a frame of their own each second.
TEST_F(SurvivalRun, WhoeverComesIsNothingNewToMemory) {
  constexpr int Warm = 20, Measured = 10;  // seconds
  // Small steps every second keep the scaling at work during the measurement without changing the
  // fight much.
  Rules().ScalingRules = {{.PeriodSeconds = 1, .ValueIncrease = 0.01f}, {.PeriodSeconds = 1, .ValueIncrease = 0.01f}};
  ASSERT_TRUE(Begin());
  int came = 0, allocating = 0;
  for (int frame = 0; frame < (Warm + Measured) * 60; ++frame) {
    const auto spawner = FindFirst<SurvivalSpawner>();
    const int before = spawner->AliveEnemyCount();
    // What the workers still do from the frame before must not be counted to this one.
    WaitForWorkers();
    const Allocations allocations;
    game.Frame(1 / 60.0);
    // Read at once, before the test itself allocates, as it does in Standing.
    const int64_t count = allocations.Count();
    // Counts frames in which the number alive rose, not enemies. Frames of the warm-up are left
    // out.
    if (frame > Warm * 60 && spawner->AliveEnemyCount() > before) ++came, allocating += count > 0;
    // Once a second the hall is emptied, so that there is room and newcomers keep arriving.
    if (frame % 60 == 0)
      for (const Ref<EnemyBase>& enemy : Standing()) enemy->ObjectTakeDamage(1e9f, nullptr);
  }
  EXPECT_GT(came, 50);
  // A few such frames may allocate for other reasons, so up to a quarter is tolerated.
  EXPECT_LT(allocating, came / 4);
}

TEST_F(SurvivalRun, NobodyAppearsBesideTheHeroAlsoAtTheEdge) {
  constexpr float Edge = 27, Nearest = 9.5f;  // they have taken a step since
  ASSERT_TRUE(Begin());
  const Vector3 middle = RunningGame::Hero().Position();
  std::vector<Ref<EnemyBase>> known;
  // Three places near the wall, a third of a circle apart, where part of the ring around the hero
  // lies outside the hall.
  for (int degrees = 0; degrees < 360; degrees += 120) {
    RunningGame::GoTo(middle + Quaternion::Euler(0, static_cast<float>(degrees), 0) * Vector3{0, 0, Edge});
    for (int frame = 0; frame < 150; ++frame) {
      game.Frame();
      for (const Ref<EnemyBase>& enemy : Standing())
        if (std::ranges::count(known, enemy) == 0) {
          // Measured once, in the frame in which an enemy is first seen, since it may come as
          // close as it likes afterwards.
          EXPECT_GT(Distance(enemy->Position(), RunningGame::Hero().Position()), Nearest);
          EXPECT_LT(Distance(enemy->Position(), middle), Edge + 1.5f);
          known.push_back(enemy);
        }
    }
  }
  // Without this the test would also pass if nobody came.
  EXPECT_GT(known.size(), 40u);
}

TEST_F(SurvivalRun, TimePaysOnceAndWhateverHappensThen) {
  // Out of order on purpose, and with two for the same second: the one listed first, worth 5, has
  // to win over the 100.
  Rules().TimeRewards = {Pays(3, 7), Pays(1, 5), Pays(1, 100)};
  const int before = Gems();
  ASSERT_TRUE(Begin());
  game.Run(0.9);
  EXPECT_EQ(Gems(), before);
  game.Run(1.9);
  EXPECT_EQ(Gems(), before + 5) << "of two at the same time one counts";
  // He falls at about 2.8 seconds, just before the 7 gems are due. The 5 seconds that follow must
  // not earn them.
  Die();
  ASSERT_TRUE(Reach(GameOver, 1));
  game.Run(5);
  EXPECT_EQ(Survival().AccumulatedRewards().size(), 1u) << "the time of the dead is no merit";
  Survival().RequestExitAndClaimRewards();
  game.Run(1);
  // The gems were paid when they were found, so claiming on the way out adds nothing.
  EXPECT_EQ(Gems(), before + 5);

  ASSERT_TRUE(Begin());
  EXPECT_EQ(Survival().AccumulatedRewards().size(), 0u);
  // A new run pays anew: 5 and 7 by the fourth second, which with the 5 from before makes 17. The
  // game is killed before he claims, and they must still be there.
  game.Run(4);
  game.Kill();
  game.Start();
  game.EnterWorld();
  EXPECT_EQ(Gems(), before + 17) << "he was told that he found it";
}

TEST_F(SurvivalRun, TheHudTellsHowLongAndWhatFor) {
  const auto read = [](const char* path) {
    return LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild(path)->Get<Text>()->GetText();
  };
  Rules().MaxActiveEnemies = 1;
  Rules().TimeRewards = {Pays(1, 2),
                         {.MilestoneSeconds = 2,
                          .Rewards = {{.RewardType = RewardType::UpgradeStone, .Quantity = 50},
                                      {.RewardType = RewardType::Gem, .Quantity = 3}}}};
  ASSERT_TRUE(Begin());
  EXPECT_EQ(read("SurvivalHud/Banner/News/Words"), "SURVIVE!");
  game.Run(2.5);
  EXPECT_EQ(read("SurvivalHud/Banner/News/Words"), "Found 3x Item!");
  // 65.7 shows that seconds are cut off and not rounded, or it would say 01:06. The display must
  // also stand still during the 5 seconds after his death.
  ASSERT_TRUE(game.RunUntil([] { return Survival().TimeSurvived() > 65.7f; }, 70));
  Die();
  game.Run(5);
  EXPECT_EQ(read("SurvivalHud/Info/Time"), "01:05");
  EXPECT_EQ(read("SurvivalHud/Result/Fallen/Title"), "Time Survived: 01:05");
  // Gems from both milestones are added up, 2 + 3 = 5, and make one line.
  EXPECT_EQ(read("SurvivalHud/Result/Found/List"), "Rewards:\n- 5x Gems\n- 50x Upgrade stones");
  Survival().RequestExitAndClaimRewards();
  ASSERT_TRUE(Enter());
  EXPECT_EQ(read("SurvivalHud/Info/Time"), "00:00");
  Die();
  game.Run(1);
  EXPECT_EQ(read("SurvivalHud/Result/Found/List"), "No rewards collected.");
}

// The start is still pending when he dies. Five seconds are longer than it takes, so if it were
// not called off the run would become active and enemies would come.
TEST_F(SurvivalRun, WhoFallsBeforeItBeginsIsLeftAlone) {
  ASSERT_TRUE(Enter());
  Die();
  ASSERT_TRUE(Reach(GameOver, 1));
  game.Run(5);
  EXPECT_EQ(Survival().CurrentState(), GameOver);
  EXPECT_EQ(Standing().size(), 0u);
}

TEST_F(SurvivalRun, WhoLeavesBeforeItBeginsCanComeBackAtOnce) {
  ASSERT_TRUE(Enter());
  game.Run(1.5);
  Survival().RequestExitAndClaimRewards();
  game.Run(0.2);
  ASSERT_TRUE(Enter());
  // The start comes more than 1.7 seconds after entering. One left over from the first visit, then
  // 1.5 seconds old, would have come by now.
  game.Run(1.7);
  EXPECT_EQ(Survival().CurrentState(), WaitingToStart) << "the first visit's start is forgotten";
  ASSERT_TRUE(Reach(Active, 1));
  // Long enough for one batch of ten. Two starts at work would have brought twenty.
  game.Run(1.9);
  EXPECT_EQ(Standing().size(), 10u) << "they come once";
}

TEST_F(SurvivalRun, WhoLiesDeadUsesUpNoAutoPlay) {
  ASSERT_TRUE(Begin());
  const auto autoPlay = AutoPlayManager::Instance();
  autoPlay->StartAutoPlay(false);
  const int atStart = autoPlay->RemainingSeconds();
  // The half second keeps the check away from the moment at which the next second is taken off.
  game.Run(3.5);
  EXPECT_EQ(autoPlay->RemainingSeconds(), atStart - 3);
  Die();
  game.Run(60);  // nobody looks at the phone
  EXPECT_EQ(autoPlay->RemainingSeconds(), atStart - 3);
  Survival().RequestExitAndClaimRewards();
  game.Run(3);
  EXPECT_LT(autoPlay->RemainingSeconds(), atStart - 3) << "at home he goes on";
}

// Compares the player's whole saved data before and after the slaying, so that any kill count,
// quest or loot that got through would show.
TEST_F(SurvivalRun, ItsEnemiesMeanNothingToTheWorld) {
  Rules().BossSetting.Weight = 100;
  Rules().MapEnemyPools[0].BossEnemyIds = {Mudbristle};
  ASSERT_TRUE(Begin());
  ASSERT_TRUE(game.RunUntil([] { return !Standing(Mudbristle).empty(); }, 60));
  const std::string before = ToJson(*DataManager::PlayerData);
  GameEvents::OnAnyMonsterKilled.Add(
      &Survival(), [](int kind) { ADD_FAILURE() << kind << " counts for quests"; }, 1);
  // The hero is named as the source, so these are his own kills and would count if kills here
  // counted at all.
  for (const Ref<EnemyBase>& enemy : Standing())
    enemy->ObjectTakeDamage(1e9f, Ref<IDamageSource>(&RunningGame::Hero()));
  game.Run(3);  // what falls flies to him
  EXPECT_EQ(ToJson(*DataManager::PlayerData), before);
}
