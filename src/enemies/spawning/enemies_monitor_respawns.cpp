// How enemies leave their regions and come back.
#include <algorithm>

#include "config/config_holder.h"
#include "core/pool_extensions.h"
#include "culling/distance_culling_manager.h"
#include "enemies/enemy_base.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "enemies/spawning/countdown_text.h"
#include "enemies/spawning/enemies_monitor.h"
#include "enemies/spawning/enemy_kill.h"
#include "enemies/spawning/region_state.h"
#include "engine/base/time.h"
#include "engine/screen/text.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"

namespace game {
namespace {

// The limit is per enemy, the count per region: 3 enemies with 2 a day make 6. A limit of 0 means
// none.
bool HasDailySpawnLimitReached(const SpawnRegion& region) {
  const SpawnPointData& point = region.point;
  return point.SpawnMaxPerDay > 0 && RegionState::GetDailyCount(region.key) >= point.spawnCount * point.SpawnMaxPerDay;
}

// Who is not yet known as beaten pays more once.
bool HasFirstBonus(const SpawnRegion& region) {
  return !region.point.FirstBonusRewards.empty() && !DataManager::IsBossKilled(region.point.enemyId);
}

void ForgetBossCooldown(const SpawnRegion& region) {
  if (DataManager::GetBossRespawnCooldown(region.key)) DataManager::SetBossRespawnCooldown(region.key, 0);
}

}  // namespace

// ---- the first victory over a boss ----

void EnemiesMonitor::OfferFirstBonus(Place place) {
  const SpawnRegion& region = *place.region;
  EnemyBase& enemy = *place.Entry().enemy;
  // A boss always counts as first here, an ordinary enemy only while no reward index is stored for
  // its place.
  const bool isFirst =
      IsBoss(enemy.EnemyType()) || RegionState::GetActiveReward(region.key, static_cast<int>(place.index)) < 0;
  // A first enemy in a region that is not tracked offline keeps its normal drop and pays the bonus
  // on top. Otherwise the bonus replaces the normal drop, and the display shows it.
  const bool paysBoth = isFirst && !region.ShouldTrackOffline();
  if (!HasFirstBonus(region) || paysBoth) return;
  enemy.SetSkipNormalRewardDrop(true);
  enemy.SetRewardDisplay(region.point.FirstBonusRewards);
}

void EnemiesMonitor::DropFirstBonusRewards(const SpawnRegion& region, const EnemyBase& enemy) {
  const auto drops = RewardDropManager::Instance();
  if (!drops) return;
  // Asked again at death, as the answer may have changed since the spawn. If the bonus is gone but
  // the normal drop was switched off for it, the normal rewards are paid here, or the kill would
  // bring nothing.
  if (HasFirstBonus(region))
    drops->DropRewards(region.point.FirstBonusRewards, enemy.Position());
  else if (enemy.SkipsNormalRewardDrop())  // its like was beaten meanwhile
    drops->DropRewards(enemy.RewardItems(), enemy.Position());
}

// ---- they leave ----

// All within one turn, so that it is saved together: what the kill earned, that it counts, and that the enemy is away.
void EnemiesMonitor::HandleEnemyDeath(Ref<EnemyBase> enemy) {
  const auto place = FindPlace(enemy);
  if (!place) return;
  const SpawnRegion& region = *place->region;
  Release(*place);
  // The bonus depends on the enemy not being known as beaten, so it is settled before the kill is
  // counted.
  DropFirstBonusRewards(region, *enemy);
  ChooseNextReward(*place, IsBoss(enemy->EnemyType()));
  if (region.point.spawnRule == SpawnPointRule::OneTimeOnly) {
    DataManager::RegisterOneTimeOnlyKill(region.key);
    RegionState::SetOneTimeHealth(region.key, {});
    // CutShortAbsences passes over this value, so no later step gives the place a return time by
    // shortening it.
    place->Entry().targetTicks = EnemyRespawnEntry::Never;
  } else {
    ScheduleRespawn(*place);
  }
  EnemyKill::Count(*enemy);
}

// No reward is paid and no kill counted, and the place keeps its stored reward. The absence is
// scheduled as after a death, and counts toward the day's limit where the region is tracked.
void EnemiesMonitor::HandleEnemyDisappear(Ref<EnemyBase> enemy) {
  const auto place = FindPlace(enemy);
  if (!place) return;
  Release(*place);
  ScheduleRespawn(*place);
}

// Only frees the entry and hands the enemy over; returning it to the pool is left to DespawnEnemy.
Ref<EnemyBase> EnemiesMonitor::Release(Place place) { return std::exchange(place.Entry().enemy, nullptr); }

void EnemiesMonitor::DespawnEnemy(Ref<EnemyBase> enemy) {
  if (enemy->IsDead()) EnemyKill::OpenItsMap(*enemy);
  PoolExtensions::ReturnToPool(enemy);
}

// One that is switched off heals, but that is nobody's merit.
void EnemiesMonitor::UpdateEnemySavedState(Ref<EnemyBase> enemy) {
  const auto place = FindPlace(enemy);
  const bool isKept = place && place->region->point.spawnRule == SpawnPointRule::OneTimeOnly;
  if (isKept && enemy->Owner().IsActiveInScene())
    RegionState::SetOneTimeHealth(place->region->key, enemy->CurrentHealth());
}

// ---- they come back ----

int64_t EnemiesMonitor::LatestReturn(const SpawnRegion& region) const {
  // A negative cooldown counts as 0. When the day's share is used up, the later of cooldown and
  // midnight wins: at 23:50 a cooldown of one minute becomes ten.
  const float seconds = isRespawnDelayOverridden_ ? OverriddenDelay : std::max(region.point.pointCooldown, 0.0f);
  const int64_t latest =
      RegionState::GetCurrentTicks() + static_cast<int64_t>(static_cast<double>(seconds) * TicksPerSecond);
  return HasDailySpawnLimitReached(region) ? std::max(latest, RegionState::GetNextMidnightTicks()) : latest;
}

void EnemiesMonitor::ScheduleRespawn(Place place) {
  const SpawnRegion& region = *place.region;
  // Counted before LatestReturn, so that the enemy that uses up the day's share already waits for
  // midnight.
  if (region.ShouldTrackOffline()) RegionState::IncrementDailySpawnCount(region.key);
  place.Entry().targetTicks = LatestReturn(region);
  RememberAbsence(place);
  // RememberAbsence may just have set this cooldown, so the question has to come after it.
  if (DataManager::GetBossRespawnCooldown(region.key)) Start(DataManager::SavePlayerDataImmediately());
}

void EnemiesMonitor::RememberAbsence(Place place) {
  const SpawnRegion& region = *place.region;
  const int64_t target = place.Entry().targetTicks;
  // Without offline tracking the return time lives only in the entry and is gone when the game
  // closes.
  if (!region.ShouldTrackOffline()) return;
  RegionState::SetRespawnTicks(region.key, static_cast<int>(place.index), target);
  if (DataManager::IsEnemyIdSaveToServer(region.point.enemyId)) DataManager::SetBossRespawnCooldown(region.key, target);
}

// The clock may have been ahead when they left.
void EnemiesMonitor::CutShortAbsences(SpawnRegion& region) const {
  // With a cooldown of 10 minutes and a clock that was an hour ahead, a target 70 minutes away is
  // cut to 10. Times are only ever shortened here, and the new one is stored again.
  const int64_t latest = LatestReturn(region);
  for (size_t i = 0; i < region.entries.size(); ++i) {
    int64_t& target = region.entries[i].targetTicks;
    if (target <= latest || target == EnemyRespawnEntry::Never) continue;
    target = latest;
    RememberAbsence({&region, i});
  }
}

// Fills each free place whose time has come. In a region that is not active such a place just
// stays free until SpawnEnemyRegion calls this again.
void EnemiesMonitor::Refill(SpawnRegion& region) {
  CutShortAbsences(region);
  const bool isInWorld = region.isActive && region.enemyTemplate;
  const int64_t now = RegionState::GetCurrentTicks();
  for (size_t i = 0; i < region.entries.size(); ++i) {
    EnemyRespawnEntry& entry = region.entries[i];
    if (entry.enemy || entry.IsAway(now)) continue;
    if (HasDailySpawnLimitReached(region)) {
      entry.targetTicks = RegionState::GetNextMidnightTicks();  // the map shows it from afar
    } else if (isInWorld) {
      // The stored time is spent, so it is cleared together with the one in the save before the
      // enemy appears.
      RegionState::SetRespawnTicks(region.key, static_cast<int>(i), 0);
      ForgetBossCooldown(region);
      SpawnEnemy({&region, i});
    }
  }
}

bool EnemiesMonitor::ForceRespawnRegion(int mapId, int regionId) {
  SpawnRegion* const region = FindRegion(RegionState::CompositeRegionKey(mapId, regionId));
  if (!region) return false;
  RegionState::ClearRespawnTicks(region->key);
  ForgetBossCooldown(*region);
  // A lost region keeps its entries at Never, so even a forced return does not bring its enemies
  // back.
  if (!region->IsLost())
    for (EnemyRespawnEntry& entry : region->entries) entry.targetTicks = 0;
  // Refill leaves living enemies alone and fills only the gaps. If an inactive region has no
  // ground yet, its times are cleared all the same, and it fills once it wakes.
  if (region->isActive)
    Refill(*region);
  else
    SpawnEnemyRegion(*region);
  return true;
}

void EnemiesMonitor::SetRespawnDelayOverride(bool enable) {
  // A repeated call must stop here; a second switching on would save the wide distance as the one
  // to go back to.
  if (std::exchange(isRespawnDelayOverridden_, enable) == enable) return;
  constexpr float WideCullingDistance = 70;
  if (const auto culling = DistanceCullingManager::Instance()) {
    if (enable) savedCullingDistance_ = culling->CullingDistance();
    culling->SetCullingDistance(enable ? WideCullingDistance : savedCullingDistance_);
  }
  // Switching on shortens the waits already running to three seconds; switching off does not
  // lengthen them again.
  for (const auto& region : regions_) CutShortAbsences(*region);
}

// ---- how long it takes, over the place ----

void EnemiesMonitor::ShowCountdown(SpawnRegion& region) {
  constexpr float Height = 1.36f;
  const SpawnPointData& point = region.point;
  const int64_t now = RegionState::GetCurrentTicks();
  const auto end = region.EmptyUntil(now);
  // Waits of 30 seconds or less get no text, unless the region revives offline or has used up its
  // day.
  const bool isLong = point.pointCooldown > 30 || point.isOfflineReviveEnabled || HasDailySpawnLimitReached(region);
  const bool isShown = region.isActive && end && *end != EnemyRespawnEntry::Never && isLong;
  // Made when first needed, then kept and only switched on and off.
  if (isShown && !region.countdown && cooldownTextTemplate)
    region.countdown = Instantiate(cooldownTextTemplate, point.position + Vector3::Up() * Height, {}, Owner());
  if (!region.countdown) return;
  region.countdown->SetActive(isShown);
  // Parts of a second are cut off: 90.7 seconds left read 01:30.
  if (isShown) region.countdown->GetInChildren<Text>()->SetText(CountdownText((*end - now) / TicksPerSecond));
}

}  // namespace game
