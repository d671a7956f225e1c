/*
 * Moves characters between a centre, two side places and a hidden one. Turn makes a single step
 * and RotateToCharacter a chain of them; both change currentIndex_ and let UpdateCarouselLayout
 * place the items. That layout compares currentIndex_ with previousIndex_ to find who is leaving,
 * and keeps its tweens in activeMotions_ so the next layout can cancel them. Two flags mark a turn
 * under way, and OnAnimationStateChanged reports its start and end. InitCarousel comes first, and
 * Cleanup may run more than once.
 */
#include "start/selection/character_carousel_controller.h"

#include "engine/base/register.h"
#include "engine/base/waiting.h"

COMPONENT(game::CharacterCarouselController)

namespace game {

void CharacterCarouselController::InitCarousel(int defaultIndex) {
  if (characterItems.empty()) return;
  if (!positionLeft || !positionCenter || !positionRight || !positionHidden) return;
  // With both equal, nobody counts as leaving in the first layout.
  currentIndex_ = previousIndex_ = defaultIndex;
  isRotatingSequentially_ = false;
  if (characterShowroom) characterShowroom->SetActive(true);
  UpdateCarouselLayout(false);
}

void CharacterCarouselController::Cleanup() {
  CancelActiveMotions();
  if (characterShowroom) characterShowroom->SetActive(false);
}

// The remainder of a negative number is negative in C++, so count is added: with five characters,
// -1 becomes 4. There must be at least one character, or this divides by zero.
int CharacterCarouselController::Wrapped(int index) const {
  const int count = static_cast<int>(characterItems.size());
  return (index % count + count) % count;
}

// ---- turning ----

void CharacterCarouselController::Turn(int steps) {
  if (IsAnimating() || characterItems.empty()) return;
  currentIndex_ = Wrapped(currentIndex_ + steps);
  UpdateCarouselLayout(true);
  Start(StartSingleAnimationCooldown());
}

// The end is timed, not taken from the tweens. The flag changes before each event, so listeners
// that ask IsAnimating get the new answer.
Task<> CharacterCarouselController::StartSingleAnimationCooldown() {
  isSingleAnimating_ = true;
  OnAnimationStateChanged(true);
  co_await Seconds(animationDuration, EndOf(*this));
  isSingleAnimating_ = false;
  OnAnimationStateChanged(false);
}

void CharacterCarouselController::RotateToCharacter(int characterId) {
  if (!characterItems.empty()) Start(RotateToCharacterSequentially(characterId));
}

Task<> CharacterCarouselController::RotateToCharacterSequentially(int id) {
  if (isRotatingSequentially_ || currentIndex_ == id) co_return;
  isRotatingSequentially_ = true;
  OnAnimationStateChanged(true);
  const int back = Wrapped(currentIndex_ - id), forward = Wrapped(id - currentIndex_);
  // With five characters, going from 0 to 4 is 1 back or 4 forward, so it takes one step back. A
  // tie goes forward.
  const int way = back >= forward ? 1 : -1, totalSteps = std::min(back, forward);
  // At 0.3 seconds a move, two steps last 0.225 each; the first is cut off after about 0.124, so
  // the whole takes about 0.35 seconds.
  const float stepDuration = totalSteps < 2 ? animationDuration : animationDuration * 0.75f;
  for (int step = 1; step <= totalSteps; ++step) {
    currentIndex_ = Wrapped(currentIndex_ + way);
    UpdateCarouselLayout(true, stepDuration);
    // Whoever only passes by is on the way out again before having arrived.
    co_await Seconds(step < totalSteps ? stepDuration * 0.55f : stepDuration, EndOf(*this));
  }
  isRotatingSequentially_ = false;
  OnAnimationStateChanged(false);
}

// ---- places ----

Ref<SceneObject> CharacterCarouselController::SlotOf(int index) const {
  // The order matters with few characters: of two, the other one is both left and right neighbour,
  // and left wins.
  if (index == currentIndex_) return positionCenter;
  if (index == Wrapped(currentIndex_ - 1)) return positionLeft;
  if (index == Wrapped(currentIndex_ + 1)) return positionRight;
  return positionHidden;
}

void CharacterCarouselController::UpdateCarouselLayout(bool animated, float duration) {
  // Old tweens would otherwise go on pulling the same items towards their former places.
  CancelActiveMotions();
  if (duration <= 0) duration = animationDuration;
  for (int i = 0; i < static_cast<int>(characterItems.size()); ++i) {
    const Ref<SceneObject> item = characterItems[static_cast<size_t>(i)];
    if (!item) continue;
    const bool isLeaving = animated && i == previousIndex_ && i != currentIndex_;
    // Just the centre and the one leaving are shown. One whose exit was cut short by a further
    // step is hidden here.
    item->SetActive(i == currentIndex_ || isLeaving);
    std::function<void()> onComplete;
    if (isLeaving) {
      onComplete = [this, item, i] {
        // Asked again at the end, because the item may have become the current one meanwhile.
        if (i != currentIndex_) item->SetActive(false);
      };
    }
    // Hidden items jump to their places unseen. The newcomer has been switched on above, so it
    // slides in from the side where the last layout put it.
    UpdateItemState(item, SlotOf(i), animated && item->IsActive(), duration, std::move(onComplete));
  }
  // Only after the loop, which still needs the former index.
  previousIndex_ = currentIndex_;
  UpdateFXState();
}

void CharacterCarouselController::UpdateItemState(Ref<SceneObject> item, Ref<SceneObject> slot, bool animated,
                                                  float duration, std::function<void()> onComplete) {
  if (!slot) return;
  if (!animated) {
    item->SetLocalPosition(slot->LocalPosition());
    item->SetLocalRotation(slot->LocalRotation());
    if (onComplete) onComplete();
    return;
  }
  // The position tween alone carries onComplete, so it is not called twice for one move.
  activeMotions_.push_back(Tween(item->LocalPosition(), slot->LocalPosition(), duration)
                               .With(easeType)
                               .EndsWith(item)
                               .OnEnd(std::move(onComplete))
                               .Run([item](Vector3 position) { item->SetLocalPosition(position); }));
  activeMotions_.push_back(Tween(item->LocalRotation(), slot->LocalRotation(), duration)
                               .With(easeType)
                               .EndsWith(item)
                               .Run([item](Quaternion rotation) { item->SetLocalRotation(rotation); }));
}

void CharacterCarouselController::CancelActiveMotions() {
  for (const TweenHandle& motion : activeMotions_) motion.Cancel();
  activeMotions_.clear();
}

// Effects are matched to characters by index, and empty entries are allowed.
void CharacterCarouselController::UpdateFXState() const {
  for (size_t i = 0; i < characterEffects.size(); ++i)
    if (characterEffects[i]) characterEffects[i]->SetActive(static_cast<int>(i) == currentIndex_);
}

}  // namespace game
