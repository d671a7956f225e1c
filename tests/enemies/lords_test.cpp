// What the Paladin, the dragon, the Lanternback and the Overlord do that no other boss does.
#include "enemies/attacks/enemy_hitbox.h"
#include "tests/enemies/boss_fight.h"

namespace game {
namespace {

struct Lords : BossMoves {
  // How far the hero is thrown until `until`.
  float Thrown(double seconds) {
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
  EXPECT_LT(Thrown(2.1), 0.1f) << "two have struck";
  const float byTheLast = Thrown(1);
  EXPECT_GT(byTheLast, 1);
  End(paladin);

  Stand(paladin->Position() + Vector3{0, 0, -3});
  Begin(paladin, Light);
  EXPECT_GT(Thrown(3), 1.5f * byTheLast);
}

}  // namespace
}  // namespace game
