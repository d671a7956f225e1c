// Moves a weapon that floats: it glides after its place beside its owner, and shoots from there. Blades don't fly out yet.
#pragma once
#include <memory>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
}

namespace game {

class IDamageable;
struct RuntimeAttackEntry;

class AttachmentFollower : public Component {
 public:
  using Entry = std::shared_ptr<RuntimeAttackEntry>;

  void SetFollowTarget(Ref<SceneObject> target) { followTarget_ = target; }
  void SnapToFollowTarget();
  void SetEnable(bool enable);
  bool IsReadyToAttack() const { return IsEnabled(); }
  bool TriggerRemoteSkillAnimation(bool isMelee);
  bool TryAttackTarget(const Ref<IDamageable>& target, const Entry& entry);
  bool TryStartRemoteMeleeAttack(const Ref<IDamageable>&, const Ref<SceneObject>& /*attacker*/, const Entry&) {
    return false;
  }
  bool TryConsumeRemoteMeleeCooldownRequest(const Entry&) { return false; }  // once, when it is back from its attack
  void EnableAnimatorOnly() { SetAnimatorEnabled(true); }
  void DisableAnim() { SetAnimatorEnabled(false); }

  void OnCreated() override;
  void OnLateUpdate() override;

 private:
  void SetAnimatorEnabled(bool enabled);

  Ref<Animator> animator;
  float followSharpness = 10, rotationSharpness = 16;
  DESCRIBE(AttachmentFollower, animator, followSharpness, rotationSharpness)

  Ref<SceneObject> followTarget_;
};

}  // namespace game
