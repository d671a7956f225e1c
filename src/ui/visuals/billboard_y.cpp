/*
 * Turns each enabled billboard along the camera's view direction, late in the frame through
 * UpdateManager. The first one ticked in a frame refreshes the shared view, and the others reuse
 * it.
 */
#include "ui/visuals/billboard_y.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"

COMPONENT(game::BillboardY)

namespace game {
namespace {

// Worked out once a frame for all of them.
struct View {
  Ref<Camera> camera;
  int64_t frame = -1;
  Vector3 forward;
  float heightFactor = 0;
};
PerRun<View> view;

void LookAnew() {
  if (view->frame == Time::Frame()) return;
  if (!view->camera) view->camera = Camera::Main();
  // Leaves the frame number as it was, so the next billboard looks for a camera again.
  if (!view->camera) return;
  view->forward = view->camera->Owner().Forward();
  // The height the camera sees at distance 1: a field of view of 60 degrees gives about 1.155.
  view->heightFactor = 2 * std::tan(view->camera->fieldOfView * 0.5f * DegreesToRadians);
  view->frame = Time::Frame();
}

}  // namespace

void BillboardY::OnEnabled() {
  if (const auto updates = UpdateManager::Ins()) updates->Register(this);
}
void BillboardY::OnDisabled() {
  if (const auto updates = UpdateManager::Ins()) updates->Unregister(this);
}

void BillboardY::LateTick() {
  LookAnew();
  if (!view->camera) return;
  Owner().SetForward(isReverse ? -view->forward : view->forward);
  // Scale grows in step with distance, which cancels the shrinking by perspective. At distance 10,
  // with 1.155 and a multiplier of 0.05, BaseScale is multiplied by about 0.58.
  if (isFakeOrthographic)
    Owner().SetLocalScale(BaseScale *
                          (Distance(view->camera->Position(), Position()) * view->heightFactor * orthoScaleMultiplier));
}

}  // namespace game
