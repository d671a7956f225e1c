/*
 * Gives buttons visible answers to touch. ButtonScale shrinks its target on a press and returns it
 * to the scale read at creation; ButtonPressEffect recolours a list of images; ButtonClickEffect
 * emits particles and needs a Button beside it. AnimScaleButton swings without a touch, from
 * PlayAnim to StopAnim.
 */
#include "ui/widgets/press_effects.h"

#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/screen/image.h"

COMPONENT(game::AnimScaleButton)
COMPONENT(game::ButtonScale)
COMPONENT(game::ButtonPressEffect)
COMPONENT(game::ButtonClickEffect)

namespace game {

// ---- AnimScaleButton ----

void AnimScaleButton::OnChecked() {
  if (!targetRect) targetRect = Get<RectTransform>();
}

void AnimScaleButton::PlayAnim() {
  StopAnim();
  // Swings between 1 and endScale, whatever scale the target had before.
  motion_ = Tween(Vector3::One(), Vector3::One() * endScale, duration)
                .With(ease)
                .InLegs(-1, Legs::BackAndForth)
                .EndsWith(targetRect)
                .Run([rect = targetRect](Vector3 scale) { rect->Owner().SetLocalScale(scale); });
}
void AnimScaleButton::StopAnim() { motion_.Cancel(); }

// ---- ButtonScale ----

void ButtonScale::OnChecked() {
  if (!targetRectTransform) targetRectTransform = Get<RectTransform>();
}
void ButtonScale::OnCreated() {
  // Makes sure that the target is found before its scale is read.
  OnChecked();
  // Read once, before any press, so that repeated presses don't shrink the button further and
  // further.
  if (targetRectTransform) restScale_ = targetRectTransform->Owner().LocalScale();
}

void ButtonScale::AnimateTo(Vector3 scale) {
  if (!targetRectTransform) return;
  motion_.Cancel();
  // Starts from the present scale, so a release in mid-press goes on without a jump: let go at
  // 0.97, it grows from 0.97 back to rest.
  motion_ = Tween(targetRectTransform->Owner().LocalScale(), scale, animationDuration)
                .With(easeType)
                .EndsWith(targetRectTransform)
                .Run([rect = targetRectTransform](Vector3 value) { rect->Owner().SetLocalScale(value); });
}

void ButtonScale::ResetScale() {
  // A tween still running would write over the restored scale.
  motion_.Cancel();
  if (targetRectTransform) targetRectTransform->Owner().SetLocalScale(restScale_);
}

// ---- ButtonPressEffect ----

void ButtonPressEffect::OnChecked() {
  // A list that was filled by hand is kept as it is.
  if (effectImages.empty()) QuickSetup();
}

void ButtonPressEffect::QuickSetup() {
  if (!selectable) selectable = Get<Selectable>();
  if (!selectable) return;
  for (const Ref<Image>& image : Owner().GetAllInChildren<Image>())
    effectImages.push_back({image, selectable->Colors().normal, selectable->Colors().pressed});
}

void ButtonPressEffect::OnCreated() {
  // Takes over the initial state, so that a button that starts unusable shows no press colours
  // until SetInteractable(true).
  if (selectable) effectsEnabled_ = selectable->IsInteractable();
}

void ButtonPressEffect::Show(bool pressed) const {
  // Both the own flag and the selectable must allow it; otherwise the colours stay as they are.
  if (!effectsEnabled_ || !selectable || !selectable->IsInteractable()) return;
  for (const ClickEffectImage& effect : effectImages)
    if (effect.Image) effect.Image->SetColor(pressed ? effect.PressColor : effect.NormalColor);
}

void ButtonPressEffect::SetInteractable(bool interactable) {
  // An unusable button wears the press colour. This sets the flag and the colours, while the
  // selectable keeps its own state.
  effectsEnabled_ = interactable;
  for (const ClickEffectImage& effect : effectImages)
    if (effect.Image) effect.Image->SetColor(interactable ? effect.NormalColor : effect.PressColor);
}

// ---- ButtonClickEffect ----

void ButtonClickEffect::OnCreated() { Get<Button>()->onClick.Add(this, &ButtonClickEffect::PlayParticles); }

void ButtonClickEffect::PlayParticles() {
  // Used for an effect without bursts. Otherwise the largest count of the first burst is emitted,
  // cut to a whole number; later bursts don't matter.
  constexpr int WithoutBursts = 5;
  for (const Ref<ParticleEffect>& effect : particles)
    if (effect) effect->Emit(effect->Bursts().empty() ? WithoutBursts : Truncate(effect->Bursts()[0].count.Most()));
}

}  // namespace game
