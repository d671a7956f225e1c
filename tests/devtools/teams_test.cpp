// Two teams that fight by themselves: ./play --content tests/content --scene Teams
#include <gmock/gmock.h>

#include "devtools/yards/pvp_game_master.h"
#include "player/health/player_health.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/support/finger.h"
#include "tests/support/yard_test.h"

using namespace game;

namespace {

// Lets two teams fight and checks the score, the return of the fallen and the Fight and Stop
// buttons. Touch taps a button of the HUD, and Score reads both teams from the game master afresh
// on each call. A team's score counts the fallen of the other team, so a blow to one side shows in
// the other number.
struct Teams : YardTest {
  Teams() {
    Enter("Teams");
    match = FindFirst<PvPGameMaster>();
  }
  static void Touch(const char* button) { Tap(Root("HUD")->FindChild(std::string("Buttons/") + button)); }
  std::pair<int, int> Score() const { return {match->Team1().score, match->Team2().score}; }
  Ref<PvPGameMaster> match;
};

}  // namespace

TEST_F(Teams, TheFallenCountOnceAndComeBack) {
  Touch("Fight");
  const auto blue = match->Team1().players[0], red = match->Team2().players[0];
  // Only the two chosen fighters can die, so no other fall disturbs the exact scores below.
  for (const auto& team : {match->Team1(), match->Team2()})
    for (const auto& fighter : team.players) fighter->Health->IsImmortal = fighter != blue && fighter != red;
  blue->Health->Suffer(1e6f), red->Health->Suffer(1e6f);
  engine.Run(1);
  EXPECT_EQ(Score(), std::pair(1, 1));
  EXPECT_TRUE(blue->IsDead());
  // Dead after 1 second, back with full health after 3.1, and the score has not moved meanwhile.
  engine.Run(2.1);
  EXPECT_TRUE(blue->IsActive());
  EXPECT_EQ(blue->Health->GetHealthPercentage(), 1);
  EXPECT_EQ(Score(), std::pair(1, 1));

  blue->Health->Suffer(1e6f);
  engine.Run(1);
  EXPECT_EQ(Score(), std::pair(1, 2));
  Touch("Stop");
  EXPECT_EQ(Score(), std::pair(0, 0));
  const Vector3 place = blue->Position();
  // Longer than the 3.1 seconds after which he was back before, so a return still pending from his
  // last fall would show.
  engine.Run(5);
  EXPECT_LT(Distance(blue->Position(), place), 0.5f) << "nobody calls him back to the fight";
  Touch("Fight");
  engine.Run(0.1);
  EXPECT_TRUE(blue->IsActive());
}

TEST_F(Teams, FightUntilSomebodyFalls) {
  Touch("Weapons");
  for (const auto& fighter : match->Team1().players) EXPECT_TRUE(fighter->Loadout->CurrentMainWeapon);
  Touch("Colours");
  Touch("Fight");
  engine.Run(3);
  Keep("fight");
  // Nobody is immortal here, and both teams need a point before the time limit.
  EXPECT_TRUE(engine.RunUntil([&] { return Score().first > 0 && Score().second > 0; }, 180));
  Keep("score");
}
