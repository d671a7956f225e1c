// Moves a weapon that floats: it glides after its place beside its owner.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
}

namespace game {

class AttachmentFollower : public Component {
 public:
  void SetFollowTarget(Ref<SceneObject> target) { followTarget_ = target; }
  void SnapToFollowTarget();
  void SetEnable(bool enable);
  bool IsReadyToAttack() const { return IsEnabled(); }
  bool TriggerRemoteSkillAnimation(bool isMelee);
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
