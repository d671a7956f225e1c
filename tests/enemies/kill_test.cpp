// What a kill earned is never lost and never paid twice, whatever ends the game and at whatever moment.
#include <gtest/gtest.h>

#include "tests/enemies/wilderness.h"

using namespace game;

namespace {

// The first kill pays 40 gems and a weapon instead of the usual 10 gems. The point then stays
// empty for 600 s, which the test below lets pass.
constexpr const char* Boss = R"({"regionId": 3, "enemyId": 7, "spawnCount": 1, "pointCooldown": 600,
  "Rewards": [{"RewardType": "Gem", "Quantity": 10}],
  "FirstBonusRewards": [{"RewardType": "Gem", "Quantity": 40}, {"RewardType": "Weapon", "ItemId": 111, "Quantity": 1}]})";
constexpr const char* Slimes = R"({"regionId": 1, "enemyId": 1, "spawnCount": 1, "pointCooldown": 8,
  "Rewards": [{"RewardType": "Gem", "Quantity": 3}, {"RewardType": "UpgradeStone", "Quantity": 5}]})";

enum class End { Quit, Paused, LeftTheWorld, Killed };

// Only Quit ends in an orderly way. A paused game and one whose world is gone are killed
// afterwards, so they have to have stored everything by then.
void EndGame(Wilderness& game, End end) {
  if (end == End::Paused) App::SetPaused(true);
  if (end == End::LeftTheWorld) {
    Destroy(game.world);
    game.Pass(35);
    game.Run(0.2);  // the next save
  }
  game.BeginAgain(end == End::Quit ? PlayerGame::Ending::Quit : PlayerGame::Ending::Killed);
}

}  // namespace

TEST(Kill, PaysWhateverEndsTheGameMeanwhile) {
  // Twelve games: each ending at four moments after the kill, from the very frame of it to 2.2 s
  // later.
  for (const End end : {End::Quit, End::Paused, End::LeftTheWorld})
    for (const double seconds : {0.0, 0.3, 1.7, 2.2}) {
      SCOPED_TRACE(Format("end {0} after {1} s", end, seconds));
      Wilderness game(Slimes);
      game.Slay(game.AwaitEnemy());
      game.Run(seconds);
      EndGame(game, end);
      EXPECT_EQ(game.Player().Gem, 3);
      EXPECT_EQ(game.Player().UpgradeStone, 5);
    }
}

// The device gives up at one change of its files after the other: whatever was stored by then belongs together.
TEST(Kill, OfABossIsStoredWithAllThatItEarnedOrNotAtAll) {
  int remembered = 0;
  // Each round lets one more change of the files through. It goes on until three games have
  // remembered the kill, so the rounds cover the time before, during and after the storing.
  for (int lastChange = 0; remembered < 3; ++lastChange) {
    SCOPED_TRACE(Format("after {0} changes", lastChange));
    ASSERT_LT(lastChange, 40);
    Wilderness game(Boss);
    // Stores the beginning before changes are counted, so that the count starts with those after
    // it.
    DataManager::SaveData();
    const auto boss = game.AwaitEnemy();
    const auto changes = std::make_shared<std::atomic<int>>(0);
    game.Disk().onChange = [=](std::string_view, const std::string&) {
      if (++*changes > lastChange) throw std::runtime_error("the device is off");
    };
    game.Slay(boss);
    game.Run(3);
    game.BeginAgain(PlayerGame::Ending::Killed);
    game.TakeProblems();  // what could not be written any more
    const bool isKilled = DataManager::IsBossKilled(7);
    // Gems, weapon and the kill itself have to agree: either all are there or none is.
    EXPECT_EQ(game.Player().Gem, isKilled ? 40 : 0);
    EXPECT_EQ(game.Player().OwnedWeapons.size(), isKilled ? 2u : 1u);
    game.Run(3);
    EXPECT_EQ(game.TheEnemy() == nullptr, isKilled);
    game.Run(4);
    EXPECT_EQ(game.Player().MapStage, isKilled ? 2 : 1);
    remembered += isKilled;
    game.Pass(600);
    game.Run(2);
    game.Slay(game.AwaitEnemy());
    game.Run(3);
    // Whoever kept the first kill gets the usual 10 on top of 40. Whoever lost it gets the first
    // bonus now, and so has 40.
    EXPECT_EQ(game.Player().Gem, isKilled ? 50 : 40);
  }
}

TEST(Kill, OfABossIsSafeAFrameLater) {
  Wilderness game(Boss);
  game.Slay(game.AwaitEnemy());
  // Only 0.04 s pass before the game is killed, which leaves a few frames for storing the whole
  // reward.
  game.Run(0.04);
  game.BeginAgain(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 40);
  EXPECT_EQ(game.Player().OwnedWeapons.size(), 2u);  // one was there
}
