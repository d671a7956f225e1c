// A weapon in the world, held or floating beside its owner: where it is held, where it fires from, and which pools it
// takes its projectiles and zones from. Whoever attacks with it says so here; its sounds, its effects and others hear
// of it.
// Nothing in the game calls ReadyToRemoteAttack and PrepareForFloatingPreview yet.
#pragma once
#include <memory>
#include <vector>

#include "combat/records/combat_runtime.h"
#include "engine/base/component.h"
#include "engine/base/event.h"

namespace engine {
class MeshRenderer;
class ParticleEffect;
}  // namespace engine

namespace game {

class PlayerInstance;

// Where on its owner a weapon can be.
struct WeaponPlaces {
  Ref<SceneObject> TwoHanded, RightHand, LeftHand;
  Ref<SceneObject> Floating;      // what floats lies below this one
  Ref<SceneObject> FollowTarget;  // and goes after this one
};

class PlayerWeaponInstance : public Component {
 public:
  void Initialize(Ref<PlayerInstance> owner, std::shared_ptr<WeaponRuntimeData> data);
  void SetMountMode(WeaponMountMode mountMode, const WeaponPlaces& places);
  void DestroyThisWeaponInstance();  // also what of it hangs on hands

  Ref<PlayerInstance> OwnerPlayer;
  WeaponMountMode CurrentMountMode() const { return currentMountMode_; }
  const std::shared_ptr<WeaponRuntimeData>& GetWeaponRuntimeData() const { return weaponRuntimeData_; }

  // ---- its attacks ----
  void NotifyAttackStarted(int attackIndex, AttackType attackType, bool isSkill);
  void NotifyAttackExecuted(int attackIndex, AttackType attackType, bool isSkill);  // it fires, or the blade comes down
  void NotifyAttackHitEnemy(const WeaponHitEventData& hit);

  Event<const WeaponAttackEventData&> AttackStarted;
  Event<const WeaponAttackEventData&> AttackExecuted;
  Event<const WeaponHitEventData&> AttackHitEnemy;

  Ref<SceneObject> FirePoint(int attackIndex) const;  // after the last one the first follows
  Ref<PlayerProjectilePool> GetProjectilePool(bool isSkill, int attackIndex) const;  // the last one serves the rest
  Ref<PlayerAreaDamageZonePool> GetAreaDamagePool(bool isSkill, int attackIndex) const;

  // ---- while it floats ----
  Ref<AttachmentFollower> attachmentFollower;  // moves it
  bool ReadyToRemoteAttack() const;
  float RemoteMeleeStopDistance() const;  // from its target
  float RemoteMeleeMoveSpeed() const;     // units a second
  float RemoteMeleeReturnDelay() const;   // seconds after its strike

  // ---- how it looks ----
  void ShowWeaponRenderers() { SetRenderersVisible(IsEnabled()); }
  void HideWeaponRenderers() { SetRenderersVisible(false); }
  void PlayWeaponAura();
  void StopWeaponAura();
  void PrepareForFloatingPreview();
  void EnableAnimatorOnly();
  void DisableAnim();

  void OnCreated() override;

 private:
  void SetRenderersVisible(bool visible);
  void ShowModels();
  void HideSecondBlade();
  void Float(const WeaponPlaces& places);
  void PutInHands(const WeaponPlaces& places);
  void OnAttack();

  std::vector<Ref<SceneObject>> firePoints;
  std::vector<Ref<PlayerProjectilePool>> normalProjectilePools;  // by attack, as below
  Ref<PlayerProjectilePool> skillProjectilePool;
  std::vector<Ref<PlayerAreaDamageZonePool>> normalAreaDamagePools;
  Ref<PlayerAreaDamageZonePool> skillAreaDamagePool;
  float remoteMeleeStopDistance = 1.1f, remoteMeleeMoveSpeed = 12, remoteMeleeReturnDelay = 0.2f;
  WeaponType weaponType{};
  WeaponHoldingStyle holdingStyle{};
  Ref<SceneObject> defaultWeaponTransform;                             // the model; of a pair, what both hands share
  Ref<SceneObject> rightSideWeaponTransform, leftSideWeaponTransform;  // of a pair
  Ref<ParticleEffect> onAttackEffect;                                  // while it floats
  std::vector<Ref<MeshRenderer>> weaponRenderers;                      // none: all of them
  Ref<ParticleEffect> weaponAura;
  bool customRotaionInFloatingMode = false;
  Ref<SceneObject> weaponFloatingModel;
  Vector3 floatingModeEulerAngle;
  DESCRIBE(PlayerWeaponInstance, attachmentFollower, firePoints, normalProjectilePools, skillProjectilePool,
           normalAreaDamagePools, skillAreaDamagePool, remoteMeleeStopDistance, remoteMeleeMoveSpeed,
           remoteMeleeReturnDelay, weaponType, holdingStyle, defaultWeaponTransform, rightSideWeaponTransform,
           leftSideWeaponTransform, onAttackEffect, weaponRenderers, weaponAura, customRotaionInFloatingMode,
           weaponFloatingModel, floatingModeEulerAngle)

  WeaponMountMode currentMountMode_ = WeaponMountMode::MainEquipped;
  std::shared_ptr<WeaponRuntimeData> weaponRuntimeData_;
};

}  // namespace game
