// Somebody who looks over a player's shoulder: what each frame of the game costs, what the log says, and what the player
// does meanwhile. Books about a longer time of play are written from it.
//
//   PlayWatch watch(game);
//   watch.onHero = [&](PlayerInstance& hero) { ... };    // listen to what happens to him
//   watch.Frame();                                       // instead of the game's
//   watch.Now() == PlayWatch::Doing::Fighting
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "tests/support/running_game.h"

namespace game {

class PlayWatch {
 public:
  explicit PlayWatch(RunningGame& game) : game_(game) {}
  void Frame(double length = SteppedGame::FrameLength);

  enum class Doing { Loading, Screens, Fighting, Walking, Standing, Dead };
  static constexpr size_t Doings = 6;
  static constexpr std::array<const char*, Doings> DoingNames{"loads", "screens", "fights",
                                                              "walks", "stands",  "is dead"};
  Doing Now() const { return now_; }
  double Seconds() const { return seconds_; }     // of play
  double LatestFrame() const { return latest_; }  // milliseconds that the game's own thread worked, nothing drawn
  const Ref<PlayerInstance>& Hero() const { return hero_; }  // none while there is no world
  std::function<void(PlayerInstance& hero)> onHero;          // another one stands in the world

  struct Event {
    double at;
    std::string text;
  };
  void Note(std::string event) { events_.push_back({seconds_, std::move(event)}); }
  const std::vector<Event>& Events() const { return events_; }  // with what the log said
  const std::vector<std::string>& Problems() const { return problems_; }

  static constexpr double ShownFrame = 16;  // milliseconds: what a screen waits for
  struct SlowFrame {
    double at, milliseconds;
    std::string most;  // what took the longest in it
  };
  const std::vector<SlowFrame>& SlowFrames() const { return slowFrames_; }

  static bool IsAScreenOpen();

 private:
  Doing WhatHappens(double length);

  RunningGame& game_;
  double seconds_ = 0, lastBlow_ = -10, latest_ = 0;
  Vector3 lastPlace_;
  Ref<PlayerInstance> hero_;
  Doing now_ = Doing::Loading;
  std::vector<Event> events_;
  std::vector<std::string> problems_;
  std::vector<SlowFrame> slowFrames_;
};

}  // namespace game
