/*
 * Checks how a StatContainer works out, clamps and announces its values, and how CharacterStats
 * passes changes on to the subscribers of one stat. The Stats fixture owns the engine, the
 * definitions, a container initialised from them and a count of the changes heard. The tests add
 * modifiers or set base values, then compare values, that count and the problems the engine
 * collected. The CharacterStats test borrows the fixture's definitions and engine.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

using Kind = StatModifierType;

struct Stats {
  Stats() {
    // The container is given the fixture's own definitions, so they are declared before it and
    // destroyed after it.
    container.Initialize(Ref<StatDefinitionDatabase>(definitions));
    container.OnStatChanged.Add(&owner, [this](StatType) { ++changes; });
  }
  // An order of -1 leaves the place in the calculation to the modifier's kind.
  StatContainer::ModifierPtr Add(StatType stat, Kind kind, float value, int order = -1, StatSource source = {}) {
    auto modifier = std::make_shared<StatModifier>();
    modifier->Init(stat, kind, value, order, source);
    container.AddModifier(modifier);
    return modifier;
  }
  engine::SteppedEngine engine;
  StatDefinitionDatabase definitions{
      {{.StatType = StatType::MaxHealth, .BaseValue = 100},
       {.StatType = StatType::MoveSpeed, .BaseValue = 9, .MaxValue = 10, .IsPercentage = true},
       {.StatType = StatType::DropRate, .BaseValue = 5, .MaxValue = 0}}};
  StatContainer container;
  engine::Object owner;
  int changes = 0;
};

}  // namespace

TEST(StatContainer, AppliesModifiersInOrderAndClamps) {
  struct Change {
    Kind kind;
    float value;
    int order;
  };
  // With order -1 flat values come first, then the sum of the added percents, then the multiplier:
  // (100 + 20) * 1.3 * 1.5 = 234. Given orders go before that, and a flat value in between splits
  // the percents: (100 * 1.1 + 10) * 1.1 = 132. An override beats the flat 50, and -500 stops at
  // 0.
  const std::pair<std::vector<Change>, float> cases[] = {
      {{}, 100},
      {{{Kind::PercentMultiply, 0.5f, -1},
        {Kind::PercentAdd, 0.1f, -1},
        {Kind::Flat, 20, -1},
        {Kind::PercentAdd, 0.2f, -1}},
       234},
      {{{Kind::PercentAdd, 0.1f, 200}, {Kind::Flat, 10, 250}, {Kind::PercentAdd, 0.1f, 260}}, 132},
      {{{Kind::Override, 7, -1}, {Kind::Flat, 50, -1}}, 7},
      {{{Kind::Flat, -500, -1}}, 0},
  };
  for (const auto& [modifiers, expected] : cases) {
    Stats stats;
    for (const Change& change : modifiers) stats.Add(StatType::MaxHealth, change.kind, change.value, change.order);
    EXPECT_NEAR(stats.container.GetStatValue(StatType::MaxHealth), expected, 1e-3f);
  }
  Stats stats;
  stats.Add(StatType::MoveSpeed, Kind::Flat, 5);
  EXPECT_EQ(stats.container.GetStatValue(StatType::MoveSpeed), 10);
  // A MaxValue of 0 is a real bound, not a missing one: MaxHealth names none and still reaches
  // 234.
  stats.container.SetBaseValue(StatType::DropRate, 6);
  EXPECT_EQ(stats.container.GetStatValue(StatType::DropRate), 0);
}

TEST(StatContainer, TellsOnlyOfRealChanges) {
  Stats stats;
  stats.Add(StatType::MaxHealth, Kind::Flat, 0);
  // As a float this still differs from 100, so the container has to compare with a tolerance.
  stats.container.SetBaseValue(StatType::MaxHealth, 100.00001f);
  stats.Add(StatType::Attack, Kind::Flat, 5);  // has no such stat
  EXPECT_EQ(stats.engine.TakeProblems().size(), 1u);
  EXPECT_EQ(stats.changes, 0);
  stats.Add(StatType::MaxHealth, Kind::Override, 7);
  EXPECT_EQ(stats.changes, 1);
  // The override still yields 7, so there is no change to tell of.
  stats.Add(StatType::MaxHealth, Kind::Flat, 5);
  EXPECT_EQ(stats.changes, 1);
}

TEST(StatContainer, ReportsAMissingDefinitionOnce) {
  Stats stats;
  EXPECT_EQ(stats.container.GetStatValue(StatType::Attack), 0);  // asking is no fault
  EXPECT_TRUE(stats.engine.Problems().empty());
  for (int i = 0; i < 3; ++i) stats.container.SetBaseValue(StatType::Attack, 5);
  stats.Add(StatType::Attack, Kind::Flat, 5);
  EXPECT_THAT(stats.engine.TakeProblems(), testing::ElementsAre(testing::HasSubstr("Attack")));
}

TEST(StatContainer, IsSettledBeforeItTells) {
  Stats stats;
  std::vector<float> sums;
  // Reads both stats at each notice, so one sent halfway would show as 104 or 119 instead of 100 +
  // 9.
  stats.container.OnStatChanged.Add(&stats.owner, [&](StatType) {
    sums.push_back(stats.container.GetStatValue(StatType::MaxHealth) +
                   stats.container.GetStatValue(StatType::MoveSpeed));
  });
  for (const bool all : {false, true}) {
    stats.Add(StatType::MaxHealth, Kind::Flat, 10, -1, "ring");
    stats.Add(StatType::MoveSpeed, Kind::Flat, -5, -1, "ring");
    sums.clear();
    all ? stats.container.ClearAllModifiers() : void(stats.container.RemoveAllModifiersFromSource("ring"));
    EXPECT_THAT(sums, testing::ElementsAre(109, 109));
  }
}

TEST(StatContainer, RemovesAllThatASourceAdded) {
  Stats stats;
  const auto ring = engine::SceneObject::Make("ring");
  stats.Add(StatType::MaxHealth, Kind::Flat, 10, -1, ring);
  stats.Add(StatType::MaxHealth, Kind::Flat, 10, -1, "sword-1");
  // A literal and a std::string with the same text are one source.
  stats.Add(StatType::MoveSpeed, Kind::Flat, -1, -1, std::string("sword-1"));
  stats.changes = 0;
  EXPECT_EQ(stats.container.RemoveAllModifiersFromSource("sword-1").size(), 2u);
  EXPECT_EQ(stats.changes, 2);
  // An empty source matches nothing, though the ring's modifier is still there.
  EXPECT_TRUE(stats.container.RemoveAllModifiersFromSource({}).empty());
  EXPECT_EQ(stats.container.RemoveAllModifiersFromSource(ring).size(), 1u);
  EXPECT_EQ(stats.container.GetStatValue(StatType::MaxHealth), 100);
}

namespace {
struct Watcher : engine::Object {
  void OnHealth(float value) { heard.push_back(value); }
  void Fail(float) { throw std::runtime_error("a watcher"); }
  // Unsubscribes during the notice itself; the minus sign tells its entry from those of OnHealth.
  void OnceOnly(float value) {
    heard.push_back(-value);
    stats->Unsubscribe(StatType::MaxHealth, this, &Watcher::OnceOnly);
  }
  std::vector<float> heard;
  engine::Ref<CharacterStats> stats;
};
}  // namespace

TEST(CharacterStats, CallsSubscribersOfOneStat) {
  Stats fixture;
  const auto stats = engine::SceneObject::Make("fighter")->Add<CharacterStats>();
  EXPECT_EQ(stats->GetStat(StatType::MaxHealth), 0);
  stats->Initialize(engine::Ref<StatDefinitionDatabase>(fixture.definitions));
  Watcher watcher;
  watcher.stats = stats;
  stats->Subscribe(StatType::MaxHealth, &watcher, &Watcher::Fail);  // stops nobody
  stats->Subscribe(StatType::MaxHealth, &watcher, &Watcher::OnHealth);
  stats->Subscribe(StatType::MaxHealth, &watcher, &Watcher::OnceOnly);
  stats->Subscribe(StatType::MoveSpeed, &watcher, &Watcher::OnHealth);
  stats->SetBaseValue(StatType::MaxHealth, 110);
  stats->SetBaseValue(StatType::MaxHealth, 120);
  // The first change gives 110 and -110, the second just 120, as OnceOnly is gone by then. Fail
  // throws both times, which makes the two problems below.
  EXPECT_EQ(watcher.heard, (std::vector<float>{110, -110, 120}));
  EXPECT_EQ(fixture.engine.TakeProblems().size(), 2u);
  stats->UnsubscribeAll(&watcher);
  stats->SetBaseValue(StatType::MoveSpeed, 4);
  EXPECT_EQ(watcher.heard.size(), 3u);
}
