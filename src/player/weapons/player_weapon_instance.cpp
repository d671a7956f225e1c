/*
 * Places one weapon in the hands or beside its owner, and passes word of its attacks to listeners.
 * Initialize comes before SetMountMode, because both ways of mounting use the owner it stores. In
 * the hands the models hang on the owner's body and no longer below this object, so
 * DestroyThisWeaponInstance gathers them in before it destroys the object. Attackers ask for a
 * fire point and a pool by attack index, and report through the Notify methods, which raise the
 * events.
 */
#include "player/weapons/player_weapon_instance.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "player/player_instance.h"
#include "player/weapons/floating/attachment_follower.h"
#include "player/weapons/projectiles/player_projectile_pool.h"
#include "player/weapons/zones/player_area_damage_zone_pool.h"

COMPONENT(game::PlayerWeaponInstance)

namespace game {
namespace {

template <class Pool>
Ref<Pool> PoolOf(int attackIndex, const std::vector<Ref<Pool>>& pools) {
  // Both tests guard the line below: a negative index would turn into a huge one in the cast, and
  // the size of an empty list minus 1 would wrap around. With 2 pools, attack 5 takes min(5, 1),
  // the second.
  if (attackIndex < 0 || pools.empty()) return {};
  return pools[std::min(static_cast<size_t>(attackIndex), pools.size() - 1)];
}

void PutInto(const Ref<SceneObject>& hand, const Ref<SceneObject>& model) {
  if (!hand || !model) return;
  model->SetParent(hand, Keep::Local);
  model->SetLocalPosition({});
  model->SetLocalRotation({});
}

// A pair also has its scale set to one; PutInto alone leaves the scale untouched.
void PutPairInto(const Ref<SceneObject>& hand, const Ref<SceneObject>& model) {
  PutInto(hand, model);
  if (hand && model) model->SetLocalScale(Vector3::One());
}

}  // namespace

void PlayerWeaponInstance::OnCreated() {
  // What is already set wins. The searches include inactive children, so that hidden parts are
  // found too.
  if (!attachmentFollower) attachmentFollower = GetInChildren<AttachmentFollower>(Search::WithInactive);
  if (weaponRenderers.empty()) weaponRenderers = Owner().GetAllInChildren<MeshRenderer>(Search::WithInactive);
}

void PlayerWeaponInstance::Initialize(Ref<PlayerInstance> owner, std::shared_ptr<WeaponRuntimeData> data) {
  // Without an owner the object is switched off and nothing is stored.
  if (!owner) return Owner().SetActive(false);
  OwnerPlayer = owner;
  weaponRuntimeData_ = std::move(data);
  // Only a first target; Float replaces it with the slot's own where there is one.
  if (attachmentFollower) attachmentFollower->SetFollowTarget(owner->Transform());
}

// ---- where it is ----

void PlayerWeaponInstance::SetMountMode(WeaponMountMode mountMode, const WeaponPlaces& places) {
  currentMountMode_ = mountMode;
  // Floating may have hidden the second blade, so each change of mount starts with all models
  // shown and hides again what it must.
  ShowModels();
  if (mountMode == WeaponMountMode::FloatingEquipped)
    Float(places);
  else
    PutInHands(places);
}

void PlayerWeaponInstance::ShowModels() {
  for (const auto& model : {defaultWeaponTransform, rightSideWeaponTransform, leftSideWeaponTransform})
    if (model) model->SetActive(true);
}

void PlayerWeaponInstance::HideSecondBlade() {
  if (holdingStyle == WeaponHoldingStyle::DualWield && leftSideWeaponTransform)
    leftSideWeaponTransform->SetActive(false);
}

void PlayerWeaponInstance::Float(const WeaponPlaces& places) {
  // The type alone is not enough: HideSecondBlade does something only for a weapon whose holding
  // style is DualWield.
  if (weaponType == WeaponType::DualBlades || weaponType == WeaponType::Gun) HideSecondBlade();
  if (customRotaionInFloatingMode && weaponFloatingModel)
    weaponFloatingModel->SetLocalEulerAngles(floatingModeEulerAngle);
  // The place in the world is kept, so that the weapon does not jump when its parent changes.
  if (places.Floating) Owner().SetParent(places.Floating, Keep::World);
  if (!attachmentFollower) return;
  // Read after the change of parent above: without an owner, this is the floating parent if one
  // was given.
  const Ref<SceneObject> body = OwnerPlayer ? OwnerPlayer->Transform() : Owner().Parent();
  attachmentFollower->SetFollowTarget(places.FollowTarget ? places.FollowTarget : body);
  attachmentFollower->SetEnable(true);
}

void PlayerWeaponInstance::PutInHands(const WeaponPlaces& places) {
  // The follower moves the weapon while it floats, so it has to let go before the weapon is set to
  // its place on the body.
  if (attachmentFollower) attachmentFollower->SetEnable(false);
  if (OwnerPlayer) Owner().SetParent(OwnerPlayer->Transform(), Keep::Local);
  Owner().SetLocalPosition({});
  Owner().SetLocalRotation({});
  // A hand or model that is missing is skipped by PutInto, and that model stays where it was.
  // Two-handed weapons make do with the right hand if there is no place for both.
  switch (holdingStyle) {
    case WeaponHoldingStyle::RightHanded: return PutInto(places.RightHand, defaultWeaponTransform);
    case WeaponHoldingStyle::LeftHanded: return PutInto(places.LeftHand, defaultWeaponTransform);
    case WeaponHoldingStyle::TwoHanded:
      return PutInto(places.TwoHanded ? places.TwoHanded : places.RightHand, defaultWeaponTransform);
    case WeaponHoldingStyle::DualWield:
      PutPairInto(places.RightHand, rightSideWeaponTransform);
      PutPairInto(places.RightHand, defaultWeaponTransform);
      PutPairInto(places.LeftHand, leftSideWeaponTransform);
  }
}

void PlayerWeaponInstance::DestroyThisWeaponInstance() {
  HideWeaponRenderers();
  StopWeaponAura();
  // Models in the hands are not below this object and would outlive it, left hanging on the owner.
  // Those still below it are left as they are.
  for (const auto& model : {leftSideWeaponTransform, rightSideWeaponTransform, defaultWeaponTransform})
    if (model && !Owner().IsBelow(*model)) model->SetParent(Owner());
  Destroy(Ref<SceneObject>(Owner()));
}

// ---- its attacks ----

void PlayerWeaponInstance::NotifyAttackStarted(int attackIndex, AttackType attackType, bool isSkill) {
  OnAttack();
  AttackStarted({attackIndex, this, attackType, isSkill});
}
void PlayerWeaponInstance::NotifyAttackExecuted(int attackIndex, AttackType attackType, bool isSkill) {
  OnAttack();
  AttackExecuted({attackIndex, this, attackType, isSkill});
}
void PlayerWeaponInstance::NotifyAttackHitEnemy(const WeaponHitEventData& hit) { AttackHitEnemy(hit); }

// Runs at the start of an attack and again at its execution, each time before the listeners hear
// of it. A held weapon shows no effect here.
void PlayerWeaponInstance::OnAttack() {
  if (onAttackEffect && currentMountMode_ == WeaponMountMode::FloatingEquipped) onAttackEffect->Play();
}

Ref<SceneObject> PlayerWeaponInstance::FirePoint(int attackIndex) const {
  if (firePoints.empty()) return Owner();
  // Goes round: with 3 points, attack 4 fires from 4 % 3 = 1, the second. A negative index counts
  // as 0, and without points the weapon itself serves.
  return firePoints[static_cast<size_t>(std::max(attackIndex, 0)) % firePoints.size()];
}

Ref<PlayerProjectilePool> PlayerWeaponInstance::GetProjectilePool(bool isSkill, int attackIndex) const {
  // Skills have a single pool, so the index matters for normal attacks only.
  return isSkill ? skillProjectilePool : PoolOf(attackIndex, normalProjectilePools);
}
Ref<PlayerAreaDamageZonePool> PlayerWeaponInstance::GetAreaDamagePool(bool isSkill, int attackIndex) const {
  return isSkill ? skillAreaDamagePool : PoolOf(attackIndex, normalAreaDamagePools);
}

// ---- while it floats ----

bool PlayerWeaponInstance::ReadyToRemoteAttack() const {
  return attachmentFollower && attachmentFollower->IsReadyToAttack();
}
// These three keep the result above zero whatever was set: a speed of 0 or -3 comes out as 0.1.
float PlayerWeaponInstance::RemoteMeleeStopDistance() const { return std::max(remoteMeleeStopDistance, 0.1f); }
float PlayerWeaponInstance::RemoteMeleeMoveSpeed() const { return std::max(remoteMeleeMoveSpeed, 0.1f); }
float PlayerWeaponInstance::RemoteMeleeReturnDelay() const { return std::max(remoteMeleeReturnDelay, 0.01f); }

// ---- how it looks ----

void PlayerWeaponInstance::SetRenderersVisible(bool visible) {
  for (const Ref<MeshRenderer>& renderer : weaponRenderers)
    if (renderer) renderer->SetEnabled(visible);
}
void PlayerWeaponInstance::PlayWeaponAura() {
  if (weaponAura) weaponAura->Play();
}
void PlayerWeaponInstance::StopWeaponAura() {
  // Also clears the particles already out, so that none linger after the weapon is gone.
  if (weaponAura) weaponAura->Stop(true, StopKind::AndClear);
}
// Lasts until the next SetMountMode, which shows all models again.
void PlayerWeaponInstance::PrepareForFloatingPreview() { HideSecondBlade(); }
void PlayerWeaponInstance::EnableAnimatorOnly() {
  if (attachmentFollower) attachmentFollower->EnableAnimatorOnly();
}
void PlayerWeaponInstance::DisableAnim() {
  if (attachmentFollower) attachmentFollower->DisableAnim();
}

}  // namespace game
