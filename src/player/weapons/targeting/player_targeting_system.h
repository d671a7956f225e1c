// Whom a player character can strike: the enemies around it, looked for ten times a second. All its weapons and pets
// choose from this one list.
//
//   if (const auto target = targeting->TryGetClosestTarget(attack.Range)) ...
//
// Who died since the last look is left out at once.
// Nothing in the game calls HasAnyTargetInRange yet.
#pragma once
#include <span>
#include <vector>

#include "combat/hits/damageable.h"
#include "combat/line_of_sight.h"
#include "engine/base/component.h"

namespace game {

class PlayerInstance;

class PlayerTargetingSystem : public Component {
 public:
  bool HasAnyTargetInRange(float range) const { return TryGetClosestTarget(range) != nullptr; }
  Ref<IDamageable> TryGetClosestTarget(float range) const;  // none: nobody is that near

  // They fill the caller's list from its start, empty the rest of it, and return how many there are.
  size_t GetClosestTargets(float range, std::span<Ref<IDamageable>> results) const;  // the nearest first
  size_t GetTargetsInRange(float range, std::span<Ref<IDamageable>> results) const {
    return GetClosestTargets(range, results);
  }
  size_t TryGetRandomTargets(float range, std::span<Ref<IDamageable>> results) const;  // each once

  int TargetCount() const { return static_cast<int>(targets_.size()); }
  void SetDetectionRadius(float radius);  // 0: back to its own
  void ForceScanTargets();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  struct Target {
    Ref<IDamageable> who;
    float squaredDistance;
  };
  void Consider(const Ref<Collider>& collider, bool needsSight);
  bool CanSee(const Ref<IDamageable>& target) const;

  Ref<PlayerInstance> ThisPlayer;
  LayerMask enemyLayers = LayerMask::All();
  LayerMask obstacleLayers = CombatLineOfSightUtility::UsualObstacles;
  float detectionRadius = 8, maxVerticalOffset = 1;
  float scanInterval = 0.1f;
  int colliderBufferSize = 64, targetBufferSize = 64;
  DESCRIBE(PlayerTargetingSystem, ThisPlayer, enemyLayers, obstacleLayers, detectionRadius, maxVerticalOffset,
           scanInterval, colliderBufferSize, targetBufferSize)

  float ownDetectionRadius_ = 0;
  double nextScanTime_ = 0;
  std::vector<Ref<Collider>> colliders_;
  std::vector<Target> targets_;  // the nearest first
};

}  // namespace game
