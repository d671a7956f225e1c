// What the HUD leads him to: quests that are done, red dots, and the pages that one who knows the game goes round.
#pragma once
#include "tests/app/finger/somebody.h"

namespace game {

class Errands {
 public:
  explicit Errands(Somebody& he) : he_(he) {}

  // Each is a touch; false when there is no reason for it.
  bool ClaimTheQuest();
  bool FollowTheQuest();
  bool LookAtWhatIsMarked();
  bool TakeAnOffer();
  bool GoRound();

 private:
  Somebody& he_;
};

}  // namespace game
