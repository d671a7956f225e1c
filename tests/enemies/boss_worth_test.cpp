// Whether all bosses are worth a fight: each can be dodged, and none is far more dangerous than the others. To see how much
// each of their attacks hurts:
//   KINDS="titan aegor" build/test_enemies --gtest_filter=BossWorth.*
#include <algorithm>
#include <map>

#include "enemies/rewards/enemy_reward.h"
#include "engine/picture/camera.h"
#include "tests/enemies/wary_hero.h"

namespace game {
namespace {

// Lets a hero fight each boss for a set time and compares what the attacks do to him. Fight plays
// frame by frame, with or without dodging, and books lost health under the attack that began last.
// Damage is kept as a multiple of the boss's own attack value, so bosses of different strength can
// be compared. The tests then set limits on the share of hits and on the spread of damage, and
// look at where rewards hang.
struct BossWorth : WaryHero {
  struct Wounds {
    int attacks = 0, hits = 0;
    double damage = 0;  // 1: as much as its Attack says
  };
  // By attack.
  std::map<std::string, Wounds> Fight(const std::string& name, bool dodges, double seconds) {
    constexpr double Frame = 1.0 / 30;
    yard->Choose(name);
    MakeImmortal();
    const auto boss = yard->Boss();
    const double one = double{boss->GetStat(StatType::Attack)};
    std::map<std::string, Wounds> all;
    // Stands for damage taken before the first attack has begun.
    std::string attack = "-";
    bool wasAttacking = false, isHit = false;
    double health = double{hero->Health->GetCurrentHealth()};
    for (double passed = 0; passed < seconds; passed += Frame) {
      Play(Frame, dodges);
      boss->Heal(boss->MaxHealth());  // only what it brings along can be killed
      const bool isAttacking = boss->combatHandler->IsPerformingAttack();
      // Only the step from not attacking to attacking counts as a new attack. What hurts after its
      // end is still booked under it until the next begins.
      if (isAttacking && !wasAttacking)
        attack = boss->combatHandler->CurrentAttack().triggerName, ++all[attack].attacks, isHit = false;
      wasAttacking = isAttacking;
      const double lost = std::exchange(health, double{hero->Health->GetCurrentHealth()}) - health;
      // With an attack value of 50, a loss of 75 adds 1.5. Further losses during the same attack
      // add damage but no second hit.
      if (lost > 0) all[attack].damage += lost / one, all[attack].hits += !std::exchange(isHit, true);
    }
    if (kinds)
      for (const auto& [trigger, wounds] : all)
        std::printf("%s, dodges: %d, %s: %d of %d hit, %.1f each\n", name.c_str(), dodges, trigger.c_str(), wounds.hits,
                    wounds.attacks, wounds.damage / std::max(wounds.attacks, 1));
    return all;
  }
  // Those of the raid count what the player deals until he falls.
  std::vector<std::string> Ordinary() const {
    std::vector<std::string> names = Names();
    std::erase_if(names,
                  [](const std::string& name) { return name == "bishop" || name == "knight" || name == "rook"; });
    return names;
  }
};

TEST_F(BossWorth, WhoReadsTheGroundWalksOutOfTheirWay) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const std::string& name : Ordinary()) {
    Wounds all;
    for (const auto& [attack, wounds] : Fight(name, true, 45)) all.attacks += wounds.attacks, all.hits += wounds.hits;
    // Whole numbers are divided, so 10 attacks allow 3 hits and 2 attacks allow none.
    EXPECT_LE(all.hits, all.attacks / 3) << name;
  }
}

TEST_F(BossWorth, NoneIsTwiceAsDangerousAsTheOthers) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  std::vector<std::pair<double, std::string>> dangers;
  for (const std::string& name : Ordinary()) {
    double damage = 0;
    for (const auto& [attack, wounds] : Fight(name, false, 60)) damage += wounds.damage;
    dangers.emplace_back(damage, name);
  }
  // Pairs are ordered by damage first, so the mildest boss is at the front and the harshest at the
  // back, each with its name for the message.
  std::ranges::sort(dangers);
  // The middle of the sorted list is the measure, which one extreme boss can hardly shift. If it
  // is 100, the others must lie above 55 and below 180.
  const double usual = dangers[dangers.size() / 2].first;
  EXPECT_GT(dangers.front().first, usual * 0.55) << dangers.front().second;
  EXPECT_LT(dangers.back().first, usual * 1.8) << dangers.back().second;
}

TEST_F(BossWorth, WhatTheTallestLeaveCanBeSeenFromAfar) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const char* name : {"titan", "pitcherlurk"}) {
    SCOPED_TRACE(name);
    yard->Choose(name);
    MakeImmortal();
    // It must stay where it is, so that the view is measured with the hero 6 away.
    yard->Boss()->SetActiveBehaviour(false);
    Stand(yard->Boss()->Position() + Vector3{0, 0, -6});
    game.Run(2);
    const auto rewards = yard->Boss()->GetInChildren<EnemyReward>();
    // In the viewport 1 is the upper edge, so the reward must lie a little below it.
    EXPECT_LT(Camera::Main()->ToViewport(rewards->Position()).y, 0.97f);
  }
}

}  // namespace
}  // namespace game
