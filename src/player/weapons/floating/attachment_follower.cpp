/*
 * Moves a floating weapon frame by frame: OnLateUpdate glides it after followTarget_ or, while
 * sortie_ holds an entry, carries a blade to its target and home again. Shots leave at once or
 * wait in pendingShot_ for the clip's release event. Blades pass through Approaching, Attacking
 * and Returning, and clip events open and close their hitboxes. IsReadyToAttack lets just one
 * attack run at a time, and finishedSortie_ keeps the entry of a blade that is done until
 * TryConsumeRemoteMeleeCooldownRequest fetches it.
 */
#include "player/weapons/floating/attachment_follower.h"

#include <algorithm>
#include <cmath>

#include "combat/hits/attack_vfx.h"
#include "combat/hits/combat_shared_attributes.h"
#include "combat/stats/character_stats.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_hitbox.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/projectile_volleys.h"

COMPONENT(game::AttachmentFollower)

namespace game {
namespace {

constexpr float LeastWay = 0.0001f;  // squared

// The share of the remaining way to cover in this frame, so that the glide is the same at any
// frame rate. With sharpness 10, a frame of 0.02 s covers 1 - e^-0.2, about 18%; two frames of
// 0.01 s leave 0.905 * 0.905, the same 82%.
float PartOfFrame(float sharpness) { return 1 - std::exp(-std::max(sharpness, 0.01f) * Time::Delta()); }

// These leave at their moment in the weapon's gesture, all others at once.
bool WaitsForGesture(const AutoAttackDefinition& attack) {
  return attack.WeaponAttackType == AttackType::RemoteProjectile ||
         attack.WeaponAttackType == AttackType::RandomTargetsProjectile;
}

}  // namespace

// ---- its life ----

void AttachmentFollower::OnCreated() {
  if (!ThisWeapon) ThisWeapon = GetInParents<PlayerWeaponInstance>();
  if (!animator) animator = GetInChildren<Animator>(Search::WithInactive);
  if (ThisWeapon) ThisWeapon->AttackStarted.Add(this, &AttachmentFollower::OnAttackStarted);
  lastPosition_ = Position();
}

void AttachmentFollower::OnDisabled() {
  // A shot left waiting would keep IsReadyToAttack false after it is enabled again, until some
  // clip released it.
  pendingShot_ = nullptr;
  FinishSortie();
}

void AttachmentFollower::SetEnable(bool enable) {
  SetEnabled(enable);
  SetAnimatorEnabled(enable);
}

void AttachmentFollower::SetAnimatorEnabled(bool enabled) {
  if (animator) animator->SetEnabled(enabled);
}

void AttachmentFollower::OnLateUpdate() {
  if (!followTarget_) return;
  sortie_.entry ? GoOnSortie() : Follow();
  lastPosition_ = Position();
}

// ---- its place ----

void AttachmentFollower::SnapToFollowTarget() {
  // Has to end first: with an entry left in sortie_, the next frame would fly it out again.
  FinishSortie();
  if (followTarget_) Owner().SetPlace(followTarget_->Position(), followTarget_->Rotation());
}

// Its place beside the owner; but not right between him and the camera, where it would hide him: there it keeps away.
Vector3 AttachmentFollower::RestPlace() const {
  constexpr float Away = 2, HalfWidth = 1.1f;
  const Vector3 place = followTarget_->Position(), toCamera = GameplayCamera::WayTo();
  if (!ThisWeapon || !ThisWeapon->OwnerPlayer) return place;
  const Vector3 way = (place - ThisWeapon->OwnerPlayer->Position()).Flat();
  // before is how far the place lies towards the camera, aside how far beside that line, in half
  // widths. At 0.5 before and 0.55 beside, aside is 0.5, so it should keep 2 * (1 - 0.25) = 1.5
  // away and is pushed 1 further. From 1.1 beside on, nothing changes.
  const float before = Dot(way, toCamera), aside = (way - toCamera * before).Length() / HalfWidth;
  return before > 0 ? place + toCamera * std::max(Away * (1 - aside * aside) - before, 0.0f) : place;
}

void AttachmentFollower::Follow() {
  const Vector3 place = RestPlace();
  // The glide covers less than the whole way in a frame and would never quite arrive; within the
  // default 0.0004, that is 0.02 away, it takes the place itself.
  const bool isThere = (place - Position()).SquaredLength() <= positionSnapThreshold;
  Owner().SetPosition(isThere ? place : Lerp(Position(), place, PartOfFrame(followSharpness)));

  if (!CanBeStruck(aimTarget_)) aimTarget_ = nullptr;
  Vector3 way;
  if (aimTarget_)
    way = aimTarget_->Transform()->Position() - Position();
  else if (faceFollowTargetForwardWhenIdle)
    way = followTarget_->Forward();
  TurnTo(way.Flat().SquaredLength() > LeastWay ? way : Position() - lastPosition_);
}

void AttachmentFollower::TurnTo(Vector3 way) {
  if (way.Flat().SquaredLength() > LeastWay)
    Owner().SetRotation(Slerp(Owner().Rotation(), Quaternion::Look(way.Flat()), PartOfFrame(rotationSharpness)));
}

// ---- its attacks ----

bool AttachmentFollower::IsReadyToAttack() const { return IsRunning() && !sortie_.entry && !pendingShot_; }

// Whatever it does, its gesture and its effect go with it.
void AttachmentFollower::OnAttackStarted(const WeaponAttackEventData& attack) {
  using Gestures = PlayerAnimationHash;
  if (!IsRunning()) return;  // it is held
  if (const auto& effect = attack.IsSkill ? OnSkillFx : OnAttackFx) effect->Restart();
  if (!animator) return;
  animator->speed = Haste();
  animator->SetTrigger(attack.IsSkill ? Gestures::MeleeRemoteSkill : Gestures::MeleeRemoteAttack);
}

// At least 1: an attack speed of 1.5 makes clips and flight half as fast again and shortens the
// wait before the return, while 0.8 changes nothing.
float AttachmentFollower::Haste() const {
  const auto owner = ThisWeapon->OwnerPlayer;
  return owner && owner->Stats ? std::max(owner->Stats->GetStat(StatType::AttackSpeed), 1.0f) : 1;
}

void AttachmentFollower::TellStart(const Entry& entry) const {
  ThisWeapon->OwnerPlayer->AutoAttackController->NotifyWeaponAttackStartTriggered(entry);
}
void AttachmentFollower::TellExecution(const Entry& entry) const {
  ThisWeapon->OwnerPlayer->AutoAttackController->NotifyWeaponAttackExecuteTriggered(entry);
}

// ---- what flies ----

bool AttachmentFollower::TryAttackTarget(const Ref<IDamageable>& target, const Entry& entry) {
  if (!IsReadyToAttack() || !ThisWeapon->OwnerPlayer) return false;
  aimTarget_ = target;
  // Without an animator no clip would ever release the shot, so it leaves at once.
  if (animator && WaitsForGesture(*entry->Attack))
    pendingShot_ = entry;
  else if (!Shoot(entry))
    return false;
  // The start is told before the execution; for a waiting shot the execution follows in
  // OnRemoteProjectileReleaseEvent. A shot that fails at once tells neither.
  TellStart(entry);
  if (!pendingShot_) TellExecution(entry);
  return true;
}

void AttachmentFollower::OnRemoteProjectileReleaseEvent() {
  // Taken out before it is fired, so a second event in the same clip finds nothing, and a failed
  // shot doesn't block the next attack.
  const Entry entry = std::exchange(pendingShot_, nullptr);
  if (entry && Shoot(entry)) TellExecution(entry);
}

bool AttachmentFollower::Shoot(const Entry& entry) {
  const auto shooter = ThisWeapon->OwnerPlayer;
  if (!shooter) return false;
  const float away = followTarget_ ? Distance(followTarget_->Position(), shooter->Position()) : 0;
  const ProjectileVolleys volleys{.shooter = shooter,
                                  .entry = entry,
                                  .muzzle = firePoint ? firePoint : ThisWeapon->FirePoint(0),
                                  .extraRange = away};
  return volleys.Fire(*this, aimTarget_);
}

// ---- a blade flies out, strikes, and comes back ----

bool AttachmentFollower::TryStartRemoteMeleeAttack(const Ref<IDamageable>& target, const Entry& entry) {
  if (!IsReadyToAttack() || !CanBeStruck(target)) return false;
  // A whole new Sortie, so neither returnAt nor struck is left from the last one. The start isn't
  // told until Strike, when the blade has arrived.
  sortie_ = {.phase = Phase::Approaching, .entry = entry, .target = target};
  if (wake) wake->SetEmitting(true);
  return true;
}

bool AttachmentFollower::TryConsumeRemoteMeleeCooldownRequest(const Entry& entry) {
  // Only the last finished sortie is kept, so ask for it before another one ends.
  if (!entry || finishedSortie_ != entry) return false;
  finishedSortie_ = nullptr;
  return true;
}

void AttachmentFollower::GoOnSortie() {
  if (sortie_.phase == Phase::Returning) return FlyBack();
  const auto body = sortie_.target ? sortie_.target->Transform() : nullptr;
  if (!body) return FinishSortie();
  TurnTo(body->Position() - Position());
  // During the blow it only turns; even a dead target doesn't call it back before a clip has ended
  // the blow.
  if (sortie_.isStriking) return;
  const bool hasStruck = sortie_.phase == Phase::Attacking;
  if (sortie_.target->IsDead() || (hasStruck && Time::Now() >= sortie_.returnAt)) return TurnBack();
  const Vector3 place = StrikePosition();
  FlyTo(place);
  if (!hasStruck && IsAbove(place, 0.2f)) Strike();
}

// On the side from which it comes, as high over the target's ground as its place is over the owner's.
Vector3 AttachmentFollower::StrikePosition() const {
  const auto body = sortie_.target->Transform(), owner = ThisWeapon->OwnerPlayer->Transform();
  const Vector3 aim = NearestPartOf(sortie_.target, Owner())->Position(), place = followTarget_->Position();
  // Measured from its place, not from where the blade is, so the point doesn't shift as it flies.
  // If the place is right above the target, it strikes from behind, or from a fixed side if the
  // target's forward has no level part either.
  Vector3 side = (place - aim).Flat();
  if (side.SquaredLength() <= LeastWay) side = -body->Forward().Flat();
  if (side.SquaredLength() <= LeastWay) side = -Vector3::Forward();
  const Vector3 result = aim + side.Normalized() * ThisWeapon->RemoteMeleeStopDistance();
  return {result.x, body->Position().y + place.y - owner->Position().y, result.z};
}

void AttachmentFollower::FlyTo(Vector3 place) {
  Owner().SetPosition(MoveTowards(Position(), place, ThisWeapon->RemoteMeleeMoveSpeed() * Haste() * Time::Delta()));
}
bool AttachmentFollower::IsAbove(Vector3 place, float tolerance) const {
  return (place - Position()).Flat().SquaredLength() <= tolerance * tolerance;
}

void AttachmentFollower::Strike() {
  // Both are set before the start is told: BeginBlow ignores clips outside Attacking, and the
  // blade has to stand still before its hitboxes open. Within a sortie a clip's end event lets go
  // of isStriking, so each of these clips needs one.
  sortie_.phase = Phase::Attacking;
  sortie_.isStriking = true;
  TellStart(sortie_.entry);
}

void AttachmentFollower::TurnBack() {
  sortie_.phase = Phase::Returning;
  sortie_.target = aimTarget_ = nullptr;
}

void AttachmentFollower::FlyBack() {
  FlyTo(followTarget_->Position());
  TurnTo(followTarget_->Forward());
  if (IsAbove(followTarget_->Position(), 0.1f)) FinishSortie();
}

void AttachmentFollower::FinishSortie() {
  // Without this, SnapToFollowTarget on a resting weapon would overwrite finishedSortie_ with
  // nothing and drop a shooter's aim.
  if (!sortie_.entry) return;
  Close(remoteMeleeHitboxes);
  Close(remoteSkillMeleeHitboxes);
  if (wake) wake->SetEmitting(false);
  aimTarget_ = nullptr;
  finishedSortie_ = sortie_.entry;
  sortie_ = {};
}

// ---- its blow, as the clips tell it ----

void AttachmentFollower::BeginBlow(const Hitboxes& hitboxes) {
  // A clip may still run when the blade has turned back; its late events must open nothing.
  if (sortie_.phase != Phase::Attacking) return;
  sortie_.isStriking = true;
  Open(hitboxes);
  TellExecution(sortie_.entry);
}

void AttachmentFollower::OnRemoteSkillMeleeHitboxStartEvent() {
  if (sortie_.phase == Phase::Attacking && OnSkillHitFx) OnSkillHitFx->Play();
  BeginBlow(remoteSkillMeleeHitboxes);
}

void AttachmentFollower::EnabaleSkillMeleeHitbox() {
  // Open clears struck, so the same enemies can be hit again, while the execution isn't told a
  // second time.
  if (sortie_.phase == Phase::Attacking) Open(remoteSkillMeleeHitboxes);
}

void AttachmentFollower::EndBlow(const Hitboxes& hitboxes) {
  Close(hitboxes);
  OnSkillAnimationEnded();
}

void AttachmentFollower::OnSkillAnimationEnded() {
  sortie_.isStriking = false;
  // A delay of 0.3 s at haste 1.5 becomes 0.2 s.
  sortie_.returnAt = Time::Now() + ThisWeapon->RemoteMeleeReturnDelay() / Haste();
}

void AttachmentFollower::Open(const Hitboxes& hitboxes) {
  sortie_.struck.Clear();
  for (const Ref<WeaponLocalHitbox>& hitbox : hitboxes)
    if (hitbox) hitbox->Activate({this, &AttachmentFollower::OnHit});
}
void AttachmentFollower::Close(const Hitboxes& hitboxes) {
  for (const Ref<WeaponLocalHitbox>& hitbox : hitboxes)
    if (hitbox) hitbox->Deactivate();
}

void AttachmentFollower::OnHit(Ref<Collider> touched, Vector3 where, Hitbox& by) {
  const auto attacker = ThisWeapon->OwnerPlayer;
  if (!sortie_.isStriking || !attacker || !attacker->CanDealDamageTo(touched)) return;
  const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(touched);
  // A body with several colliders is touched several times but resolves to one target, which Add
  // accepts once per opening. CanBeStruck comes first, so one that can't be struck isn't noted
  // down.
  if (!CanBeStruck(target.Damageable) || !sortie_.struck.Add(target.Target.GetIdentity())) return;
  // A copy, since attack refers into it and the entry in sortie_ is cleared if the sortie ends
  // while the blow lands.
  const Entry entry = sortie_.entry;
  const AutoAttackDefinition& attack = *entry->Attack;
  PlayerBlow{.attacker = attacker,
             .payload = CombatSharedAttributes::GeneratePlayerAttackPayload(
                 attacker->Stats, entry->GetWeaponRuntimeData().get(), entry->IsSkill),
             .from = by.Position(),
             .knockBackForce = attack.CauseKnockBack ? attack.KnockBackForce : 0,
             .weapon = ThisWeapon,
             .attackType = attack.WeaponAttackType}
      .Land(target, where);
}

}  // namespace game
