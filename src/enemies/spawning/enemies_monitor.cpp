/*
 * Builds the list of regions once, then keeps enemies only in those near the view. BuildRegions
 * waits for the save, tries for the server's time and makes a SpawnRegion for each configured
 * point whose enemy has a template; later steps walk that list. On timers, OnUpdate refills
 * regions and lets TickDeferredSpawns wake or empty them. A waking region goes through
 * SpawnEnemyRegion, Refill and SpawnEnemy, where ChooseRewards settles what the enemy carries.
 * Return times and reward choices pass through RegionState, so they outlast the enemy objects.
 */
#include "enemies/spawning/enemies_monitor.h"

#include <algorithm>

#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "core/game_config.h"
#include "core/pool_extensions.h"
#include "culling/distance_culling_manager.h"
#include "enemies/enemy_base.h"
#include "enemies/spawning/enemy_kill.h"
#include "enemies/spawning/region_state.h"
#include "enemies/spawning/spawn_point_static_minimap_tracker.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/space/navigation.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_time.h"
#include "world/loading/map_scene_load_manager.h"

COMPONENT(game::EnemiesMonitor)
COMPONENT(game::EnemiesMonitorNew)

namespace game {
namespace {

bool IsPlayerKnown() { return DataManager::PlayerData && DataManager::MapStateData; }

Quaternion AnyHeading() { return Quaternion::Euler({0, Random::Between(0.0f, 360.0f), 0}); }

// Somewhere around the middle where one can stand.
Vector3 AnyPlaceAround(Vector3 middle, float radius) {
  constexpr int Attempts = 8;
  // Half the radius, held between 1 and 1.75: a radius of 3 gives 1.5, one of 10 gives 1.75. A
  // large region thus does not pull its enemies far from the spot that was drawn.
  const float reach = std::clamp(radius / 2, 1.0f, 1.75f);
  for (int attempt = 0; attempt < Attempts; ++attempt) {
    // Only the sideways part is used; the height comes from the navigation lookup.
    const Vector3 way = Random::InsideSphere() * radius;
    if (const auto place = Navigation::Nearest(middle + Vector3{way.x, 0, way.z}, reach)) return *place;
  }
  // After eight misses the middle itself serves, so an entry gets a position in any case.
  return middle;
}

// Runs when a region comes to life and fills in all entries, also those still away. An enemy that
// returns while the region stays active therefore stands where its place was drawn before.
void ChoosePlaces(SpawnRegion& region) {
  const SpawnPointData& point = region.point;
  const bool isFixed = point.pointType == SpawnPointType::Kinematic;
  const bool isLoneRarity = point.spawnCount == 1 && region.ShouldTrackOffline();  // found where the map shows it
  for (EnemyRespawnEntry& entry : region.entries) {
    entry.respawnPosition =
        isFixed || isLoneRarity ? point.position : AnyPlaceAround(point.position, point.dynamicRadius);
    entry.respawnRotation = isFixed ? Quaternion::Euler(point.defaultRotation) : AnyHeading();
  }
}

// Maps are larger than what is loaded when the game begins.
bool IsGroundThere(const SpawnRegion& region) {
  constexpr float Reach = 3;
  return Navigation::Nearest(region.point.position, Reach).has_value();
}

// BuildRegions leaves out points that fail this test. LoadEnemy relies on that, as it uses the
// same configuration without asking whether it is there.
bool HasTemplate(const SpawnPointData& point) {
  const auto& maps = Config().MapConfigDataSO;
  if (!maps) return false;
  const auto& rows = maps->EnemyMapping.EnemyPrefabMappings;
  const auto row = std::ranges::find(rows, point.enemyId, &EnemyPoolConfig::enemyId);
  return row != rows.end() && Templates::Exists(row->prefab.text);
}

}  // namespace

// A template takes a while when it is first needed.
static void LoadEnemy(SpawnRegion& region) {
  if (!region.enemyTemplate)
    region.enemyTemplate = Config().MapConfigDataSO->EnemyMapping.GetPrefabForType(region.point.enemyId);
}

// ---- the regions of all maps ----

void EnemiesMonitor::OnStarted() {
  // The routine waits before it builds, so the list is empty at first and lookups by key find
  // nothing until then.
  StartRoutine(BuildRegions());
  if (const auto maps = MapSceneLoadManager::Instance()) maps->OnBiomeLeft.Add(this, &EnemiesMonitor::ForgetEnemiesOf);
}

// Nobody meets them before their land is there again.
void EnemiesMonitor::ForgetEnemiesOf(int mapId) {
  for (const auto& region : regions_)
    if (region->mapId == mapId && region->enemyTemplate) PoolExtensions::DropWaiting(region->enemyTemplate);
}

Task<> EnemiesMonitor::BuildRegions() {
  constexpr double Patience = 3;  // the world must not stay empty because a server is slow
  co_await Until(&IsPlayerKnown);
  // Skipped when a server time is already known or there is no internet. The regions are built
  // after this wait whatever it brought.
  if (!DataManager::HasServerTimeSnapshot() && !GameConfig::NoInternet())
    co_await Within(DataManager::RefreshServerTimeAsync(false), Patience);
  RegionState::CleanUp();
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& point : map.SpawnRegions) {
      if (HasTemplate(point))
        regions_.push_back(BuildRegion(map, point));
      else
        Log::Info("[EnemiesMonitor] region {0} of map {1} stands empty: there is no enemy {2} yet", point.regionId,
                  map.MapId, point.enemyId);
    }
  // Warms the pool one region per picture to spread the cost. The first region of a map beyond the
  // current level ends the routine; regions after it load their template in SpawnEnemyRegion.
  for (const auto& region : regions_) {
    if (region->mapId > DataManager::GetCurrentLevel()) co_return;
    LoadEnemy(*region);
    PoolExtensions::PrespawnObjectToPool(region->enemyTemplate, region->point.spawnCount);
    co_await NextPicture();
  }
}

// The region is held by pointer, so its address stays valid while the list grows; Place and the
// lookups keep raw pointers to it.
std::unique_ptr<SpawnRegion> EnemiesMonitor::BuildRegion(const MapSpawnData& map, const SpawnPointData& point) {
  const int key = RegionState::CompositeRegionKey(map.MapId, point.regionId);
  auto region = std::make_unique<SpawnRegion>(SpawnRegion{.point = point, .mapId = map.MapId, .K = map.K, .key = key});
  region->entries.resize(static_cast<size_t>(std::max(point.spawnCount, 0)));
  // What this device has forgotten, the player's save may know.
  const int64_t least =
      DataManager::IsEnemyIdSaveToServer(point.enemyId) ? DataManager::GetBossRespawnCooldown(key) : 0;
  // The later of the two times wins. If the device has 0 for a place and the save has a time T,
  // the place is away until T. The save has one time per region, so it applies to each entry
  // alike.
  for (size_t i = 0; i < region->entries.size(); ++i)
    region->entries[i].targetTicks = region->IsLost()
                                         ? EnemyRespawnEntry::Never
                                         : std::max(RegionState::GetRespawnTicks(key, static_cast<int>(i)), least);
  if (staticTrackerTemplate) {
    region->marker =
        Instantiate(staticTrackerTemplate, point.position, {}, Owner())->Get<SpawnPointStaticMinimapTracker>();
    region->marker->SetData(*region);
  }
  return region;
}

void EnemiesMonitor::OnUpdate() {
  // The timer restarts from zero and drops what ran over: with an interval of 1 and steps of 0.3
  // it fires at 1.2 and then counts a full second again.
  const auto isDue = [](float& timer, float interval) {
    if ((timer += Time::Delta()) < interval) return false;
    timer = 0;
    return true;
  };
  // Refill goes first, so that the countdown already reflects who has just come back. Regions that
  // are not active are visited too, but there Refill only adjusts return times.
  if (isDue(textUpdateTimer_, 1))
    for (const auto& region : regions_) Refill(*region), ShowCountdown(*region);
  for (const auto& region : regions_)
    if (region->marker) region->marker->Tick();
  if (isDue(deferredSpawnTimer_, deferredSpawnCheckInterval)) TickDeferredSpawns();
}

// ---- regions come to life ----

// Somebody took its enemies out of the world, and nobody will bring them back.
static bool IsForsaken(const SpawnRegion& region) {
  const int64_t now = RegionState::GetCurrentTicks();
  // One entry that is still away, or one enemy active in the scene, is enough to leave the region
  // as it is.
  return region.enemyTemplate && std::ranges::none_of(region.entries, [now](const EnemyRespawnEntry& entry) {
           return entry.IsAway(now) || (entry.enemy && entry.enemy->Owner().IsActiveInScene());
         });
}

void EnemiesMonitor::TickDeferredSpawns() {
  const auto player = PlayerInstance::Instance();
  if (!player) return;
  const auto camera = GameplayCamera::Instance();
  const auto culling = DistanceCullingManager::Instance();
  const Vector3 seen = camera ? camera->SeenPlace() : player->Position();
  const float radius = culling ? culling->CullingDistance() : spawnActivationRadius;
  int left = regionsPerFrame;
  for (const auto& region : regions_) {
    // The budget counts regions that really came to life. Once it is spent, the rest of the list
    // waits for the next look, for emptying as well as for waking.
    if (left < 1) return;
    const float toSeen = Distance(region->point.position, seen);
    const float toPlayer = Distance(region->point.position, player->Position());
    // With a radius of 50 and a buffer of 5, a region wakes within 50 of the seen place and is
    // emptied once both the seen place and the player are beyond 55. The gap keeps it from
    // flickering at the edge.
    const bool isFar = std::min(toSeen, toPlayer) > radius + despawnDeactivationRadiusBuffer;
    const bool isToCome = toSeen <= radius && (!region->isActive || IsForsaken(*region));
    // A forsaken region is emptied first, which frees its entries; otherwise Refill would take
    // them as occupied.
    if (region->isActive && (isFar || isToCome)) DespawnRegionEnemies(*region);
    if (isToCome && SpawnEnemyRegion(*region)) --left;
  }
}

// Refill spawns only in an active region with a template and reads the chosen places, so all three
// must be set before it. On false the region stays inactive and a later look tries again.
bool EnemiesMonitor::SpawnEnemyRegion(SpawnRegion& region) {
  if (!IsGroundThere(region)) return false;
  region.isActive = true;
  LoadEnemy(region);
  ChoosePlaces(region);
  Refill(region);
  return true;
}

void EnemiesMonitor::DespawnRegionEnemies(SpawnRegion& region) {
  region.isActive = false;
  for (size_t i = 0; i < region.entries.size(); ++i) {
    if (!region.entries[i].enemy) continue;
    // Must come before Release, because the enemy's place is found through the entry that still
    // refers to it. Return times are left alone, so these enemies are back as soon as the region
    // wakes.
    UpdateEnemySavedState(region.entries[i].enemy);
    DespawnEnemy(Release({&region, i}));
  }
  ShowCountdown(region);
}

// ---- enemies ----

void EnemiesMonitor::SpawnEnemy(Place place) {
  SpawnRegion& region = *place.region;
  EnemyRespawnEntry& entry = place.Entry();
  const EnemyData* const data = Config().GetConfig(region.point.enemyId);
  const auto enemy = PoolExtensions::GetFromPool<EnemyBase>(region.enemyTemplate, false);
  // The entry stays free, so a later Refill tries again.
  if (!enemy) return;
  enemy->Owner().SetParent(Owner());  // they end with their world
  enemy->InitData(data, ChooseRewards(place, data && IsBoss(data->EnemyType)));
  enemy->SetRegionID(region.point.regionId, region.mapId);
  enemy->SetArmorReductionK(region.K);
  enemy->PrepareForSpawn(this, entry.respawnPosition, entry.respawnRotation);
  // OfferFirstBonus reads the enemy from the entry, so it has to be set by then. The offer also
  // follows InitData because it replaces the rewards shown.
  entry.enemy = enemy;
  OfferFirstBonus(place);
  if (const auto health = RegionState::GetOneTimeHealth(region.key)) enemy->RestoreHealthState(*health);
}

static int AnyOf(const RewardItems& rewards) { return Random::Below(std::max(static_cast<int>(rewards.size()), 1)); }

// Ordinary enemies have all of their region's rewards at first, and any one of them from then on. A boss has one. What a
// place has for its next enemy, it keeps when the game is closed.
const RewardItems& EnemiesMonitor::ChooseRewards(Place place, bool isBoss) {
  const RewardItems& rewards = place.region->point.Rewards;
  const int key = place.region->key, index = static_cast<int>(place.index);
  int chosen = RegionState::GetActiveReward(key, index);
  // A negative index means that nothing was chosen yet. With three rewards, an ordinary enemy gets
  // all three at -1 and only the second at 1; a stored 5 no longer fits the list and is drawn
  // anew.
  if (rewards.empty() || (chosen < 0 && !isBoss)) return rewards;
  if (chosen < 0 || chosen >= static_cast<int>(rewards.size())) chosen = AnyOf(rewards);
  RegionState::SetActiveReward(key, index, chosen);
  // This list is shared by all places and overwritten by the next choice, so the returned
  // reference must be used at once.
  chosenRewards_.assign(1, rewards[static_cast<size_t>(chosen)]);
  if (isBoss && place.region->marker) place.region->marker->SetRewardItem(chosenRewards_.front());
  return chosenRewards_;
}

// Called on a death. The index stored for an ordinary enemy also tells OfferFirstBonus that this
// place has been beaten before.
void EnemiesMonitor::ChooseNextReward(Place place, bool isBoss) {
  const int next = isBoss ? -1 : AnyOf(place.region->point.Rewards);  // a boss chooses when it is back
  RegionState::SetActiveReward(place.region->key, static_cast<int>(place.index), next);
}

}  // namespace game
