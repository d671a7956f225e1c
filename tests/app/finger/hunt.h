// What he does in the world with his hero: he walks where he is told to, looks for whom his quest wants, fights, and
// steps out of marks on the ground.
#pragma once
#include <optional>

#include "tests/app/finger/somebody.h"

namespace game {

class Hunt {
 public:
  explicit Hunt(Somebody& he) : he_(he) {}
  void NoteDeaths();

  // Each is a step; false when there is no reason for it.
  bool StepAside();
  bool WalkWhereTold();
  bool GoToTheQuest();
  bool GoRoundTheLands();
  bool Fight();

 private:
  std::optional<Vector3> AskTheQuest();
  bool WalkToAPortal(int land);

  Somebody& he_;
  bool wasDead_ = false;
  bool isInAMark_ = false, overlooksIt_ = false;
  double tryBossesAt_ = 0;  // who fell to one grows first
  int hunted_ = 0;          // for this quest
  double sawQuarryAt_ = 0;
  double soughtPortal_ = 0;                // seconds of walking; whatever comes between doesn't count
  size_t region_ = 0;                      // where he hunts once no quest is left
  bool isOnHisWay_ = false;                // there
  std::optional<Vector3> grounds_, lair_;  // where he hunts, and where its boss waits
  Vector3 here_;                           // a moment ago
};

}  // namespace game
