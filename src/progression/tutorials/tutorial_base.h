// Base of every tutorial: what it shows and waits for. The screen "Tutorial" has one object for each; it switches that
// on, starts it, and closes it when it hides, done or not.
//
//   class TutorialMove : public TutorialBase {
//    public:
//     void OnUpdate() override { if (HasMoved()) CompleteTutorial(); }
//   };
#pragma once
#include "core/subscriptions.h"
#include "engine/base/component.h"
#include "engine/base/task.h"
#include "kinds/tutorial_type.h"
#include "ui/layer_type.h"

namespace game {

class TutorialBase : public Component {
 public:
  game::TutorialType TutorialType() const { return tutorialType; }
  virtual void Initialize() {}
  virtual void CloseTutorial();
  virtual bool CanClaimTutorialChestReward() const { return false; }  // the shop's next chest is its gift

 protected:
  void Say(const std::string& term) const;  // until it says something else, or is closed
  void CompleteTutorial();  // saved before anybody hears of it; the next one may have begun when this returns
  void HideTutorial();

  // What it hears until it is closed.
  template <class Event, class Tutorial, class... Heard>
  void Listen(Event& event, void (Tutorial::*method)(Heard...)) {
    heard_.Add(event, static_cast<Tutorial*>(this), method);
  }
  CancelToken UntilClosed() const { return open_.Token(); }

  // Says once on each device that a feature has opened, and waits until the player has seen it.
  static Task<> CheckAndShowUnlockFeatureAsync(LayerType unlockedLayerType);

 private:
  game::TutorialType tutorialType = game::TutorialType::None;
  DESCRIBE(TutorialBase, tutorialType)
  Subscriptions heard_;
  CancelSource open_;
};

}  // namespace game
