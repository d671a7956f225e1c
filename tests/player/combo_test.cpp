/*
 * Tests how blows follow one another and what each does to the enemies around. ComboChain is first
 * tried alone, with time fed to it by hand; then a whole hero with a sword begins attacks through
 * his combat controller, while the test calls the animation events that a clip would send. A blow
 * has to be begun before PlayClip can carry it through, and a target has to be in place with a
 * little engine time after it. Hits are gathered as text in hits, and knock-backs are read from
 * the targets.
 */
#include "combat/hits/combat_shared_attributes.h"
#include "combat/records/weapon_runtime_data.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/renderer.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/allocations.h"

using namespace game;
using testing::ElementsAre;

// ---- the chain ----

TEST(ComboChain, GoesOnInTimeAndBeginsAnewElse) {
  engine::SteppedEngine engine;
  ComboChain chain;
  chain.Forge(3);
  const ComboChain::Pace pace{.rest = 1, .delay = 0.5f, .window = 0.85f};
  // Plays one blow of the given length and returns the step it had. IsOver is asked before End,
  // while that blow is still the current one.
  const auto strike = [&](float seconds) {
    EXPECT_TRUE(chain.IsReady());
    const int step = chain.Step();
    chain.Begin();
    chain.Advance(seconds);
    chain.End(chain.IsOver(), pace);
    return step;
  };
  EXPECT_EQ(strike(0.1f), 0);
  EXPECT_FALSE(chain.IsReady()) << "before the delay is over";
  chain.Advance(0.5f);
  EXPECT_EQ(strike(0.1f), 1);
  // 0.9 is past the window of 0.85, so the chain falls back to step 0.
  chain.Advance(0.9f);
  EXPECT_EQ(strike(0.1f), 0) << "it came too late";
  chain.Advance(0.5f);
  EXPECT_EQ(strike(0.4f), 1);
  // The window counts from the end of a blow: 0.4 of striking and 0.5 of waiting make 0.9, yet the
  // chain goes on to step 2.
  chain.Advance(0.5f);
  EXPECT_EQ(strike(0.1f), 2);
  // Step 2 was the last of three, so the rest of 1 applies instead of the delay of 0.5; 0.9 is too
  // short, 1.1 is enough.
  chain.Advance(0.9f);
  EXPECT_FALSE(chain.IsReady()) << "it rests after a whole chain";
  chain.Advance(0.2f);
  EXPECT_EQ(strike(0.1f), 0);
  EXPECT_FALSE(chain.IsReady(10));
}

// ---- a hero with a sword, whose clips are played by hand ----

namespace {

class ComboTest : public HeroTest {
 protected:
  ComboTest() {
    MakeConfig(R"({
      "WeaponConfigs": [{"Id": 1, "WeaponType": "Sword", "WeaponStat": {"BaseDamage": 10, "AttackSpeed": 1, "AttackRange": 3}, "SkillDamage": 2}],
      "WeaponDefinitionSO": {"WeaponDefinitions": [{"WeaponId": 1, "WeaponInstance": "weapons/sword_common", "AttackRate": 0,
        "EquippedAttacks": [{"WeaponAttackType": "Melee", "KnockBackForce": 0.5}, {"WeaponAttackType": "Melee", "CauseKnockBack": false}, {"WeaponAttackType": "Melee"}],
        "SkillAttack": {"WeaponAttackType": "TornadoSlashes", "KnockBackForce": 3}}]}})");
    hero = Instantiate(Templates::Get("characters/wrenna"))->Get<PlayerInstance>();
    hero->AutoAttackController->SetAutoCombatState(false);
    engine.Frame();
    // With the animator off, no clip sends events of its own between those that the tests call.
    hero->PlayerAnimator()->SetEnabled(false);
    hero->Loadout->EquipWeapon({"sword", Config().GetWeaponConfig(1), WeaponMountMode::MainEquipped, 1});
    // Possible only now, since Weapon() needs an equipped main weapon. The hero serves as the
    // listener's key.
    Weapon().Instance->AttackHitEnemy.Add(&*hero, [this](const WeaponHitEventData& hit) {
      hits.push_back(Format("{0}{1}", NameOf(hit.AttackType), hit.IsSkill ? " by skill" : ""));
    });
  }
  EquippedWeaponRuntime& Weapon() const { return *hero->Loadout->CurrentMainWeapon; }
  PlayerCombatController& Combat() const { return *hero->CombatController; }

  auto Entry(bool isSkill) const {
    return std::make_shared<RuntimeAttackEntry>(
        RuntimeAttackEntry{.Attack = isSkill ? Weapon().ActiveSkillDefinition : Weapon().ActiveAttackDefinition.front(),
                           .WeaponInstance = Weapon().Instance,
                           .Group = WeaponRuntimeGroup::MainWeapon,
                           .IsSkill = isSkill});
  }
  // Sends the events in the order of a clip. The engine runs while the hitbox is open, so that it
  // can meet the targets before it is closed.
  void PlayClip() {
    Combat().OnAttackStartEvent();
    Combat().OnAttackHitEvent();
    engine.Run(0.1);
    Combat().OnCurrentMeleeAttackStopCheckHitbox();
    Combat().OnAttackEndEvent();
  }

  Ref<PlayerInstance> hero;
  std::vector<std::string> hits;
};

}  // namespace

TEST_F(ComboTest, EachBlowStrikesEachEnemyOnceAndKnocksItBackByItsOwnForce) {
  const auto near = MakeTarget({0, 0, 1.5f}), beside = MakeTarget({1, 0, 1.5f}), behind = MakeTarget({0, 0, -1.5f});
  // Gives the hero time to notice the targets; a blow without one is refused.
  engine.Run(0.2);
  for (int blow = 0; blow < 3; ++blow) {
    EXPECT_TRUE(Combat().TryBeginManualAttack());
    EXPECT_FALSE(Combat().TryBeginManualAttack()) << "one at a time";
    PlayClip();
    engine.Run(1);
  }
  // Had the chain gone on, the second blow would have been the one with CauseKnockBack false.
  // Three equal pushes show that each blow was step 0 again.
  EXPECT_THAT(PushesOf(near), ElementsAre(0.5f, 0.5f, 0.5f)) << "each came too late for the chain";
  EXPECT_THAT(PushesOf(beside), ElementsAre(0.5f, 0.5f, 0.5f));
  EXPECT_THAT(PushesOf(behind), ElementsAre());
  // Three blows on two enemies; the one behind is nearer than the one beside, but out of the
  // swing.
  EXPECT_EQ(hits.size(), 6u);
  EXPECT_EQ(hits.front(), "Melee");
}

TEST_F(ComboTest, ASkillIsToldAsSuchAndDoesNotCountAsABlow) {
  const auto enemy = MakeTarget({0, 0, 1.5f});
  engine.Run(0.2);
  EXPECT_TRUE(Combat().TryBeginAutoAttack(Entry(false)));
  PlayClip();
  EXPECT_TRUE(Combat().IsCurrentMainComboAttack(Weapon().ActiveAttackDefinition[1]));
  // The skill follows without any engine time in between, and the chain must still point at its
  // second attack afterwards.
  EXPECT_TRUE(Combat().TryBeginAnimatedRuntimeAttack(Entry(true), enemy));
  PlayClip();
  EXPECT_TRUE(Combat().IsCurrentMainComboAttack(Weapon().ActiveAttackDefinition[1]));
  EXPECT_THAT(hits, ElementsAre("Melee", "TornadoSlashes by skill"));
  EXPECT_THAT(PushesOf(enemy), ElementsAre(0.5f, 3));
}

TEST_F(ComboTest, OnlyTheMainWeaponsAttacksNeedABlow) {
  MakeTarget({0, 0, 1.5f});
  engine.Run(0.2);
  const auto begins = [&](bool waitsForGesture, WeaponRuntimeGroup group) {
    // Works on a copy, so that the weapon's own definition keeps its setting.
    const auto attack = std::make_shared<AutoAttackDefinition>(*Weapon().ActiveAttackDefinition.front());
    attack->RequiresAnimation = waitsForGesture;
    return Combat().TryBeginAutoAttackForRuntimeAttack(attack, group);
  };
  // Accepted without starting a blow, although the attack asks for an animation: the group decides
  // here.
  EXPECT_TRUE(begins(true, WeaponRuntimeGroup::BuiltInFallback));
  EXPECT_FALSE(Combat().IsPerformingAttack());
  EXPECT_TRUE(begins(true, WeaponRuntimeGroup::MainWeapon));
  EXPECT_FALSE(begins(true, WeaponRuntimeGroup::MainWeapon));
  EXPECT_TRUE(begins(false, WeaponRuntimeGroup::MainWeapon)) << "it breaks off the other";
  // The hitbox is opened and closed before the engine runs, so nothing may be struck although an
  // enemy is in reach.
  Combat().OnCurrentMeleeAttackCheckHitbox();
  Combat().DeativeAllHitboxes();
  engine.Run(0.1);
  EXPECT_THAT(hits, ElementsAre());
}

TEST_F(ComboTest, WhatEndsABlowEarlyLeavesNothingOpen) {
  MakeTarget({0, 0, 1.5f});
  // Death stands last, so no blow has to begin after it.
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"a stagger", [&] { hero->MovementController->ApplyStagger(0.1f); }},
      {"another weapon", [&] { hero->Loadout->LoadoutChanged(); }},
      {"its death", [&] { GameplayEventManager::OnPlayerDeath(hero); }},
  };
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    // Lets the stagger and the pause after the previous blow pass before the next one begins.
    engine.Run(2);
    EXPECT_TRUE(Combat().TryBeginManualAttack());
    Combat().OnAttackHitEvent();
    engine.Run(0.04);
    // Emptied here, so that the last check of the round sees only hits that came after the end.
    EXPECT_EQ(std::exchange(hits, {}).size(), 1u);
    hero->Loadout->SetCurrentMainWeaponRenderer(false);  // it is thrown
    end();
    EXPECT_FALSE(Combat().IsPerformingAttack());
    for (const auto& part : hero->Owner().GetAllInChildren<MeshRenderer>()) EXPECT_TRUE(part->IsEnabled());
    EXPECT_FALSE(Combat().IsBladeHeld()) << "no blade stays stuck";
    Combat().OnAttackHitEvent();  // what is left of its clip
    Combat().OnCurrentMeleeAttackCheckHitbox();
    engine.Run(0.1);
    EXPECT_THAT(hits, ElementsAre());
  }
}

TEST_F(ComboTest, WhoBacksOffKeepsHisEyesOnTheEnemyUntilHeIsOutOfReach) {
  MakeTarget({0, 0, 1.5f});
  engine.Run(0.2);
  EXPECT_TRUE(Combat().TryBeginManualAttack());
  PlayClip();
  hero->MovementController->ApplyExternalMoveDirection({0, 0, -0.3f});
  // The enemy is at z = 1.5 and the range is 3, so reach ends near z = -1.5, measured between
  // centres. The slow retreat stays inside it, the run afterwards leaves it.
  engine.Run(0.5);
  EXPECT_LT(hero->Position().z, -0.5f);
  EXPECT_GT(hero->Owner().Forward().z, 0.9f) << "he shows his back between two blows";
  hero->MovementController->ApplyExternalMoveDirection({0, 0, -1});
  engine.Run(1);
  EXPECT_LT(hero->Owner().Forward().z, -0.9f) << "he runs away backwards";
}

TEST_F(ComboTest, AFightAllocatesNothing) {
  // With so much health no target dies, so the fight stays the same throughout.
  for (const float x : {-1.0f, 0.0f, 1.0f}) MakeTarget({x, 0, 1.5f})->SetOverrideHealth(1e9f);
  // Keeps the test's own list from growing while allocations are counted.
  hits.reserve(1000);
  // Without the skill the listener writes only "Melee", which fits into a string's inline buffer
  // in the usual standard libraries; "TornadoSlashes by skill" has 23 characters and would not.
  Weapon().ActiveSkillDefinition->Active = false;
  hero->PlayerAnimator()->SetEnabled(true);
  hero->AutoAttackController->SetAutoCombatState(true);
  Navigation::BuildNow();
  // Whatever is allocated once, on first use, is allocated here, before the counting starts.
  engine.Run(6);
  const Allocations allocations;
  engine.Run(4);
  EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(ComboTest, NoBlowBeginsWithoutAWeaponOrATarget) {
  EXPECT_FALSE(Combat().TryBeginManualAttack());
  EXPECT_FALSE(Combat().IsPerformingAttack());
  MakeTarget({0, 0, 1.5f});
  engine.Run(0.2);
  hero->AnimationHandler->AnimatorReady = false;
  EXPECT_FALSE(Combat().TryBeginManualAttack());
  hero->AnimationHandler->AnimatorReady = true;
  // The target is there and the animator is ready again, so the missing weapon is the only reason
  // left to refuse.
  hero->Loadout->RemoveEquippedWeapon("sword");
  EXPECT_FALSE(Combat().TryBeginManualAttack());
}
