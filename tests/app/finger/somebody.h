// Who plays: what he is like, what he notes of the game, and his one thumb. With DEEDS= in the environment he tells
// each deed at once.
#pragma once
#include <cstdlib>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "tests/app/finger/thumb.h"

namespace game {

struct Somebody {
  explicit Somebody(std::function<void()> runFrame) : thumb(std::move(runFrame)) {}

  bool isCurious = true;        // presses what nobody told him to
  bool isExperienced = false;   // knows the whole game; after an hour he does by himself
  bool watchesAdverts = false;  // where one pays for something
  float carelessness = 0;       // the share of marks on the ground that he overlooks
  int hero = 0;                 // the face that he touches when he chooses one

  std::vector<std::string> told;                        // what the tutorials said, one after the other
  std::function<void(const std::string& what)> onNews;  // something was said, or opened; before he acts
  std::vector<std::string> deeds;                       // "02:31 claims quest 101"
  std::vector<std::string> puzzles;                     // where he did not know what to do
  std::set<std::string> met;           // whatever he saw once: "Shop", "Shop/Stats", "match Tower", "reward Gem"
  std::map<std::string, int> shortOf;  // "Gem": how often he wanted something and had too little

  // ---- for his habits ----
  bool KnowsTheGame() const;
  void Write(const std::string& deed);
  void Wonder(const std::string& puzzle);
  double SecondsSince(const std::string& interest) const;
  bool HasRested(const std::string& interest, double seconds);  // he does not look at the same thing all the time
  // What the button takes: at most this share of his gems. Whoever has too few tickets is offered some.
  bool WouldPay(const SceneObject& button, float share);

  Thumb thumb;
  int destination = 0;  // the land to which a portal shall take him

 private:
  std::map<std::string, double> looked_;
  bool tells_ = std::getenv("DEEDS") != nullptr;
};

}  // namespace game
