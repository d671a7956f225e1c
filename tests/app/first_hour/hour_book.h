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

#include "engine/base/math.h"
#include "tests/app/first_hour/one_finger.h"
#include "tests/support/running_game.h"

namespace game {

class HourBook {
 public:
  explicit HourBook(RunningGame& game) : game_(game) {}
  void Frame();
  void Note(std::string event) { events_.push_back({Seconds(), std::move(event)}); }
  void Write(const std::string& folder, const OneFinger& player);

  double Seconds() const { return seconds_; }
  const std::vector<std::string>& Problems() const { return problems_; }

  enum class Doing { Loading, Screens, Fighting, Walking, Standing, Dead };
  static constexpr size_t Doings = 6;

 private:
  struct Event {
    double at;
    std::string text;
  };
  struct SlowFrame {
    double at, milliseconds;
  };
  struct Minute {
    std::array<double, Doings> seconds{};
    int kills = 0, deaths = 0;
    float health = 0, damage = 0;
    int gems = 0, stones = 0, items = 0, quest = 0;
    double frames = 0, longestFrame = 0;  // milliseconds
  };
  Doing WhatHappens();
  void Listen();
  void EndMinute();

  RunningGame& game_;
  double seconds_ = 0, lastBlow_ = -10, standing_ = 0;
  Vector3 lastPlace_;
  Ref<PlayerInstance> hero_;
  std::vector<Minute> minutes_{1};
  std::vector<Event> events_;
  std::vector<SlowFrame> slowFrames_;
  std::vector<std::string> problems_;
};

}  // namespace game
