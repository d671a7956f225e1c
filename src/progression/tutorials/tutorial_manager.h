// Decides which tutorial is shown next.
#pragma once
#include "core/mono_singleton.h"
#include "kinds/tutorial_type.h"

namespace game {

class TutorialManager : public MonoSingleton<TutorialManager> {
 public:
  TutorialType CurrentTutorialType = TutorialType::None;  // the one that is shown

  bool IsInStartGameTutorial() const;  // one of those that every new player sees first
  bool IsTutorialCompleted(TutorialType type) const;
  void NotifyTutorialCompleted(TutorialType type);
  void NotifyTutorialClosed() { CurrentTutorialType = TutorialType::None; }  // its screen has gone, done or not
  // Something happened that a tutorial may begin with. None is shown yet.
  void NotifyTutorialTrigger(TutorialType) {}
  void CheckTutorialTriggerState() {}
};

}  // namespace game
