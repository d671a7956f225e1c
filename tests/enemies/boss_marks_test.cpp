// Bosses strike where they marked the ground, and nowhere else, and each blow is heard.
#include <map>

#include "engine/sound/loudspeaker.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "tests/enemies/boss_fight.h"
#include "tests/support/marks.h"

namespace game {
namespace {

// Checks that bosses announce their blows on the ground and by sound. Await starts one attack,
// puts the hero on a place measured from the boss, and then follows the marks around him and his
// health frame by frame. A hit needs a mark that was there shortly before, and a mark that ends
// over him needs a hit. The tests send it through bosses, phases, attacks and places; the last one
// measures the silence before a hit instead.
struct BossMarks : Bosses {
  // It begins on a hero so far away, who then waits at this place of the boss's own for what will come.
  void Await(const std::string& name, int phase, int attack, Vector3 place, float distance = 3.2f) {
    constexpr double Frame = 1.0 / 30;
    constexpr double Charge = 0.6;  // the longest from the mark's end until it arrives
    // He must be this far inside the edge before a mark obliges the boss to hit him, so borderline
    // cases do not count.
    constexpr float Bit = 0.15f;
    SCOPED_TRACE(Format("{0}, phase {1}, attack {2}, at {3} {4}", name, phase, attack + 1, place.x, place.z));
    const auto boss = Meet(name, phase);
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Health->ResetHealth();
    Stand(boss->Position() + Vector3{0, 0, -distance});
    ASSERT_TRUE(Bosses::Await(boss, attack));
    // The attack is already running when he moves, so the boss chose it for the old distance. The
    // place turns with the boss: positive z lies ahead of it.
    Stand(boss->Owner().ToWorld(place));
    const float health = hero->Health->GetCurrentHealth();
    std::map<const EnemyAttackIndicatorObject*, bool> marks;  // and whether the hero is within
    // Starts far above Charge, so a hit without any mark before it fails.
    double unmarked = 100;
    bool isDue = false;
    const auto isHit = [&] { return hero->Health->GetCurrentHealth() < health; };
    for (double passed = 0; passed < 12 && boss->combatHandler->IsPerformingAttack() && !isHit(); passed += Frame) {
      game.Frame(Frame);
      unmarked += Frame;
      // Takes over the marks of the last frame and leaves an empty map for this one. Both are
      // needed to notice which have gone.
      const auto before = std::exchange(marks, {});
      for (const auto& mark : Marks::Seen()) {
        const float outside = Marks::OutsideOf(mark->Owner(), hero->Position());
        marks[&*mark] = outside < -Bit;
        // Here a mark counts even if it ends short of his centre, by less than Marks::Body. This
        // is more generous than the line above, since it only has to explain a hit.
        if (outside < Marks::Body) unmarked = 0;
      }
      // A mark that he stood well within and that is now gone means that a blow is due. Once set,
      // this stays so until the loop ends.
      for (const auto& [mark, isWithin] : before) isDue |= isWithin && !marks.contains(mark);
    }
    // A hit 15 frames after the last mark makes 0.5 seconds and passes; 20 frames make about 0.67
    // and fail.
    if (isHit())
      EXPECT_LT(unmarked, Charge) << "struck out of the blue";
    else
      EXPECT_FALSE(isDue) << "nothing came";
  }
};

TEST_F(BossMarks, TellWhereItHurts) {
  ASSERT_NO_FATAL_FAILURE(Enter());
  // Await brings the boss anew for each place. The list of attacks is a copy made beforehand, so
  // the loop can go on after the boss it came from has been replaced.
  for (const std::string& name : Names())
    for (int phase = 1; Meet(name, phase); ++phase)
      for (const int attack : AttacksOf(*yard->Boss()->combatHandler.As<EnemyHybridCombat>()))
        for (const Vector3 place : {Vector3{0, 0, 2.6f}, {1.5f, 0, 4}, {-2.6f, 0, 3}, {0, 0, 7}, {3, 0, -1}})
          Await(name, phase, attack, place);
}

// One sees over it, but nobody gets through.
TEST_F(BossMarks, TellItAlsoWhereAWallIsInTheWay) {
  constexpr float Distance = 8;
  ASSERT_NO_FATAL_FAILURE(Enter());
  // The block is 12 wide and 0.8 deep, so it reaches from z -4.9 to -4.1, and it is 0.9 high.
  Instantiate(Templates::Get("stroll/block"), {1000, 0.45f, -4.5f}, {})->SetLocalScale({12, 0.9f, 0.8f});
  game.Run(1);
  // Only attacks with a range beyond 8 are tried, because the hero waits at that distance while
  // the boss has to begin.
  for (const std::string& name : Names())
    for (int phase = 1; Meet(name, phase); ++phase)
      for (const int attack : AttacksOf(*yard->Boss()->combatHandler.As<EnemyHybridCombat>()))
        for (const Vector3 place : {Vector3{0, 0, 8}, {0, 0, 2.6f}, {0, 0, 3.6f}, {2, 0, 3}})
          if (yard->Boss()->combatHandler->FindAttack(attack)->maxRange > Distance)
            Await(name, phase, attack, place, Distance);
}

TEST_F(BossMarks, AreFollowedByABlowThatIsHeard) {
  constexpr double Frame = 1.0 / 30, Near = 0.2;
  ASSERT_NO_FATAL_FAILURE(Enter());
  // The sounds of his own attacks would set silence back to zero and hide a blow that makes none.
  hero->Owner().GetInChildren<PlayerAutoAttackController>()->SetEnabled(false);
  double silence = 0;
  Loudspeaker::Began().Add(nullptr, [&](const std::string& name) {
    // This sound comes from the hero being hit. If it counted, each hit would vouch for itself.
    if (name != "hurt") silence = 0;  // the hero's own
  });
  for (const std::string& name : Names())
    for (int phase = 1; Meet(name, phase); ++phase)
      for (const int attack : AttacksOf(*yard->Boss()->combatHandler.As<EnemyHybridCombat>())) {
        SCOPED_TRACE(Format("{0}, phase {1}, attack {2}", name, phase, attack + 1));
        const auto boss = Meet(name, phase);
        hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
        hero->Health->ResetHealth();
        Stand(boss->Position() + Vector3{0, 0, -3.4f});
        ASSERT_TRUE(Bosses::Await(boss, attack));
        const float health = hero->Health->GetCurrentHealth();
        // Set once the attack has begun, so that an earlier sound cannot stand in for that of the
        // blow.
        silence = 100;
        const auto isHit = [&] { return hero->Health->GetCurrentHealth() < health; };
        while (boss->combatHandler->IsPerformingAttack() && !isHit()) game.Frame(Frame), silence += Frame;
        // An attack that missed has no moment to compare a sound with.
        if (!isHit()) continue;
        // A sound in the same frame as the hit gives one frame, about 0.03 seconds; five frames
        // still pass.
        EXPECT_LT(silence, Near);
      }
}

}  // namespace
}  // namespace game
