#include "player/camera/player_camera_occlusion.h"

#include <algorithm>
#include <array>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/material.h"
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
  const Vector3 hero = rayOrigin->Position();
  Material::SetForAll(looks::SeenThrough, {hero.x, hero.y, hero.z, window});
  if (Time::Now() < nextCheckTime_) return;
  nextCheckTime_ = Time::Now() + checkInterval;
  CheckOcclusion();
}

void PlayerCameraOcclusion::CheckOcclusion() {
  const Vector3 hero = rayOrigin->Position(), camera = gameplayCameraTransform_->Position();
  const Vector3 before = Vector3{camera.x - hero.x, 0, camera.z - hero.z};
  if (Distance(hero, camera) <= Near) return;
  std::swap(previousOccluders_, currentOccluders_);
  currentOccluders_.clear();
  for (const float part :
       {0.0f, 0.45f, 0.9f}) {  // the hero, and the ground between him and the lower edge of the picture
    const Vector3 from = hero + before * part, toCamera = camera - from;
    std::array<SpaceHit, 32> hits;
    const size_t count = Space::RayAll(from, toCamera.Normalized(), toCamera.Length(), hits, occluderMask);
    for (const SpaceHit& hit : std::span(hits).first(count))
      if (const auto occluder = hit.collider->GetInParents<TransparentObject>()) {
        occluder->SetTransparent();
        currentOccluders_.push_back(occluder);
      }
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
