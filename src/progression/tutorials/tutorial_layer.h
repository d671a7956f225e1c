// The screen on which tutorials run: one step for each of them, and what all steps point with: a frame round what they
// talk of, and a way to keep fingers off the rest.
#pragma once
#include <vector>

#include "kinds/tutorial_type.h"
#include "ui/layer_base.h"

namespace game {

class TutorialInputBlocker;

// What a tutorial shows and waits for.
class TutorialBase : public Component {
 public:
  game::TutorialType TutorialType() const { return tutorialType; }
  virtual void Initialize() {}
  virtual void CloseTutorial() {}
  virtual bool CanClaimTutorialChestReward() const { return false; }  // the shop's next chest is its gift

 private:
  game::TutorialType tutorialType = game::TutorialType::None;
  DESCRIBE(TutorialBase, tutorialType)
};

class TutorialLayer : public LayerBase {
 public:
  void InitLayer(TutorialType tutorialType);  // closes again when there is no such tutorial
  void HideCurrentTutorial();
  void HideLayer() override;

  // False when the screen has not what it takes.
  bool TryBlockInput(Ref<RectTransform> allowedRect);
  bool TryBlockAllInput();
  void DisableInputBlocking();
  bool TryFocusRect(Ref<RectTransform> targetRect);
  void ClearFocusHole();

  bool CanClaimOpenChestTutorialReward() const { return current_ && current_->CanClaimTutorialChestReward(); }

 private:
  Ref<TutorialBase> FindHandler(TutorialType tutorialType) const;

  std::vector<Ref<TutorialBase>> tutorialHandlers;
  Ref<TutorialInputBlocker> inputBlocker;
  Ref<RectTransform> focusHoleRect;
  DESCRIBE_MORE(TutorialLayer, LayerBase, tutorialHandlers, inputBlocker, focusHoleRect)
  Ref<TutorialBase> current_;
};

}  // namespace game
