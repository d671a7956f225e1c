/*
 * Gives the hero boosts, bullet time and two skills, all started by keys read in OnUpdate. Two
 * speeds are kept: currentSpeed_ is the walk with its boosts, appliedSpeed_ is what Run last set,
 * which during a skill is the skill's own speed. Tornado and WorldWrap are routines that hold a
 * Skill on their stack; its destructor gives the steering, layers and camera back and returns to
 * currentSpeed_. One skill runs at a time, and both count in unscaled time, so bullet time does
 * not stretch them. Run must follow each change of the time scale, since it divides by it.
 */
#include "devtools/showcases/speed_showcase_mod.h"

#include <algorithm>
#include <array>

#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/input.h"
#include "engine/space/character_mover.h"
#include "engine/space/queries.h"
#include "player/camera/gameplay_camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_hitbox.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/zones/player_area_damage_zone.h"
#include "player/weapons/zones/player_area_damage_zone_pool.h"

COMPONENT(game::SpeedShowcaseMod)

namespace game {

// While a skill leads the character, however it ends: nothing holds the character up, and the camera stays behind.
class SpeedShowcaseMod::Skill {
 public:
  // Needs movementController and characterCollider, which both Start methods check. The old values
  // are read in the initializer list, before the body changes them.
  explicit Skill(SpeedShowcaseMod& mod)
      : mod_(mod),
        stepsAside_(mod.movementController->collisionHotFix),
        layers_(mod.characterCollider->IgnoredLayers()) {
    mod.TakeOver();
    mod.movementController->collisionHotFix = false;
    // Adds to the layers already ignored instead of replacing them: 0011 with 0100 gives 0111.
    mod.characterCollider->SetIgnoredLayers({layers_.bits | mod.tornadoExcludeLayers.bits});
    if (const auto camera = mod.gameplayCamera) {
      followsPosition_ = std::exchange(camera->followPosition, false);
      followsRotation_ = std::exchange(camera->followRotation, false);
    }
  }
  // Each reference is tested again, because the skill may be stopped while the character's parts
  // are going away.
  ~Skill() {
    if (mod_.worldWrapReturnHitbox) mod_.worldWrapReturnHitbox->Deactivate();
    if (mod_.movementController) mod_.movementController->collisionHotFix = stepsAside_;
    if (mod_.characterCollider) mod_.characterCollider->SetIgnoredLayers(layers_);
    if (const auto camera = mod_.gameplayCamera) {
      camera->followPosition = followsPosition_;
      camera->followRotation = followsRotation_;
    }
    mod_.GiveBack();
    // From the skill's speed back to the boosted walk, not to the base speed.
    mod_.Run(mod_.currentSpeed_);
  }
  Skill(const Skill&) = delete;

 private:
  SpeedShowcaseMod& mod_;
  const bool stepsAside_;
  const LayerMask layers_;
  bool followsPosition_ = true, followsRotation_ = false;
};

// ---- speed and time ----

void SpeedShowcaseMod::OnChecked() {
  // Run and RunTo divide by some of these, and a run without length would have no direction, so
  // none may be zero.
  constexpr float Least = 0.01f;
  for (float* value : {&bulletTimeScale, &worldWrapOutboundDuration, &worldWrapReturnDuration, &worldWrapLandingRadius})
    *value = std::max(*value, Least);
  for (float* distance : {&worldWrapOutboundDistance, &worldWrapReturnDistance}) *distance = std::max(*distance, 0.1f);
}

void SpeedShowcaseMod::OnCreated() {
  ShowcaseMod::OnCreated();
  if (!worldWrapReturnHitbox) worldWrapReturnHitbox = GetInChildren<PlayerHitbox>(Search::WithInactive);
  // The step that belongs to time scale 1; both bullet time methods derive theirs from it, so
  // repeated calls do not shrink it further.
  fixedStep_ = Time::FixedStep();
}

void SpeedShowcaseMod::OnDisabled() {
  CancelTornadoSkill(), CancelWorldWrapSkill();
  ResetBulletTime();
  ResetBoostState();
}

void SpeedShowcaseMod::OnUpdate() {
  if (!movementController) return;
  // Death ends everything just as switching off does, and no key is looked at until the hero lives
  // again.
  if (player && player->IsDead()) return OnDisabled();
  if (Input::WasPressed("C")) ActivateBulletTime();
  if (Input::WasPressed("V")) CancelTornadoSkill(), CancelWorldWrapSkill(), ResetBulletTime();
  // The skills go first, or the reset would put the base speed in place of a skill's speed while
  // it still runs. Bullet time stays on.
  if (Input::WasPressed("Left Ctrl")) CancelTornadoSkill(), CancelWorldWrapSkill(), ResetBoostState();
  if (Input::WasPressed(tornadoSkillKey)) StartTornadoSkill();
  if (Input::WasPressed(worldWrapSkillKey)) StartWorldWrapSkill();
  if (Input::WasPressed("Left Shift") && !IsInSkill() && IsMoving()) Boost();
}

void SpeedShowcaseMod::OnLateUpdate() {
  if (boosts_ > 0 && movementController && IsMoving()) ShowPace(boostedAnimatorMoveSpeed);
}

void SpeedShowcaseMod::Run(float speed) {
  appliedSpeed_ = speed;
  // Movement is counted in scaled time, so the slowdown is divided out: speed 5 at scale 0.2 is
  // applied as 25, which is still 5 units in a real second. The animator likewise plays at 5.
  ApplyMoveSpeed(speed / std::max(Time::Scale(), 0.01f));
  if (animator) animator->speed = 1 / std::max(Time::Scale(), 0.01f);
}

void SpeedShowcaseMod::ActivateBulletTime() {
  Time::SetScale(bulletTimeScale);
  // Shrinks along with the scale, so that as many fixed steps fit into a real second as before.
  Time::SetFixedStep(fixedStep_ * bulletTimeScale);
  // Same speed as before, but worked out anew for the scale just set; appliedSpeed_ keeps a
  // running skill at its own pace.
  Run(appliedSpeed_);
}
void SpeedShowcaseMod::ResetBulletTime() {
  Time::SetScale(1);
  Time::SetFixedStep(fixedStep_);
  Run(appliedSpeed_);
}

void SpeedShowcaseMod::Boost() {
  // The count is raised after the comparison, so only the first press since a reset adds the
  // first-time amount. With the defaults, three presses lead from 5 to 8.
  currentSpeed_ += boosts_++ == 0 ? boostAmountPerPressFirstTime : boostAmountPerPress;
  Run(currentSpeed_);
  PlayAnew(boostParticles);
}

void SpeedShowcaseMod::ResetBoostState() {
  boosts_ = 0;
  StopAll(boostParticles);
  Run(currentSpeed_ = baseMoveSpeed);
  ShowPace(1);
}

// ---- what both skills do ----

Vector3 SpeedShowcaseMod::FacedWay() const {
  const Vector3 way = player->Owner().Forward().Flat().Normalized();
  // Looking straight up or down leaves nothing level, and then the world's forward serves.
  return way != Vector3{} ? way : Vector3::Forward();
}

void SpeedShowcaseMod::HoldHeight(float height) {
  Vector3 place = Position();
  if (place.y == height) return;
  place.y = height;
  PutAt(place);
}

// In this frame not farther than told.
void SpeedShowcaseMod::GoTowards(Vector3 way, float atMost) {
  // The length of the direction scales the step. At speed 40 and a frame of 0.02 s a full step is
  // 0.8; with 0.2 left to go the direction gets length 0.25. The lower bound keeps a frame of no
  // length from dividing by zero.
  const float step = appliedSpeed_ * Time::UnscaledDelta();
  movementController->ApplyExternalMoveDirection(way.Flat().Normalized() *
                                                 std::min(atMost / std::max(step, 0.001f), 1.0f));
}

// ---- the tornado ----

void SpeedShowcaseMod::StartTornadoSkill() {
  if (!IsInSkill() && movementController && characterCollider && tornadoZonePool) tornado_ = StartRoutine(Tornado());
}

Task<> SpeedShowcaseMod::Tornado() {
  constexpr float Lift = 0.5f;  // so that it never ends in the ground
  // Read before Skill takes the steering away.
  const Vector3 steered = MoveDirection(), way = steered != Vector3{} ? steered : FacedWay();
  // The center lies square to the way, one radius off: for way (0, 0, 1) and radius 2 it is 2
  // units along +x. With tornadoClockwise set the circle therefore begins along the way.
  const Vector3 center = Position() - Cross(way, Vector3::Up()) * tornadoCircleRadius;
  const float height = Position().y;
  const Skill skill(*this);
  Run(std::max(baseMoveSpeed, currentSpeed_ * tornadoSpeedMultiplier));
  bool hasWhirlwind = false;
  // Ends by time, not when the circle closes: at the default 7.5 units a second, 0.8 s cover 6 of
  // about 12.6 units.
  for (float elapsed = 0; elapsed < tornadoCircleDuration; elapsed += Time::UnscaledDelta()) {
    GoTowards(CircleWay(center));
    movementController->LockFacingDirection(center - Position());
    HoldHeight(height);
    if (!hasWhirlwind && elapsed >= tornadoCircleDuration / 4) SpawnWhirlwind(center), hasWhirlwind = true;
    co_await NextFrame();
  }
  // Reached only when the time has run out; a cancelled skill is not lifted.
  HoldHeight(height + Lift);
}

Vector3 SpeedShowcaseMod::CircleWay(Vector3 center) const {
  constexpr float Least = 0.01f;
  Vector3 radial = (Position() - center).Flat();
  // On the center itself there is no outward direction, so one is made from the hero's rotation,
  // exactly one radius long and thus without correction.
  if (radial.Length() < Least) radial = player->Owner().Rotation() * Vector3{-tornadoCircleRadius, 0, 0};
  const Vector3 outward = radial.Normalized();
  const Vector3 along = tornadoClockwise ? Cross(Vector3::Up(), outward) : Cross(outward, Vector3::Up());
  // Pulls back onto the circle in proportion to the error: at distance 2.5 with radius 2 and
  // correction 3, 1.5 inward is added to a tangent of length 1.
  const Vector3 way = along + outward * ((tornadoCircleRadius - radial.Length()) * tornadoOrbitCorrection);
  return way.Flat().Normalized() != Vector3{} ? way : along;
}

void SpeedShowcaseMod::SpawnWhirlwind(Vector3 center) {
  const auto zone = tornadoZonePool->TrySpawn();
  // The pool may have none to give; the circle goes on without a whirlwind.
  if (!zone) return;
  const PlayerBlow blow = MakeBlow(tornadoDamageType, tornadoDamageMultiplier, AttackType::AreaDamageSpawner,
                                   tornadoCauseKnockBack, tornadoSourceWeapon);
  zone->Owner().SetPlace(center, {});
  // Takes the weapon from the blow, not from tornadoSourceWeapon, since MakeBlow fills in the one
  // in the hands when that is left out.
  zone->Launch({.sourceAttacker = player,
                .sourceWeapon = blow.weapon,
                .attackType = blow.attackType,
                .payload = blow.payload,
                .areaRadius = tornadoRadius,
                .tickInterval = tornadoTickInterval,
                .lifetime = tornadoLifetime,
                .knockBackForce = blow.knockBackForce,
                .maxDealDamageTimes = 999});
}

// ---- around the world ----

void SpeedShowcaseMod::StartWorldWrapSkill() {
  if (!IsInSkill() && movementController && characterCollider) worldWrap_ = StartRoutine(WorldWrap());
}

Task<> SpeedShowcaseMod::WorldWrap() {
  const Vector3 start = Position(), steered = MoveDirection();
  const Vector2 any = Random::InsideCircle();
  const Vector3 drawn = Vector3{any.x, 0, any.y}.Normalized();
  // Steered way first, then a random level one, and a fixed one should the draw be exactly zero.
  const Vector3 way = steered != Vector3{} ? steered : drawn != Vector3{} ? drawn : Vector3{1, 0, 0};
  const Skill skill(*this);
  co_await RunTo(start + way * worldWrapOutboundDistance, worldWrapOutboundDuration, false);
  if (worldWrapReturnDelay > 0) co_await RealSeconds(worldWrapReturnDelay);
  // A jump to the opposite side, so the second run comes back to the start in the same direction
  // as the first left it.
  PutAt(start - way * worldWrapReturnDistance);
  co_await RunTo(start, worldWrapReturnDuration, true);
  if (worldWrapStopParticle) worldWrapStopParticle->Restart();
  const PlayerBlow burst = MakeBlow(worldWrapDamageType, worldWrapLandingDamageMultiplier, AttackType::AreaPulse,
                                    worldWrapLandingCauseKnockBack, worldWrapSourceWeapon);
  // Lands around the remembered start, and only after both runs; cancelling earlier leaves the
  // burst out.
  burst.LandAround(start, worldWrapLandingRadius, worldWrapLandingHittableLayers);
}

Task<> SpeedShowcaseMod::RunTo(Vector3 target, float seconds, bool strikes) {
  constexpr float Near = 0.05f;
  const Vector3 way = (target - Position()).Flat();
  // 8 units in 0.2 s make 40 a second. A slower run is raised to the base speed and arrives early:
  // 8 units in 2 s would be 4, so it goes at 5 and takes 1.6 s.
  Run(std::max(baseMoveSpeed, way.Length() / seconds));
  movementController->LockFacingDirection(way);
  player->Owner().SetForward(way);
  // Emptied for each run, so a target can be struck once in each.
  struck_.Clear();
  if (worldWrapReturnHitbox) worldWrapReturnHitbox->Activate({this, &SpeedShowcaseMod::OnReturnHit});
  for (float elapsed = 0; elapsed < seconds && Distance(Position(), target) > Near; elapsed += Time::UnscaledDelta()) {
    GoTowards(target - Position(), Distance(Position(), target));
    HoldHeight(target.y);
    if (strikes) StrikeAlong(way);
    co_await NextFrame();
  }
  // Whatever time or obstacles left over is jumped, so the next step starts from the exact place.
  PutAt(target);
  // Otherwise the last direction would remain set during the delay between the runs.
  movementController->ResetExternalMoveDirection();
}

// So fast, it would run past somebody between two looks of its hitbox.
void SpeedShowcaseMod::StrikeAlong(Vector3 way) {
  const auto shape = worldWrapReturnHitbox ? worldWrapReturnHitbox->Get<Collider>() : nullptr;
  if (!shape || !shape->IsEnabled()) return;
  // Turned before the overlap is asked for, because the query uses the collider as it stands.
  worldWrapReturnHitbox->Owner().SetForward(way);
  std::array<Ref<Collider>, 32> found;
  const size_t count = Space::OverlapCollider(*shape, found, worldWrapReturnHittableLayers);
  for (const Ref<Collider>& touched : std::span(found).first(count)) worldWrapReturnHitbox->Touch(touched);
}

void SpeedShowcaseMod::OnReturnHit(Ref<Collider> touched, Vector3 where, Hitbox& hitbox) {
  const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(touched);
  // Several colliders can belong to one target, and the same one is found in frame after frame;
  // only its first entry in struck_ lets a blow through. What cannot be damaged is never entered.
  if (!target.Damageable || !struck_.Add(target.Target.GetIdentity())) return;
  PlayerBlow blow = MakeBlow(worldWrapDamageType, worldWrapReturnDamageMultiplier, AttackType::RemoteMelee,
                             worldWrapReturnCauseKnockBack, worldWrapSourceWeapon);
  blow.from = hitbox.Position();
  blow.Land(target, where);
}

}  // namespace game
