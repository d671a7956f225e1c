// Projectiles with a way of their own. Which one a weapon fires is up to the template in its pool.
#pragma once
#include "combat/launched/beat.h"
#include "player/weapons/projectiles/player_projectile.h"

namespace game {

class EnemyBase;

// Comes back to who threw it, and strikes on both ways: also whoever has stepped aside meanwhile.
class PlayerBoomerangProjectile final : public PlayerProjectile {
 public:
  bool SeeksItsTarget() const override { return false; }

 protected:
  void OnLaunched() override;
  void Move(float seconds) override;
  void OnRangeReached() override;
  bool TryHandlePostHit(const CachedDamageTarget& target, Vector3 where) override;

 private:
  void StartReturnPhase();
  Vector3 Home() const;
  Vector3 WayHome() const;

  bool returnToLauncherTransform = true;  // else to where it was thrown
  bool returnOnPierceDepleted = true, resetPierceOnReturn = true;
  float returnSpeedMultiplier = 1, returnTurnRate = 720, returnReachThreshold = 0.5f;
  DESCRIBE_MORE(PlayerBoomerangProjectile, PlayerProjectile, returnToLauncherTransform, returnOnPierceDepleted,
                resetPierceOnReturn, returnSpeedMultiplier, returnTurnRate, returnReachThreshold)

  bool isReturning_ = false;
  Ref<SceneObject> prey_;  // to be struck on its way back, too
};

// Jumps from enemy to enemy, as often as its pierce says, each jump with its whole range.
class PlayerChainProjectile final : public PlayerProjectile {
 protected:
  void OnLaunched() override;
  bool CanHit(const CachedDamageTarget& target) override;
  bool TryHandlePostHit(const CachedDamageTarget& target, Vector3 where) override;

 private:
  Ref<EnemyBase> FindNext(Vector3 from) const;
  bool TryJump(Vector3 from);

  LayerMask chainTargetLayers = LayerMask::All();
  bool onlyHitCurrentTargetBeforeChaining = false;
  float farthestJump = 0;    // 0: as far as its range
  Effects StopInstantlyVFX;  // they go at once when the chain ends
  DESCRIBE_MORE(PlayerChainProjectile, PlayerProjectile, chainTargetLayers, onlyHitCurrentTargetBeforeChaining,
                farthestJump, StopInstantlyVFX)

  Ref<EnemyBase> next_;
  Struck chained_;
  int remainingChains_ = 0;
};

// Circles around where it began, or around who sent it, and then flies out in a spiral.
class PlayerSpinningAroundProjectile final : public PlayerProjectile {
 protected:
  void OnLaunched() override;
  void Move(float seconds) override;

 private:
  float orbitRadius = 2, orbitSpeed = 360;  // degrees a second
  float initialExpandSpeed = 5, timeBeforeSecondExpand = 3, secondExpandSpeed = 10;
  bool orbitAroundAttacker = false;
  DESCRIBE_MORE(PlayerSpinningAroundProjectile, PlayerProjectile, orbitRadius, orbitSpeed, initialExpandSpeed,
                timeBeforeSecondExpand, secondExpandSpeed, orbitAroundAttacker)

  float radius_ = 0, angle_ = 0, elapsed_ = 0;
};

// Draws enemies to itself.
class PlayerTornadoProjectile final : public PlayerProjectile {
 protected:
  void OnLaunched() override { pull_.Start(); }
  void Work(float seconds) override;

 private:
  void Pull();

  float pullRadius = 3, pullInForce = 5;  // units a second
  float pullRate = 0.1f;                  // seconds from one pull to the next
  DESCRIBE_MORE(PlayerTornadoProjectile, PlayerProjectile, pullRadius, pullInForce, pullRate)

  Beat pull_;
};

}  // namespace game
