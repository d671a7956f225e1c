// What a month of play was like, day by day: what was new, what came and went, how far the player is, what he lacked and
// refused, what it cost the device. Written as a page with pictures, and as a text for terminals and spreadsheets.
//
//   MonthBook book(game, "free");
//   book.BeginRun("is started");               // each time that the app starts
//   book.Frame();                              // instead of the game's, as often as one plays
//   book.EndDay(player);
//   book.Write("/tmp/month");                  // month.html, month.txt
#pragma once
#include <array>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "tests/app/books/play_watch.h"
#include "tests/app/finger/one_finger.h"
#include "tests/app/month/firsts.h"
#include "tests/app/month/purse.h"

namespace game {

class MonthBook {
 public:
  MonthBook(RunningGame& game, std::string player);

  void BeginRun(const std::string& how);
  void Frame(double length = SteppedGame::FrameLength);
  void Note(const std::string& event);
  void Keep(const std::string& name);  // a picture of this day
  void EndDay(const OneFinger& player);
  void Write(const std::string& folder) const;

  bool isLeftAlone = false;  // the hero plays by itself
  int Today() const { return static_cast<int>(days_.size()) + 1; }
  double Seconds() const { return watch_.Seconds(); }
  const std::vector<std::string>& Problems() const { return watch_.Problems(); }

 private:
  struct Costs {  // of frames, in milliseconds
    double sum = 0, longest = 0;
    int frames = 0;
    void Count(double frame) { sum += frame, longest = std::max(longest, frame), ++frames; }
    double Average() const { return frames ? sum / frames : 0; }
  };
  struct Start {
    double seconds = 0;  // until the hero stands in the world
    double work = 0;     // of them, on the game's own thread; milliseconds
    Costs firstFrames;   // in the world
  };
  struct Offer {
    int times = 0, taken = 0;
  };
  struct Day {
    std::map<std::string, double> doings;  // seconds of his visits
    double visits = 0, alone = 0;          // seconds
    int kills = 0, deaths = 0, adverts = 0;
    std::map<RewardType, Purse::Flow> purse;
    double damage = 0, health = 0, power = 0;
    std::vector<std::pair<std::string, std::string>> standing;  // "tower", "12"
    std::map<std::string, int> shortOf;
    std::map<std::string, Offer> offers;
    std::vector<std::string> events, pictures;
    std::vector<Start> starts;
    Costs visitFrames, aloneFrames;
    std::map<std::string, int64_t> files;  // by name, their bytes
    double memory = 0;                     // megabytes
  };
  struct Open {
    double paid;  // by then
    double goneAt = INFINITY;
    bool isTaken = false;
  };

  void Listen(PlayerInstance& hero);
  std::string WhatHeDoes() const;
  void WatchOffers();
  double Paid() const;  // gems and adverts, ever
  void LookAtDevice();

  // ---- writing ----
  static void WriteDay(std::ostream& page, int number, const Day& day, const Firsts& firsts);
  void WriteChart(std::ostream& page, const std::string& title, double (*value)(const Day& day)) const;
  void WriteFiles(std::ostream& page) const;
  void WriteDays(std::ostream& text) const;
  void WriteAmounts(std::ostream& text, const char* title, double Purse::Flow::*amount, bool areStats = false) const;
  void WriteText(std::ostream& text) const;

  RunningGame& game_;
  std::string player_;
  PlayWatch watch_{game_};
  Firsts firsts_;
  Purse purse_;
  Day today_;
  std::vector<Day> days_;
  double gemsSpent_ = 0;
  std::map<std::string, Open> open_;  // offers that he looks at
  std::map<std::string, int> shortBefore_;
  size_t problemsBefore_ = 0;
  bool isStarting_ = false;
};

}  // namespace game
