// A new account, played by a finger: with an app that dies at any moment, and a network that comes and goes.
// `tools/first_hour FOLDER` plays a whole hour and leaves a page about it.
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/base/random.h"
#include "tests/app/first_hour/hour_book.h"
#include "tests/support/game_server.h"

using namespace game;

namespace {

struct Hour {
  explicit Hour(uint64_t seed) {
    Random::Seed(seed);
    game.UseNetwork();
    game.Phone().isOnline = true;
    Start();
  }

  // Plays in slices of 60 to 400 seconds, the last one cut to what is left: of 180 seconds, a
  // first slice of 100 leaves at most 80. Between two slices either the app is killed or the
  // network changes, but not after the last.
  void Play(double seconds) {
    for (const double end = book.Seconds() + seconds; book.Seconds() < end;) {
      player.Play(std::min(end - book.Seconds(), double{Random::Between(60.0f, 400.0f)}));
      if (book.Seconds() < end) Random::Chance(0.5f) ? Kill() : ChangeNetwork();
    }
  }

  // The order of these members matters: book and player refer to game, so it is built first. The
  // server is built after them, yet before the constructor's body calls Start, which needs it.
  RunningGame game{"FirstHour"};
  HourBook book{game};
  OneFinger player{game, [this] { book.Frame(); }};

 private:
  void Start() {
    server_.Serve();
    game.Start();
  }
  void Kill() {
    book.Note("the app is killed");
    game.Kill();
    Start();
  }
  void ChangeNetwork() {
    bool& isOnline = game.Phone().isOnline;
    isOnline = !isOnline;
    book.Note(isOnline ? "the network comes" : "the network goes");
  }

  GameServer server_;
};

// Text that does not begin with a number counts as 0, not as the fallback.
double Setting(const char* name, double otherwise) {
  const char* const value = std::getenv(name);
  return value ? std::atof(value) : otherwise;
}

}  // namespace

TEST(FirstHour, IsPlayedByAFinger) {
  Hour hour(static_cast<uint64_t>(Setting("SEED", 1)));
  hour.player.carelessness = static_cast<float>(Setting("CARELESS", 0));
  hour.player.hero = static_cast<int>(Setting("HERO", 0));
  if (const double length = Setting("FILM", 0)) hour.book.Film(Setting("FROM", 0), length, Setting("STEP", 1));
  hour.Play(60 * Setting("MINUTES", 3));
  if (RunningGame::TakesPictures()) hour.book.Write(std::getenv("PICTURES"), hour.player);
  // Compared with an empty list, so that a failure prints the entries themselves.
  EXPECT_EQ(hour.book.Problems(), std::vector<std::string>());
  EXPECT_EQ(hour.player.puzzles, std::vector<std::string>());
  EXPECT_THAT(hour.player.deeds, testing::Contains(testing::HasSubstr("claims quest"))) << "he gets nowhere";
}
