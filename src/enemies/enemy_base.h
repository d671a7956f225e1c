// The root of an enemy: its health, its death, and the way from there to everything else of it. An enemy may lack any
// of its parts.
//
//   enemy->ReceiveAttack(payload, player);                  // evaluates the blow, applies it and tells
//   enemy->OnDeath.Add(this, &Quest::OnEnemyDied);
//
// It lives again and again. Who spawns it takes it from a pool and says what it is and where, in whatever order:
//
//   enemy->InitData(Config().GetConfig(id), {});                 // its stats and attacks, and what it leaves
//   enemy->ScaleStatBaseValue(StatType::MaxHealth, 3);           // any time after that, and it is whole still
//   enemy->PrepareForSpawn(this, place, rotation);               // a life begins, whatever became of the last one
//
// From then on it shows up, after its spawn delay, by itself; after its death it goes back to its spawner by itself.
#pragma once
#include <optional>
#include <vector>

#include "combat/hits/damageable.h"
#include "combat/records/attack_kinds.h"
#include "config/records/enemies.h"
#include "config/records/reward_item.h"
#include "enemies/mind/enemy_state.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "kinds/stat_type.h"

namespace game {

class CharacterBuffs;
class CharacterStats;
class EnemyAI;
class EnemyAnimationHandler;
class EnemyCombat;
class EnemyEffectsHandler;
class EnemyMovement;
class EnemyReward;
class EnemyStateMachine;
class IEnemySpawner;
class PlayerInstance;

class EnemyBase : public Component, public IDamageable, public IDamageSource {
 public:
  static constexpr int CreationOrder = -40;  // its parts reach one another through it

  // ---- a life ----
  void PrepareForSpawn(Ref<IEnemySpawner> spawner, Vector3 position, Quaternion rotation);  // also switches it on
  void InitData(const game::EnemyData* data, const game::RewardItems& rewards);  // no data: as in the life before
  void ScaleStatBaseValue(StatType stat, float factor);                          // 0 and below: as it is
  void SetRegionID(int regionId, int mapId) { RegionID = regionId, MapID = mapId; }
  void SetArmorReductionK(float k) { K = k; }
  void SetSkipNormalRewardDrop(bool skip) { skipNormalRewardDrop_ = skip; }  // its spawner pays instead
  bool SkipsNormalRewardDrop() const { return skipNormalRewardDrop_; }
  void SetRewardDisplay(const game::RewardItems& rewards);  // what one sees that it leaves
  void AssignSpawner(Ref<IEnemySpawner> spawner);
  void Initialize();  // it comes back at once, where it was spawned last; bosses call it for their parts
  void Die();
  void DespawnWithoutDeath();                     // it escapes
  virtual void OnDisappearAnimationFinished() {}  // of an escape
  void SetPauseEnemy(bool pause);

  // ---- health ----
  void Heal(float amount);
  void RestoreHealthState(float savedHealth);
  void SetOverrideHealth(float health);  // also as its greatest
  void SetBaseStats(const std::vector<StatValue>& stats);
  float CurrentHealth() const { return currentHealth_; }
  float MaxHealth() const { return maxHealth; }
  float GetHealthPercentage() const { return maxHealth > 0 ? currentHealth_ / maxHealth : 0; }
  bool IsFullHealth() const { return maxHealth <= currentHealth_; }

  // ---- blows ----
  DamageResult ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> attacker) override;
  void ObjectTakeDamage(float damage, Ref<IDamageSource> attacker) override;  // armour is taken off already
  void ApplyKnockBack(Vector3 sourcePosition, float multiplier);              // of its own force
  bool IsDead() override { return isDead_; }
  bool IsAlive() const { return !isDead_ && !isAwaitingLife_; }  // and has shown up
  bool IsDamageable() override { return !ignoreDamage && !isAwaitingLife_; }
  void SetDamageable(bool damageable) { ignoreDamage = !damageable; }
  bool IsBehaviourActive() override { return isBehaviourActive_; }
  void SetActiveBehaviour(bool active) { isBehaviourActive_ = active; }
  void SetActiveColliders(bool active);

  // ---- where it is aimed at ----
  Ref<SceneObject> Transform() override { return Owner(); }
  Ref<SceneObject> PivotTransform() override { return OrItself(enemyLockTargetPosition); }
  Ref<SceneObject> DamageNotifierPosition() override { return OrItself(damageNotifierPosition); }
  bool MultipleLockTargetPosition() override { return multipleLockTargetPosition; }
  Ref<SceneObject> GetNearestTargetLockPos(Ref<SceneObject> checkPos) override;

  // ---- whom it hunts ----
  virtual void OnPlayerDetected();  // the player's own character, whoever was seen
  virtual void OnPlayerLost();
  void OverrideTarget(Ref<SceneObject> target) { playerTransform = target; }
  void RestoreTarget();

  // ---- what it is ----
  const game::EnemyData* EnemyData() const { return enemyData_ ? &*enemyData_ : nullptr; }
  int EnemyId() const { return enemyData_ ? enemyData_->ID : -1; }
  int GetEnemyType() const { return EnemyId(); }  // the number of its kind; the next is its rank
  game::EnemyType EnemyType() const { return enemyData_ ? enemyData_->EnemyType : game::EnemyType::Normal; }
  DamageType EnemyDamageType() const { return enemyData_ ? enemyData_->EnemyDamageType : DamageType::Strike; }
  const game::RewardItems& RewardItems() const { return rewardItems_; }
  float GetStat(StatType stat) const;
  float ChaseSpeed() const { return GetStat(StatType::MoveSpeed); }
  bool CanBePushed() const;
  float MovementPushForce() const;  // of a character that walks into it
  float MaxPushForce() const;
  Vector3 SpawnPosition() const { return spawnPosition_; }
  Quaternion SpawnRotation() const { return spawnRotation_; }
  void CaptureSpawnPosition(Vector3 position, Quaternion rotation) {
    spawnPosition_ = position, spawnRotation_ = rotation;
  }
  EnemyState GetCurrentState() const { return currentState_; }
  void ApplyStateChange(EnemyState next);  // its state machine tells it

  Event<> OnSpawn;    // what and where it is has been told; maybe more than once
  Event<> OnRespawn;  // it is there
  Event<float> OnHealthChanged;
  Event<float, DamageType> OnTakenDamage;
  Event<> OnTakedDamage;
  Event<Ref<PlayerInstance>> OnDeath;  // who killed it; none when no player did
  Event<bool> OnPauseEnemy;

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  // ---- its parts: what is empty is found on the enemy ----
  Ref<EnemyAI> enemyAI;
  Ref<CharacterStats> characterStats;
  Ref<CharacterBuffs> characterBuffs;
  Ref<EnemyCombat> combatHandler;
  Ref<EnemyMovement> movementHandler;
  Ref<EnemyEffectsHandler> effectsHandler;
  Ref<EnemyAnimationHandler> animationHandler;
  Ref<EnemyStateMachine> stateMachine;  // of its mind
  std::vector<Ref<Collider>> enemyCollider;

  Ref<SceneObject> playerTransform;  // what it goes for; a boss may aim it elsewhere
  Ref<PlayerInstance> TargetPlayer, LastPlayerInstanceAttacked;
  EnemySpecies Species = EnemySpecies::None;
  float K = 0;                  // armour constant that its attacks carry in the open lands
  int MapID = 0, RegionID = 0;  // where it lives

  bool ignoreMonitor = false;  // it comes back to life where it is, not where it was spawned
  bool ignoreAutoPlayTargeting = false, ignoreSightChecker = false, ignoreDamage = false;
  bool Immortal = false;  // keeps the last point of health

 protected:
  virtual void OnInitialize() {}  // it is there
  virtual void OnEnemyDeath();
  virtual void OnDetectPlayer() {}
  virtual void OnLosePlayer() {}
  virtual void OnEnterState(EnemyState) {}
  virtual void OnExitState(EnemyState) {}

  float maxHealth = 100;
  Ref<SceneObject> enemyLockTargetPosition, damageNotifierPosition;
  bool multipleLockTargetPosition = false;
  std::vector<Ref<SceneObject>> lockTargetPositions;
  DESCRIBE(EnemyBase, Species, enemyAI, characterStats, characterBuffs, combatHandler, movementHandler, effectsHandler,
           animationHandler, enemyCollider, ignoreMonitor, ignoreAutoPlayTargeting, ignoreSightChecker, ignoreDamage,
           Immortal, maxHealth, enemyLockTargetPosition, damageNotifierPosition, multipleLockTargetPosition,
           lockTargetPositions)

 private:
  Ref<SceneObject> OrItself(const Ref<SceneObject>& part) const { return part ? part : Ref<SceneObject>(Owner()); }
  bool IsPerformingAttack() const;
  void ResetRuntimeState();
  void BeginAnew();
  void ForgetChanges();
  void ShowUp();
  Task<> ShowUpAfter(float seconds);
  Task<> ReturnToPoolAfterDelay(float seconds);
  void React(Ref<IDamageSource> attacker);
  void Suffer(float damage);
  void SetHealth(float health);
  void HandleMaxHealthChanged(float newHealth);
  void FinishDeath();
  void DropRewards();
  void Leave();

  std::optional<game::EnemyData> enemyData_;
  game::RewardItems rewardItems_;
  Ref<EnemyReward> enemyReward_;  // if it shows them
  Ref<IEnemySpawner> ownerSpawner_;
  Vector3 spawnPosition_;
  Quaternion spawnRotation_;
  float currentHealth_ = 100;
  std::optional<float> restoredHealth_;  // put back before it came to life
  DamageType currentDamageType_ = DamageType::None;
  EnemyState currentState_ = EnemyState::Idle;
  bool isDead_ = false, isAwaitingLife_ = false, isLeaving_ = false, isBehaviourActive_ = true;
  bool skipNormalRewardDrop_ = false;
  bool isNewlyMade_ = false;  // its data came before its life began
  Routine spawning_, returning_;
};

}  // namespace game
