// What bosses do that no other does.
#include <gmock/gmock.h>

#include "enemies/attacks/enemy_area_damage_zone.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/bosses/passives/active_defense_boost_passive.h"
#include "enemies/bosses/raid/bishop_clone.h"
#include "enemies/bosses/raid/rook_skill_trail.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_state_machine.h"
#include "tests/enemies/boss_fight.h"
#include "tests/support/made_enemy.h"

namespace game {
namespace {

// ---- the Bishop ----

TEST_F(BossMoves, TheBishopLeavesClonesThatBreakAfterAFewHits) {
  constexpr int Teleport = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  // In the first phase there are 3 clones that break at one hit, in the second 6 that take 5 hits.
  for (const auto& [phase, clones, hits] : {std::tuple(1, 3, 1), std::tuple(2, 6, 5)}) {
    SCOPED_TRACE(phase);
    const auto bishop = MeetTame("bishop", phase);
    const Vector3 place = bishop->Position();
    Begin(bishop, Teleport), End(bishop);
    EXPECT_GT(Distance(bishop->Position(), place), 3);
    EXPECT_EQ(InPlay<BishopClone>(), clones);

    Ref<BishopClone> one;
    for (const auto& clone : FindAll<BishopClone>())
      if (clone->Owner().IsActiveInScene()) one = clone;
    // Each blow carries 1e9 damage, yet in the second phase the first four must leave the clone
    // alive. So it is the number of hits that counts, not their strength.
    for (int i = 0; i < hits; ++i) {
      EXPECT_FALSE(one->ThisEnemy->IsDead()) << i;
      one->ThisEnemy->ObjectTakeDamage(1e9f, nullptr);
    }
    EXPECT_TRUE(one->ThisEnemy->IsDead());
    game.Run(1.5);
    // One is missing now, 2 of 3 or 5 of 6. The next teleport must fill the gap and not add a full
    // set.
    EXPECT_EQ(InPlay<BishopClone>(), clones - 1);
    Begin(bishop, Teleport), End(bishop);
    EXPECT_EQ(InPlay<BishopClone>(), clones) << "only the missing one comes";

    bishop->Die();
    game.Run(1.5);
    EXPECT_EQ(InPlay<BishopClone>(), 0) << "none outlives him";
  }
}

TEST_F(BossMoves, TheBishopTeleportsAfterThreeAttacksOrWhenSomebodyStaysClose) {
  constexpr int Balls = 4, Teleport = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto bishop = MeetTame("bishop");
  // Begin ends with the attacks switched off, so a teleport that is allowed afterwards was
  // switched on by the bishop himself.
  const auto mayTeleport = [&] { return !bishop->combatHandler->FindAttack(Teleport)->deactivated; };
  Begin(bishop, Teleport), End(bishop);
  // The check stands before each attack: after none, one and two it is still too early, and only
  // the third allows it.
  for (int i = 0; i < 3; ++i) {
    EXPECT_FALSE(mayTeleport()) << i;
    Begin(bishop, Balls), End(bishop);
  }
  EXPECT_TRUE(mayTeleport());

  Begin(bishop, Teleport), End(bishop);
  const auto stayClose = [&](double seconds) {
    // The condition stays false on purpose, so the time runs out in full, while the hero is put 2
    // away from the bishop at each step.
    game.RunUntil([&] { return Stand(bishop->Position() + Vector3{0, 0, -2}), false; }, seconds);
  };
  stayClose(2.5);
  // Together he is close for 5 seconds, but a tenth of a second at distance 5 splits them, so the
  // count must start anew. The 0.7 seconds that follow make 3.2 in one piece, which is enough.
  Stand(bishop->Position() + Vector3{0, 0, -5});
  game.Run(0.1);
  stayClose(2.5);
  EXPECT_FALSE(mayTeleport()) << "he was given a break";
  stayClose(0.7);
  EXPECT_TRUE(mayTeleport());
}

// A match that ends by its clock leaves him and them standing still.
TEST_F(BossMoves, TheBishopsClonesFightInTheNextMatch) {
  constexpr int Teleport = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto bishop = MeetTame("bishop");
  Begin(bishop, Teleport), End(bishop);
  // He is paused and switched off with his clones still out, and then the same bishop is prepared
  // again. Choosing him anew in the yard would not test whether that pause is lifted.
  bishop->SetPauseEnemy(true);
  bishop->Owner().SetActive(false);
  bishop->PrepareForSpawn(Ref<BossYard>(&*yard), bishop->SpawnPosition(), bishop->SpawnRotation());
  LetAlone(*bishop->combatHandler.As<EnemyHybridCombat>(), -1);
  Begin(bishop, Teleport), End(bishop);
  int fighting = 0;
  game.Run(3);
  // Being there is not enough: a clone counts only if its mind is enabled too, which shows that it
  // does not just stand about.
  for (const auto& clone : FindAll<BishopClone>())
    fighting += clone->Owner().IsActiveInScene() && clone->ThisEnemy->enemyAI->IsEnabled();
  EXPECT_EQ(fighting, 3);
}

// ---- the Knight ----

TEST_F(BossMoves, TheKnightThrowsSevenSpearsAndLaterTen) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  // Phase, attack number and spears belong together: attack 4 throws 7 in the first phase, attack
  // 5 throws 10 in the second.
  for (const auto& [phase, attack, spears] : {std::tuple(1, 4, 7), std::tuple(2, 5, 10)}) {
    const auto knight = MeetTame("knight", phase);
    Begin(knight, attack);
    // Seen counts each spear as it starts to work, so they need not be in the air together.
    EXPECT_EQ(Seen<EnemyProjectile>([&] { return !knight->combatHandler->IsPerformingAttack(); }), spears);
  }
}

TEST_F(BossMoves, TheKnightComesDownWhereHisTargetWas) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto knight = MeetTame("knight");
  Begin(knight, 1);
  game.Run(0.1);
  const Vector3 mark = hero->Position();
  // He leaves a tenth of a second after the start, and 8 is far more than the 0.5 allowed at the
  // landing. Following him would fail the test.
  Stand(mark + Vector3{8, 0, 0});
  End(knight);
  EXPECT_LT(Distance(knight->Position(), mark), 0.5f);
}

TEST_F(BossMoves, TheKnightsRainFallsWhereItWasMarkedWhateverPhaseBegins) {
  constexpr int Landing = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto knight = MeetTame("knight");
  Begin(knight, Landing);
  game.Run(0.5);
  // The phase changes while the knight is still in his attack. The hero is then 12 away from the
  // marked ground, so a loss of health would mean that the rain had moved.
  knight->Get<EnemyPhasesTracker>()->ToNextPhase();
  Stand(hero->Position() + Vector3{12, 0, 0});
  const float health = hero->Health->GetCurrentHealth();
  End(knight);
  EXPECT_GE(hero->Health->GetCurrentHealth(), health);
}

// ---- the Rook ----

TEST_F(BossMoves, TheRookLeavesFlamesBehindInHisSecondPhaseOnly) {
  constexpr int Thrust = 2, Trails = 3;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto calm = MeetTame("rook");
  Begin(calm, Thrust), End(calm);
  EXPECT_EQ(InPlay<RookSkillTrail>(), 0);

  const auto angry = MeetTame("rook", 2);
  // Kept before the thrust, because the trail is tested halfway between here and where the rook
  // stops.
  const Vector3 start = angry->Position();
  Begin(angry, Thrust), End(angry);
  ASSERT_EQ(InPlay<RookSkillTrail>(), 1);
  const float before = hero->Health->GetCurrentHealth();
  Stand(Lerp(start, angry->Position(), 0.5f));
  game.Run(1.5);
  EXPECT_LT(hero->Health->GetCurrentHealth(), before) << "it burns all along the way";
  // With the first one this makes four thrusts, from changing sides, but only three trails may be
  // in play. The fourth thrust has to take over one that is already there.
  for (int i = 0; i < Trails; ++i) {
    Stand(angry->Position() + Vector3{0, 0, i % 2 == 0 ? -4.0f : 4.0f});
    Begin(angry, Thrust), End(angry);
  }
  EXPECT_EQ(InPlay<RookSkillTrail>(), Trails) << "the first one serves again";
}

TEST_F(BossMoves, TheGroundRisesThreeTimesAroundTheRook) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto rook = MeetTame("rook", 2);
  Begin(rook, 3);
  // A countdown to just after the cast delay; the condition below takes 0.02 off at each step.
  double left = double{rook->combatHandler->CurrentAttack().AttackCastDelay} + 0.1;
  EXPECT_EQ(Seen<EnemyAreaDamageZone>([&] { return (left -= 0.02) < 0; }), 1) << "the first comes with him";
  // Seen remembers nothing from the call before, so a zone still at work from the first look is
  // counted again here.
  EXPECT_EQ(Seen<EnemyAreaDamageZone>([&] { return !rook->combatHandler->IsPerformingAttack(); }), 3);
  EXPECT_NEAR(Distance(rook->Position(), {1000, 0, 0}), 1, 0.3) << "he strikes the middle, a step before him";
}

// ---- the Titan ----

TEST_F(BossMoves, PillarsFollowWhoeverTheTitanFights) {
  constexpr int Pillars = 3;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto titan = MeetTame("titan");
  Begin(titan, Pillars);
  const float start = hero->Position().x;
  float nearest = 100, farthest = 0;
  double passed = 0;
  // Seen calls this at each step, so it also moves the hero and measures the zones. He stands
  // still for the first second and then walks to the right until 6 seconds have passed.
  const auto walkOn = [&] {
    if (passed > 1) Walk(Vector3::Right());
    for (const auto& zone : FindAll<EnemyAreaDamageZone>()) {
      const float way = zone->Position().x - start;
      nearest = std::min(nearest, way), farthest = std::max(farthest, way);
    }
    return (passed += 0.02) > 6;
  };
  EXPECT_EQ(Seen<EnemyAreaDamageZone>(walkOn), 3);
  // One pillar must come up near where he began and another more than 6 further on, which shows
  // that the later ones aim at him anew.
  EXPECT_LT(nearest, 1);
  EXPECT_GT(farthest, 6);
}

// By a journey, or into the hall of a mode.
TEST_F(BossMoves, NobodyLeapsAfterWhoHasTravelledAway) {
  constexpr int Jump = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto slime = MeetTame("king_slime");
  Begin(slime, Jump);
  const Vector3 home = slime->Position();
  // He is taken 39 away after the jump has begun. Within 4 seconds the slime may not get more than
  // 12 from where it started.
  Stand(home + Vector3{0, 0, -39});
  EXPECT_FALSE(game.RunUntil([&] { return Distance(slime->Position(), home) > 12; }, 4));
}

TEST_F(BossMoves, AShieldLastsAndNeverAddsUp) {
  // A bare enemy is enough here, so no scene is loaded.
  const auto boss = MakeEnemy();
  const auto shield = boss->Owner().Add<ActiveDefenseBoostPassive>();
  const auto armor = [&] { return boss->GetStat(StatType::SlashResistance); };
  const float bare = armor();
  shield->Activate(0.8f, 2);
  game.Run(1.5);
  // Without arguments it keeps the 0.8 and the 2 seconds of the first call. The armor must read
  // 0.8 above bare and not 1.6, while the time starts again.
  shield->Activate();
  EXPECT_FLOAT_EQ(armor(), bare + 0.8f);
  // That is 3.4 seconds after the first call but only 1.9 after the second, so the shield still
  // holds. At 2.1 it is over.
  game.Run(1.9);
  EXPECT_TRUE(shield->IsActive()) << "it began anew";
  game.Run(0.2);
  EXPECT_FALSE(shield->IsActive());
  EXPECT_FLOAT_EQ(armor(), bare);
}

TEST_F(BossMoves, TheArchangelStrikesHarderWhoeverHasLostMuch) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto boss = MeetTame("archangle");
  // The base value is read once when the lambda is made, and each call gives the present attack as
  // a multiple of it.
  const auto attack = [&, usual = boss->characterStats->GetBaseValue(StatType::Attack)] {
    return boss->GetStat(StatType::Attack) / usual;
  };
  boss->Heal(boss->MaxHealth()), hero->Health->ResetHealth();
  EXPECT_NEAR(attack(), 1, 0.001);
  hero->Health->Suffer(hero->Health->GetMaxHealth() * 0.8f);
  EXPECT_NEAR(attack(), 1.4, 0.001);
  // The results fit half the difference in lost health: 0.8 against 0 gives 1.4, and 0.8 against
  // 0.6 gives 1.1.
  boss->ObjectTakeDamage(boss->MaxHealth() * 0.6f, nullptr);
  EXPECT_NEAR(attack(), 1.1, 0.001);
  // Neither has regained health here, so the bonus must fall away because of the state alone.
  boss->stateMachine->OnStateChanged(EnemyState::Return);
  EXPECT_NEAR(attack(), 1, 0.001) << "back at its post";
}

// ---- an attack that comes to nothing ----

TEST_F(BossMoves, WhoseShotIsCancelledGoesForTheHeroAgain) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const auto& [name, attack] :
       {std::pair("tower_guardian", 1), {"warboom", 2}, {"knight", 4}, {"lanternback", 2}}) {
    SCOPED_TRACE(name);
    const auto boss = MeetTame(name);
    Begin(boss, attack);
    game.Run(0.4);
    // While the shot is being made the boss has another target than the hero. Cancelling has to
    // hand him back, or the boss would go on after the wrong one.
    EXPECT_NE(boss->playerTransform, hero->Transform());
    boss->combatHandler->CancelCurrentAttack();
    game.Run(0.1);
    EXPECT_EQ(boss->playerTransform, hero->Transform());
  }
}

// ---- Bomba ----

TEST_F(BossMoves, BombaGoesOffOnceAfterItsDeath) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  int hits = 0;
  hero->Health->OnTakenDamage.Add(&*hero->Health, [&](float) { ++hits; });
  for (const bool runs : {false, true}) {
    SCOPED_TRACE(runs);
    const auto bomba = MeetTame("bomba");
    const float before = hero->Health->GetCurrentHealth();
    // Reset only now, since the boss may attack while MeetTame lets it move freely.
    hits = 0;
    bomba->Die();
    // At 2.6 seconds it has caught up from 9 away but must not have gone off. At 3.3 it has, and
    // whoever ran in between is spared.
    game.Run(2.6);
    EXPECT_LT(Distance(bomba->Position(), hero->Position()), 2) << "it runs after its killer";
    EXPECT_EQ(hits, 0);
    if (runs) Stand(bomba->Position() + Vector3{0, 0, -9});
    game.Run(0.7);
    EXPECT_EQ(hits, runs ? 0 : 1);
    EXPECT_EQ(hero->Health->GetCurrentHealth() < before, !runs);
  }
}

}  // namespace
}  // namespace game
