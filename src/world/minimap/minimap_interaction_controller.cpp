/*
 * Switches a minimap between small and large on a click and lets the large one be dragged. ZoomIn
 * and ZoomOut set the targets, and LerpZoomAsync moves the display's scale and the camera's angle
 * towards them frame by frame. A drag sets MovementSmoothing to 0, so that MinimapCamera stops
 * pulling the capture camera back to the player; ZoomOut restores the value that InitCamera saved.
 * MinimapInitialized separately waits for a player before it shows its object.
 */
#include "world/minimap/minimap_interaction_controller.h"

#include <cmath>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/canvas.h"
#include "player/player_instance.h"
#include "world/minimap/minimap_camera.h"

COMPONENT(game::MinimapInteractionController)
COMPONENT(game::RawDragForwarder)
COMPONENT(game::MinimapInitialized)

namespace game {

void MinimapInteractionController::OnStarted() {
  if (minimapCamera) InitCamera(minimapCamera);
  if (const auto events = minimapUI ? minimapUI->FindChild("Events") : nullptr)
    events->Add<RawDragForwarder>()->Controller = this;
  if (MinimapFrame) MinimapFrame->MoveToFront();
}

void MinimapInteractionController::InitCamera(Ref<MinimapCamera> camera) {
  minimapCamera = camera;
  if (!camera) return;
  baseCameraLocalPosition_ = camera->Owner().LocalPosition();
  camera->FieldOfView = targetFieldOfView_ = minFOV;
  savedSmoothing_ = camera->MovementSmoothing;
}

// ---- the size ----

void MinimapInteractionController::OnPointerClick(Touch&) {
  if (!draggedSincePress_) isZoomedIn_ ? ZoomOut() : ZoomIn();
}

void MinimapInteractionController::ZoomIn() {
  if (!MinimapRectTransform || !minimapCamera) return;
  isZoomedIn_ = true;
  targetScale_ = _maxScale, targetFieldOfView_ = maxFOV;
  isPanning_ = false;
  StartLerpTask();
}

void MinimapInteractionController::ZoomOut() {
  if (!MinimapRectTransform || !minimapCamera) return;
  targetScale_ = 1, targetFieldOfView_ = minFOV;
  minimapCamera->MovementSmoothing = savedSmoothing_;
  isZoomedIn_ = isPanning_ = false;
  Recenter();
  StartLerpTask();
}

void MinimapInteractionController::StartLerpTask() { Start(LerpZoomAsync(zoomCancellation_.Renew())); }

Task<> MinimapInteractionController::LerpZoomAsync(CancelToken token) {
  constexpr float NearScale = 0.01f, NearAngle = 0.1f;
  // The targets are members read anew each frame, so a click in the middle of a zoom turns it
  // round from where it stands.
  while (!token.IsCancelled() && MinimapRectTransform && minimapCamera) {
    SceneObject& display = MinimapRectTransform->Owner();
    float& angle = minimapCamera->FieldOfView;
    const Vector3 goal = Vector3::One() * targetScale_;
    // Covering a share of the rest each frame comes close without quite arriving, so both values
    // are set to their targets once they are near.
    if (Distance(display.LocalScale(), goal) < NearScale && std::abs(angle - targetFieldOfView_) < NearAngle) {
      display.SetLocalScale(goal);
      angle = targetFieldOfView_;
      co_return;
    }
    const float part = std::clamp(Time::Delta() * zoomLerpSpeed, 0.0f, 1.0f);
    display.SetLocalScale(Lerp(display.LocalScale(), goal, part));
    angle = Lerp(angle, targetFieldOfView_, part);
    co_await NextFrame(token);
  }
}

// ---- the view ----

void MinimapInteractionController::OnBeginDrag(Touch&) {
  if (!isZoomedIn_ || isPanning_ || !minimapCamera) return;
  isPanning_ = true;
  minimapCamera->MovementSmoothing = 0;
  captureCamera_ = minimapCamera->CaptureCamera ? Ref<SceneObject>(minimapCamera->CaptureCamera->Owner()) : nullptr;
}

void MinimapInteractionController::OnDrag(Touch& touch) {
  draggedSincePress_ = true;
  if (!isZoomedIn_ || !minimapCamera) return;
  // A narrower angle shows less of the world, so at half of maxFOV the view pans half as fast.
  const float speed = minimapCamera->FieldOfView / maxFOV * panSpeed * Canvas::UnitsPerPixel(Owner());
  panOffset_ += Vector3{touch.delta.x * speed, 0, touch.delta.y * speed};
  if (const float length = panOffset_.Length(); length > maxPanDistance) panOffset_ *= maxPanDistance / length;
  ApplyOffset();
}

void MinimapInteractionController::ApplyOffset() {
  if (!minimapCamera) return;
  if (!isZoomedIn_ || !captureCamera_)
    return minimapCamera->Owner().SetLocalPosition(baseCameraLocalPosition_ + panOffset_);
  // Adds just what is new since the last call: an offset of 5 after one of 3 moves the camera by
  // 2.
  captureCamera_->SetPosition(captureCamera_->Position() + panOffset_ - appliedPanOffset_);
  appliedPanOffset_ = panOffset_;
}

void MinimapInteractionController::Recenter() {
  // ZoomOut clears isZoomedIn_ before this, so ApplyOffset puts the minimap camera's object back
  // at its base place; while zoomed in with a capture camera, the two zeros would move nothing.
  panOffset_ = appliedPanOffset_ = {};
  ApplyOffset();
}

Task<> MinimapInitialized::Initialized() {
  // The object may be gone by the end of the wait, so self is checked before its members are used.
  const Ref<MinimapInitialized> self(this);
  for (float elapsed = 0; !PlayerInstance::Instance(); elapsed += Time::Delta()) {
    if (elapsed >= playerWaitTimeout) co_return;
    co_await NextFrame(EndOf(*this));
  }
  if (self && MinimapRendererObject) MinimapRendererObject->SetActive(true);
}

}  // namespace game
