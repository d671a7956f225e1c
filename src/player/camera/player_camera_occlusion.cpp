#include "player/camera/player_camera_occlusion.h"

#include <algorithm>
#include <array>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/queries.h"
#include "player/camera/gameplay_camera.h"
#include "player/camera/transparent_object.h"

COMPONENT(game::PlayerCameraOcclusion)
COMPONENT(game::TransparentObject)

namespace game {
namespace {

constexpr float Near = 0.001f;  // the camera sits in the character: there is nothing between them

}  // namespace

void PlayerCameraOcclusion::OnCreated() {
  if (!rayOrigin) rayOrigin = Owner();
}

void PlayerCameraOcclusion::FindCamera() {
  if (const auto camera = GameplayCamera::Instance()) gameplayCameraTransform_ = camera->Owner();
}

void PlayerCameraOcclusion::OnUpdate() {
  if (!gameplayCameraTransform_) return FindCamera();
  if (Time::Now() < nextCheckTime_) return;
  nextCheckTime_ = Time::Now() + checkInterval;
  CheckOcclusion();
}

void PlayerCameraOcclusion::CheckOcclusion() {
  const Vector3 from = rayOrigin->Position(), toCamera = gameplayCameraTransform_->Position() - from;
  const float distance = toCamera.Length();
  if (distance <= Near) return;
  std::swap(previousOccluders_, currentOccluders_);
  currentOccluders_.clear();
  std::array<SpaceHit, 32> hits;
  const size_t count = Space::RayAll(from, toCamera / distance, distance, hits, occluderMask);
  for (const SpaceHit& hit : std::span(hits).first(count))
    if (const auto occluder = hit.collider->GetInParents<TransparentObject>()) {
      occluder->SetTransparent();
      currentOccluders_.push_back(occluder);
    }
  for (const auto& occluder : previousOccluders_)
    if (occluder && !std::ranges::count(currentOccluders_, occluder)) occluder->SetNormal();
}

void PlayerCameraOcclusion::OnDisabled() {
  for (const auto& occluder : currentOccluders_)
    if (occluder) occluder->SetNormal();
  currentOccluders_.clear(), previousOccluders_.clear();
}

}  // namespace game
