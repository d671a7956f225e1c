// Which attack comes when, and what claws do.
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/enemy_hurtbox.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/motion/animator.h"
#include "tests/enemies/duel.h"
#include "tests/enemies/hunting_ground.h"

namespace game {
namespace {

using testing::ElementsAre;

// Melee attacks with names, and what else is written of each.
std::string Melee(std::initializer_list<std::string> attacks) {
  // Each entry starts with the quoted name and may go on with further keys, because it is pasted
  // in right after "triggerName". So R"("A", "maxRange": 3)" becomes {"attack": {"triggerName":
  // "A", "maxRange": 3}}.
  std::string list;
  for (const std::string& attack : attacks)
    list += (list.empty() ? "" : ", ") + ("{\"attack\": {\"triggerName\": " + attack + "}}");
  return R"("EnemyMeleeCombat": {"meleeAttacks": [)" + list + "]}";
}

// One attack of each kind, with these priorities.
std::string Hybrid(int claw, int shot, int area) {
  const auto attack = [](const char* kind, const char* name, int priority) {
    // Doubled braces are single ones after Format. Range and cooldown are the same for all three
    // kinds, so that only kind and priority can decide.
    return Format(R"("{0}": [{{"attack": {{"triggerName": "{1}", "maxRange": 9, "cooldown": 5, "Priority": {2}}}}}])",
                  kind, name, priority);
  };
  return R"("EnemyHybridCombat": {)" + attack("meleeAttacks", "claw", claw) + ", " +
         attack("projectileAttacks", "shot", shot) + ", " + attack("areaAttacks", "area", area) + "}";
}

struct Combat : Duel {
  std::string InTurn(const Ref<EnemyBase>& enemy, int count) {
    std::string order;
    // Each round takes 0.3 s, all of it in Finish, and cooldowns run on meanwhile.
    for (int i = 0; i < count; ++i) order += Choose(enemy), Finish(enemy);
    return order;
  }
};

TEST_F(Combat, BlowsComeInTurnAndRestFromTheirEndOn) {
  PutHero({0, 0, 2});
  const auto enemy =
      Make(Melee({R"("A", "maxRange": 3)", R"("B", "maxRange": 3, "cooldown": 2)", R"("C", "maxRange": 3)",
                  R"("far", "minRange": 2.5, "maxRange": 9)", R"("never", "maxRange": 3, "deactivated": true)"}));
  // At a distance of 2 "far" is too far-reaching and "never" is switched off, so A, B and C
  // remain. B then rests, and A and C alternate. When the sixth attack is finished 1.4 s have
  // passed since the end of B, and the 0.8 s below carry it past its 2 s.
  EXPECT_EQ(InTurn(enemy, 6), "ABCACA");
  engine.Run(0.8);  // 2 s after B ended
  EXPECT_EQ(InTurn(enemy, 2), "BC");
  PutHero({0, 0, 20});
  EXPECT_EQ(Choose(enemy), "-");
}

TEST_F(Combat, CombosGoOnlyInOrder) {
  PutHero({0, 0, 2});
  const auto step = [](const char* name, int number, const char* more = "") {
    return Format(R"("{0}", "maxRange": 3, "InCombo": true, "ComboId": 7, "ComboStepIndex": {1}{2})", name, number,
                  more);
  };
  // Two attacks hold step 1 of the same combo, and the first of them is deactivated. It must
  // neither be chosen nor hold up the one behind it.
  const auto enemy = Make(Melee({step("1", 0), step("of another phase", 1, R"(, "deactivated": true)"),
                                 step("2", 1, R"(, "cooldown": 1)"), step("3", 2)}));
  EXPECT_EQ(InTurn(enemy, 4), "1231");
  // Since step 2 ended, 0.2 s of its own round and 0.3 s each for "3" and "1" have passed: 0.8 s
  // of a cooldown of 1 s.
  EXPECT_EQ(Choose(enemy), "-") << "the second step rests, and nothing else may come before it";
  EXPECT_TRUE(enemy->combatHandler->IsInCombo());
  engine.Run(1);
  EXPECT_EQ(Choose(enemy), "2");
  // Broken off instead of finished, so that the next choice shows whether the combo remembers its
  // place.
  enemy->combatHandler->CancelCurrentAttack();
  EXPECT_EQ(InTurn(enemy, 1), "1") << "a combo that was broken off begins anew";
  PutHero({0, 0, 20});
  EXPECT_EQ(Choose(enemy), "-");
  EXPECT_FALSE(enemy->combatHandler->IsInCombo());
}

TEST_F(Combat, ThePriorityCountsThenAreasThenShotsThenClaws) {
  const struct {
    int claw, shot, area;
    const char* chosen;
  } cases[] = {{0, 0, 0, "area"}, {1, 0, 0, "claw"}, {0, 2, 2, "area"}, {1, 2, 0, "shot"}};
  // The first row has equal priorities, and the kind decides. In the last the shot wins with 2
  // against 1 and 0, although areas come first among equals.
  for (const auto& [claw, shot, area, chosen] : cases) {
    const auto enemy = Make(Hybrid(claw, shot, area));
    EXPECT_EQ(Choose(enemy), chosen);
    Destroy(Ref<SceneObject>(enemy->Owner()));
  }
  const auto enemy = Make(Hybrid(0, 0, 0));
  // The two calls count differently: this 0 is the first of the area attacks alone, the 1 below
  // goes through all kinds, claws first. With the area off and the shot resting, only the claw is
  // left.
  enemy->Get<EnemyHybridCombat>()->SetActiveAoEAttack(0, false);
  enemy->combatHandler->ActiveCoolDownForAttack(1);  // of all: the shot
  EXPECT_EQ(Choose(enemy), "claw");
}

TEST_F(Combat, ItComesAsNearAsItsShortestAttackNeeds) {
  // Both expected distances are two thirds of the shortest maxRange: 3 gives 2, and 1.5 gives 1.
  // The 8 of the second attack has no say.
  const std::pair<std::string, float> cases[] = {{Melee({R"("A", "maxRange": 3)", R"("B", "maxRange": 8)"}), 2},
                                                 {Melee({R"("A", "maxRange": 1.5)"}), 1}};
  for (const auto& [combat, distance] : cases) EXPECT_EQ(Make(combat)->enemyAI->CombatChaseDistance, distance);
}

// ---- claws ----

struct Claws : HuntingGround {
  Claws() {
    // Counts hits and ignores how much they take, so tests can tell one bite from two.
    hero->Health->OnTakenDamage.Add(&*hero->Health, [this](float) { ++wounds; });
  }
  // A slime at the middle that begins to bite at +z.
  Ref<EnemyBase> Bite() {
    PutHero({0, 0, 1.3f});
    const auto slime = Spawn({});
    // Turned to +z, where the hero stands, so that the places in the tests can be written as if
    // seen from the slime.
    slime->Owner().SetRotation({});
    Attacks(slime, 1, 2);
    engine.Run(0.2);
    return slime;
  }
  int wounds = 0;
};

TEST_F(Claws, StrikeWhereTheyWarn) {
  const struct {
    Vector3 hero;
    int wounds;
  } cases[] = {{{0, 0, 1.3f}, 1}, {{0.7f, 0, 1.8f}, 1}, {{0, 0, 2.2f}, 1},
               {{1.1f, 0, 1}, 0}, {{0, 0, 2.6f}, 0},    {{0, 0, -1}, 0}};
  // Warning and claw are compared first, while the attack is still being prepared. Then the hero
  // goes to the place in question and the blow must agree with what was shown: at z = 2.2 it
  // reaches him, at 2.6 it no longer does.
  for (const auto& [place, expected] : cases) {
    const auto slime = Bite();
    const auto claw = slime->GetInChildren<EnemyHitbox>()->Owner().Get<BoxCollider>();
    const auto warning = slime->GetInChildren<EnemyAttackIndicatorObject>();
    const Vector3 middle = warning->Position(), size = warning->Owner().Scale();
    EXPECT_LT(Distance(middle.Flat(), claw->Owner().ToWorld(claw->Center()).Flat()), 0.01f);
    EXPECT_NEAR(middle.y, 0, 0.05f);
    EXPECT_NEAR(size.x, claw->Size().x, 0.01f);
    EXPECT_NEAR(size.z, claw->Size().z, 0.01f);

    wounds = 0;
    PutHero(place);
    engine.RunUntil([&] { return !IsAttacking(slime); }, 3);
    EXPECT_EQ(wounds, expected) << place.x << " " << place.z;
    Destroy(Ref<SceneObject>(slime->Owner()));
  }
}

// Where great ones live there are slopes and ledges, and who stands below them is within reach.
TEST_F(HuntingGround, GreatOnesStrikeWhoStandsBelowThem) {
  data.MeleeAttackDefinitions[0].AttackConfig.MaxRange = 4;
  // Its top is at 0.8 + 1.6 / 2 = 1.6 and its edge at z = 10 - 14 / 2 = 3. The boss stands on it
  // at z = 4.6, the hero on the ground before it at z = 2.
  engine::MakeBox("ledge", {0, 0.8f, 10}, {20, 1.6f, 14});
  // After the ledge is there, so that the paths take it into account.
  Navigation::BuildNow();
  for (const char* kind : {"mudbristle", "sun_king", "old_sentinel"}) {
    const auto boss = Spawn({0, 1.6f, 4.6f}, Format("enemies/{0}", kind).c_str());
    float taken = 0;
    hero->Health->OnTakenDamage.Add(
        &*hero, [&](float damage) { taken += damage; }, 1);
    PutHero({0, 0, 2});
    engine.RunUntil([&] { return taken > 0; }, 12);
    EXPECT_GT(taken, 0) << kind << " from " << ToHero(boss);
    // The listener holds a reference to taken, which ends with this round of the loop, so it must
    // be gone before that.
    hero->Health->OnTakenDamage.Remove(&*hero, 1);
    Destroy(Ref<SceneObject>(boss->Owner()));
  }
}

TEST_F(Claws, TheDeadBiteNoMore) {
  const auto slime = Bite();
  // Out of reach until the claw is open. Only then does the slime die and the hero come back, so a
  // wound could only come from a claw that outlived its owner.
  PutHero({0, 0, 30});
  ASSERT_TRUE(engine.RunUntil([&] { return slime->GetInChildren<EnemyHitbox>()->Get<Collider>()->IsRunning(); }, 2));
  slime->Die();
  PutHero({0, 0, 1});
  engine.Run(0.5);
  EXPECT_EQ(wounds, 0);
}

TEST_F(Claws, NobodyFlinchesInTheMidstOfHisOwnAttack) {
  const auto slime = Bite();
  const auto flinches = [&] {
    // A push without force: only the flinch is of interest, read from the animator's flag.
    slime->ApplyKnockBack(hero->Position(), 0);
    return slime->GetInChildren<Animator>()->GetBool("TakeDamage");
  };
  EXPECT_FALSE(flinches());
  ASSERT_TRUE(engine.RunUntil([&] { return !IsAttacking(slime); }, 3));
  EXPECT_TRUE(flinches());
}

// It has a body that its own claws reach.
TEST_F(Claws, OthersAreShovedAside) {
  data.MeleeAttackDefinitions[0].AttackConfig.ApplyKnockback = true;
  data.MeleeAttackDefinitions[0].AttackConfig.KnockbackForce = 0.5f;
  data.MeleeAttackDefinitions[0].AttackConfig.DealDamageToOtherEnemies = true;
  data.MeleeAttackDefinitions[0].AttackConfig.Damage = 7;
  // Between the slime and the hero at z = 1.3, so that one bite covers both. The collider and the
  // hurtbox added below make it something that claws can meet.
  const auto other = MakeEnemy({0.3f, 0, 1});
  other->Owner().Add<SphereCollider>();
  other->Owner().Add<EnemyHurtbox>();
  const auto slime = Bite();
  engine.RunUntil([&] { return !IsAttacking(slime); }, 3);
  EXPECT_EQ(other->CurrentHealth(), other->MaxHealth() - 7);
  EXPECT_THAT(PushesOf(other), ElementsAre(-1));  // twice as hard, and whether it likes it or not
  // The claw may hurt other enemies now, but its owner must not be among them.
  EXPECT_TRUE(slime->IsFullHealth());
  EXPECT_EQ(wounds, 1);
}

}  // namespace
}  // namespace game
