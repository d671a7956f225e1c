/*
 * Shows a warning on the ground with two particle effects. Its user sets time and size and then
 * calls Play, which lays it on the ground; OnUpdate lays it again when it has been moved while
 * visible. home_ keeps the local place from before it was laid, and Stop brings it back there.
 * WarnOf does the setting up for a pooled warning, which OnUpdate returns when its time is over.
 */
#include "enemies/attacks/enemy_attack_indicator_object.h"

#include <algorithm>

#include "core/pool_extensions.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::EnemyAttackIndicatorObject)

namespace game {

void EnemyAttackIndicatorObject::SetUp(float duration) {
  for (const Ref<ParticleEffect>& effect : {OuterZone, InnerTimingZone})
    if (effect) effect->SetLifetime(duration);
}

void EnemyAttackIndicatorObject::SetUp(Vector3 size) {
  Owner().SetLocalScale(size);
  // With a width of 2 the limit is 5: a length of 6 takes Road, one of 4 takes Lane.
  if (OuterZone && hasCorners)
    OuterZone->SetPicture(size.z > 2.5f * size.x ? EffectPicture::Road : EffectPicture::Lane);
}

void EnemyAttackIndicatorObject::SetSizeZ(float length) {
  const Vector3 size = Owner().LocalScale();
  SetUp(Vector3{size.x, size.y, length});
}

void EnemyAttackIndicatorObject::Play() {
  AlignToGround();
  for (const Ref<ParticleEffect>& effect : {OuterZone, InnerTimingZone})
    if (effect) effect->Restart(false);
}

void EnemyAttackIndicatorObject::Stop(bool force) {
  for (const Ref<ParticleEffect>& effect : {OuterZone, InnerTimingZone})
    if (effect) effect->Stop(true, force ? StopKind::AndClear : StopKind::LetFade);
  // Only a laid warning has a home to go back to, so a second Stop leaves its place alone.
  if (!std::exchange(isLaid_, false)) return;
  Owner().SetLocalPosition(home_.position);
  Owner().SetLocalRotation(home_.rotation);
}

void EnemyAttackIndicatorObject::OnUpdate() {
  const bool isSeen = (OuterZone && OuterZone->IsAlive()) || (InnerTimingZone && InnerTimingZone->IsAlive());
  // Compared in the world, as a moving parent leaves the local place unchanged.
  if (isSeen && !(laidInWorld_ == Place{Position(), Owner().Rotation()})) AlignToGround();
  // 0 or less means that no return is pending, so it goes back once.
  if (returnsIn_ > 0 && (returnsIn_ -= Time::Delta()) <= 0)
    PoolExtensions::ReturnToPool(Ref<EnemyAttackIndicatorObject>(this));
}

// Its owner may move it meanwhile: then it lies anew from there.
void EnemyAttackIndicatorObject::AlignToGround() {
  if (!alignToGround) return;
  // A new home is taken at the first laying or after somebody moved it. Otherwise each laying
  // starts from the same home, or the shifts and tilts would add up.
  if (!std::exchange(isLaid_, true) || !(LocalPlace() == laid_))
    home_ = {Owner().LocalPosition(), Quaternion::Euler(0, Owner().LocalEulerAngles().y, 0)};
  SceneObject& object = Owner();
  object.SetLocalPosition(home_.position);
  object.SetLocalRotation(home_.rotation);
  const GroundAlignment ground;
  object.SetPosition(ground.Under(object.Position()));
  ground.Lay(object, Corners());
  laid_ = LocalPlace();
  laidInWorld_ = {object.Position(), object.Rotation()};
}

std::array<Vector3, 4> EnemyAttackIndicatorObject::Corners() const {
  const Vector3 size = Owner().Scale();
  std::array<Vector3, 4> corners = GroundAlignment::Corners(0.5f);
  // Fewer than three points do not fix a plane and are ignored. With three, the fourth corner
  // keeps its default; points after the fourth are not used.
  const size_t own = groundProbePoints.size() < 3 ? 0 : std::min(corners.size(), groundProbePoints.size());
  for (size_t i = 0; i < own; ++i)
    if (groundProbePoints[i]) corners[i] = Owner().ToLocal(groundProbePoints[i]->Position());
  for (Vector3& corner : corners) corner = {corner.x * size.x, corner.y * size.y, corner.z * size.z};
  return corners;
}

// ---- of a place, by itself ----

Ref<EnemyAttackIndicatorObject> EnemyAttackIndicatorObject::WarnOf(const Ref<EnemyAttackIndicatorObject>& original,
                                                                   Vector3 place, float diameter, float seconds) {
  const auto warning = PoolExtensions::GetFromPool(original, true);
  if (!warning) return {};
  warning->Owner().SetPlace(place, {});
  warning->SetUp(seconds, Vector3::One() * diameter);
  warning->Play();
  // Never 0, which OnUpdate takes for no return: the warning would stay out of its pool.
  warning->returnsIn_ = std::max(seconds, 0.01f);
  return warning;
}

}  // namespace game
