// How buttons feel: they give way, change colour, sparkle, sound, and swing to be noticed.
// Nothing in the game calls SetScaleDownValue and SetAnimationDuration yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/button.h"

namespace game {

// Swings its size for as long as it plays. Nothing in the game uses it yet.
class AnimScaleButton : public Component {
 public:
  void PlayAnim();
  void StopAnim();
  void OnChecked() override;
  void OnDestroyed() override { StopAnim(); }

 private:
  Ref<RectTransform> targetRect;
  float endScale = 1.1f;
  float duration = 0.7f;
  Ease ease = Ease::OutBack;
  DESCRIBE(AnimScaleButton, targetRect, endScale, duration, ease)
  CALLABLE(AnimScaleButton, PlayAnim, StopAnim)
  TweenHandle motion_;
};

// Gives way under the finger.
class ButtonScale : public Component, public PressHandler, public ReleaseHandler, public HoverHandler {
 public:
  void ResetScale();
  void SetScaleDownValue(float value) { scaleDownValue = std::clamp(value, 0.1f, 1.0f); }
  void SetAnimationDuration(float seconds) { animationDuration = std::max(seconds, 0.01f); }

  void OnChecked() override;
  void OnCreated() override;
  void OnDisabled() override { ResetScale(); }  // the finger's end is not told to what is off
  void OnDestroyed() override { motion_.Cancel(); }
  void OnPointerDown(Touch&) override { AnimateTo(restScale_ * scaleDownValue); }
  void OnPointerUp(Touch&) override { AnimateTo(restScale_); }
  void OnPointerExit(Touch&) override { AnimateTo(restScale_); }

 private:
  void AnimateTo(Vector3 scale);
  Ref<RectTransform> targetRectTransform;
  float scaleDownValue = 0.95f;
  float animationDuration = 0.1f;
  Ease easeType = Ease::OutQuad;
  DESCRIBE(ButtonScale, targetRectTransform, scaleDownValue, animationDuration, easeType)
  CALLABLE(ButtonScale, ResetScale)
  TweenHandle motion_;
  Vector3 restScale_ = Vector3::One();
};

struct ClickEffectImage {
  Ref<Graphic> Image;
  Color NormalColor, PressColor;
  DESCRIBE(ClickEffectImage, Image, NormalColor, PressColor)
};

// Colours everything on a button while it is pressed, and while it can't be used. Nothing in the game uses it yet.
class ButtonPressEffect : public Component, public PressHandler, public ReleaseHandler {
 public:
  void SetInteractable(bool interactable);
  void QuickSetup();  // lists all pictures of the button with its colours

  void OnChecked() override;
  void OnCreated() override;
  void OnPointerDown(Touch&) override { Show(true); }
  void OnPointerUp(Touch&) override { Show(false); }

 private:
  void Show(bool pressed) const;
  Ref<Selectable> selectable;
  std::vector<ClickEffectImage> effectImages;
  DESCRIBE(ButtonPressEffect, selectable, effectImages)
  bool effectsEnabled_ = true;
};

// Throws out particles at every click. Nothing in the game uses it yet.
class ButtonClickEffect : public Component {
 public:
  void PlayParticles();
  void OnCreated() override;

 private:
  std::vector<Ref<ParticleEffect>> particles;
  DESCRIBE(ButtonClickEffect, particles)
};

}  // namespace game
