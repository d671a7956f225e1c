// How he answers whatever lies over the world. A new player presses what looks good, follows red dots and finds the way
// out; who knows a page does there what stands in its lines (known_pages.cpp).
#pragma once
#include <map>
#include <set>
#include <string>

#include "tests/app/finger/eyes.h"
#include "tests/app/finger/matches.h"
#include "tests/app/finger/somebody.h"

namespace game {

class Pages {
 public:
  Pages(Somebody& he, Matches& matches) : he_(he), matches_(matches) {}

  // Each is a touch; false when there is no reason for it.
  bool CloseAnAdvert();
  bool ChooseAHero();
  bool TapWhereTold();
  bool Answer();

 private:
  static constexpr int TooOften = 100;  // nobody presses the same thing that often before he gives up
  void Meet(const Page& page, const std::string& before);
  bool LookOn(const Page& page);
  bool TravelToTheQuest(const Page& page);
  bool PressWhatLooksGood(const Page& page);
  bool LeaveOrWait(const Page& page);
  bool Press(const Page& page, const Ref<SceneObject>& button, int times);
  std::string KeyOf(const Page& page, const Ref<SceneObject>& button) const;
  static std::string KeyOfList(const Page& page, const SceneObject& list);
  static bool IsTab(const Ref<SceneObject>& button);

  // ---- who knows the page ----
  struct Move;
  static const Move Moves[];
  bool Use(const Page& page);
  bool Make(const Move& move, const Page& page, const Ref<SceneObject>& button, int times);
  bool ReadOn(const Page& page);
  void WearTheBest(const Page& inventory);

  Somebody& he_;
  Matches& matches_;
  std::vector<Ref<SceneObject>> buttons_;  // that he can press on the page before him
  std::map<std::string, int> pressed_;     // since he last saw the world
  std::string lastPressed_;                // of these
  std::string page_;                       // that he saw last
  std::map<std::string, int> turned_;      // how far he has read each list, since then
  std::set<std::string> done_;             // what one does only once
};

}  // namespace game
