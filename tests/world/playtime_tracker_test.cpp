/*
 * Lets a playtime tracker live through simulated frames, pauses and restarts, and checks what it
 * writes to the player record, which minutes it tells and how many saves go out.
 */
#include "world/playtime_tracker.h"

#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/base/loop.h"
#include "save/records/player_data.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct Playtime : testing::Test {
  Playtime() { Begin(); }
  void Begin() { SceneObject::Make("playtime")->Add<PlaytimeTracker>(); }
  void Play(int seconds) {
    for (int i = 0; i < seconds * 5; ++i) game.Frame(0.2);
  }
  float Written() { return game.Player().LifetimePlaytimeSeconds; }
  PlayerGame game;
};

}  // namespace

TEST_F(Playtime, IsWrittenInStepsAndWhenThePlayerLeaves) {
  Play(75);
  EXPECT_FLOAT_EQ(Written(), 60);
  App::SetPaused(true);
  EXPECT_NEAR(Written(), 75, 0.3f);
  Play(40);
  EXPECT_NEAR(Written(), 75, 0.3f);
  App::SetPaused(false);
  // The pause wrote the 15 s left over after 60, and the steps count on from there: 75 + 30 = 105,
  // with the 31st second not yet written.
  Play(31);
  EXPECT_NEAR(Written(), 105, 0.3f);
}

TEST_F(Playtime, TellsEachWholeMinuteOfThisRun) {
  game.Player().LifetimePlaytimeSeconds = 500;
  game.Hear(GameEvents::OnPlaytimeMinuteUpdated, "minute");
  Play(31);
  EXPECT_THAT(game.heard, ElementsAre());  // the minutes before
  game.Player().LifetimePlaytimeSeconds = 600;
  // The jump from about 500 to 600 and the half minute played make two notices together; the
  // swapped record below makes none.
  Play(30);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("minute", "minute"));
  DataManager::PlayerData = PlayerData{.LifetimePlaytimeSeconds = 36000};  // the save of another phone
  Play(30);
  EXPECT_THAT(game.heard, ElementsAre());
}

TEST_F(Playtime, IsSavedOnceForEachTimeAway) {
  const auto sent = [&] {
    // Sent() yields what is new since the last call, so the bare call below drops earlier saves
    // from the count.
    game.Run(0.2);
    return game.Sent().size();
  };
  game.Servers().On("api/player/save", {});
  game.Player().AccountId = "known";
  Play(10);
  sent();
  App::SetFocus(false);
  App::SetPaused(true);
  EXPECT_EQ(sent(), 1u);
  App::SetPaused(false);
  App::SetFocus(true);
  EXPECT_EQ(sent(), 0u);
  Play(10);
  game.Restart();
  EXPECT_NEAR(Written(), 20, 1);
  EXPECT_EQ(sent(), 1u);
}
