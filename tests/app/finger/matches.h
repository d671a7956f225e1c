// How he decides about game modes: which to visit, whether the next match is worth a ticket, and whether to make it
// harder. What has beaten him three times waits until he is stronger.
//
// One more mode takes a line among the Lobbies and the Ends of matches.cpp, one in eyes.cpp for its end screen, and what
// he presses in its lobby in known_pages.cpp.
#pragma once
#include <map>
#include <string>

#include "tests/app/finger/eyes.h"
#include "tests/app/finger/somebody.h"

namespace game {

class Matches {
 public:
  explicit Matches(Somebody& he) : he_(he) {}

  // ---- on the list of modes ----
  bool WantsToGo(const SceneObject& card) const;
  bool WantsToSurvive() const;
  void Choose(const Page& modes);

  // ---- in a lobby, or where a victory leads on ----
  bool WantsToFight(const Page& lobby) const { return !IsHopeless(lobby) && fought_ < AtATime; }
  bool IsHopeless(const Page& lobby) const;
  bool IsTooEasy(const Page& lobby) const;  // and what comes next is not too hard
  void TurnBack(const Page&) { hasTurnedBack_ = true; }
  bool HasTurnedBack() const { return hasTurnedBack_; }
  void Enter(const Page& lobby);

  // ---- afterwards ----
  void Judge(const Page& end);

 private:
  static constexpr int AtATime = 2;
  struct Defeats {
    int count = 0;
    float power = 0;  // that he had then
  };
  Somebody& he_;
  std::map<std::string, Defeats> defeats_;  // by the floor, or by how hard it was
  std::string match_;                       // his latest
  int fought_ = 0;                          // since he chose the mode
  bool hasTurnedBack_ = false;              // since then, from what is too hard
};

}  // namespace game
