/*
 * Runs a damage zone from launch to release. Launch copies the attack, resets the counters and
 * shows the visuals; Work then counts the lifetime down and strikes when a beat is due; Release
 * ends the work, plays the closing effects and may strike a last time. OnCreated has to run before
 * the first launch, because Show scales from the size remembered there.
 */
#include "player/weapons/zones/player_area_damage_zone.h"

#include <algorithm>
#include <array>

#include "combat/launched/ground_alignment.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/queries.h"
#include "player/player_instance.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::PlayerAreaDamageZone)

namespace game {

// Lower limit for radius, interval, lifetime and base diameter; it keeps the division in Show from
// meeting a zero.
static constexpr float Least = 0.01f;

void PlayerAreaDamageZone::OnCreated() {
  if (!visualRoot) visualRoot = Owner();
  if (!audioSource) audioSource = Get<AudioSource>();
  // Each launch scales from this size. Scaling the current one instead would add up over the
  // launches of a pooled zone.
  visualScale_ = visualRoot->LocalScale();
}

void PlayerAreaDamageZone::Launch(const AreaDamageSpawnInfo& attack) {
  attack_ = attack;
  attack_.areaRadius = std::max(attack.areaRadius, Least);
  attack_.tickInterval = std::max(attack.tickInterval, Least);
  remainingLifetime_ = std::max(attack.lifetime, Least);
  strikes_ = 0;
  ticks_.Start(activationDelay);
  BeginWork();
  Show();
}

void PlayerAreaDamageZone::Show() {
  // A radius of 3 with a base diameter of 2 gives 2 * 3 / 2 = 3 times the original scale.
  visualRoot->SetLocalScale(visualScale_ * (2 * attack_.areaRadius / std::max(baseDiameter, Least)));
  const Vector3 way = attack_.sourceAttacker ? (attack_.sourceAttacker->Position() - Position()).Flat() : Vector3{};
  visualRoot->SetRotation(rotateVisualTowardSourceOnYAxis ? Quaternion::Look(way) : Owner().Rotation());
  const GroundAlignment ground{.above = attack_.areaRadius};  // a slope rises as far from its middle to its edge
  visualRoot->SetPosition(ground.Under(Position()));
  ground.Lay(*visualRoot, GroundAlignment::Corners(attack_.areaRadius));
  PlayAnew(activeEffects);
  if (releaseEffect) releaseEffect->Stop(true, StopKind::AndClear);
  PlaySound(audioSource, onActiveClip);
}

void PlayerAreaDamageZone::Work(float seconds) {
  remainingLifetime_ -= seconds;
  // A maximum below 1 means no limit.
  const bool strikesAgain = attack_.maxDealDamageTimes < 1 || strikes_ < attack_.maxDealDamageTimes;
  // Strikes before the lifetime is checked, so a beat that falls due in the last update still
  // lands.
  if (strikesAgain && ticks_.IsDue(attack_.tickInterval)) Strike();
  if (remainingLifetime_ <= 0) Release();
}

void PlayerAreaDamageZone::Strike() {
  ++strikes_;
  const Vector3 from = attack_.sourceAttacker ? attack_.sourceAttacker->Position() : Position();
  PlayerBlow::Of(attack_, from, attack_.knockBackForce).LandAround(Position(), attack_.areaRadius, hittableLayers);
  // Without cuttable layers the second query is spared. It takes in at most 32 colliders per
  // strike.
  if (cuttableLayers.bits == 0) return;
  std::array<Ref<Collider>, 32> touched;
  CutDown(std::span(touched).first(Space::OverlapSphere(Position(), attack_.areaRadius, touched, cuttableLayers)));
}

void PlayerAreaDamageZone::Release() {
  if (!IsAtWork()) return;
  EndWork(releaseEffect, delayDissapear);
  StopAll(activeEffects);
  PlaySound(audioSource, onReleaseClip);
  if (dealDamageOnRelease)
    PlayerBlow::Of(attack_, Position(), knockBackEnemiesOnRelease ? releaseKnockBackForce : 0)
        .LandAround(Position(), attack_.areaRadius, hittableLayers);
}

}  // namespace game
