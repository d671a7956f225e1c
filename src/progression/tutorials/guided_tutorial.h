// Tutorials that lead to a bonfire, tell there what has opened, and then go with the player from button to button. Each
// is a row of steps; what the player does leads from one to the next, and back when a screen closes too early.
//
//   "steps": [{"Step": "OpenInventory", "AnchorId": "HudInventoryButton", "Says": "tutorial_open_bag"}, ...]
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/screen/rect_transform.h"
#include "progression/tutorials/tutorial_anchor.h"
#include "progression/tutorials/tutorial_base.h"
#include "progression/tutorials/way_mark.h"

namespace game {

class BonfireRegenZone;

template <class Steps>
struct TutorialStep {
  Steps Step{};
  TutorialAnchorId AnchorId = TutorialAnchorId::None;  // what it points at, where the tutorial does not seek it
  std::string Says;                                    // a term
  DESCRIBE(TutorialStep, Step, AnchorId, Says)
};

class ScreenGuide : public TutorialBase {
 public:
  void CloseTutorial() override;

 protected:
  bool LeadToBonfire();  // each frame; true there
  // Each frame, as screens move. At nothing that a finger would not reach.
  void PointAt(const Ref<RectTransform>& target) const;
  static bool IsInReach(const Ref<RectTransform>& button);
  void FocusLayer() const;                // above the screen that has just opened
  static bool IsUp(LayerType layerType);  // the player has it before him

 private:
  DESCRIBE_MORE(ScreenGuide, TutorialBase)
  WayMark<BonfireRegenZone> way_;
};

// Steps begin with None, GoToBonfire, and the first one among screens; they end with Completed.
template <class Steps>
class GuidedTutorial : public ScreenGuide {
 public:
  void Initialize() override {
    stay_ = CancelSource(EndOf(*this));
    ListenToPlayer();
    SetStep(Steps::GoToBonfire);
  }
  void CloseTutorial() override {
    SetStep(Steps::None);
    ScreenGuide::CloseTutorial();
  }
  void SetStep(Steps step) {
    step_ = step;
    current_ = nullptr;
    isAnnouncing_ = false;
    for (const TutorialStep<Steps>& row : steps)
      if (row.Step == step) current_ = &row;
    PointAt(nullptr);
    Say(current_ ? current_->Says : "");
    const CancelToken left = stay_.Renew();
    if (step == Steps::GoToBonfire || step == FirstAmongScreens) Start(FallSilent(left));
    if (IsAmongScreens()) FocusLayer();
  }
  void OnLateUpdate() override {
    if (IsAmongScreens())
      PointAt(FindTarget());
    else if (step_ == Steps::GoToBonfire && !isAnnouncing_ && LeadToBonfire())
      Start(Announce());
  }

 protected:
  virtual void ListenToPlayer() = 0;
  virtual void OnReady(LayerType layerType) = 0;  // that screen is open and filled
  virtual LayerType Unlocks() const = 0;
  virtual Ref<RectTransform> FindTarget() const {
    return current_ ? TutorialAnchorRegistry::TryGetAnchor(current_->AnchorId) : nullptr;
  }

  Steps Step() const { return step_; }
  // Does nothing in any other step: news come at their own time.
  void Move(std::initializer_list<Steps> from, Steps to) {
    if (std::ranges::find(from, step_) != from.end()) SetStep(to);
  }

  std::vector<TutorialStep<Steps>> steps;
  DESCRIBE_MORE(GuidedTutorial, ScreenGuide, steps)

 private:
  static constexpr Steps FirstAmongScreens = static_cast<Steps>(static_cast<int>(Steps::GoToBonfire) + 1);

  bool IsAmongScreens() const { return step_ > Steps::GoToBonfire && step_ < Steps::Completed; }

  // Who would rather fight on keeps the arrow or the hand, without words and darkness over his fight.
  Task<> FallSilent(CancelToken left) {
    constexpr float Patience = 12;
    co_await Seconds(Patience, left);
    Say("");
  }

  Task<> Announce() {
    const CancelToken closed = UntilClosed();
    isAnnouncing_ = true;
    Say("");
    Task<> announcement = CheckAndShowUnlockFeatureAsync(Unlocks());
    co_await announcement;
    if (closed.IsCancelled()) co_return;
    SetStep(FirstAmongScreens);
    if (IsUp(Unlocks())) OnReady(Unlocks());  // on auto play the hero comes here alone
  }

  Steps step_{};
  const TutorialStep<Steps>* current_ = nullptr;
  bool isAnnouncing_ = false;
  CancelSource stay_;  // at this step
};

}  // namespace game
