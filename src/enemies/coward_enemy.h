// Runs from whoever comes near, faster when it was struck, and soon is gone with all that it carries.
#pragma once
#include "enemies/enemy_base.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class CowardEnemy final : public EnemyBase {
 public:
  void ObjectTakeDamage(float damage, Ref<IDamageSource> attacker) override;  // only who strikes it hurts it
  void OnPlayerLost() override;
  void OnDisappearAnimationFinished() override;
  void OnDisabled() override;

  void TriggerDisappearAnimation();  // shows it; the end of that tells OnDisappearAnimationFinished

  // Seconds and units.
  float activeLifetimeSeconds = 8;  // after it was first frightened
  float fleeDistance = 6, fleeDestinationRefreshInterval = 0.35f, fleeNavMeshSampleDistance = 4;
  float fleeMoveSpeedMultiplier = 1.4f, fleeMoveSpeedBoostDuration = 1.5f;  // 1.4: that much on top of its speed
  float disappearFallbackDelay = 1.25f;
  Ref<ParticleEffect> dissapearVFX;
  DESCRIBE_MORE(CowardEnemy, EnemyBase, activeLifetimeSeconds, fleeDistance, fleeDestinationRefreshInterval,
                fleeNavMeshSampleDistance, fleeMoveSpeedMultiplier, fleeMoveSpeedBoostDuration, disappearFallbackDelay,
                dissapearVFX)

  void OnChecked() override;

 protected:
  void OnInitialize() override { CalmDown(); }
  void OnDetectPlayer() override { BeFrightened(); }

 private:
  void BeFrightened();
  void RunFaster();
  void RunAsUsual();
  void LeaveTheWorld();
  void CalmDown();

  Routine lifetime_, boost_;
  bool isFrightened_ = false;
};

}  // namespace game
