/*
 * Checks how timed effects on an enemy begin, add up and end. Each test applies buffs through
 * CharacterBuffs, mostly with a callback that configures them, lets the stepped engine run for
 * some seconds and then reads the enemy's stats or health. Two counters fed by the buffs' events
 * tell how many came and went.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "tests/support/made_enemy.h"
#include "tests/support/stepped_engine.h"

using namespace game;
using testing::ElementsAre;

namespace {

class BuffsTest : public testing::Test {
 protected:
  BuffsTest() {
    buffs->OnBuffApplied.Add(&*buffs, [this](const CharacterBuffs::Buff&) { ++applied; });
    buffs->OnBuffRemoved.Add(&*buffs, [this](const CharacterBuffs::Buff&) { ++removed; });
    enemy->SetOverrideHealth(500);
    enemy->ObjectTakeDamage(400, nullptr);
  }
  float Attack() const { return enemy->GetStat(StatType::Attack); }

  engine::SteppedEngine engine;
  // The order of these members matters: the buffs are added to the enemy's object, so the enemy
  // must be made first.
  Ref<EnemyBase> enemy = MakeEnemy();
  Ref<CharacterBuffs> buffs = enemy->Owner().Add<CharacterBuffs>();
  int applied = 0, removed = 0;
};

}  // namespace

TEST_F(BuffsTest, ChangesOfStatsComeAndGoSideBySide) {
  const std::vector<EquipmentStatBonus> bonus{{StatType::Attack, StatModifierType::Flat, 10}};
  // Three separate buffs of +10 each. The one with -1 seconds doesn't run out and goes only with
  // RemoveAllBuffs.
  for (const float seconds : {2.0f, 5.0f, -1.0f})
    buffs->Apply<StatBuffFromConfig>(seconds, [&](auto& buff) { buff.Configure(bonus); });
  const float own = enemy->characterStats->GetBaseValue(StatType::Attack);
  EXPECT_EQ(Attack(), own + 30);
  engine.Run(2.1);
  EXPECT_EQ(Attack(), own + 20);
  EXPECT_EQ(buffs->CountBuffs<StatBuffFromConfig>(), 2);
  engine.Run(60);
  EXPECT_EQ(Attack(), own + 10);
  buffs->RemoveAllBuffs();
  EXPECT_EQ(Attack(), own);
  EXPECT_EQ(applied, 3);
  EXPECT_EQ(removed, 3);
}

TEST_F(BuffsTest, PoisonGrowsAndOthersGiveWay) {
  enemy->characterStats->SetBaseValue(StatType::Defense, 100);
  const auto poison = buffs->Apply<PoisonDebuff>(5);
  // A second dose joins the first buff, and its 50 seconds don't prolong the first one's 5.
  EXPECT_EQ(buffs->Apply<PoisonDebuff>(50), poison);
  EXPECT_EQ(poison->StackCount(), 2);
  EXPECT_FLOAT_EQ(enemy->GetStat(StatType::Defense), 80);
  engine.Run(5.1);
  EXPECT_EQ(enemy->GetStat(StatType::Defense), 100) << "all doses end together";

  buffs->Apply<InstantHealBuff>(5);  // of nothing: it stays
  EXPECT_TRUE(buffs->HasBuff<InstantHealBuff>());
  const int before = removed;
  buffs->Apply<InstantHealBuff>(5, [](auto& heal) { heal.Configure(0.1f, StatModifierType::PercentAdd); });
  EXPECT_EQ(removed, before + 1);
  EXPECT_FALSE(buffs->RemoveBuff<InstantHealBuff>()) << "a heal is over at once";
}

TEST_F(BuffsTest, HealsOnceASecond) {
  buffs->Apply<HealOverTimeBuff>(10, [](auto& heal) { heal.Configure(7, StatModifierType::Flat); });
  engine.Run(0.9);
  EXPECT_EQ(enemy->CurrentHealth(), 100);
  engine.Run(0.2);
  EXPECT_EQ(enemy->CurrentHealth(), 107);
  engine.Run(20);
  // Nine heals of 7 on top of 100 make 163; a tenth would give 170.
  EXPECT_EQ(enemy->CurrentHealth(), 163) << "the last second is its end";
}
