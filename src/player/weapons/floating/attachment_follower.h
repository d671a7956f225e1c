// Moves a weapon that floats, and fights with it: it glides after its place beside its owner and shoots from there;
// blades fly out to their target, strike and come back. When it attacks is up to its owner's automatic attacks, which
// hear from here when something has left or struck.
#pragma once
#include <memory>
#include <vector>

#include "combat/hits/struck.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
class Collider;
class ParticleEffect;
class Trail;
}  // namespace engine

namespace game {

class Hitbox;
class IDamageable;
class PlayerAttackVFX;
class PlayerWeaponInstance;
class WeaponLocalHitbox;
struct RuntimeAttackEntry;
struct WeaponAttackEventData;

class AttachmentFollower : public Component {
 public:
  using Entry = std::shared_ptr<RuntimeAttackEntry>;

  // ---- its place ----
  void SetFollowTarget(Ref<SceneObject> target) { followTarget_ = target; }
  void SnapToFollowTarget();  // at once, from wherever it is
  void SetEnable(bool enable);
  void EnableAnimatorOnly() { SetAnimatorEnabled(true); }
  void DisableAnim() { SetAnimatorEnabled(false); }

  // ---- its attacks: false when they do not begin ----
  bool IsReadyToAttack() const;
  bool TryAttackTarget(const Ref<IDamageable>& target, const Entry& entry);  // with what flies
  bool TryStartRemoteMeleeAttack(const Ref<IDamageable>& target, const Entry& entry);
  bool TryConsumeRemoteMeleeCooldownRequest(const Entry& entry);  // true once, when it is back from that attack

  void OnCreated() override;
  void OnLateUpdate() override;
  void OnDisabled() override;

 private:
  void SetAnimatorEnabled(bool enabled);
  void Follow();
  Vector3 RestPlace() const;
  void TurnTo(Vector3 way);  // level, and a little in each frame

  void OnAttackStarted(const WeaponAttackEventData& attack);
  float Haste() const;  // its owner's: a sortie is a part of the pause between two blows
  void TellStart(const Entry& entry) const;
  void TellExecution(const Entry& entry) const;
  bool Shoot(const Entry& entry);

  // ---- a blade on its way ----
  enum class Phase { None, Approaching, Attacking, Returning };
  struct Sortie {
    Phase phase = Phase::None;
    Entry entry;  // none: it is at its place
    Ref<IDamageable> target;
    bool isStriking = false;  // it stands still until its blow is over
    double returnAt = 0;
    Struck struck;
  };
  using Hitboxes = std::vector<Ref<WeaponLocalHitbox>>;
  void GoOnSortie();
  Vector3 StrikePosition() const;
  void FlyTo(Vector3 place);
  bool IsAbove(Vector3 place, float tolerance) const;
  void Strike();
  void TurnBack();
  void FlyBack();
  void FinishSortie();
  void BeginBlow(const Hitboxes& hitboxes);
  void EndBlow(const Hitboxes& hitboxes);
  void Open(const Hitboxes& hitboxes);
  void Close(const Hitboxes& hitboxes);
  void OnHit(Ref<Collider> touched, Vector3 where, Hitbox& by);

  // As its clips call them.
  void OnRemoteProjectileReleaseEvent();
  void OnRemoteMeleeHitboxStartEvent() { BeginBlow(remoteMeleeHitboxes); }
  void OnRemoteMeleeHitboxEndEvent() { EndBlow(remoteMeleeHitboxes); }
  void OnRemoteSkillMeleeHitboxStartEvent();
  void OnRemoteSkillMeleeHitboxEndEvent() { EndBlow(remoteSkillMeleeHitboxes); }
  void EnabaleSkillMeleeHitbox();  // once more within the same blow
  void DisableSkillMeleeHitbox() { Close(remoteSkillMeleeHitboxes); }
  void OnSkillAnimationEnded();

  // What is empty is found on the weapon.
  Ref<PlayerWeaponInstance> ThisWeapon;
  Ref<SceneObject> firePoint;
  Ref<Animator> animator;
  float followSharpness = 10, rotationSharpness = 16;
  float positionSnapThreshold = 0.0004f;  // squared: so near, it is at its place
  bool faceFollowTargetForwardWhenIdle = true;
  Ref<ParticleEffect> OnAttackFx, OnSkillFx;
  Ref<PlayerAttackVFX> OnSkillHitFx;
  Ref<Trail> wake;  // while it flies out and back
  Hitboxes remoteMeleeHitboxes, remoteSkillMeleeHitboxes;
  DESCRIBE(AttachmentFollower, ThisWeapon, firePoint, animator, followSharpness, rotationSharpness,
           positionSnapThreshold, faceFollowTargetForwardWhenIdle, OnAttackFx, OnSkillFx, OnSkillHitFx, wake,
           remoteMeleeHitboxes, remoteSkillMeleeHitboxes)
  CALLABLE(AttachmentFollower, OnRemoteProjectileReleaseEvent, OnRemoteMeleeHitboxStartEvent,
           OnRemoteMeleeHitboxEndEvent, OnRemoteSkillMeleeHitboxStartEvent, OnRemoteSkillMeleeHitboxEndEvent,
           EnabaleSkillMeleeHitbox, DisableSkillMeleeHitbox, OnSkillAnimationEnded)

  Ref<SceneObject> followTarget_;
  Ref<IDamageable> aimTarget_;
  Vector3 lastPosition_;
  Entry pendingShot_;  // waits for its moment in the gesture
  Sortie sortie_;
  Entry finishedSortie_;
};

}  // namespace game
