// How panels come and go.
#pragma once
#include "engine/base/tween.h"
#include "engine/screen/canvas.h"
#include "ui/layer_base.h"

namespace game {

// Each time its screen is shown, the panel grows to its size while the background dims. Of popups above each other
// only the uppermost dims what is behind it.
class PopupAnimation : public Component {
 public:
  void PlayAnim();
  WiredEvent<> OnStartAnim, OnCompleteAnim;

  void OnChecked() override;
  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  float interval = 0;  // seconds between the end of the motion and OnCompleteAnim

 private:
  void Show(float panelScale, float dimAlpha);
  bool IsSeen() const;
  void ShareDimming();
  Ref<LayerBase> m_uiCoreLayer;     // by default the screen on the same object,
  Ref<RectTransform> panelRect;     // its child "Panel",
  Ref<CanvasGroup> dimCanvasGroup;  // and its first child
  float duration = 0.4f;
  Ease easeType = Ease::OutBack;
  DESCRIBE(PopupAnimation, m_uiCoreLayer, panelRect, dimCanvasGroup, duration, easeType, OnStartAnim, OnCompleteAnim)
  CALLABLE(PopupAnimation, PlayAnim)
  TweenHandle motion_, completion_;
  float dimming_ = 0;  // 1 when it is all there
};

// Nothing in the game uses it yet.
class AnimShowPopup : public PopupAnimation {
  DESCRIBE_MORE(AnimShowPopup, PopupAnimation, interval)
};

// Slides an element from one place to another. Nothing in the game uses it yet.
class AnimShowUIElement : public Component {
 public:
  void Play();
  void PlayAsync() { Play(); }
  void ForceShow();  // at its place at once
  void Stop() { ForceShow(); }
  float AdsHeight = 0;  // both places are lifted by the height of a banner

  void OnChecked() override;
  void OnDestroyed() override { Cancel(); }

 private:
  Task<> Slide(CancelToken token);
  void Cancel();
  Ref<RectTransform> rectTransform;
  Vector2 startPosition, endPosition;
  float duration = 0.7f;
  Ease ease = Ease::InOutBack;
  DESCRIBE(AnimShowUIElement, rectTransform, startPosition, endPosition, duration, ease, AdsHeight)
  CALLABLE(AnimShowUIElement, Play, PlayAsync, ForceShow, Stop)
  CancelSource wait_;  // of the frame before it moves
  TweenHandle motion_;
};

// A panel that is seen and touched, or neither, without being switched off. Nothing in the game uses it yet.
class PanelBase : public Component {
 public:
  void SetActive(bool isActive);
  void OnChecked() override;

 private:
  Ref<CanvasGroup> canvasGroup;
  DESCRIBE(PanelBase, canvasGroup)
  CALLABLE(PanelBase, SetActive)
};

}  // namespace game
