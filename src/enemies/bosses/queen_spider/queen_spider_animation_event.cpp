/*
 * Summons creeps in batches and keeps hold of them until they go. A clip event leads to
 * SummonCreeps, and SummonAt then places each creep, derives its health and attack from the
 * queen's and sets it on the player. creeps_ is both the count for the limit and the list for
 * clearing up. Creeps leave it singly through DespawnEnemy, or all at once when the player dies or
 * the queen leaves, is destroyed or is no longer simulated.
 */
#include "enemies/bosses/queen_spider/queen_spider_animation_event.h"

#include <algorithm>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/stats/character_stats.h"
#include "culling/distance_cullable_object.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/navigation.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::QueenSpiderAnimationEvent)

namespace game {

void QueenSpiderAnimationEvent::OnCreated() {
  BossAnimationEvents::OnCreated();
  GameplayEventManager::OnPlayerDeath.Add(this, &QueenSpiderAnimationEvent::HandlePlayerDeath);
  cullable_ = enemyBase->Get<DistanceCullableObject>();
  if (cullable_) cullable_->SimulationStateChanged.Add(this, &QueenSpiderAnimationEvent::HandleSimulationStateChanged);
}

void QueenSpiderAnimationEvent::OnDestroyed() {
  BossAnimationEvents::OnDestroyed();
  DestroyAllCreeps();
}

void QueenSpiderAnimationEvent::HandleSimulationStateChanged(bool isSimulated) {
  if (!isSimulated) DestroyAllCreeps();
}

// ---- they come ----

void QueenSpiderAnimationEvent::OnSummonerWebSkillHit() {
  SummonCreeps();
  OnAttackHitEvent();
}

bool QueenSpiderAnimationEvent::CanSummon() const {
  // The limit is checked before a batch and not within it: with 9 creeps, a limit of 10 and
  // batches of 4, she ends up with 13.
  return enemyBase && !enemyBase->IsDead() && (!cullable_ || cullable_->IsSimulationActive()) &&
         !creepsToSummon.empty() && std::ssize(creeps_) < maxSummonedCreeps;
}

void QueenSpiderAnimationEvent::SummonCreeps() {
  if (!CanSummon()) return;
  for (int i = 0; i < creepNumbers; ++i) {
    // With 3 points and 5 creeps the points go 0, 1, 2, 0, 1. A null point falls back to where she
    // stands.
    const auto point = SummonPoints.empty() ? nullptr : SummonPoints[static_cast<size_t>(i) % SummonPoints.size()];
    SummonAt(point ? *point : enemyBase->Owner());
  }
}

void QueenSpiderAnimationEvent::SummonAt(const SceneObject& point) {
  constexpr float Within = 5, Everywhere = 100;
  // If navigation finds nothing within 5 units, the point itself is used as it is.
  const Vector3 place = Navigation::Nearest(point.Position(), Within).value_or(point.Position());
  const auto kind = CombatSharedAttributes::GetRandom<Ref<EnemyBase>>(creepsToSummon);
  const Ref<EnemyBase> creep = kind ? Instantiate(kind, place, point.Rotation()) : nullptr;
  if (!creep) return;
  creeps_.push_back(creep);
  creep->ignoreMonitor = true;
  creep->PrepareForSpawn(Ref<QueenSpiderAnimationEvent>(this), place, point.Rotation());
  const float health = creepHP * enemyBase->MaxHealth();
  if (creep->characterStats) {
    creep->characterStats->SetBaseValue(StatType::MaxHealth, health);
    // All five attack stats get the same value: with creepDamage at 0.2 and her attack at 100,
    // each becomes 20.
    for (const StatType stat : {StatType::Attack, StatType::StrikeAttack, StatType::PierceAttack, StatType::SlashAttack,
                                StatType::MagicAttack})
      creep->characterStats->SetBaseValue(stat, creepDamage * enemyBase->GetStat(StatType::Attack));
  }
  creep->SetOverrideHealth(health);
  if (!creep->enemyAI) return;
  creep->enemyAI->detectionRadius = creep->enemyAI->losePlayerDistance = creep->enemyAI->activeAreaRadius = Everywhere;
  if (enemyBase->playerTransform) creep->enemyAI->ForceDetectPlayer(enemyBase->playerTransform);
}

// ---- they go ----

void QueenSpiderAnimationEvent::DespawnEnemy(Ref<EnemyBase> enemy) {
  if (!enemy) return;
  // Taken off the list as well as destroyed, so that it no longer counts toward the limit.
  std::erase(creeps_, enemy);
  Destroy(Ref<SceneObject>(enemy->Owner()));
}

void QueenSpiderAnimationEvent::DestroyAllCreeps() {
  // The list is emptied before the loop starts, so a creep that reports to DespawnEnemy while it
  // is destroyed cannot change the list being walked.
  for (const Ref<EnemyBase>& creep : std::exchange(creeps_, {}))
    if (creep) Destroy(Ref<SceneObject>(creep->Owner()));
}

}  // namespace game
