// Every boss in the yard of ./play --content tests/content --scene Bosses. To look at their attacks, coming and end:
//   PICTURES=/tmp [KINDS="king_slime antlion"] build/test_enemies --gtest_filter=Films.*
// KINDS also chooses who fights.
#include <set>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "engine/motion/animator.h"
#include "engine/picture/camera.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "tests/enemies/boss_fight.h"

namespace game {
namespace {

// ---- attacks ----

// Who stands still is hit, and who steps aside when the ground is nearly full, and goes on, is not.
struct BossAttacks : Bosses {
  // Plays one attack through, once. The boss is met anew, the hero stands 3.2 in front of it until
  // the wanted attack begins, and at 80 % of the cast delay he either stays or jumps 7 to the
  // side. What is left of his health when the attack is over decides.
  void Try(const std::string& name, int phase, int attack, bool stepsAside) {
    SCOPED_TRACE(Format("{0}, phase {1}, attack {2}, steps aside: {3}", name, phase, attack + 1, stepsAside));
    const auto boss = Meet(name, phase);
    const auto combat = boss->combatHandler.As<EnemyHybridCombat>();
    // Ten million health leaves room for many blows, so that the comparison at the end measures a
    // loss and does not meet a dead hero. ResetHealth fills him up to the new maximum.
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Health->ResetHealth();
    Stand(boss->Position() + Vector3{0, 0, -3.2f});
    ASSERT_TRUE(Await(boss, attack));
    const float whole = hero->Health->GetCurrentHealth();
    game.Run(0.8 * double{combat->CurrentAttack().AttackCastDelay});
    // Who steps aside is measured from this moment, so damage taken earlier in the cast does not
    // count against him. Who stays is measured from the beginning of the attack, so a hit at any
    // time since then counts.
    const float before = stepsAside ? hero->Health->GetCurrentHealth() : whole;
    if (stepsAside) Stand(hero->Position() + Vector3{7, 0, 0});
    // This condition also acts: each time it is asked it sets the hero walking on to the right, so
    // that he keeps moving until the attack is over.
    const auto isOver = [&] {
      if (stepsAside) Walk(Vector3::Right());
      return !combat->IsPerformingAttack();
    };
    EXPECT_TRUE(game.RunUntil(isOver, 12)) << "it never ends";
    Walk({});
    // One line for both cases: who stepped aside must have no less than before, and who stayed
    // must have less. With >= instead of == healing in the meantime does no harm.
    EXPECT_EQ(hero->Health->GetCurrentHealth() >= before, stepsAside);
  }
};

TEST_F(BossAttacks, HitWhoStaysAndMissWhoStepsAside) {
  // Attacks count from 0 here, while the trace in Try adds 1: this pair appears there as attack 3.
  const std::set<std::pair<std::string, int>> aimedElsewhere = {{"lanternback", 2}};
  ASSERT_NO_FATAL_FAILURE(Enter());
  // Meet gives nothing for a phase that a boss does not have, and that ends the inner loop. Try
  // then meets the boss again, so each attempt starts from a fresh meeting.
  for (const std::string& name : Names())
    for (int phase = 1; Meet(name, phase); ++phase)
      for (const int attack : AttacksOf(*yard->Boss()->combatHandler.As<EnemyHybridCombat>()))
        for (const bool stepsAside : {false, true})
          if (!aimedElsewhere.contains({name, attack})) Try(name, phase, attack, stepsAside);
}

// ---- what many of them do ----

struct Moves : Bosses {
  // It begins this attack on a hero in front of it.
  Ref<EnemyBase> Provoke(const char* name, int attack) {
    // EXPECT and not ASSERT, because GoogleTest allows fatal assertions only in functions that
    // return nothing.
    EXPECT_TRUE(yard->Choose(name));
    const auto boss = yard->Boss();
    const auto combat = boss->combatHandler.As<EnemyHybridCombat>();
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Health->ResetHealth();
    Stand(boss->Position() + Vector3{0, 0, -5});
    EXPECT_TRUE(Await(boss, attack));
    // Read only after Await, because CurrentAttack is the wanted one only once it has begun. Each
    // call overwrites both numbers, so they belong to the last boss provoked.
    castDelay = double{combat->CurrentAttack().AttackCastDelay};
    reach = combat->CurrentAttack().maxRange;
    return boss;
  }
  static int WarningsSeen() {
    // A warning counts only while its particles live; an indicator that is still in the scene but
    // has burnt out does not.
    return static_cast<int>(std::ranges::count_if(FindAll<EnemyAttackIndicatorObject>(), [](const auto& warning) {
      return warning->template Get<ParticleEffect>()->IsAlive();
    }));
  }
  double castDelay = 0;
  float reach = 0;
};

// The hero's place is marked at 75 % of the cast, then he is gone. With a cast of 1 s the mark is
// taken at 0.75 s and the boss is looked at after 1.05 s, just past the end of the cast. A boss
// that still followed him would land about 6 away from the mark.
TEST_F(Moves, ALeapEndsWhereItsTargetWas) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const char* name : {"king_slime", "antlion", "kharvok"}) {
    SCOPED_TRACE(name);
    const auto boss = Provoke(name, 1);
    game.Run(0.75 * castDelay);
    const Vector3 marked = hero->Position();
    hero->MovementController->TeleportTo(marked + Vector3{6, 0, 0});
    game.Run(0.3 * castDelay);
    EXPECT_LT((boss->Position() - marked).Flat().Length(), 0.35f);
  }
}

TEST_F(Moves, AChargeGoesAsFarAsItsLaneAndThrowsItsVictimAside) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const char* name : {"mudbristle", "karik", "sagittarius", "archangle", "boneking"}) {
    SCOPED_TRACE(name);
    const auto boss = Provoke(name, 1);
    const auto hasCharged = [&] { return !boss->combatHandler->IsPerformingAttack(); };
    game.Run(0.9 * castDelay);
    // Taken at 90 % of the cast. Start, direction and victim must all come from the same moment,
    // as both distances below are measured from them.
    const Vector3 start = boss->Position(), way = boss->Owner().Forward().Flat(), victim = hero->Position();
    ASSERT_TRUE(game.RunUntil(hasCharged, 6));
    EXPECT_NEAR(Distance(boss->Position(), start), reach, 0.3f);
    const Vector3 thrown = hero->Position() - victim;
    // Takes away the part of the push that lies along the charge and keeps what is sideways. With
    // way = (0, 0, -1) and thrown = (1, 0, -2) the dot product is 2, (1, 0, 0) remains, and its
    // length 1 is enough.
    EXPECT_GT((thrown - way * Dot(thrown, way)).Flat().Length(), 0.8f);
  }
}

// Those that go first leave the others some time.
TEST_F(Moves, EachAttackGetsItsTurn) {
  constexpr double Longest = 240;
  ASSERT_NO_FATAL_FAILURE(Enter());
  yard->PlayByItself();
  for (const std::string& name : Names())
    for (int phase = 1; Meet(name, phase); ++phase) {
      SCOPED_TRACE(Format("{0}, phase {1}", name, phase));
      const auto boss = yard->Boss();
      const auto combat = boss->combatHandler.As<EnemyHybridCombat>();
      std::set<std::string> left;
      // Kept by trigger name, so attacks that share a trigger count as one.
      for (const int attack : AttacksOf(*combat)) left.insert(combat->FindAttack(attack)->triggerName);
      if (name == "overlord") left.erase("Attack2");  // its other arm
      const auto hasDoneAll = [&] {
        // Both are healed whenever the condition is asked, so that the fight goes on until the
        // last attack has had its turn.
        hero->Health->ResetHealth(), boss->Heal(boss->MaxHealth());
        if (combat->IsPerformingAttack()) left.erase(combat->CurrentAttack().triggerName);
        return left.empty();
      };
      // The message is only evaluated on failure, and then something is left in the set, so
      // begin() can be read.
      EXPECT_TRUE(game.RunUntil(hasDoneAll, Longest)) << *left.begin();
    }
}

TEST_F(Moves, NothingWarnsOfTheBlowOfTheDead) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const struct {
    const char* name;
    int attack;
    double dies = 0.7;  // 1: as it strikes
  } cases[] = {{"king_slime", 1}, {"mudbristle", 1}, {"sun_king", 2},     {"tower_guardian", 1},
               {"rekaton", 2},    {"titan", 2, 1.1}, {"overlord", 7, 1.1}};  // these burst out of the ground
  for (const auto& [name, attack, dies] : cases) {
    SCOPED_TRACE(name);
    const auto boss = Provoke(name, attack);
    // The moment of death is a share of the cast delay: with 0.7 and a cast of 2 s the boss dies
    // after 1.4 s, before it strikes, and with 1.1 after 2.2 s.
    game.Run(dies * castDelay);
    // Without a warning beforehand the zero below would prove nothing.
    EXPECT_GT(WarningsSeen(), 0);
    boss->Die();
    game.Run(0.1);
    EXPECT_EQ(WarningsSeen(), 0);
  }
}

TEST_F(Moves, ABossNeverHidesTheHero) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const char* name : {"titan", "mudbristle", "overlord"}) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(yard->Choose(name));
    const auto boss = yard->Boss();
    game.Run(1.5);
    boss->SetPauseEnemy(true);
    const auto body = boss->GetInChildren<Animator>()->Owner().GetInChildren<MeshRenderer>();
    const auto bar = boss->Owner().FindChild("Overhead/EliteBar");
    const auto heightOf = [](Vector3 place) { return Camera::Main()->ToViewport(place).y; };
    for (const bool isBehind : {true, false}) {
      // The hero stands first on the far side of the boss, then on the near one. The same body
      // must open its window for the first and close it again for the second.
      Stand(boss->Position() + Vector3{0, 0, isBehind ? 2.4f : -4.0f});
      game.Run(1.2);
      EXPECT_EQ(body->GetLook().window > 0.5f, isBehind) << "one looks through it";
      EXPECT_EQ(body->GetLook().color.a, 1) << "and yet it is solid";
      // Height in the picture and not in the world: the bar must appear above a point 2 over the
      // hero's position, wherever he stands.
      EXPECT_GT(heightOf(bar->Position()), heightOf(hero->Position() + Vector3{0, 2, 0}));
    }
  }
}

TEST_F(BossMoves, ABossAtTheSideOfThePictureHasAWholeBar) {
  Window::SetShape({.size = {540, 960}});
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto boss = MeetTame("mudbristle");
  boss->SetPauseEnemy(true);
  const auto bar = boss->Owner().FindChild("Overhead/EliteBar");
  const auto seen = [](Vector3 place) { return Camera::Main()->ToViewport(place).x; };
  Stand(boss->Position() - Vector3{3.4f, 0, 0});
  game.Run(1);
  // Makes sure that the boss really is at the right edge; otherwise a bar in the middle would be
  // no achievement.
  EXPECT_GT(seen(boss->Position()), 0.85f);
  EXPECT_LT(seen(bar->Position()), 0.8f);
}

// ---- fights ----

struct Fights : Bosses, testing::WithParamInterface<int> {};

// Whatever the phone's pace, each boss fights to the end of either, and never forgets what it is there for.
TEST_P(Fights, GoOnToTheEnd) {
  constexpr double Longest = 120, LongestPause = 10;
  // The parameter is frames per second: 15 gives steps of about 0.067 s, 60 of about 0.017 s.
  const double frame = 1.0 / GetParam();
  ASSERT_NO_FATAL_FAILURE(Enter());
  yard->PlayByItself();
  for (const std::string& name : Names()) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(yard->Choose(name));
    const auto boss = yard->Boss();
    Vector3 place;
    int blows = 0;
    bool wasAttacking = false;
    double passed = 0, idle = 0, longestPause = 0;
    for (; passed < Longest && !boss->IsDead() && !hero->IsDead(); passed += frame) {
      game.Frame(frame);
      const bool isAttacking = boss->combatHandler->IsPerformingAttack();
      // Counts beginnings and not frames: a blow that lasts 40 frames adds 1, in the first of
      // them.
      blows += isAttacking && !wasAttacking;
      wasAttacking = isAttacking;
      // The threshold is per frame, so it means 0.075 per second at 15 frames and 0.3 at 60.
      // During an attack the right side is not evaluated, and place stays where it was before.
      const bool isBusy = isAttacking || Distance(boss->Position(), std::exchange(place, boss->Position())) > 0.005f;
      idle = isBusy ? 0 : idle + frame;
      longestPause = std::max(longestPause, idle);
    }
    EXPECT_TRUE(boss->IsDead() || hero->IsDead());
    EXPECT_GE(blows, 5);
    EXPECT_LT(longestPause, LongestPause);
    EXPECT_LT(hero->Health->GetHealthPercentage(), 1) << "it never struck the hero";
    EXPECT_EQ(game.TakeProblems(), std::vector<std::string>());
    if (kinds)
      std::printf("%s: %.0f s, %d blows, boss %.0f %%, hero %.0f %%\n", name.c_str(), passed, blows,
                  double{boss->GetHealthPercentage()} * 100, double{hero->Health->GetHealthPercentage()} * 100);
  }
}
INSTANTIATE_TEST_SUITE_P(Bosses, Fights, testing::Values(15, 30, 60));

// ---- to look at ----

struct Films : Bosses {
  // At least so many, and more while it is still at it.
  void Film(const std::string& name, int pictures, double interval) {
    // A ceiling for an attack that does not end; without it the loop would go on as long as the
    // boss does.
    constexpr int Most = 60;
    for (int i = 0; i < pictures || (i < Most && yard->Boss()->combatHandler->IsPerformingAttack()); ++i) {
      Loop::SetDrawing(true);
      game.Frame();
      Window::SavePicture(Format("{0}/{1}_{2:D2}.png", folder, name, i));
      Loop::SetDrawing(false);
      // The frame above has already used 0.02 s of the interval, so 0.18 leaves 0.16 to run
      // undrawn.
      game.Run(interval - 0.02);
    }
  }
};

TEST_F(Films, OfAttacks) {
  if (!folder) GTEST_SKIP();
  Window::Open({.width = 620, .height = 900, .shown = false});
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto meet = [&](const std::string& name, float distance, int phase = 1) {
    if (!Meet(name, phase)) return Ref<EnemyBase>();
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e9f);
    // A hero without attack values should not shorten the film by wounding the boss.
    for (const auto stat :
         {StatType::StrikeAttack, StatType::SlashAttack, StatType::PierceAttack, StatType::MagicAttack})
      hero->Stats->SetBaseValue(stat, 0);
    hero->Health->ResetHealth();
    hero->MovementController->TeleportTo(yard->Boss()->Position() + Vector3{-1, 0, -distance});
    return yard->Boss();
  };
  for (const std::string& name : Names()) {
    meet(name, 6);
    // The digits keep the pictures in the order of the fight when sorted by name: _0comes, then
    // _1attack1 and so on, and _9dies last.
    Film(name + "_0comes", 18, 0.25);
    for (int phase = 1; Meet(name, phase); ++phase)
      for (const int attack : AttacksOf(*yard->Boss()->combatHandler.As<EnemyHybridCombat>())) {
        if (Await(meet(name, 4.5f, phase), attack)) Film(Format("{0}_{1}attack{2}", name, phase, attack + 1), 18, 0.18);
      }
    const auto last = meet(name, 5);
    game.Run(1.5);
    last->Die();
    Film(name + "_9dies", 12, 0.25);
  }
  Window::Close();
}

}  // namespace
}  // namespace game
