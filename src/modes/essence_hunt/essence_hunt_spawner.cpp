/*
 * Runs one routine at a time for the hunt, either endless waves or a single boss. Starting either
 * one sends away the living enemies and renews running_, whose token the new routine waits with.
 * All waits go through clock_, so that Pause() can hold the routine together with the enemies.
 * Kills and the end of the boss are passed on through OnQuarryTaken and OnBossGone.
 */
#include "modes/essence_hunt/essence_hunt_spawner.h"

#include <algorithm>

#include "config/assets/hero_match.h"
#include "config/config_holder.h"
#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "modes/essence_hunt/essence_hunt_rules.h"
#include "modes/match/spawn_point_manager.h"

COMPONENT(game::EssenceHuntSpawner)

namespace game {

void EssenceHuntSpawner::LetStay() {
  running_.Cancel();
  boss_ = nullptr;
}

void EssenceHuntSpawner::StopAndClear() {
  // The boss is forgotten before the field is emptied, so its removal cannot be taken for a
  // victory and raise OnBossGone.
  LetStay();
  DespawnAllActiveEnemies();
}

void EssenceHuntSpawner::Pause(bool isPaused) {
  isPaused ? clock_.Hold() : clock_.GoOn();
  for (const Ref<EnemyBase>& enemy : Enemies())
    if (!enemy->IsDead()) enemy->SetPauseEnemy(isPaused);
}

// Who has fallen is seen to fall.
void EssenceHuntSpawner::SendAway() {
  running_.Cancel();
  // A copy is walked, since putting an enemy away may change the list.
  for (const Ref<EnemyBase>& enemy : std::vector(Enemies())) {
    if (enemy->IsDead()) continue;
    if (vanishEffect) {
      const auto puff = PoolExtensions::GetFromPool(vanishEffect, true);
      puff->Owner().SetPosition(enemy->Position());
      puff->Play();
    }
    PutAway(enemy);
  }
}

void EssenceHuntSpawner::Begin() { MeasureHero(*Config().EssenceHuntMatch); }

// ---- waves ----

void EssenceHuntSpawner::StartSpawningForStage(const EssenceHuntSpawnPhaseConfig& phase, float strength) {
  SendAway();
  strength_ = strength;
  if (!phase.EnemySpawnIds.empty() && phase.EnemySpawnCountPerOne > 0) Start(SpawnRoutine(phase, running_.Renew()));
}

// The phase is taken by value: the coroutine goes on after its caller has returned, and a
// reference could dangle.
Task<> EssenceHuntSpawner::SpawnRoutine(EssenceHuntSpawnPhaseConfig phase, CancelToken token) {
  const float between = std::max(EssenceHunt::Rules().DelayBetweenEnemies, 0.0f);
  // With a cooldown of 10, 5 enemies and 0.5 between them, this is 10 - 0.5 * 4 = 8. A short
  // cooldown can make it negative, and then the wait below is skipped.
  const float rest = phase.SpawnCooldown - between * static_cast<float>(phase.EnemySpawnCountPerOne - 1);
  while (true) {
    // Every round passes this wait. On a full field, with no rest left, it is the only one, and
    // without it the loop would spin without end.
    co_await clock_.Pass(0, token);
    for (int i = 0; i < phase.EnemySpawnCountPerOne && AliveEnemyCount() < MostAtOnce; ++i) {
      SpawnEnemy(Random::Pick(phase.EnemySpawnIds), AnyPoint());
      if (between > 0) co_await clock_.Pass(between, token);
    }
    if (rest > 0) co_await clock_.Pass(rest, token);
  }
}

int EssenceHuntSpawner::AnyPoint() const {
  return spawnPointManager ? Random::Below(static_cast<int>(spawnPointManager->GetAllSpawnPoints().size())) : 0;
}

Ref<EnemyBase> EssenceHuntSpawner::SpawnEnemy(int enemyId, int pointId) {
  return Spawn(enemyId, PlaceAround(pointId), {strength_, strength_});
}

// ---- the boss ----

void EssenceHuntSpawner::SpawnBoss(int bossId, float waitTime, float strength) {
  SendAway();
  strength_ = strength;
  Start(SpawnBossRoutine(bossId, waitTime, running_.Renew()));
}

Task<> EssenceHuntSpawner::SpawnBossRoutine(int bossId, float waitTime, CancelToken token) {
  co_await clock_.Pass(waitTime, token);
  boss_ = SpawnEnemy(bossId, 0);
  // Without this report, whoever waits for OnBossGone would wait forever.
  if (!boss_) OnBossGone();  // one that nobody knows keeps no chest shut
}

bool EssenceHuntSpawner::IsBossFalling() const { return boss_ && boss_->IsDead(); }

// ---- who is gone. Those who were put away count no more ----

void EssenceHuntSpawner::HandleEnemyDeath(Ref<EnemyBase> enemy) {
  if (std::ranges::count(Enemies(), enemy)) OnQuarryTaken(enemy->EnemyId());
}

void EssenceHuntSpawner::OnEnemyGone(EnemyBase& enemy) {
  // Settled before OnQuarryTaken is raised, as a listener may call LetStay() and so clear boss_.
  const bool isBoss = boss_ && &*boss_ == &enemy;
  // The dead were already counted by HandleEnemyDeath(); only one that leaves alive is counted
  // here.
  if (!enemy.IsDead()) OnQuarryTaken(enemy.EnemyId());
  if (!isBoss) return;
  // Cleared first, so that a listener of OnBossGone finds no falling boss and may start the next
  // wave or boss at once.
  boss_ = nullptr;
  OnBossGone();
}

}  // namespace game
