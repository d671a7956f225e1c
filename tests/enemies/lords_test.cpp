// What the Paladin, the dragon, the Lanternback and the Overlord do that no other boss does.
#include <map>
#include <set>

#include "enemies/bosses/lanternback/lanternback_clone.h"
#include "enemies/bosses/overlord/overlord_body_part.h"
#include "enemies/enemy_animation_handler.h"
#include "engine/motion/animator.h"
#include "engine/space/collider.h"
#include "tests/enemies/boss_fight.h"

namespace game {
namespace {

struct Lords : BossMoves {
  // How far the hero is thrown until `until`.
  float Thrown(double seconds) {
    // Only start and end are compared, so the hero must have been put in his place before this is
    // called.
    const Vector3 place = hero->Position();
    game.Run(seconds);
    return Distance(hero->Position(), place);
  }
};

// ---- the Paladin ----

TEST_F(Lords, OnlyThePaladinsLastCutThrows) {
  constexpr int Slashes = 0, Light = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto paladin = MeetTame("paladin");
  Stand(paladin->Position() + Vector3{0, 0, -3});
  Begin(paladin, Slashes);
  // The time is cut at 2.1 seconds so that the first two cuts fall into this measurement and the
  // third into the next one.
  EXPECT_LT(Thrown(2.1), 0.1f) << "two have struck";
  const float byTheLast = Thrown(1);
  EXPECT_GT(byTheLast, 1);
  End(paladin);

  Stand(paladin->Position() + Vector3{0, 0, -3});
  Begin(paladin, Light);
  // The single blow is measured against the last cut and not against a fixed length, so both
  // throws may be tuned together as long as this one stays half as far again.
  EXPECT_GT(Thrown(3), 1.5f * byTheLast);
}

TEST_F(Lords, ABlowThatWasCutShortHitsNobodyInTheNextLife) {
  constexpr int Light = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto paladin = MeetTame("paladin");
  Begin(paladin, Light);
  // From twelve away the hero is out of the blow's way, so the boss can be put away while its
  // collider is still switched on.
  Stand(paladin->Position() + Vector3{0, 0, -12});
  const auto light = paladin->Owner().FindChild("Light")->Get<Collider>();
  ASSERT_TRUE(game.RunUntil([&] { return light->IsEnabled(); }, 5));
  paladin->Owner().SetActive(false);
  game.Run(0.5);
  paladin->PrepareForSpawn({}, paladin->SpawnPosition(), paladin->SpawnRotation());
  // Health is read after the respawn and before the hero steps close, so a loss in the next second
  // can come only from what the new life brought along.
  const float health = hero->Health->GetCurrentHealth();
  Stand(paladin->Position() + Vector3{0, 0, -3});
  game.Run(1);
  EXPECT_EQ(hero->Health->GetCurrentHealth(), health);
}

// ---- the Lanternback ----

TEST_F(Lords, TheLanternbackChangesPlacesWithHisImages) {
  constexpr int Wisp = 0, Lantern = 2;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto lanternback = MeetTame("lanternback");
  // The definitions are changed in a copy, which is then handed to this one boss. Without a
  // cooldown he can throw again as soon as the test asks for it.
  EnemyData eager = *lanternback->EnemyData();
  eager.ProjectileAttackDefinitions[Lantern].AttackConfig.Cooldown = 0;
  lanternback->combatHandler->SetCombatData(eager);
  // Combat is switched on just long enough to begin the chosen attack. Left on, he could pick
  // attacks of his own and upset the count of images.
  const auto attack = [&](int which) {
    lanternback->combatHandler->SetActiveCombat(true);
    Begin(lanternback, which);
    lanternback->combatHandler->SetActiveCombat(false);
  };
  End(lanternback);
  lanternback->combatHandler->SetActiveCombat(false);
  game.Run(2);  // he may have begun with a lantern
  // Images from a lantern thrown before the test took over would be counted too, so they are
  // removed and given two seconds to go.
  for (const auto& clone : FindAll<LanternbackClone>())
    if (clone->Owner().IsActive()) clone->ThisEnemy->Die();
  game.Run(2);
  // The same index serves the projectile definitions above and FindAttack here, so Lantern must
  // stay right for both.
  const auto mayThrow = [&] { return !lanternback->combatHandler->FindAttack(Lantern)->deactivated; };
  const auto throwLantern = [&](int clones) {
    attack(Lantern);
    ASSERT_TRUE(game.RunUntil([&] { return InPlay<LanternbackClone>() == clones; }, 5)) << clones;
  };
  throwLantern(1);
  const auto clone = FindFirst<LanternbackClone>();
  // The image is halted so that it stays where it is, and its place can be compared before and
  // after the change.
  clone->ThisEnemy->SetActiveBehaviour(false);
  // The change is expected between 0.9 and 1.1 seconds after the image appears, so the places are
  // noted just before it and checked just after.
  game.Run(0.9);
  const Vector3 here = lanternback->Position(), there = clone->ThisEnemy->Position();
  // If the two stood close together, the checks below would pass without any change of places.
  EXPECT_GT(Distance(here, there), 3);
  game.Run(0.2);
  EXPECT_LT(Distance(lanternback->Position(), there), 0.2f);
  EXPECT_LT(Distance(clone->ThisEnemy->Position(), here), 0.2f);
  EXPECT_NEAR(clone->ThisEnemy->MaxHealth(), lanternback->MaxHealth() * 0.2f, 1);

  End(lanternback), Stand(lanternback->Position() + Vector3{0, 0, -9}), throwLantern(2);
  End(lanternback), Stand(lanternback->Position() + Vector3{0, 0, -9}), throwLantern(3);
  // The flag is looked at after one more attack has run its course, both here with three images
  // and below with two.
  End(lanternback), attack(Wisp), End(lanternback);
  EXPECT_FALSE(mayThrow()) << "three are enough";
  clone->ThisEnemy->Die();
  game.Run(2);
  EXPECT_EQ(InPlay<LanternbackClone>(), 2);
  attack(Wisp), End(lanternback);
  EXPECT_TRUE(mayThrow());
}

TEST_F(Lords, NothingOfTheLanternbackOutlivesHim) {
  constexpr int Lantern = 2;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto lanternback = MeetTame("lanternback");
  Begin(lanternback, Lantern);
  ASSERT_TRUE(game.RunUntil([&] { return InPlay<LanternbackClone>() == 1; }, 5));
  const Vector3 place = lanternback->Position();
  lanternback->Die();
  // The change of places would come about 1.1 seconds after the image appeared, so 1.5 seconds
  // reach well past it.
  game.Run(1.5);
  EXPECT_LT(Distance(lanternback->Position(), place), 0.1f) << "he changed places in his grave";
  EXPECT_EQ(InPlay<LanternbackClone>(), 0);
}

// ---- the frost dragon ----

TEST_F(Lords, TheDragonComesDownWhereItSaidItWould) {
  constexpr int Ram = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto dragon = MeetTame("frost_dragon");
  Begin(dragon, Ram);
  const auto height = [&] { return dragon->Position().y; };
  ASSERT_TRUE(game.RunUntil([&] { return height() > 0.1f; }, 1));
  game.Run(2);
  EXPECT_NEAR(height(), 10, 0.2f);
  // The ground is marked where the hero stands now. He then steps seven aside, and the landing is
  // measured from the old place, not from him.
  const Vector3 marked = hero->Position();
  const float health = hero->Health->GetCurrentHealth();
  Stand(marked + Vector3{7, 0, 0});
  game.Run(1.9);
  EXPECT_NEAR(height(), 10, 0.1f) << "it waits until the ground is full";
  // It still hangs at 10 after 1.9 seconds and is down after 2.7, so the whole dive lies in these
  // 0.8 seconds.
  game.Run(0.8);
  EXPECT_NEAR(height(), 0, 0.1f);
  // It lands a little short of or beyond the mark, between 1 and 1.4 away, and not on the very
  // spot.
  EXPECT_NEAR(Distance(dragon->Position(), marked), 1.2f, 0.2f);
  End(dragon);
  EXPECT_GE(hero->Health->GetCurrentHealth(), health);
}

TEST_F(Lords, TheDragonFallsWhenItDiesInTheAir) {
  constexpr int Ram = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto dragon = MeetTame("frost_dragon");
  Begin(dragon, Ram);
  ASSERT_TRUE(game.RunUntil([&] { return dragon->Position().y > 6; }, 5));
  dragon->Die();
  game.Frame();
  // One frame after its death it has to be still high up, which tells a fall from a jump straight
  // to the ground.
  EXPECT_GT(dragon->Position().y, 5.5f);
  game.Run(1.2);
  EXPECT_NEAR(dragon->Position().y, 0, 0.1f);
}

// Whatever ends its flight, it stands, can be struck, and hunts again.
TEST_F(Lords, ADragonThatIsInterruptedComesBackWhole) {
  constexpr int Ram = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  // The moments are spread over the flight, and the height check below makes sure that each of
  // them really finds the dragon in the air.
  for (const double after : {1.0, 3.0, 4.7}) {
    SCOPED_TRACE(after);
    const auto dragon = MeetTame("frost_dragon");
    Begin(dragon, Ram);
    game.Run(after);
    EXPECT_GT(dragon->Position().y, 2);
    dragon->combatHandler->CancelCurrentAttack();
    game.Run(0.1);
    EXPECT_NEAR(dragon->Position().y, 0, 0.1f);
    // Reaching the ground is not enough: the body's collider must be on again, or blows would pass
    // through it.
    EXPECT_TRUE(dragon->enemyCollider.front()->IsEnabled());
    Stand(dragon->Position() + Vector3{0, 0, -12});
    const Vector3 place = dragon->Position();
    game.Run(4);
    EXPECT_GT(Distance(dragon->Position(), place), 1) << "it has forgotten how to walk";
    // A whole second flight shows that the cancelled one left nothing behind that would keep an
    // attack from beginning or ending.
    Begin(dragon, Ram), End(dragon);
  }
}

TEST_F(Lords, AFlightCutShortDoesNotSpoilTheNext) {
  constexpr int Ram = 1;
  ASSERT_NO_FATAL_FAILURE(Enter());
  const auto dragon = MeetTame("frost_dragon");
  Begin(dragon, Ram);
  game.Run(0.4);
  dragon->combatHandler->CancelCurrentAttack();
  // The second flight begins in the same frame as the cancel, with no time for anything left of
  // the first to run out. The hero stays where he is, so a proper landing must hurt him.
  Begin(dragon, Ram);
  const float health = hero->Health->GetCurrentHealth();
  End(dragon);
  EXPECT_LT(hero->Health->GetCurrentHealth(), health) << "it never came down";
}

// ---- the Overlord ----

struct OverlordFight : Lords {
  // The order matters: the values are handed to Begin as attack indexes and compared with the
  // numbers from AttacksOf.
  enum Attack { RightArm, LeftArm, Gaze, Chase, Lighthouse, Pulse, HeadDrop, BlackHole };

  // Meets the boss anew, so a test may call it once for each round. The hero's maximum is raised
  // before his health is refilled, which lets him outlast the blows. The pieces are then found by
  // name and replace those of the round before.
  void Wake() {
    overlord = Meet("overlord");
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Health->ResetHealth();
    Stand(overlord->Position() + Vector3{0, 0, -5});
    ASSERT_TRUE(game.RunUntil([&] { return overlord->combatHandler->CombatActive; }, 10));
    for (const char* name : {"HeadPart", "ArmsPart", "BodyPart"})
      for (const auto& part : FindAll<OverlordBodyPart>())
        if (part->Owner().Name() == name) parts[name] = part;
  }
  // Wake must have filled the map first, since looking up an unknown name here would add an empty
  // reference. The damage goes to the piece's own enemy, not to the boss.
  void Break(const char* part) { parts[part]->ThisEnemy->ObjectTakeDamage(1e9f, hero); }
  std::vector<int> Attacks() const { return AttacksOf(*overlord->combatHandler.As<EnemyHybridCombat>()); }

  Ref<EnemyBase> overlord;
  std::map<std::string, Ref<OverlordBodyPart>> parts;
};

TEST_F(OverlordFight, WhatStandsDecidesHowItFights) {
  // Each row gives the broken pieces and the attacks left. Without arms both arm attacks go,
  // without the head Gaze and HeadDrop. Without the body BlackHole gives way to Chase, and if the
  // arms are gone as well, to Lighthouse. Pulse stays in every row.
  const std::vector<std::pair<std::vector<const char*>, std::vector<int>>> table = {
      {{}, {RightArm, LeftArm, Gaze, Pulse, HeadDrop, BlackHole}},
      {{"ArmsPart"}, {Gaze, Pulse, HeadDrop, BlackHole}},
      {{"BodyPart"}, {RightArm, LeftArm, Gaze, Chase, Pulse, HeadDrop}},
      {{"HeadPart"}, {RightArm, LeftArm, Pulse, BlackHole}},
      {{"ArmsPart", "BodyPart"}, {Gaze, Lighthouse, Pulse, HeadDrop}}};
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const auto& [broken, attacks] : table) {
    ASSERT_NO_FATAL_FAILURE(Wake());
    for (const char* part : broken) Break(part);
    EXPECT_EQ(Attacks(), attacks) << broken.size() << (broken.empty() ? "" : broken.front());
    EXPECT_FALSE(overlord->IsDead());
  }
}

TEST_F(OverlordFight, ItDiesWithItsLastPieceAndComesBackWhole) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  ASSERT_NO_FATAL_FAILURE(Wake());
  Break("HeadPart"), Break("BodyPart");
  // The three pieces count alike, so with two of them broken the boss stands at a third.
  EXPECT_NEAR(overlord->GetHealthPercentage(), 1 / 3.0f, 0.01f) << "its bar tells what is left of all";
  Break("ArmsPart");
  EXPECT_TRUE(overlord->IsDead());
  game.Run(3);
  overlord->Owner().SetActive(true);
  overlord->PrepareForSpawn(nullptr, overlord->SpawnPosition(), overlord->SpawnRotation());
  game.Run(1.5);
  EXPECT_FALSE(overlord->IsDead());
  for (const auto& [name, part] : parts) {
    EXPECT_FALSE(part->Destroyed) << name;
    EXPECT_TRUE(part->ThisEnemy->IsFullHealth() && !part->ThisEnemy->IsDead()) << name;
  }
}

TEST_F(OverlordFight, WhatStrengthensItStrengthensItsPieces) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  ASSERT_NO_FATAL_FAILURE(Wake());
  const float before = parts.at("ArmsPart")->ThisEnemy->MaxHealth();
  overlord->ScaleStatBaseValue(StatType::MaxHealth, 2);
  // The current health is compared with twice the old maximum, so a piece must be filled up along
  // with its new maximum and not just get a longer bar.
  EXPECT_NEAR(parts.at("ArmsPart")->ThisEnemy->CurrentHealth(), 2 * before, 1);
}

TEST_F(OverlordFight, OnlyWhatLiesOpenCanBeStruck) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  // For each attack, the pieces that can be struck at some moment of it. Pulse opens none.
  const std::map<int, std::vector<std::string>> table = {{RightArm, {"ArmsPart"}},
                                                         {Gaze, {"ArmsPart", "BodyPart"}},
                                                         {HeadDrop, {"HeadPart"}},
                                                         {BlackHole, {"BodyPart"}},
                                                         {Pulse, {}}};
  for (const auto& [attack, open] : table) {
    SCOPED_TRACE(attack);
    ASSERT_NO_FATAL_FAILURE(Wake());
    Begin(overlord, attack);
    std::set<std::string> seen;
    game.RunUntil(
        [&] {
          // The pieces are looked at again and again while the attack runs and gathered in a set,
          // so one that opens briefly counts as much as one that stays open.
          for (const auto& [name, part] : parts)
            if (part->ThisEnemy->IsDamageable()) seen.insert(name);
          return !overlord->combatHandler->IsPerformingAttack();
        },
        14);
    EXPECT_EQ(seen, std::set<std::string>(open.begin(), open.end()));
    game.Run(0.1);
    // Once the attack is over, everything must have closed again.
    for (const auto& [name, part] : parts) EXPECT_FALSE(part->ThisEnemy->IsDamageable()) << name;
  }
}

// It rests as soon as he falls, though its clip goes on.
TEST_F(OverlordFight, WhoGetsUpAgainIsWarnedOfTheNextBlow) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  ASSERT_NO_FATAL_FAILURE(Wake());
  // The damage is far above the 1e7 health from Wake, so he surely falls. Both his health and his
  // state have to be restored before he counts as standing.
  const auto fallAndGetUp = [&] {
    game.Run(0.8);
    hero->Health->Suffer(1e9f);
    game.Run(3);
    EXPECT_TRUE(overlord->animationHandler->animator->IsIn("Move"));
    hero->Health->ResetHealth();
    hero->ChangeState(PlayerCharacterState::Active);
  };
  Begin(overlord, BlackHole);
  fallAndGetUp();
  EXPECT_FALSE(parts.at("BodyPart")->ThisEnemy->IsDamageable());

  // Lighthouse is in the boss's choice only when both the arms and the body are broken.
  Break("ArmsPart"), Break("BodyPart");
  Begin(overlord, Lighthouse);
  fallAndGetUp();
  Begin(overlord, Gaze);
  // Nine tenths of the cast delay stop just short of the blow, so any loss by then would come from
  // the attack that his fall broke off.
  game.Run(double{overlord->combatHandler->CurrentAttack().AttackCastDelay} * 0.9);
  EXPECT_EQ(hero->Health->GetHealthPercentage(), 1);
}

TEST_F(OverlordFight, AHeadHurtsAsFarAsTheGroundIsMarked) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  // The edge of the blow lies between 2 and 3.2 from the middle: one step stays inside it, the
  // other leads out.
  for (const auto& [aside, isHit] : {std::pair(2.0f, true), {3.2f, false}}) {
    ASSERT_NO_FATAL_FAILURE(Wake());
    Begin(overlord, HeadDrop);
    // The hero stands still for the first second and steps aside after that, and the head has 0.7
    // seconds more to come down.
    game.Run(1);
    Stand(hero->Position() + Vector3{aside, 0, 0});
    const float health = hero->Health->GetCurrentHealth();
    game.Run(0.7);
    EXPECT_EQ(hero->Health->GetCurrentHealth() < health, isHit) << aside;
  }
}

TEST_F(OverlordFight, WithoutItsBodyItGoesAfterThePlayerAndHomeAgain) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const bool armsBreak : {false, true}) {
    SCOPED_TRACE(armsBreak);
    ASSERT_NO_FATAL_FAILURE(Wake());
    Break("BodyPart");
    const Vector3 home = overlord->Position();
    Stand(home + Vector3{4, 0, -9});
    Begin(overlord, Chase);
    game.Run(4);
    EXPECT_GT(Distance(overlord->Position(), home), 4);
    // With the arms gone too, Chase no longer belongs to its attacks. It breaks off in the middle
    // of one and still has to find its way back.
    if (armsBreak) Break("ArmsPart");
    End(overlord);
    EXPECT_LT(Distance(overlord->Position(), home), 0.01f);
  }
}

TEST_F(OverlordFight, ItFightsOnWhileItGoesHome) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  ASSERT_NO_FATAL_FAILURE(Wake());
  Break("BodyPart");
  const Vector3 home = overlord->Position();
  Stand(home + Vector3{0, 0, -5});
  Begin(overlord, Chase);
  game.Run(3.5);
  // The chase is cancelled far from home, and the arm attack begins 0.05 seconds later, while the
  // boss is still on its way. The blow must land and the way home must be finished by its end.
  overlord->combatHandler->CancelCurrentAttack();
  game.Run(0.05);
  Begin(overlord, RightArm);
  const float health = hero->Health->GetCurrentHealth();
  End(overlord);
  EXPECT_LT(hero->Health->GetCurrentHealth(), health);
  EXPECT_LT(Distance(overlord->Position(), home), 0.01f);
}

}  // namespace
}  // namespace game
