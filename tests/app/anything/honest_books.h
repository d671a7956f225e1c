// What the player has, counted beside the game: by what it reports, and by what its record says. Finds what was paid for
// nothing, what came twice, what changed without a word, and what was lost when the app was killed.
//
//   HonestBooks books;
//   books.Begin();                                   // in each run of the game
//   books.Look(now);                                 // after every frame
//   books.Complaints();
#pragma once
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/prelude.h"

namespace game {

struct PlayerData;

class HonestBooks {
 public:
  using Holdings = std::map<std::string, double>;  // "gem", "item <instance>", "level of slot 1"; what is absent is 0
  static Holdings Of(const PlayerData& player);

  void Begin();
  void Look(double now);
  // The app is about to be killed, or had a moment to save what it wants.
  void Kill(double now, bool couldSave);
  void LetPlayerChoose() { wasAsked_ = true; }  // which save goes on

  std::vector<std::string> complaints;

 private:
  struct Page {
    double since;
    int64_t savedAt;
    Holdings holdings;
  };
  struct Spent {
    std::string currency, source;
    int amount;
  };
  struct Reports;
  void CheckRules(const PlayerData& player);
  void CheckPayments(const Holdings& before, const Holdings& after);
  void CheckTower(const Holdings& before, const Holdings& after);
  void CheckRaid(const Holdings& before, const Holdings& after);
  void CountFight(const std::string& ticket);
  void Close(size_t first);  // what the next record must agree with begins on that page
  void CompareWithLastRun(const PlayerData& player);

  std::deque<Page> pages_;  // of the last half minute, and one before
  std::vector<Page> lastRun_;
  std::map<std::string, int> reported_;  // balances, by the word for analytics
  std::vector<Spent> spent_;             // in this frame
  std::map<std::string, int> entries_;   // by the ticket that was paid: fights that were not counted yet
  std::set<std::string> claimed_;        // what can be claimed once
  const PlayerData* player_ = nullptr;
  bool wasAsked_ = false;
  bool isTester_ = false;
  double chosenAt_ = -10;
};

}  // namespace game
