/*
 * Checks the way from stats and weapons to damage: building attack payloads, turning them into
 * whole damage, finding whom a collider belongs to, and preparing a weapon's attacks. The last
 * tests rate weapons and saved players without a fight. Expected values follow from small made-up
 * configs, so a change of formula shows up as a different number. The active game mode and the
 * cache of damage targets outlive a single call, and the tests that touch them reset them.
 */
#include <gtest/gtest.h>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/hits/damage_calculator.h"
#include "combat/records/combat_runtime.h"
#include "combat/records/weapon_runtime_data.h"
#include "config/assets/equipment_assets.h"
#include "config/config_holder.h"
#include "core/game_mode.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/base/register.h"
#include "engine/space/collider.h"
#include "save/records/player_data.h"
#include "tests/support/made_enemy.h"
#include "tests/support/stepped_engine.h"

using namespace game;

TEST(Damage, IsWholeAtLeastOneAndCutByArmour) {
  struct Case {
    AttackPayload payload;
    float armor, damage;
    bool critical;
  };
  // The armour's share is taken off first: 10 * (1 - 0.5) = 5. The skill's percentage counts only
  // with IsSkill, 12.5 coming out as 12. Both 0.3 and the negative result of armour 1.2 are lifted
  // to 1. A CritChance of 2 makes the critical hit certain, and 3 * 1.5 = 4.5 comes out as 4.
  const Case cases[] = {
      {{.BaseDamage = 10}, 0.5f, 5, false},
      {{.BaseDamage = 10, .SkillDamagePercentage = 1.25f, .IsSkill = true}, 0, 12, false},
      {{.BaseDamage = 10, .SkillDamagePercentage = 1.25f}, 0, 10, false},
      {{.BaseDamage = 0.3f}, 0, 1, false},
      {{.BaseDamage = 50}, 1.2f, 1, false},
      {{.BaseDamage = 3, .CritChance = 2, .CritDamagePercentage = 1.5f}, 0, 4, true},
  };
  for (const Case& c : cases) {
    const DamageResult result = CombatSharedAttributes::EvaluateDamage(c.payload, c.armor);
    EXPECT_EQ(result.FinalDamage, c.damage);
    EXPECT_EQ(result.IsCritical, c.critical);
  }
}

TEST(Damage, APlayersAttackJoinsWeaponAndStats) {
  engine::SteppedEngine engine;
  StatDefinitionDatabase definitions({{.StatType = StatType::SlashAttack, .BaseValue = 7},
                                      {.StatType = StatType::MagicAttack, .BaseValue = 20},
                                      {.StatType = StatType::CritChance, .BaseValue = 0.1f},
                                      {.StatType = StatType::LifeSteal, .BaseValue = 0.01f},
                                      {.StatType = StatType::SkillDamage, .BaseValue = 2}});
  const auto stats = engine::SceneObject::Make("player")->Add<CharacterStats>();
  stats->Initialize(engine::Ref<StatDefinitionDatabase>(definitions));
  stats->AddModifier(std::make_shared<StatModifier>(StatType::SkillDamage, StatModifierType::Flat, 1, StatSource()));
  WeaponConfig wand{.StatBonuses = {{StatType::MagicAttack, StatModifierType::PercentAdd, 0.5f}},
                    .DamageType = DamageType::Magic,
                    .SkillDamage = 1.2f};
  wand.WeaponStat.LifeSteal = 0.02f;
  const WeaponRuntimeData weapon{&wand, 5};
  const AttackPayload skill = CombatSharedAttributes::GeneratePlayerAttackPayload(stats, &weapon, true);
  // The wand's damage type picks MagicAttack: 20 * 1.5 from the wand's bonus, plus its 5, is 35.
  // Life steal simply adds up, 0.01 + 0.02.
  EXPECT_FLOAT_EQ(skill.BaseDamage, 35);
  EXPECT_FLOAT_EQ(skill.LifestealRate, 0.03f);
  // Skill damage grows by how far the stat stands above its base: from 2 to 3 is a half, so 1.2
  // becomes 1.8.
  EXPECT_FLOAT_EQ(skill.SkillDamagePercentage, 1.2f + 0.5f * 1.2f);
  const AttackPayload fist = CombatSharedAttributes::GeneratePlayerAttackPayload(stats, nullptr, false);
  // Without a weapon the SlashAttack of 7 is used, with 1 in place of the weapon's damage.
  EXPECT_FLOAT_EQ(fist.BaseDamage, 8);

  // The growth is measured against the base value, so a base of 0 would mean dividing by zero; the
  // result must stay finite.
  stats->SetBaseValue(StatType::SkillDamage, 0);  // nothing to grow from
  EXPECT_TRUE(
      std::isfinite(CombatSharedAttributes::GeneratePlayerAttackPayload(stats, &weapon, true).SkillDamagePercentage));
}

// However strong a mode makes its enemies, and whomever these call: armour is worth something, and never everything.
TEST(Damage, ArmourIsMeasuredByTheLandAndInAHallByTheBlow) {
  // The using-declaration makes SetActive callable from the test, which can then switch modes
  // without starting one.
  struct Visit : GameMode {
    using GameMode::SetActive;
  };
  engine::SteppedEngine engine;
  const auto enemy = MakeEnemy();
  enemy->SetArmorReductionK(150);
  const auto measure = [&](float attack) {
    enemy->characterStats->SetBaseValue(StatType::Attack, attack);
    return CombatSharedAttributes::GenerateEnemyAttackPayload(enemy, false).K;
  };
  EXPECT_EQ(measure(100), 150);
  // Outside the tower K is the enemy's own 150, whatever its attack.
  EXPECT_EQ(measure(900), 150);
  Visit::SetActive(GameModeType::TowerClimbing);
  const float weak = measure(100);
  EXPECT_GT(weak, 0);
  // In the tower K grows in proportion to the attack: nine times the attack, nine times K.
  EXPECT_FLOAT_EQ(measure(900), 9 * weak);
  // The mode isn't tied to this test's objects, so it must be set back or later tests would run in
  // the tower.
  Visit::SetActive(GameModeType::None);
}

namespace {

// The least that can be hit: it answers each question about position with its own object and
// ignores damage. The collider test needs only its identity.
class Statue : public engine::Component, public IDamageable {
 public:
  engine::Ref<engine::SceneObject> Transform() override { return engine::Ref<engine::SceneObject>(Owner()); }
  engine::Ref<engine::SceneObject> PivotTransform() override { return Transform(); }
  bool MultipleLockTargetPosition() override { return false; }
  engine::Ref<engine::SceneObject> GetNearestTargetLockPos(engine::Ref<engine::SceneObject>) override {
    return Transform();
  }
  engine::Ref<engine::SceneObject> DamageNotifierPosition() override { return Transform(); }
  void ObjectTakeDamage(float, engine::Ref<IDamageSource>) override {}
  bool IsBehaviourActive() override { return true; }
  bool IsDead() override { return false; }
  bool IsDamageable() override { return true; }
  DamageResult ReceiveAttack(const AttackPayload&, engine::Ref<IDamageSource>) override { return {}; }
};

}  // namespace
COMPONENT(Statue)
COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)

TEST(Damage, ATouchedColliderLeadsToWhomItBelongs) {
  engine::SteppedEngine engine;
  const auto body = engine::SceneObject::Make("body"), hand = engine::SceneObject::Make("hand", body),
             stone = engine::SceneObject::Make("stone");
  const auto palm = hand->Add<engine::SphereCollider>(), rock = stone->Add<engine::SphereCollider>();
  EXPECT_FALSE(CombatSharedAttributes::TryResolveDamageTarget(palm).IsResolved);
  const auto statue = body->Add<Statue>();
  // The first lookup failed and was kept, so the statue added since isn't seen until the cache is
  // cleared. Whoever makes an object damageable after it was touched has to reckon with this.
  EXPECT_FALSE(CombatSharedAttributes::TryResolveDamageTarget(palm).IsResolved) << "failures are remembered too";
  CombatSharedAttributes::ClearDamageTargetCache();
  const CachedDamageTarget found = CombatSharedAttributes::TryResolveDamageTarget(palm);
  EXPECT_TRUE(found.IsResolved);
  EXPECT_EQ(found.Damageable, engine::Ref<IDamageable>(statue));
  // The palm belongs to the hand, but the search climbs to the parent and gives the body that
  // carries the statue.
  EXPECT_EQ(found.Target, body);
  EXPECT_FALSE(CombatSharedAttributes::TryResolveDamageTarget(rock).IsResolved);
  EXPECT_FALSE(CombatSharedAttributes::TryResolveDamageTarget({}).IsResolved);
}

TEST(WeaponRuntimeData, PreparesAttacksForBothWaysOfWearingIt) {
  engine::SteppedEngine engine;
  WeaponConfig sword{.LevelBonusRatio = 0.1f, .DamageRadius = 4, .SkillCooldown = 9};
  sword.WeaponStat = {.BaseDamage = 10, .AttackSpeed = 2, .AttackRange = 5};
  WeaponDefinition definition{.AttackRate = 0.5f, .EquippedAttacks = {{}, {}}, .FloatingAttacks = {{}}};
  definition.EquippedAttacks[1].OverrideRange = true;
  definition.SkillAttack.WeaponAttackType = AttackType::AxeSmash;

  EquippedWeaponRuntime worn{.RuntimeData = std::make_shared<WeaponRuntimeData>()};
  // The weapon's data must be set first, as UpdateAttackDefinitions takes the attacks prepared
  // from it.
  worn.RuntimeData->SetData(sword, definition, 1);
  worn.UpdateAttackDefinitions();
  EXPECT_EQ(worn.ActiveAttackDefinition.size(), 2u);
  EXPECT_EQ(worn.ActiveAttackDefinition[0]->Cooldown, 0.5f);
  EXPECT_EQ(worn.ActiveAttackDefinition[0]->Range, 5);
  // The first attack takes the weapon's range of 5; the second has OverrideRange and keeps its own
  // 3.
  EXPECT_EQ(worn.ActiveAttackDefinition[1]->Range, 3);
  EXPECT_EQ(worn.ActiveSkillDefinition->AreaRadius, 4);
  EXPECT_EQ(worn.ActiveSkillDefinition->Cooldown, 9);
  EXPECT_EQ(definition.SkillAttack.Cooldown, 1) << "another who wears the same has its own";
  // The definition's rate of 0.5 is divided by the weapon's speed of 2. The attack's Cooldown
  // above stays at 0.5.
  EXPECT_EQ(worn.RuntimeData->GetAttackRate(), 0.25f);
  // An index past the end still gives an attack: with two of them, 3 leads to the second.
  EXPECT_EQ(worn.RuntimeData->GetAttackDefinition(WeaponMountMode::MainEquipped, 3), worn.ActiveAttackDefinition[1]);
  EXPECT_EQ(worn.RuntimeData->GetMaxAttackIndex(WeaponMountMode::FloatingEquipped), 1);

  worn.RuntimeData->UpgradeData(2);
  EXPECT_NEAR(worn.RuntimeData->CurrentDamage, 13.31f, 0.001f);
  // An upgrade prepares the attacks anew but doesn't refresh the list in worn, which still holds
  // the earlier ones.
  EXPECT_NE(worn.RuntimeData->GetAttackDefinition(WeaponMountMode::MainEquipped, 0), worn.ActiveAttackDefinition[0]);
}

TEST(DamageCalculator, GrowsWithTheLevel) {
  engine::SteppedEngine engine;
  const WeaponConfig weapon{.LevelBonusRatio = 0.1f, .WeaponStat = {.BaseDamage = 10}};
  EXPECT_FLOAT_EQ(DamageCalculator::GetWeaponDamage(weapon, 0), 10);
  EXPECT_FLOAT_EQ(DamageCalculator::GetWeaponDamage(weapon, 1), 10);
  // Levels 0 and 1 give the plain 10, while level 2 already carries three steps of 10%: 10 * 1.1 *
  // 1.1 * 1.1 = 13.31.
  EXPECT_NEAR(DamageCalculator::GetWeaponDamage(weapon, 2), 13.31f, 1e-3f);
  EXPECT_FLOAT_EQ(DamageCalculator::GetWeaponDamage({.LevelBonusRatio = 0.1f}, 9), 0);
}

TEST(DamageCalculator, RanksASavedPlayer) {
  engine::SteppedEngine engine;
  PlayerData player;
  for (const auto& [stat, value] : std::initializer_list<std::pair<StatType, float>>{{StatType::MaxHealth, 300},
                                                                                     {StatType::SlashDefense, 100},
                                                                                     {StatType::StrikeDefense, 100},
                                                                                     {StatType::PierceDefense, 100},
                                                                                     {StatType::MagicDefense, 100}})
    player.PlayerStats.push_back(PlayerStat{stat, value});
  const MapConfigData maps{.Maps = {{.MapId = 1, .K = 50}, {.MapId = 2, .K = 150}}};
  // K is averaged over the maps before the resistance is worked out: (50 + 150) / 2 = 100, and 100
  // / (100 + 100) = 0.5. Averaging the resistances of the two maps would give about 0.53.
  EXPECT_FLOAT_EQ(DamageCalculator::CalculateAvgDamageResistantByPlayerData(&player, maps, {}), 0.5f);
  // Taking half of each blow doubles the health: 300 / (1 - 0.5) = 600.
  EXPECT_FLOAT_EQ(DamageCalculator::CalculateEffectiveHealthByPlayerData(&player, maps, {}), 600);
  // Without maps there is no K to average; the answer is 0, as it is for no player or a stat the
  // save doesn't hold.
  const MapConfigData nowhere;
  EXPECT_EQ(DamageCalculator::CalculateCombatPowerByPlayerData(&player, &nowhere, 1, {}), 0);
  EXPECT_EQ(DamageCalculator::CalculateCombatPowerByPlayerData(nullptr, &maps, 1, {}), 0);
  EXPECT_EQ(DamageCalculator::CalculateFinalStat(&player, StatType::DropRate, {}), 0);
}
