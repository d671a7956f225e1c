// What an hour of play was like: a line and a picture for each minute, how the time went, what the log said and which
// frames took long. Written as one page to look at.
//
//   HourBook book(game);
//   book.Frame();                        // instead of the game's, as often as one plays
//   book.Write("/tmp/hour", player);
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "tests/app/books/play_watch.h"
#include "tests/app/finger/one_finger.h"

namespace game {

class HourBook {
 public:
  explicit HourBook(RunningGame& game);
  void Frame();
  // Pictures of a moment, in seconds since the beginning.
  void Film(double from, double length, double step) { film_ = {from, from + length, step}; }
  void Note(std::string event) { watch_.Note(std::move(event)); }
  void Write(const std::string& folder, const OneFinger& player);

  double Seconds() const { return watch_.Seconds(); }
  const std::vector<std::string>& Problems() const { return watch_.Problems(); }

 private:
  using Doing = PlayWatch::Doing;
  struct Strip {
    double next = 0, end = 0, step = 1;
  };
  struct Sound {
    int times = 0, atOnce = 0;  // that often, and so often on top of itself
    double last = -1;
  };
  struct Minute {
    std::array<double, PlayWatch::Doings> seconds{};
    int kills = 0, deaths = 0;
    float health = 0, leastHealth = 1;  // the share that was left at the worst moment
    int gems = 0, stones = 0, items = 0;
    double frames = 0, longestFrame = 0;  // milliseconds
  };
  void Listen(PlayerInstance& hero);
  void Hear(const std::string& sound);
  void LookAtDots();
  void EndMinute();
  void WriteSounds(std::ostream& page) const;
  void WriteDots(std::ostream& page) const;

  RunningGame& game_;
  PlayWatch watch_{game_};
  std::vector<Minute> minutes_{1};
  Strip film_;
  std::map<std::string, Sound> sounds_;  // of fights
  std::map<std::string, double> dots_;   // seconds for which each was lit
};

}  // namespace game
