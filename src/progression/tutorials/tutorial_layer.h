// The screen on which tutorials run: one of them at a time, and what all of them explain with: a few words, a hole in the
// dark with a hand beside it, and a way to keep fingers off the rest.
// Nothing in the game calls TryBlockAllInput yet.
#pragma once
#include <string>
#include <vector>

#include "engine/screen/rect_transform.h"
#include "progression/tutorials/tutorial_base.h"
#include "ui/layer_base.h"

namespace game {

class LocalizedLabel;
class TutorialInputBlocker;

class TutorialLayer : public LayerBase {
 public:
  void InitLayer(TutorialType tutorialType);  // closes again when there is no such tutorial
  void HideCurrentTutorial();
  void HideLayer() override;

  // False when the screen has not what it takes.
  bool TryBlockInput(Ref<RectTransform> allowedRect);
  bool TryBlockAllInput();
  void DisableInputBlocking();
  bool TryFocusRect(Ref<RectTransform> targetRect);  // each frame anew, when the target may move
  void ClearFocusHole();
  void Say(const std::string& term);  // beside the hole, if there is one; no term: nothing, and no darkness

  bool CanClaimOpenChestTutorialReward() const { return current_ && current_->CanClaimTutorialChestReward(); }

  void OnCreated() override;
  void OnLateUpdate() override;

 private:
  void Refuse(TutorialType tutorialType);
  Ref<TutorialBase> FindHandler(TutorialType tutorialType) const;
  void PlaceBeside(const Rect& hole);
  void MakeRoomForMap();

  std::vector<Ref<TutorialBase>> tutorialHandlers;
  Ref<TutorialInputBlocker> inputBlocker;
  Ref<RectTransform> focusHoleRect, hand, speech;
  Ref<SceneObject> dark;
  Ref<LocalizedLabel> words;
  DESCRIBE_MORE(TutorialLayer, LayerBase, tutorialHandlers, inputBlocker, focusHoleRect, hand, speech, dark, words)
  Ref<TutorialBase> current_;
  Vector2 speechPlace_;  // without a hole
  std::string said_;
};

}  // namespace game
