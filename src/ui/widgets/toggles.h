// What a toggle shows beside its mark.
// Nothing in the game calls RefreshVisual yet.
#pragma once
#include <vector>

#include "engine/screen/toggle.h"
#include "ui/widgets/state_handles.h"

namespace game {

// Gives elements the look 0 while the toggle is off and 1 while it is on. One that is on can't be pressed until code
// switches it off: it is a tab. Nothing in the game uses it yet.
class ToggleEffector : public Component {
 public:
  void SetStateSmooth(bool isOn) { Apply(isOn, true); }
  void SetState(bool isOn) { Apply(isOn, false); }
  void SetValue(bool isOn, bool includeAnim, bool activeEvent);
  void SetIsOnWithoutNotify(bool isOn) { SetValue(isOn, false, false); }
  WiredEvent<> OnToggleOn, OnToggleOff;
  WiredEvent<bool> OnValueChanged;

  void OnChecked() override;
  void OnCreated() override;

 private:
  void Apply(bool isOn, bool smooth);
  void OnToggleValueChanged(bool isOn);
  Ref<engine::Toggle> Toggle;
  std::vector<Ref<AnimationStateBase>> AnimationStates;  // by default all on and below this object
  DESCRIBE(ToggleEffector, Toggle, AnimationStates, OnToggleOn, OnToggleOff, OnValueChanged)
  CALLABLE(ToggleEffector, SetStateSmooth, SetState, SetIsOnWithoutNotify)
};

// A switch whose knob slides over a track that changes its colour. As it is built is how it looks now.
class SwitchToggleAnimator : public Component {
 public:
  // With `notify` the toggle tells its listeners, and the switch always moves.
  void SetValue(bool isOn, bool instant = true, bool notify = false);
  void RefreshVisual(bool instant = true);  // learns anew how it is built
  void CaptureCurrentState();
  static Vector2 MirrorPosition(Vector2 position) { return {-position.x, position.y}; }

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { motion_.Cancel(); }
  void OnDestroyed() override;

 private:
  void Apply(bool isOn, bool instant);
  void OnToggleValueChanged(bool isOn) { Apply(isOn, false); }
  Ref<Toggle> toggle;         // by default the one beside it,
  Ref<RectTransform> handle;  // the child "Handle"
  Ref<Graphic> fill;          // and the child "Fill"
  bool autoMirrorHandlePosition = true;
  Vector2 onHandlePosition, offHandlePosition;
  Color onFillColor{59 / 255.0f, 218 / 255.0f, 34 / 255.0f, 1},
      offFillColor{188 / 255.0f, 198 / 255.0f, 211 / 255.0f, 1};
  float duration = 0.2f;
  Ease ease = Ease::OutCubic;
  DESCRIBE(SwitchToggleAnimator, toggle, handle, fill, autoMirrorHandlePosition, onHandlePosition, offHandlePosition,
           onFillColor, offFillColor, duration, ease)
  TweenHandle motion_;
  bool isCaptured_ = false;
};

// Another picture while the toggle is on, a little larger.
class ToggleSpriteSwapper : public Component {
 public:
  Ref<engine::Toggle> Toggle();  // on this object, else the nearest above
  void SetIsOn(bool isOn, bool notify = true);

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void ShowSprite(bool isOn) const;
  void SetSize(bool isOn, bool instant);
  void OnToggleValueChanged(bool isOn);
  Ref<Sprite> activeSprite, inactiveSprite;
  bool enableSizeEffect = true;
  float activeSizeMultiplier = 1.2f;
  float animationDuration = 0.15f;
  Ease easeType = Ease::OutQuad;
  Ref<Image> targetImage;
  DESCRIBE(ToggleSpriteSwapper, activeSprite, inactiveSprite, enableSizeEffect, activeSizeMultiplier, animationDuration,
           easeType, targetImage)
  Ref<engine::Toggle> toggle_;
  Ref<RectTransform> ownRect_;
  Vector2 baseSize_;
  TweenHandle motion_;
};

}  // namespace game
