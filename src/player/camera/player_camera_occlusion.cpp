/*
 * Casts rays from the character to the gameplay camera and makes the scenery they hit transparent
 * until it no longer stands in the way. Each update first hands the character's position to all
 * materials; the rays follow only when checkInterval has passed. A check builds a new list of
 * occluders and compares it with the last one, and whatever has dropped out gets its normal look
 * back. Disabling the component does the same for what is still transparent.
 */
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
constexpr float HalfAsWide = 0.35f, ToHead = 0.6f;

}  // namespace

void PlayerCameraOcclusion::OnCreated() {
  if (!rayOrigin) rayOrigin = Owner();
}

void PlayerCameraOcclusion::FindCamera() {
  if (const auto camera = GameplayCamera::Instance()) gameplayCameraTransform_ = camera->Owner();
}

void PlayerCameraOcclusion::OnUpdate() {
  // As long as there is no camera, each update looks for one again and does nothing else.
  if (!gameplayCameraTransform_) return FindCamera();
  const Vector3 hero = rayOrigin->Position();
  Material::SetForAll(looks::SeenThrough, {hero.x, hero.y, hero.z, window});
  if (Time::Now() < nextCheckTime_) return;
  nextCheckTime_ = Time::Now() + checkInterval;
  CheckOcclusion();
}

void PlayerCameraOcclusion::CheckOcclusion() {
  const Vector3 hero = rayOrigin->Position(), camera = gameplayCameraTransform_->Position();
  if (Distance(hero, camera) <= Near) return;
  const Vector3 before = Vector3{camera.x - hero.x, 0, camera.z - hero.z};
  const Vector3 aside = Cross(Vector3::Up(), before).Normalized() * HalfAsWide, head = hero + Vector3::Up() * ToHead;
  // The swap has to come before the clear: the last list must survive to tell what has left it.
  std::swap(previousOccluders_, currentOccluders_);
  currentOccluders_.clear();
  // His body and his head from one side to the other, and the ground between him and the lower edge of the picture.
  for (const Vector3 from :
       {hero, hero - aside, hero + aside, head - aside, head + aside, hero + before * 0.45f, hero + before * 0.9f}) {
    std::array<SpaceHit, 32> hits;
    const Vector3 toCamera = camera - from;
    // The ray ends at the camera, so that scenery behind it stays solid.
    const size_t count = Space::RayAll(from, toCamera.Normalized(), toCamera.Length(), hits, occluderMask);
    for (const SpaceHit& hit : std::span(hits).first(count))
      if (const auto occluder = hit.collider->GetInParents<TransparentObject>()) {
        // Several rays may hit the same object. SetTransparent returns early the second time, and
        // a duplicate in the list does not disturb the search below.
        occluder->SetTransparent();
        currentOccluders_.push_back(occluder);
      }
  }
  // Waits until all rays are done, since an object that one ray misses may be hit by another.
  for (const auto& occluder : previousOccluders_)
    if (occluder && !std::ranges::count(currentOccluders_, occluder)) occluder->SetNormal();
}

void PlayerCameraOcclusion::OnDisabled() {
  // The current list is enough: CheckOcclusion has already restored what was only in the previous
  // one.
  for (const auto& occluder : currentOccluders_)
    if (occluder) occluder->SetNormal();
  currentOccluders_.clear(), previousOccluders_.clear();
}

}  // namespace game
