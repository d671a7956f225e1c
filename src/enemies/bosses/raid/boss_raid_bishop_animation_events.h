// The Bishop slashes the ground with light, lets a ball of it burst in the middle of the arena, and is gone as soon as
// somebody gets too close for too long. Where he was, his clones are.
#pragma once
#include "enemies/bosses/boss_clones.h"
#include "enemies/bosses/raid/raid_boss_animation_events.h"

namespace game {

class BishopClone;
class BishopSlashHitbox;

class BossRaidBishopAnimationEvents final : public RaidBossAnimationEvents, public IEnemySpawner {
 public:
  // ---- events of his clips ----
  void OnSlashAttackStartEvent();  // the first one where the player is, the others around him
  void OnSlashAttackHitEvent();
  void OnSlashAttackEndEvent();
  void OnStartTeleportAttack();
  void OnTeleportExecute();
  void OnTeleportEnd();
  void OnAttackEndEvent() override;

  // ---- his clones ----
  void DespawnEnemy(Ref<EnemyBase> enemy) override;
  void HandleEnemyDisappear(Ref<EnemyBase>) override {}
  void UpdateEnemySavedState(Ref<EnemyBase>) override {}

  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  void PlaceSlashes();
  void Leave() override;

  void AllowTeleport(bool allowed);
  Vector3 ChooseTeleportPosition() const;
  void SummonClones();
  void SpawnClone();
  void PauseClones(bool pause);

  bool isClone = false;  // it only fights
  // ---- slashes ----
  Ref<BishopSlashHitbox> slashPrefab;
  int slashMeleeNumbers_Phase1 = 3, slashMeleeNumbers_Phase2 = 5;
  Vector3 slashSize_Phase1 = Vector3::One(), slashSize_Phase2 = Vector3::One();
  float slashSpawnRadius = 5;
  // ---- teleport ----
  int teleportAttackIndex = 0;  // among its melee attacks
  float teleportRange = 5;
  int teleportAfterAttacks = 3;
  float teleportAfterPlayerNearby = 3, playerNearbyThreshold = 3;  // after so many seconds within so many units
  // ---- clones: how many he wants around him, and how many hits they bear ----
  Ref<BishopClone> clonePrefab;
  int clonesCountPhase1 = 3, clonesCountPhase2 = 6;
  int cloneMaxHitPhase1 = 1, cloneMaxHitPhase2 = 5;
  DESCRIBE_MORE(BossRaidBishopAnimationEvents, RaidBossAnimationEvents, isClone, slashPrefab, slashMeleeNumbers_Phase1,
                slashMeleeNumbers_Phase2, slashSize_Phase1, slashSize_Phase2, slashSpawnRadius, teleportAttackIndex,
                teleportRange, teleportAfterAttacks, teleportAfterPlayerNearby, playerNearbyThreshold, clonePrefab,
                clonesCountPhase1, clonesCountPhase2, cloneMaxHitPhase1, cloneMaxHitPhase2)
  CALLABLE_MORE(BossRaidBishopAnimationEvents, RaidBossAnimationEvents, OnSlashAttackStartEvent, OnSlashAttackHitEvent,
                OnSlashAttackEndEvent, OnStartTeleportAttack, OnTeleportExecute, OnTeleportEnd)

  std::vector<Ref<BishopSlashHitbox>> slashes_;  // those that are out of sight serve again, as the clones do
  BossClones<BishopClone> clones_;
  int attacksSinceTeleport_ = 0;
  float secondsNearby_ = 0;
  Vector3 teleportDestination_;
};

}  // namespace game
