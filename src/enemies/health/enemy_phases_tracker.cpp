/*
 * Moves an enemy from phase to phase as time or health reaches a threshold. Each phase marks
 * itself as reached, so it begins once in a life, and a spawn clears the marks. All changes go
 * through Begin, which reports only a new number.
 */
#include "enemies/health/enemy_phases_tracker.h"

#include <algorithm>

#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::EnemyPhasesTracker)

namespace game {

void EnemyPhasesTracker::OnCreated() {
  if (!thisEnemy) thisEnemy = Get<EnemyBase>();
  if (!thisEnemy) return;
  thisEnemy->OnSpawn.Add(this, &EnemyPhasesTracker::ResetPhase);
  thisEnemy->OnTakedDamage.Add(this, &EnemyPhasesTracker::UpdatePhase);
}

void EnemyPhasesTracker::OnUpdate() {
  if (!timeBased) return;
  // Moving the start along with the clock keeps the time passed unchanged.
  if (thisEnemy && thisEnemy->enemyAI && !thisEnemy->enemyAI->IsEnabled())
    phaseStartTime_ += Time::Delta();  // it is paused
  UpdatePhase();
}

// Modes make enemies stronger than their kind is.
float EnemyPhasesTracker::Growth() const {
  const EnemyData* const kind = thisEnemy->EnemyData();
  const float usualHealth = kind ? kind->GetBaseStat(StatType::MaxHealth) : 0;
  // Usual health 1000 and actual 2500 give 2.5, so a threshold of 600 becomes 1500.
  return usualHealth > 0 ? thisEnemy->MaxHealth() / usualHealth : 1;
}

bool EnemyPhasesTracker::IsReached(const EnemyPhase& phase) const {
  return timeBased ? phase.valueThreshold <= Time::Now() - phaseStartTime_
                   : thisEnemy->CurrentHealth() <= phase.valueThreshold * Growth();
}

void EnemyPhasesTracker::Begin(int phase) {
  // The number is stored before the event, so listeners read the new phase.
  if (std::exchange(CurrentPhase, phase) != phase) OnPhaseChange(phase);
}

void EnemyPhasesTracker::UpdatePhase() {
  if (!thisEnemy || thisEnemy->IsDead()) return;
  // One blow past two thresholds begins both, in the order of the list.
  for (EnemyPhase& phase : Phases())
    if (!phase.isActive && IsReached(phase)) {
      phase.isActive = true;
      Begin(phase.phase);
    }
}

void EnemyPhasesTracker::ResetPhase() {
  phaseStartTime_ = Time::Now();
  for (EnemyPhase& phase : Phases()) phase.isActive = false;
  Begin(1);
}

void EnemyPhasesTracker::ToNextPhase() {
  const auto next = std::ranges::find(Phases(), CurrentPhase + 1, &EnemyPhase::phase);
  if (next == Phases().end()) return;
  // Marked here, or its threshold would begin it again later.
  next->isActive = true;
  Begin(next->phase);
}

}  // namespace game
