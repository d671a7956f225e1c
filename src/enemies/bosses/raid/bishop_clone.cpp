/*
 * Counts hits instead of damage. Setup makes the clone immortal, sets its number of hits and holds
 * it still for 0.7 seconds; the hit that uses up the number kills it.
 */
#include "enemies/bosses/raid/bishop_clone.h"

#include "enemies/bosses/raid/boss_raid_bishop_animation_events.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"

COMPONENT(game::BishopClone)

namespace game {

void BishopClone::OnCreated() {
  if (!ThisEnemy) ThisEnemy = Get<EnemyBase>();
  if (!ThisEnemyAnimationEvents) ThisEnemyAnimationEvents = GetInChildren<BossRaidBishopAnimationEvents>();
  ThisEnemy->OnTakedDamage.Add(this, &BishopClone::OnCloneTakedDamage);
}

void BishopClone::Setup(int maxHit, int phase) {
  constexpr float UntilItWakes = 0.7f;
  hitsLeft_ = maxHit;
  ThisEnemy->Immortal = true;
  ThisEnemyAnimationEvents->OnPhaseChange(phase);
  ThisEnemy->SetActiveBehaviour(false);
  CallLater(UntilItWakes, &BishopClone::WakeUp);
}

void BishopClone::WakeUp() { ThisEnemy->SetActiveBehaviour(true); }

void BishopClone::OnCloneTakedDamage() {
  // With maxHit at 3, two hits return here and the third brings the count to 0.
  if (--hitsLeft_ > 0) return;
  StopRoutines();
  ThisEnemy->Die();
}

}  // namespace game
