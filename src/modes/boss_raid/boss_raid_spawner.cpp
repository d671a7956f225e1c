/*
 * Holds the one boss of the match and passes its damage and its going on as events. SpawnBoss
 * hooks onto the boss, and Forget unhooks from it and empties boss_; the other ways out go through
 * Forget. The attack scale is kept apart from the boss, so it can be set before there is one.
 */
#include "modes/boss_raid/boss_raid_spawner.h"

#include <algorithm>
#include <array>

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "modes/match/spawn_point_manager.h"

COMPONENT(game::BossRaidSpawner)

namespace game {

static constexpr float ForGood = -1;

// Its place is only one of them.
struct RaidRage final : StatBuff {
  bool AllowMultipleInstances() const override { return false; }
};

void BossRaidSpawner::SpawnBoss(int bossId) {
  StopAndClear();
  boss_ = Spawn(bossId, PlaceAround(0), {});
  if (!boss_) return;
  boss_->OnTakenDamage.Add(this, &BossRaidSpawner::HandleBossTakeDamage);
  Rage();
}

void BossRaidSpawner::StopAndClear() {
  // Forgetting comes first: OnEnemyGone then finds no boss of ours, and OnBossGone stays silent
  // for a removal that the match itself wanted.
  Forget();
  DespawnAllActiveEnemies();
}

void BossRaidSpawner::OnEnemyGone(EnemyBase& enemy) {
  if (boss_ != Ref<EnemyBase>(&enemy)) return;
  Forget();
  OnBossGone();
}

void BossRaidSpawner::Forget() {
  if (const Ref<EnemyBase> gone = std::exchange(boss_, nullptr))
    gone->OnTakenDamage.Remove(this, &BossRaidSpawner::HandleBossTakeDamage);
}

void BossRaidSpawner::PauseBoss(bool isPaused) {
  if (boss_) boss_->SetPauseEnemy(isPaused);
}

void BossRaidSpawner::ScaleAttack(float multiplier) {
  // Kept even without a boss, for SpawnBoss applies it to the next.
  attack_ = multiplier;
  Rage();
}

// It ends with the boss's life.
void BossRaidSpawner::Rage() {
  if (!boss_ || !boss_->characterBuffs) return;
  // The bonus is only what exceeds 1: a multiplier of 1.5 adds 0.5, and 0.8 adds nothing.
  const std::array more{
      EquipmentStatBonus{StatType::Attack, StatModifierType::PercentAdd, std::max(attack_ - 1, 0.0f)}};
  boss_->characterBuffs->Apply<RaidRage>(ForGood, [&](RaidRage& rage) { rage.Configure(more); });
}

bool BossRaidSpawner::IsBossFalling() const { return boss_ && boss_->IsDead(); }

void BossRaidSpawner::HandleBossTakeDamage(float damage, DamageType type) {
  if (damage > 0) OnBossHurt(damage, type);
}

}  // namespace game
