/*
 * Leads an enemy through one life after another: its data, its spawn, the blows it takes, its
 * death or escape, and the way back to its spawner. A blow goes from ReceiveAttack, which
 * evaluates it, through ObjectTakeDamage to Suffer, and at zero health on to FinishDeath. The
 * delays before it shows up and before it leaves are routines, each with a flag beside it, so that
 * OnEnabled can take up what was cut off. Each new life passes through BeginAnew and then ShowUp,
 * at once or after the spawn delay.
 */
#include "enemies/enemy_base.h"

#include <algorithm>

#include "analytics/gameplay_tracking_runtime.h"
#include "combat/buffs/character_buffs.h"
#include "combat/hits/combat_shared_attributes.h"
#include "combat/hits/hitbox.h"
#include "combat/stats/character_stats.h"
#include "core/game_mode.h"
#include "core/missing_parts.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/enemy_registry.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_state_machine.h"
#include "enemies/movement/enemy_movement.h"
#include "enemies/rewards/enemy_reward.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "enemies/spawning/enemy_spawner.h"
#include "engine/base/register.h"
#include "engine/space/collider.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyBase)

namespace game {

// ---- its parts ----

// Its claws are no part of what can be hit.
void EnemyBase::OnChecked() {
  // A list filled by hand is kept as it is, hitboxes included.
  if (!enemyCollider.empty()) return;
  enemyCollider = Owner().GetAllInChildren<Collider>(Search::WithInactive);
  std::erase_if(enemyCollider, [](const Ref<Collider>& collider) { return collider->Get<Hitbox>() != nullptr; });
}

void EnemyBase::OnCreated() {
  FindMissing(*this, enemyAI, characterStats, characterBuffs, combatHandler, movementHandler, effectsHandler,
              animationHandler);
  enemyReward_ = GetInChildren<EnemyReward>(Search::WithInactive);
  // Must come before the reset, which moves the enemy to its captured place.
  CaptureSpawnPosition(Position(), Owner().Rotation());
  ResetRuntimeState();
}

void EnemyBase::OnEnabled() {
  // The rest of a delay is not kept: with 1.5 seconds still to wait, it goes on after 0.
  // PrepareForSpawn clears both flags before it switches the enemy on, so neither routine starts
  // then.
  EnemyRegistry::Register(this);
  // It was switched off meanwhile.
  if (isAwaitingLife_) spawning_ = StartRoutine(ShowUpAfter(0));
  if (isLeaving_) returning_ = StartRoutine(ReturnToPoolAfterDelay(0));
}

void EnemyBase::OnDisabled() {
  EnemyRegistry::Unregister(this);
  // isLeaving_ stays set, so a return that is cut off here is finished by OnEnabled.
  returning_.Stop();
  // InitData may have come after PrepareForSpawn and left this set; the next life would then keep
  // the buffs and modifiers of this one.
  isNewlyMade_ = false;
  if (effectsHandler) effectsHandler->StopHitFlash();
  if (!ignoreMonitor) Owner().SetPlace(spawnPosition_, spawnRotation_);
}

void EnemyBase::OnDestroyed() {
  if (!characterStats) return;
  characterStats->UnsubscribeAll(this);
  characterStats->ClearAllModifiers();
}

float EnemyBase::GetStat(StatType stat) const { return characterStats ? characterStats->GetStat(stat) : 0; }
bool EnemyBase::CanBePushed() const { return enemyAI && enemyAI->canBePushed; }
float EnemyBase::MovementPushForce() const { return enemyAI ? enemyAI->movementPushForce : 0; }
float EnemyBase::MaxPushForce() const { return enemyAI ? enemyAI->maxPushForce : 0; }
bool EnemyBase::IsPerformingAttack() const { return combatHandler && combatHandler->IsPerformingAttack(); }

void EnemyBase::SetActiveColliders(bool active) {
  for (const Ref<Collider>& collider : enemyCollider)
    if (collider) collider->SetEnabled(active);
}

Ref<SceneObject> EnemyBase::GetNearestTargetLockPos(Ref<SceneObject> checkPos) {
  // The enemy itself is the answer when the list is empty or checkPos is null, as INFINITY is not
  // less than INFINITY.
  Ref<SceneObject> nearest = Owner();
  float least = INFINITY;
  for (const Ref<SceneObject>& place : lockTargetPositions) {
    const float distance = place && checkPos ? (place->Position() - checkPos->Position()).SquaredLength() : INFINITY;
    if (distance < least) nearest = place, least = distance;
  }
  return nearest;
}

// ---- a life begins ----

void EnemyBase::ResetRuntimeState() {
  // Whatever a spawner says of saved health or skipped rewards before PrepareForSpawn is lost
  // here, so it has to come after it.
  isDead_ = isLeaving_ = skipNormalRewardDrop_ = false;
  restoredHealth_.reset();
  LastPlayerInstanceAttacked = nullptr;
  currentDamageType_ = DamageType::None;
  currentHealth_ = maxHealth;
  if (effectsHandler) effectsHandler->StopHitFlash();
  if (!ignoreMonitor) Owner().SetPlace(spawnPosition_, spawnRotation_);
}

void EnemyBase::AssignSpawner(Ref<IEnemySpawner> spawner) {
  // Null keeps the spawner it had.
  if (spawner) ownerSpawner_ = spawner;
}

void EnemyBase::PrepareForSpawn(Ref<IEnemySpawner> spawner, Vector3 position, Quaternion rotation) {
  AssignSpawner(spawner);
  // Before BeginAnew, whose reset puts the enemy at the captured place.
  CaptureSpawnPosition(position, rotation);
  Owner().SetPlace(position, rotation);
  isAwaitingLife_ = isLeaving_ = false;  // else it would go on with that as soon as it is switched on
  Owner().SetActive(true);
  const bool isKnown = std::exchange(isNewlyMade_, false);
  // After InitData the old changes are gone already, and what was added since then must stay.
  if (!isKnown) ForgetChanges();
  BeginAnew();
  // InitData sent this before the place was known, so listeners hear it once more.
  if (isKnown) OnSpawn();
  if (effectsHandler) effectsHandler->PlayPreSpawnVFX();
  const bool waits = enemyAI && enemyAI->spawnDelay > 0 && !GameMode::IsInGameMode();
  if (!waits) return ShowUp(), OnRespawn();
  // Set before the event, so that a listener who asks IsAlive is told no.
  isAwaitingLife_ = true;
  OnHealthChanged(currentHealth_);  // its bar waits, too
  SetActiveColliders(false);
  if (effectsHandler) effectsHandler->SetEnemyRenderersVisiblity(false);
  spawning_ = StartRoutine(ShowUpAfter(enemyAI->spawnDelay));
}

// Unlike PrepareForSpawn, it skips the spawn delay, keeps buffs and modifiers, and sends no
// OnRespawn.
void EnemyBase::Initialize() { BeginAnew(), ShowUp(); }

// Nothing of its last life goes on: no clip, no dash, no sleep, no hunt.
void EnemyBase::BeginAnew() {
  // A return still pending from the last death would send the new life away.
  spawning_.Stop(), returning_.Stop();
  isAwaitingLife_ = false;
  ResetRuntimeState();
  SetActiveBehaviour(true);
  playerTransform = nullptr;
  if (animationHandler) animationHandler->ResetAnimatorState();
  if (!enemyAI) return;
  // Asked first, so that OnPauseEnemy(false) is not sent by an enemy whose mind was running.
  if (!enemyAI->IsEnabled()) SetPauseEnemy(false);
  enemyAI->ResetAI();
}

Task<> EnemyBase::ShowUpAfter(float seconds) {
  co_await Seconds(seconds);
  spawning_ = {};  // it must not stop itself
  ShowUp();
  OnRespawn();
}

// What its spawner said while it was on its way holds: an old wound, and rewards that it has paid already.
void EnemyBase::ShowUp() {
  isAwaitingLife_ = false;
  SetActiveColliders(true);
  // Saved health of 40 out of 100 gives 40, none gives 100. The exchange empties it, so the next
  // life does not start with the same wound.
  SetHealth(std::exchange(restoredHealth_, std::nullopt).value_or(maxHealth));
  if (effectsHandler) effectsHandler->SetEnemyRenderersVisiblity(true);
  OnInitialize();
}

void EnemyBase::SetRewardDisplay(const game::RewardItems& rewards) {
  if (enemyReward_) enemyReward_->SetReward(rewards);
}

void EnemyBase::InitData(const game::EnemyData* data, const game::RewardItems& rewards) {
  rewardItems_ = rewards;
  SetRewardDisplay(rewards);
  if (data && characterStats) characterStats->UnsubscribeAll(this);  // nobody is told of its health piece by piece
  ForgetChanges();
  isNewlyMade_ = true;
  if (data) {
    enemyData_ = *data;
    SetBaseStats(data->BaseStats);
    if (combatHandler) combatHandler->SetCombatData(*data);
    SetActiveBehaviour(true);
    // Subscribed after the base values are set, so they do not arrive here one by one.
    // UnsubscribeAll above keeps an enemy that is used again from being subscribed twice.
    if (characterStats) characterStats->Subscribe(StatType::MaxHealth, this, &EnemyBase::HandleMaxHealthChanged);
    OnHealthChanged(currentHealth_);
  }
  OnSpawn();
}

void EnemyBase::ForgetChanges() {
  if (characterBuffs) characterBuffs->RemoveAllBuffs();
  if (characterStats) characterStats->ClearAllModifiers();
}

void EnemyBase::ScaleStatBaseValue(StatType stat, float factor) {
  // Calls build on one another: a base of 100 scaled by 3 and then by 2 is 600.
  if (characterStats && factor > 0) characterStats->SetBaseValue(stat, characterStats->GetBaseValue(stat) * factor);
}

void EnemyBase::SetBaseStats(const std::vector<StatValue>& stats) {
  if (!characterStats) return;
  for (const StatValue& stat : stats) characterStats->SetBaseValue(stat.StatType, stat.Value);
  // Read before the reset, which fills the current health from it.
  maxHealth = GetStat(StatType::MaxHealth);
  ResetRuntimeState();
}

// ---- health ----

void EnemyBase::SetHealth(float health) {
  // The inner max keeps the upper bound from falling below the lower one, which std::clamp does
  // not allow. Health of 0 set here does not kill; that is left to Suffer and Die.
  currentHealth_ = std::clamp(health, 0.0f, std::max(maxHealth, 0.0f));
  OnHealthChanged(currentHealth_);
}

// Who is whole stays whole.
void EnemyBase::HandleMaxHealthChanged(float newHealth) {
  // Asked before maxHealth changes. With a new maximum of 300, 100 of 100 becomes 300, while 40 of
  // 100 stays 40.
  const bool isWhole = IsFullHealth();
  maxHealth = newHealth;
  SetHealth(isWhole ? newHealth : currentHealth_);
}

void EnemyBase::Heal(float amount) {
  if (isDead_) return;
  SetHealth(currentHealth_ + amount);
  // Told after the change, so that the spawner can read the new health.
  if (ownerSpawner_) ownerSpawner_->UpdateEnemySavedState(this);
}

void EnemyBase::RestoreHealthState(float savedHealth) {
  // Kept aside as well, because ShowUp would otherwise fill the health up to its maximum.
  if (isAwaitingLife_) restoredHealth_ = savedHealth;
  SetHealth(savedHealth);
}

void EnemyBase::SetOverrideHealth(float health) {
  // The maximum goes first, or 500 would be cut to an old maximum of 100.
  maxHealth = health;
  SetHealth(health);
}

// ---- blows ----

DamageResult EnemyBase::ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> attacker) {
  if (isDead_ || !IsDamageable()) return {};
  GameplayTrackingRuntime::TryStartBattleSession(this);
  const float armor = GetStat(CombatSharedAttributes::GetResistanceStat(payload.DamageType));
  const DamageResult result = CombatSharedAttributes::EvaluateDamage(payload, armor);
  // ObjectTakeDamage takes no damage type, so Suffer reads it from here for OnTakenDamage. Damage
  // that comes without ReceiveAttack is told with the type of the last attack.
  currentDamageType_ = payload.DamageType;
  ObjectTakeDamage(result.FinalDamage, attacker);
  return result;
}

void EnemyBase::ObjectTakeDamage(float damage, Ref<IDamageSource> attacker) {
  if (isDead_ || isAwaitingLife_) return;
  // Other attackers leave the last player in place, so that player is credited even if something
  // else strikes the final blow.
  if (const auto player = attacker.As<PlayerInstance>()) LastPlayerInstanceAttacked = player;
  // Guarded, so that a failing reaction does not keep the damage from being applied.
  if (attacker && enemyAI) Guarded(*this, "reaction to a blow", [&] { React(attacker); });
  Suffer(damage);
  if (isDead_ && LastPlayerInstanceAttacked)
    GameplayEventManager::OnEnemyKilledByPlayer(this, LastPlayerInstanceAttacked);
}

void EnemyBase::React(Ref<IDamageSource> attacker) {
  enemyAI->OnProvokedByAttack(attacker);
  // One that is already chasing or fighting is not made to detect anybody anew.
  if (currentState_ != EnemyState::Chase && currentState_ != EnemyState::Combat)
    enemyAI->ForceDetectPlayer(attacker->Transform());
}

// All is decided before anybody hears of it.
void EnemyBase::Suffer(float damage) {
  // Health of 10 less damage of 25 ends at 0, or at 1 if Immortal. The upper bound is at least 1,
  // so it cannot fall below that lower one.
  currentHealth_ = std::clamp(currentHealth_ - damage, Immortal ? 1.0f : 0.0f, std::max(maxHealth, 1.0f));
  // Kept apart from isDead_ because a listener may call Die meanwhile. After a fatal blow that
  // call does nothing; after a lesser one it has run FinishDeath itself, which must not run again.
  const bool isFatal = isDead_ = currentHealth_ <= 0;
  OnHealthChanged(currentHealth_);
  OnTakenDamage(damage, currentDamageType_);
  OnTakedDamage();  // whoever hears it may have ended its life
  if (isFatal)
    FinishDeath();
  else if (effectsHandler && !isDead_)
    effectsHandler->PlayHitFlash();
}

void EnemyBase::ApplyKnockBack(Vector3 sourcePosition, float multiplier) {
  if (isDead_) return;
  // An attack is not interrupted by the clip, though the push below still comes.
  if (animationHandler && !IsPerformingAttack()) animationHandler->TriggerTakeDamage();
  if (enemyAI && enemyAI->knockBackForce > 0 && movementHandler)
    movementHandler->TryPush(sourcePosition, enemyAI->knockBackForce * multiplier,
                             enemyAI->knockBackMovementLockDuration, false);
}

// ---- a life ends ----

void EnemyBase::Die() {
  // A second call, or one during a fatal blow, does nothing, so rewards are not dropped twice.
  if (!std::exchange(isDead_, true)) FinishDeath();
}

// Whatever fails on the way, it leaves the world.
void EnemyBase::FinishDeath() {
  // Lets OnEnabled finish the return if the enemy is switched off during the delay.
  isLeaving_ = true;
  returning_ = StartRoutine(ReturnToPoolAfterDelay(enemyAI ? enemyAI->returnToPoolDelay : 0));
  playerTransform = nullptr;
  GameplayTrackingRuntime::TrackBattleEndForMonsterKilled(this);
  Guarded(*this, "death", [&] { DropRewards(); });
  if (stateMachine) Guarded(*this, "death", [&] { stateMachine->ChangeState(EnemyState::Dead); });
  // If no player struck it in this life, the player it was hunting is passed, if there is one.
  OnDeath(LastPlayerInstanceAttacked ? LastPlayerInstanceAttacked : TargetPlayer);
  if (ownerSpawner_) Guarded(*this, "death", [&] { ownerSpawner_->HandleEnemyDeath(this); });
  Guarded(*this, "death", [&] { OnEnemyDeath(); });
}

void EnemyBase::DropRewards() {
  const auto drops = RewardDropManager::Instance();
  if (drops && !skipNormalRewardDrop_) drops->DropRewards(rewardItems_, Position());
  // Clears what is shown even if the spawner pays; rewardItems_ itself stays.
  SetRewardDisplay({});
}

void EnemyBase::OnEnemyDeath() {
  if (animationHandler) animationHandler->TriggerDeath();
}

Task<> EnemyBase::ReturnToPoolAfterDelay(float seconds) {
  co_await Seconds(seconds);
  // Leave may switch the enemy off, and OnDisabled stops returning_; emptied first, it cannot stop
  // the routine that is running here.
  returning_ = {};
  Leave();
}

void EnemyBase::Leave() {
  // Cleared first, or the next OnEnabled would send it away again.
  isLeaving_ = false;
  if (ownerSpawner_)
    ownerSpawner_->DespawnEnemy(this);
  else
    Owner().SetActive(false);
}

// isDead_ stays false and OnDeath is not sent. The spawner hears of the escape before it gets the
// enemy back through Leave, and ShowUp switches the colliders on again.
void EnemyBase::DespawnWithoutDeath() {
  returning_.Stop();
  playerTransform = nullptr;
  TargetPlayer = nullptr;
  SetActiveColliders(false);
  if (ownerSpawner_) ownerSpawner_->HandleEnemyDisappear(this);
  Leave();
}

// ---- its mind ----

void EnemyBase::RestoreTarget() {
  const auto player = PlayerInstance::Instance();
  // Without a player the old target stays.
  if (!player) return;
  TargetPlayer = player;
  playerTransform = player->Transform();
}

void EnemyBase::OnPlayerDetected() {
  RestoreTarget();
  OnDetectPlayer();
}

void EnemyBase::OnPlayerLost() {
  if (isDead_) return;
  // In the middle of an attack it keeps its target and state, but OnLosePlayer is still called.
  // Otherwise the way home comes before patrol, and patrol needs a speed above 0.
  if (!IsPerformingAttack()) {
    playerTransform = nullptr;
    const EnemyState next = enemyAI && enemyAI->shouldReturnToSpawn ? EnemyState::Return
                            : enemyAI && enemyAI->patrolSpeed > 0   ? EnemyState::Patrol
                                                                    : EnemyState::Idle;
    if (stateMachine) stateMachine->ChangeState(next);
  }
  OnLosePlayer();
}

void EnemyBase::ApplyStateChange(EnemyState next) {
  if (next == currentState_) return;
  // OnExitState still finds the old state in GetCurrentState, OnEnterState the new one. A change
  // to the same state calls neither.
  OnExitState(currentState_);
  currentState_ = next;
  OnEnterState(next);
}

void EnemyBase::SetPauseEnemy(bool pause) {
  if (enemyAI) enemyAI->SetEnabled(!pause);
  // Sent even without a mind, so that other listeners can pause.
  OnPauseEnemy(pause);
}

}  // namespace game
