// A hook on a chain: it catches the first character that it meets, hits it once, and drags it before the feet of who threw
// it. When it meets nobody it comes back empty.
#pragma once
#include "enemies/attacks/enemy_projectile.h"

namespace engine {
class Line;
}

namespace game {

class HookProjectile : public EnemyProjectile {
 public:
  void Launch(Ref<EnemyBase> shooter, Ref<SceneObject> target, const ProjectileAttackDefinition& attack) override;

  void OnDisabled() override;
  void OnLateUpdate() override { UpdateChain(); }

 protected:
  void Work(float seconds) override;
  void OnHit(const Ref<PlayerInstance>& character, Vector3 where) override;

  float returnSpeed = 20;

 private:
  void TurnBack();
  void UpdateReturnAndDrag(float seconds);
  void StopDrag();
  void UpdateChain();

  float playerStaggerDuration = 2;
  float releaseDistanceForward = 1.5f;  // so far before who threw it the way back ends
  bool catchesOnItsWayBack = false;     // as long as nobody hangs on it
  Ref<Line> chainRenderer;
  DESCRIBE_MORE(HookProjectile, EnemyProjectile, returnSpeed, playerStaggerDuration, releaseDistanceForward,
                catchesOnItsWayBack, chainRenderer)

  bool isReturning_ = false;
  Ref<PlayerInstance> draggedPlayer_;
  Vector3 hold_;  // where it hangs on the hook
  float maxTravelRange_ = 0;
  Ref<SceneObject> firePoint_;  // where the chain is held
};

}  // namespace game
