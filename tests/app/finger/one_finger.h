// Somebody who plays the running game with one finger, and knows of it what a player sees. Habits decide what he does,
// the most urgent first; each is a touch or a look, then he looks again. A new player only needs to be told by the
// game: he taps where a tutorial leaves a hole, drags where its hand drags, and walks where its arrow points. After an
// hour he knows the whole of it: he goes round all pages, spends what he has, and fights in every mode.
//
//   OneFinger player(game);
//   player.Play(60);                     // seconds, from wherever the game is: a cold start, a screen, a fight
//   EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsBossKilled(4); }, 600));
//   EXPECT_THAT(player.told, Contains("Drag to walk"));   // what else he notes: somebody.h
//
//   if (player.LeaveItPlaying()) ...     // the hero plays by itself: now let time pass by your own means
//   player.TakeBack();
#pragma once
#include "tests/app/finger/errands.h"
#include "tests/app/finger/hunt.h"
#include "tests/app/finger/matches.h"
#include "tests/app/finger/pages.h"
#include "tests/app/finger/somebody.h"
#include "tests/support/running_game.h"

namespace game {

class OneFinger : public Somebody {
 public:
  // `runFrame` is called instead of the game's, by who measures it.
  explicit OneFinger(RunningGame& game, std::function<void()> runFrame = {});
  void Play(double seconds);
  bool PlayUntil(const std::function<bool()>& isDone, double mostSeconds);
  void PutDown() { thumb.PutDown(); }
  // By the button on the HUD, from wherever he is. False: it can't be had, as on the first map and once the day's time
  // is used up.
  bool LeaveItPlaying();
  void TakeBack() { SetAutoPlay("End"); }

 private:
  using Habit = bool (*)(OneFinger& he);  // false: there is no reason for it now
  static const Habit Habits[];
  void Read();
  std::string Place() const;
  void SetAutoPlay(std::string_view way);

  Matches matches_{*this};
  Pages pages_{*this, matches_};
  Errands errands_{*this};
  Hunt hunt_{*this};
  std::string advice_;  // of the tutorials, which he follows now
  double followsSince_ = 0;
};

}  // namespace game
