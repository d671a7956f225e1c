/*
 * Runs one damage zone from its launch to its end. Launch copies the numbers it needs from the
 * attack, starts the beats and lays the zone out; Work then follows the target, pulls and strikes
 * as the beats fall due, and ends through Release. isArmed_ parts the time of warning from the
 * time in which it hurts. Strikes and pulls both ask FindTouched, so they reach the same shape.
 */
#include "enemies/attacks/enemy_area_damage_zone.h"

#include <algorithm>
#include <array>

#include "combat/launched/ground_alignment.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/queries.h"

COMPONENT(game::EnemyAreaDamageZone)

namespace game {

// The floor for sizes, times and the divisor in Grow, so that none of them is 0.
static constexpr float Least = 0.01f;

void EnemyAreaDamageZone::OnCreated() {
  if (!visualRoot) visualRoot = Owner();
  if (!audioSource) audioSource = Get<AudioSource>();
  // The scales of the template are kept because Grow starts from them; otherwise each launch of a
  // reused zone would grow from the last one's size.
  visualScale_ = visualRoot->LocalScale();
  if (!damageBoxCollider) return;
  damageBoxCollider->SetTrigger(true), damageBoxCollider->SetEnabled(false);  // only its shape counts
  boxScale_ = damageBoxCollider->Owner().LocalScale();
}

void EnemyAreaDamageZone::OnDisabled() {
  ClearAll(activeEffects);
  target_ = nullptr;
}

// ---- it begins ----

void EnemyAreaDamageZone::Launch(Ref<EnemyBase> owner, const AreaAttackDefinition& attack, Ref<SceneObject> target,
                                 Vector3 place) {
  blow_ = EnemyBlow(owner, attack.attack);
  pullForce_ = attack.attack.knockbackForce;
  size_ = std::max(attack.attack.damageSize, Least);
  remainingDuration_ = std::max(attack.duration, Least);
  tickInterval_ = std::max(attack.tickInterval, Least);
  followsTarget_ = attack.stickToTarget;
  target_ = target;
  isArmed_ = delayActive <= 0;
  // With an interval of 2 and no delay the first strike comes after 2 seconds; with a delay of 1.5
  // it comes after 1.5.
  const float untilFirst = isArmed_ ? tickInterval_ : delayActive;
  ticks_.Start(untilFirst);
  pulls_.Start(pullRate);
  BeginWork();

  Owner().SetPosition(place);
  Grow();
  LayOnGround();
  // Measured after the ground has moved the zone, so that following keeps this shift.
  offset_ = target ? Position() - target->Position() : Vector3();
  PlayAnew(activeEffects);
  if (releaseEffect) releaseEffect->Stop(true, StopKind::AndClear);
  if (warning) warning->SetUp(untilFirst), warning->Play();
}

void EnemyAreaDamageZone::Grow() {
  // A size of 6 on looks made for 3 doubles their scale. The box takes the size itself as its
  // scale, except on locked axes.
  visualRoot->SetLocalScale(visualScale_ * (size_ / std::max(baseDiameter, Least)));
  if (damageBoxCollider)
    damageBoxCollider->Owner().SetLocalScale(
        {lockScaleX ? boxScale_.x : size_, lockScaleY ? boxScale_.y : size_, lockScaleZ ? boxScale_.z : size_});
}

void EnemyAreaDamageZone::LayOnGround() {
  if (!alignToGround) return;
  const GroundAlignment ground;
  Owner().SetPlace(ground.Under(Position()), Quaternion::Euler(0, Owner().EulerAngles().y, 0));
  ground.Lay(Owner(), GroundAlignment::Corners(size_ / 2));
}

// ---- it strikes ----

void EnemyAreaDamageZone::Work(float seconds) {
  const Ref<EnemyBase>& owner = blow_.attacker;
  if (!target_ || !owner || owner->IsDead() || !owner->IsBehaviourActive()) return Release();
  if (followsTarget_) Owner().SetPosition(target_->Position() + offset_);
  remainingDuration_ -= seconds;
  if (isArmed_ && applyPullIn && pulls_.IsDue(pullRate)) Pull();
  if (ticks_.IsDue(tickInterval_)) {
    // The first beat after a delay arms the zone, so this clip plays once and pulls may begin.
    // Without a delay it was armed in Launch and the clip stays silent.
    if (!std::exchange(isArmed_, true)) PlaySound(audioSource, activeClip);
    Strike();
  }
  // Checked last, so a strike due in the final step still lands.
  if (remainingDuration_ <= 0) Release();
}

size_t EnemyAreaDamageZone::FindTouched(std::span<Ref<Collider>> found) const {
  return damageBoxCollider ? Space::OverlapCollider(*damageBoxCollider, found, targetLayers)
                           : Space::OverlapSphere(Position(), size_ / 2, found, targetLayers);
}

void EnemyAreaDamageZone::Strike() {
  std::array<Ref<Collider>, 16> touched;
  PlayAnew(strikeEffects);
  PlaySound(audioSource, strikeClip);
  blow_.LandOn(std::span(touched).first(FindTouched(touched)), Owner());
}

void EnemyAreaDamageZone::Pull() {
  std::array<Ref<Collider>, 16> touched;
  EnemyBlow::Push(std::span(touched).first(FindTouched(touched)), Position(), pullForce_);
}

void EnemyAreaDamageZone::Release() {
  // Keeps a second call from striking and sounding once more.
  if (!IsAtWork()) return;
  EndWork(releaseEffect, releaseDelay);
  if (dealDamageOnRelease) PlaySound(audioSource, releaseClip), Strike();
  if (warning) warning->Stop();
  forceClearVFX ? ClearAll(activeEffects) : StopAll(activeEffects);
}

}  // namespace game
