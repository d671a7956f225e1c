// What only the beasts and the captain of the sea do.
#include <algorithm>

#include "enemies/attacks/enemy_damage_over_time_hitbox.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/bosses/drowned_captain/drowned_captain_animation_events.h"
#include "enemies/bosses/drowned_captain/ghost_ship.h"
#include "enemies/bosses/drowned_captain/ghost_ship_cannon.h"
#include "enemies/bosses/queen_spider/queen_spider_animation_event.h"
#include "enemies/bosses/shako/shako_hook.h"
#include "engine/base/time.h"
#include "engine/space/character_mover.h"
#include "tests/enemies/boss_fight.h"

namespace game {
namespace {

// Puts the hero before one boss at a time, with a single attack left on, and checks what only that
// boss does. A test about a boss calls Enter first, which fills yard and hero; Face then brings
// the boss, and Begins and Ends step the game until its attack starts or is over. Between these
// steps the tests move the hero, kill somebody or switch objects off, and read the outcome from
// positions, health and active flags. Some expectations follow without a frame in between, so the
// order of calls is part of what is tested.
struct Beasts : Bosses {
  // It has shown up, and does nothing but this attack.
  Ref<EnemyBase> Face(const char* name, int attack, float distance) {
    const auto boss = Meet(name);
    // LetAlone counts attacks from 0, so -1 matches none and leaves a boss that does not attack at
    // all.
    LetAlone(*boss->combatHandler.As<EnemyHybridCombat>(), attack);
    // The maximum goes up before the reset, so that the reset works with the new maximum. With 1e7
    // he outlives whole attacks and their damage can still be read from his health.
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Health->ResetHealth();
    // His base attack values go to zero, so that his own blows do not decide how long the boss or
    // its helpers live.
    for (const auto stat :
         {StatType::StrikeAttack, StatType::SlashAttack, StatType::PierceAttack, StatType::MagicAttack})
      hero->Stats->SetBaseValue(stat, 0);
    Stand(boss->Position() + Vector3{0, 0, -distance});
    return boss;
  }
  bool Begins(const Ref<EnemyBase>& boss) {
    // Gives false when no attack has begun within 10 seconds, which a test must check before it
    // relies on the attack.
    return game.RunUntil([&] { return boss->combatHandler->IsPerformingAttack(); }, 10);
  }
  bool Ends(const Ref<EnemyBase>& boss) {
    return game.RunUntil([&] { return !boss->combatHandler->IsPerformingAttack(); }, 14);
  }
};

// ---- the drowned captain ----

TEST_F(Beasts, TheCaptainMendsACannonInsteadOfFiringIt) {
  // A failed ASSERT leaves only the function it stands in. Without this wrapper the test would go
  // on after a failed Enter, with yard and hero still empty.
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto captain = Face("drowned_captain", 2, 6);
  const auto events = captain->GetInChildren<DrownedCaptainAnimationEvents>();
  const auto& cannons = events->Cannons();
  // This is an ASSERT because cannons[1] is read next, which needs at least two entries.
  ASSERT_EQ(cannons.size(), 3u);
  const auto cannon = cannons[1]->Get<EnemyBase>();
  EXPECT_NEAR(cannon->MaxHealth(), 0.05f * captain->MaxHealth(), 1);

  // Balls that fly at the same time, at most.
  const auto salvo = [&] {
    // One call of salvo covers one whole attack. The condition given to RunUntil doubles as a look
    // at each step: it counts the balls at work and keeps the highest count, so balls that fly one
    // after another do not add up.
    int most = 0;
    EXPECT_TRUE(Begins(captain));
    game.RunUntil(
        [&] {
          const auto balls = FindAll<EnemyProjectile>();
          const auto flying = std::ranges::count_if(balls, [](const auto& ball) { return ball->IsAtWork(); });
          most = std::max(most, static_cast<int>(flying));
          return !captain->combatHandler->IsPerformingAttack();
        },
        14);
    return most;
  };
  EXPECT_EQ(salvo(), 3);
  // The damage is far above the cannon's twentieth of the captain's health, so one blow breaks it.
  cannon->ObjectTakeDamage(1e9f, nullptr);
  EXPECT_TRUE(cannons[1]->Destroyed);
  EXPECT_FALSE(cannons[1]->Owner().IsActive());
  // With one of three cannons broken, two balls fly. The same attack mends the cannon, so it is
  // whole once the salvo is over and the next one has three balls again.
  EXPECT_EQ(salvo(), 2);
  EXPECT_FALSE(cannons[1]->Destroyed);
  EXPECT_TRUE(cannon->IsAlive());
  EXPECT_EQ(salvo(), 3);
}

TEST_F(Beasts, TheShipGoesDownWithItsCaptainAndComesBackWithHim) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto captain = Face("drowned_captain", -1, 9);
  const auto events = captain->GetInChildren<DrownedCaptainAnimationEvents>();
  const auto ship = events->Ship();
  game.Run(1);
  // The berth is noted after a second of play, and the ship that returns is measured against it.
  const Vector3 dock = ship->Position();
  EXPECT_GT(Distance(dock, captain->Position()), 5);
  captain->Die();
  // No frame runs between the death and this line, so the cannons must break within Die itself.
  EXPECT_TRUE(std::ranges::all_of(events->Cannons(), [](const auto& cannon) { return cannon->Destroyed; }));
  game.Run(5);
  EXPECT_FALSE(ship->Owner().IsActive());

  // The same captain is used again, not a new one: he is switched on first, then prepared at his
  // old place, then given his own data once more. The ship and the cannons have to recover from
  // these calls.
  captain->Owner().SetActive(true);
  captain->PrepareForSpawn({}, captain->SpawnPosition(), captain->SpawnRotation());
  captain->InitData(captain->EnemyData(), {});
  game.Run(1.5);
  EXPECT_TRUE(ship->Owner().IsActive());
  EXPECT_LT(Distance(ship->Position(), dock), 1);
  EXPECT_TRUE(std::ranges::none_of(events->Cannons(), [](const auto& cannon) { return cannon->Destroyed; }));
  // A Ref turns false once its object is destroyed. Being hidden, as after the captain's death,
  // would not be enough here.
  yard->Again();
  EXPECT_FALSE(ship) << "it stays when its captain is no more";
}

TEST_F(Beasts, TheCaptainStrikesFromBelowEachTimeAndComesBackWithHisSword) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto captain = Face("drowned_captain", 1, 4);
  const auto tentacle = captain->Owner().FindChild("Tentacles/Tentacle1");
  // Being active is not enough: the tentacle counts as risen when it has also grown past half its
  // size.
  const auto rises = [&] { return tentacle->IsActiveInScene() && tentacle->LocalScale().x > 0.5f; };
  // The second round shows that the tentacle can rise again after its first strike.
  for (int strike = 1; strike <= 2; ++strike) {
    EXPECT_TRUE(Begins(captain));
    EXPECT_TRUE(game.RunUntil(rises, 5)) << strike;
    EXPECT_TRUE(Ends(captain));
  }

  LetAlone(*captain->combatHandler.As<EnemyHybridCombat>(), 2);
  const auto hand = captain->Owner().FindChild("Figure/Hips/Torso/RightArm/RightForearm/RightHand/RightGrip");
  const auto sword = hand->FindChild("Sword"), conch = hand->FindChild("Conch");
  EXPECT_TRUE(game.RunUntil([&] { return conch->IsActive(); }, 10));
  // He is switched off and on while he holds the conch, in the middle of an attack. The sword must
  // be back at once, and no tentacle may rise in the following second.
  captain->Owner().SetActive(false);
  captain->Owner().SetActive(true);
  EXPECT_TRUE(sword->IsActive() && !conch->IsActive());
  EXPECT_FALSE(game.RunUntil(rises, 1));
}

TEST_F(Beasts, AFloatingBoatStaysAroundItsPlace) {
  const auto boat = SceneObject::Make("Boat");
  // The quarter turn lays the boat's own z axis along the world's x axis. The sway is expected in
  // x, 0.15 to either side of 3, and none in z; in height it is 0.25 around 1.
  boat->SetPlace({3, 1, 2}, Quaternion::Euler(0, 90, 0));
  boat->Add<FloatingBoat>();
  Vector3 least = boat->Position(), most = least;
  for (int i = 0; i < 60 * 15; ++i) {
    game.Frame();
    const Vector3 place = boat->Position();
    // Only x and y gather extremes over the 900 frames; z just takes the latest value and is
    // compared at the end.
    least = {std::min(least.x, place.x), std::min(least.y, place.y), place.z};
    most = {std::max(most.x, place.x), std::max(most.y, place.y), place.z};
  }
  EXPECT_NEAR(least.y, 0.75f, 0.01f);
  EXPECT_NEAR(most.y, 1.25f, 0.01f);
  EXPECT_NEAR(least.x, 2.85f, 0.01f);
  EXPECT_NEAR(most.x, 3.15f, 0.01f);
  EXPECT_EQ(boat->Position().z, 2);
}

// ---- the queen ----

TEST_F(Beasts, TheQueensChildrenLiveNoLongerThanTheFight) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  // Each way to end the fight gets a queen of its own. The 1e9 for the hero exceeds the 1e7 health
  // that Face gives him.
  const std::pair<const char*, std::function<void(EnemyBase&)>> ends[] = {
      {"she dies", [](EnemyBase& queen) { queen.Die(); }},
      {"she is gone", [](EnemyBase& queen) { queen.Owner().SetActive(false); }},
      {"the hero dies", [this](EnemyBase&) { hero->Health->Suffer(1e9f); }}};
  for (const auto& [how, end] : ends) {
    SCOPED_TRACE(how);
    const auto queen = Face("queen_spider", -1, 9);
    game.Run(1.5);
    const auto events = queen->GetInChildren<QueenSpiderAnimationEvent>();
    // The event is called directly, without an attack. Two calls bring 3 and then 6 creeps, and
    // the third adds none.
    events->SummonCreeps();
    EXPECT_EQ(events->Creeps().size(), 3u);
    events->SummonCreeps();
    EXPECT_EQ(events->Creeps().size(), 6u) << "a batch comes whole";
    events->SummonCreeps();
    EXPECT_EQ(events->Creeps().size(), 6u);
    game.Run(1);
    const auto creep = events->Creeps().front();
    creep->ObjectTakeDamage(1e9f, nullptr);
    game.Run(2);
    // The dead creep must be destroyed as well as taken off the list, which leaves 5 of 6.
    EXPECT_FALSE(creep);
    EXPECT_EQ(events->Creeps().size(), 5u);
    // A living creep is remembered before the end, since the list is empty afterwards. It must be
    // gone as soon as the call returns, with no frame in between.
    const auto other = events->Creeps().front();
    end(*queen);
    EXPECT_FALSE(other);
    EXPECT_TRUE(events->Creeps().empty());
  }
}

// ---- Shako ----

TEST_F(Beasts, ShakosHookBringsItsCatchBeforeHisTeeth) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto shako = Face("shako", 1, 9);
  ASSERT_TRUE(Begins(shako));
  ASSERT_TRUE(Ends(shako));
  // He began 9 away, so less than 4 means that the hook has pulled him in. His mover is off while
  // he is dragged and has to be on again afterwards.
  EXPECT_LT(Distance(hero->Position(), shako->Position()), 4);
  EXPECT_TRUE(hero->Get<CharacterMover>()->IsEnabled());
}

TEST_F(Beasts, ShakosHookAlsoCatchesOnItsWayBack) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto shako = Face("shako", 1, 9);
  // The hook may be inactive while it is not thrown, and a plain search could miss it.
  const auto hook = shako->GetInChildren<ShakoHook>(Search::WithInactive);
  const auto distance = [&] { return Distance(hook->Position(), shako->Position()); };
  ASSERT_TRUE(Begins(shako));
  game.Run(1);
  const Vector3 lane = shako->Owner().Forward(), start = shako->Position();
  // He steps 6 aside of the lane so that the hook passes him on its way out. Once it is more than
  // 10 away, he returns to a spot only 6 along the lane, where just the way back can catch him.
  Stand(start + lane * 6 + Vector3{6, 0, 0});
  ASSERT_TRUE(game.RunUntil([&] { return distance() > 10; }, 3));
  const float before = hero->Health->GetCurrentHealth();
  Stand(start + lane * 6);
  ASSERT_TRUE(Ends(shako));
  EXPECT_LT(hero->Health->GetCurrentHealth(), before);
  EXPECT_LT(Distance(hero->Position(), start), 4);
}

TEST_F(Beasts, NobodyHangsOnTheHookOfADeadShako) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto shako = Face("shako", 1, 9);
  const auto hook = shako->GetInChildren<ShakoHook>(Search::WithInactive);
  // A mover that is switched off is the sign that he hangs on the hook, so Shako dies in the
  // middle of the pull.
  ASSERT_TRUE(game.RunUntil([&] { return !hero->Get<CharacterMover>()->IsEnabled(); }, 14)) << "nobody is dragged";
  shako->Die();
  game.Run(0.1);
  EXPECT_FALSE(hook->Owner().IsActive());
  EXPECT_TRUE(hero->Get<CharacterMover>()->IsEnabled());
}

// ---- Rekaton ----

TEST_F(Beasts, RekatonRunsAfterAHeroUntilHeHasHimOrHadEnough) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto rekaton = Face("rekaton", 1, 8);
  ASSERT_TRUE(Begins(rekaton));
  const auto isNear = [&] { return Distance(rekaton->Position(), hero->Position()) < 2.8f; };
  EXPECT_TRUE(game.RunUntil(isNear, 4));
  ASSERT_TRUE(Ends(rekaton));

  const auto tired = Face("rekaton", 1, 8);
  ASSERT_TRUE(Begins(tired));
  const double start = Time::Now();
  // The condition moves the hero at each step to 7 away from the boss, so the chase cannot end by
  // reaching him.
  const auto isOver = [&] {
    Stand(tired->Position() + Vector3{0, 0, -7});
    return !tired->combatHandler->IsPerformingAttack();
  };
  EXPECT_TRUE(game.RunUntil(isOver, 14));
  // The sum is 6.4 seconds, so 5.7 to 7.1 passes. That is far below the limit of 14, so the attack
  // has ended by itself.
  EXPECT_NEAR(Time::Now() - start, 0.5 + 4 + 1.9, 0.7);
  EXPECT_FALSE(tired->combatHandler->byPassMovementControl);
}

// ---- the Pitcherlurk ----

TEST_F(Beasts, WhatThePitcherlurkSpitsHurtsForFiveSeconds) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto lurk = Face("pitcherlurk", 2, 7);
  ASSERT_TRUE(Begins(lurk));
  ASSERT_TRUE(Ends(lurk));
  // With its attacks off, what hurts from here on is what the last spit left behind.
  LetAlone(*lurk->combatHandler.As<EnemyHybridCombat>(), -1);
  const float before = hero->Health->GetCurrentHealth();
  game.Run(1.5);
  EXPECT_LT(hero->Health->GetCurrentHealth(), before);
  game.Run(5);
  // By now 6.5 seconds have passed since the spitting ended. The health may grow in the next two
  // seconds but must not fall.
  const float after = hero->Health->GetCurrentHealth();
  game.Run(2);
  EXPECT_GE(hero->Health->GetCurrentHealth(), after);
}

}  // namespace
}  // namespace game
