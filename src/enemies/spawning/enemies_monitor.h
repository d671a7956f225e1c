// Fills the maps with the enemies of their regions. Only those are in the world that the player or the camera is near
// to; however large the maps, few enemies live at a time. Who fell comes back after some time, also when the game was
// closed meanwhile. Tells where enemies are.
//
//   if (const auto monitor = EnemiesMonitor::Instance()) monitor->ForceRespawnRegion(mapId, regionId);
//
// Regions and enemies come from the configuration; what has to last is kept by region_state.h.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "core/mono_singleton.h"
#include "enemies/spawning/enemy_spawner.h"
#include "enemies/spawning/spawn_region.h"
#include "engine/base/task.h"

namespace game {

struct RoamingPointSet {
  int MapID = 0;
  std::vector<Ref<SceneObject>> RoamingPoints;
  DESCRIBE(RoamingPointSet, MapID, RoamingPoints)
};

class EnemiesMonitor : public MonoSingleton<EnemiesMonitor>, public IEnemySpawner {
 public:
  // ---- where enemies are; a map below 0 stands for all maps ----
  std::vector<Ref<EnemyBase>> GetEnemiesInMap(int mapId) const;
  Ref<EnemyBase> GetClosestActiveEnemy(int enemyId, Vector3 position) const;
  Ref<EnemyBase> GetClosestActiveEnemyByRegion(int regionId, Vector3 position, int mapId) const;

  // ---- where they live, whether they are there or not ----
  std::optional<Vector3> GetClosestRegionPosition(int enemyId, Vector3 position) const;
  std::optional<Vector3> GetRegionPositionByRegionId(int regionId, Vector3 position, int mapId) const;
  Vector3 GetRegionPosition(int regionKey) const;                          // the origin when there is none
  float GetHealthOfEnemiesAt(Vector3 position, int mapId) const;           // of each one in the nearest region
  bool IsEmptyFor(float seconds, int mapId, int regionId) const;           // all of them are away for longer
  std::vector<Ref<SceneObject>> const* GetRoamingPoints(int mapId) const;  // where one meets enemies on the way

  // Brings all of a region back now. One that had its share of the day stays empty. False when there is no such region.
  bool ForceRespawnRegion(int mapId, int regionId);

  // For developers: enemies come back after three seconds.
  void SetRespawnDelayOverride(bool enable);
  bool IsRespawnDelayOverridden() const { return isRespawnDelayOverridden_; }

  void HandleEnemyDeath(Ref<EnemyBase> enemy) override;
  void DespawnEnemy(Ref<EnemyBase> enemy) override;
  void HandleEnemyDisappear(Ref<EnemyBase> enemy) override;
  void UpdateEnemySavedState(Ref<EnemyBase> enemy) override;

  void OnStarted() override;
  void OnUpdate() override;

 protected:
  static constexpr float OverriddenDelay = 3;

  float spawnActivationRadius = 50, deferredSpawnCheckInterval = 1;
  float despawnDeactivationRadiusBuffer = 5;  // how much farther than where it came to life a region is emptied
  int regionsPerFrame = 2;                    // that come to life at one look
  std::vector<RoamingPointSet> RoamingPoints;
  Ref<SceneObject> cooldownTextTemplate;   // over a region whose enemies are all away
  Ref<SceneObject> staticTrackerTemplate;  // its sign on the minimap
  DESCRIBE(EnemiesMonitor, spawnActivationRadius, deferredSpawnCheckInterval, despawnDeactivationRadiusBuffer,
           regionsPerFrame, RoamingPoints, cooldownTextTemplate, staticTrackerTemplate)

 private:
  struct Place {
    SpawnRegion* region;
    size_t index;
    EnemyRespawnEntry& Entry() const { return region->entries[index]; }
  };

  using Regions = std::vector<std::unique_ptr<SpawnRegion>>;

  Task<> BuildRegions();
  void ForgetEnemiesOf(int mapId);
  std::unique_ptr<SpawnRegion> BuildRegion(const MapSpawnData& map, const SpawnPointData& point);
  SpawnRegion* FindRegion(int key) const;
  std::optional<Place> FindPlace(const Ref<EnemyBase>& enemy) const;

  void TickDeferredSpawns();                   // whose regions has the player come near to, or left behind?
  bool SpawnEnemyRegion(SpawnRegion& region);  // false when it has to wait for its ground
  void DespawnRegionEnemies(SpawnRegion& region);
  void Refill(SpawnRegion& region);
  void SpawnEnemy(Place place);
  const RewardItems& ChooseRewards(Place place, bool isBoss);
  static void ChooseNextReward(Place place, bool isBoss);
  void OfferFirstBonus(Place place);

  void DropFirstBonusRewards(const SpawnRegion& region, const EnemyBase& enemy);
  Ref<EnemyBase> Release(Place place);
  int64_t LatestReturn(const SpawnRegion& region) const;  // of who leaves now
  void ScheduleRespawn(Place place);
  static void RememberAbsence(Place place);
  void CutShortAbsences(SpawnRegion& region) const;
  void ShowCountdown(SpawnRegion& region);

  Regions regions_;
  RewardItems chosenRewards_;
  float textUpdateTimer_ = 0, deferredSpawnTimer_ = 0;
  bool isRespawnDelayOverridden_ = false;
  float savedCullingDistance_ = 0;
};

// The same, as older scenes call it. None of the game's does.
class EnemiesMonitorNew final : public EnemiesMonitor {};

}  // namespace game
