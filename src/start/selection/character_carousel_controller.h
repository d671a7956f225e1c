// A stage on which one character at a time stands in the middle, and the others come and go to its sides.
// Nothing in the game calls IsRotatingSequentially yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "engine/base/tween.h"

namespace game {

class CharacterCarouselController : public Component {
 public:
  void InitCarousel(int defaultIndex);
  // One step aside; not while it turns.
  void SelectNext() { Turn(1); }
  void SelectPrevious() { Turn(-1); }
  void RotateToCharacter(int characterId);  // past the others, the shorter way round
  void Cleanup();

  int CurrentSelectedIndex() const { return currentIndex_; }
  bool IsRotatingSequentially() const { return isRotatingSequentially_; }
  bool IsAnimating() const { return isRotatingSequentially_ || isSingleAnimating_; }
  Event<bool> OnAnimationStateChanged;  // a turn begins, a turn is over

  void OnDestroyed() override { Cleanup(); }

 private:
  int Wrapped(int index) const;
  void Turn(int steps);
  Task<> StartSingleAnimationCooldown();
  Task<> RotateToCharacterSequentially(int id);
  Ref<SceneObject> SlotOf(int index) const;
  void UpdateCarouselLayout(bool animated, float duration = 0);
  void UpdateItemState(Ref<SceneObject> item, Ref<SceneObject> slot, bool animated, float duration,
                       std::function<void()> onComplete = {});
  void CancelActiveMotions();
  void UpdateFXState() const;

  std::vector<Ref<SceneObject>> characterItems;  // by character
  Ref<SceneObject> positionLeft, positionCenter, positionRight, positionHidden;
  Ref<SceneObject> characterShowroom;  // seen while the carousel is in use
  Ease easeType = Ease::OutQuad;
  float animationDuration = 0.3f;                  // seconds a move
  std::vector<Ref<SceneObject>> characterEffects;  // each while its character stands in the middle
  DESCRIBE(CharacterCarouselController, characterItems, positionLeft, positionCenter, positionRight, positionHidden,
           characterShowroom, easeType, animationDuration, characterEffects)

  int currentIndex_ = 0, previousIndex_ = 0;
  bool isRotatingSequentially_ = false, isSingleAnimating_ = false;
  std::vector<TweenHandle> activeMotions_;
};

}  // namespace game
