// Fingers on the map that a camera draws. A tap enlarges it and shows more of the world, which can then be dragged; the
// next tap brings it back.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/task.h"
#include "engine/screen/rect_transform.h"
#include "engine/screen/touch.h"

namespace game {

class MinimapCamera;

class MinimapInteractionController final : public Component,
                                           public PressHandler,
                                           public DragHandler,
                                           public ClickHandler {
 public:
  void InitCamera(Ref<MinimapCamera> camera);
  void ZoomIn();
  void ZoomOut();
  void Recenter();
  void ApplyOffset();
  void StartLerpTask();
  Task<> LerpZoomAsync(CancelToken token);

  Vector3 PanOffset() const { return panOffset_; }
  bool IsZoomedIn() const { return isZoomedIn_; }

  void OnPointerDown(Touch&) override { draggedSincePress_ = false; }
  void OnBeginDrag(Touch& touch) override;
  void OnDrag(Touch& touch) override;
  void OnPointerClick(Touch& touch) override;
  void OnStarted() override;
  void OnDestroyed() override { zoomCancellation_.Cancel(); }

 private:
  Ref<MinimapCamera> minimapCamera;
  Ref<SceneObject> minimapUI;  // whose child "Events" takes the touches
  Ref<RectTransform> MinimapRectTransform;
  Ref<SceneObject> MinimapFrame;
  float minFOV = 25, maxFOV = 75;  // degrees
  float _maxScale = 2.5f;
  float panSpeed = 0.1f, maxPanDistance = 100;
  float zoomLerpSpeed = 10;
  DESCRIBE(MinimapInteractionController, minimapCamera, minimapUI, MinimapRectTransform, MinimapFrame, minFOV, maxFOV,
           _maxScale, panSpeed, maxPanDistance, zoomLerpSpeed)

  Vector3 baseCameraLocalPosition_, panOffset_, appliedPanOffset_;
  bool isZoomedIn_ = false, isPanning_ = false, draggedSincePress_ = false;
  float savedSmoothing_ = 0;
  Ref<SceneObject> captureCamera_;
  float targetScale_ = 1, targetFieldOfView_ = 0;
  CancelSource zoomCancellation_;
};

// Hands the touches on the display to the controller, which sits elsewhere. Nothing in the game uses it yet.
class RawDragForwarder final : public Component, public PressHandler, public DragHandler, public ClickHandler {
 public:
  Ref<MinimapInteractionController> Controller;
  void OnPointerDown(Touch& touch) override { Controller->OnPointerDown(touch); }
  void OnBeginDrag(Touch& touch) override { Controller->OnBeginDrag(touch); }
  void OnDrag(Touch& touch) override { Controller->OnDrag(touch); }
  void OnPointerClick(Touch& touch) override { Controller->OnPointerClick(touch); }
};

// Shows the map once there is a player to show.
class MinimapInitialized final : public Component {
 public:
  void OnStarted() override { Start(Initialized()); }
  Task<> Initialized();

 private:
  Ref<SceneObject> MinimapRendererObject;
  float playerWaitTimeout = 3600;  // seconds: choosing a character and loading take their time
  DESCRIBE(MinimapInitialized, MinimapRendererObject, playerWaitTimeout)
};

}  // namespace game
