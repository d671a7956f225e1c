/*
 * Turns a wave into a schedule of single enemies and lets them onto the field as its own clock
 * reaches them. StartWave has to come first, since it works out the strength for the floor and
 * resets the schedule, the counters and the clock that Advance then moves on. Advance takes at
 * most one enemy from the schedule per call and hands it to Bring. When the time is over, a flag
 * makes latecomers as furious as those already there.
 */
#include "modes/tower/tower_climbing_spawner.h"

#include <algorithm>
#include <array>

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "engine/base/register.h"
#include "modes/match/spawn_point_manager.h"
#include "modes/tower/tower_floors.h"

COMPONENT(game::TowerClimbingSpawner)

namespace game {

using Tower::Rules;

namespace {

constexpr float BetweenCopies = 0.2f, BetweenSpawns = 0.18f;  // seconds; so that never two come in a frame

struct TowerTimeoutBuff final : StatBuff {
  bool AllowMultipleInstances() const override { return false; }
};

}  // namespace

void TowerClimbingSpawner::OnCreated() {
  // Both ends of a range belong to it, and where ranges overlap the later one in the list wins.
  for (const TowerPowerMultiplierConfig& range : Rules().PowerMultipliers)
    for (int floor = range.StartFloor; floor <= range.EndFloor; ++floor)
      health_[floor] = range.HpMultiplier, attack_[floor] = range.DamageMultiplier;
}

void TowerClimbingSpawner::StartWave(const WaveData& wave, int floor) {
  const auto multiplier = [floor](const auto& byFloor, StatType stat) {
    // A multiplier below 1 is raised to 1, so a floor can't make its enemies weaker than their
    // base.
    return std::max(InfinityHelper::GetPowerMultiplierByFloorId(floor, Rules().PowerMultipliers, byFloor, stat), 1.0f);
  };
  strength_ = {.health = multiplier(health_, StatType::MaxHealth), .attack = multiplier(attack_, StatType::Attack)};
  rage_ = wave.TimeoutBuffMultiplier, isTimeOver_ = false;
  schedule_.clear();
  // An entry of three with a delay of 1 is due at 1.0, 1.2 and 1.4 seconds.
  for (const WaveEnemyEntry& entry : wave.Enemies)
    for (int copy = 0; copy < entry.Count; ++copy)
      schedule_.push_back(
          {entry.SpawnDelay + BetweenCopies * static_cast<float>(copy), entry.EnemyId, entry.SpawnPointId});
  // Sorted from the latest to the earliest, so that the next one can be taken off the back. Of
  // those due at the same time, the one listed last comes first.
  std::ranges::stable_sort(schedule_, std::greater(), &PendingSpawn::SpawnTime);
  total_ = static_cast<int>(schedule_.size()), spawned_ = dead_ = 0;
  // Set back by one gap, so that an enemy due at 0 needn't wait for a spawn before it.
  clock_ = 0, lastSpawn_ = -BetweenSpawns;
}

void TowerClimbingSpawner::Advance(float seconds) {
  clock_ += seconds;
  // The empty check must stand first, because back() needs an element. The clock runs on while the
  // field is full, so those overdue follow one by one as places become free, at least 0.18 seconds
  // apart.
  if (schedule_.empty() || clock_ < schedule_.back().SpawnTime || clock_ < lastSpawn_ + BetweenSpawns ||
      AliveEnemyCount() >= Rules().MaxActiveEnemies)
    return;
  const PendingSpawn next = schedule_.back();
  schedule_.pop_back();
  // Counted before it is placed, so that AllEnemiesSpawned can still come true when Spawn yields
  // nothing.
  ++spawned_, lastSpawn_ = clock_;
  Bring(next);
}

void TowerClimbingSpawner::Bring(const PendingSpawn& next) {
  const Vector3 place = PlaceAround(next.SpawnPointId, Rules().SpawnRandomRadiusMin, Rules().SpawnRandomRadiusMax);
  const Ref<EnemyBase> enemy = Spawn(next.EnemyId, place, strength_);
  if (enemy && isTimeOver_) Enrage(*enemy);
}

bool TowerClimbingSpawner::AllEnemiesFell() const {
  // Asks each enemy whether it is dead instead of waiting until none is left, so it can be true
  // earlier than AllEnemiesDefeated. With nobody on the field it holds as soon as all have been
  // spawned.
  return AllEnemiesSpawned() && std::ranges::all_of(Enemies(), [](const auto& enemy) { return enemy->IsDead(); });
}

void TowerClimbingSpawner::OnEnemyGone(EnemyBase& enemy) {
  // The dead were counted in HandleEnemyDeath already; only those who leave alive are added here.
  if (!enemy.IsDead()) ++dead_;
}

void TowerClimbingSpawner::ApplyWaveTimeoutBuff() {
  // Bring reads this for those still to come; the loop reaches only those present.
  isTimeOver_ = true;
  for (const Ref<EnemyBase>& enemy : Enemies()) Enrage(*enemy);
}

// Its wounds stay as large as they are.
void TowerClimbingSpawner::Enrage(EnemyBase& enemy) const {
  constexpr float ForGood = -1, Haste = 2;  // three times as fast
  // A multiplier of 1 or less means no rage at all, not even the effect.
  if (rage_ <= 1 || !enemy.characterBuffs) return;
  // Taken before the buff raises it. If the maximum grows from 100 to 150, an enemy at 40 is
  // healed by 50 to 90 and still lacks 60.
  const float before = enemy.MaxHealth();
  enemy.characterBuffs->Apply<TowerTimeoutBuff>(ForGood, [this](TowerTimeoutBuff& buff) {
    buff.Configure(
        std::array<EquipmentStatBonus, 3>{{{StatType::MaxHealth, StatModifierType::PercentAdd, rage_ - 1},
                                           {StatType::Attack, StatModifierType::PercentAdd, rage_ - 1},
                                           {StatType::MoveSpeed, StatModifierType::PercentMultiply, Haste}}});
  });
  enemy.Heal(enemy.MaxHealth() - before);
  if (enemy.effectsHandler) enemy.effectsHandler->ShowFury();
}

}  // namespace game
