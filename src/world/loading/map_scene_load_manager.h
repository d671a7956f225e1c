// Brings in a map of the world. A map is a list of scenes: the first ones are awaited, the others follow while the game
// runs.
// Nothing in the game calls CollectSceneNames, GetCurrentMapSceneNames, IsSceneManagedByCurrentMap,
// InitialSceneLoadCount, SetInitialSceneLoadCount and BackgroundSceneLoadIntervalSeconds yet.
#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/math.h"
#include "engine/base/wired_event.h"

namespace game {

struct MapSceneEntry {
  std::string MapName;
  std::vector<std::string> SceneNames;  // in the order of loading: the ground comes first
  int BiomeID = 0;
  float South = 0, North = 0;  // the strip of the world that it covers, when one walks into it from another,
  float West = -120, East = 120;
  std::vector<Vector3> Portals;  // known before the map is there; journeys end at the first
  DESCRIBE(MapSceneEntry, MapName, SceneNames, BiomeID, South, North, West, East, Portals)

  bool Covers(Vector3 place) const;  // halls of game modes lie high above, or far away
};

// content/maps.json is "maps".
class MapSceneConfigSO final : public Asset {
 public:
  static Ref<MapSceneConfigSO> Load(std::string_view address);
  const std::vector<MapSceneEntry>& Maps() const { return maps; }
  const MapSceneEntry* TryGetMap(std::string_view mapName) const;  // the first of that name
  std::set<std::string> CollectSceneNames(std::string_view mapName) const;

  std::vector<MapSceneEntry> maps;
};

class MapSceneLoadManager final : public MonoSingleton<MapSceneLoadManager> {
 public:
  static constexpr int CreationOrder = -100;
  using Progress = std::function<void(float)>;

  // Ends when the map can be played; throws when one of its first scenes can't be loaded. A request that comes while
  // another map is loading waits its turn, and only the latest of those counts.
  Task<> LoadMapAsync(std::string mapName, Progress onProgress = {});
  void LoadMap(std::string mapName) { Start(LoadMapAsync(std::move(mapName))); }

  const std::string& CurrentMapName() const { return currentMapName_; }
  bool IsLoadingMap() const { return isLoadingMap_; }
  std::vector<std::string> GetCurrentMapSceneNames() const {
    return {currentMapScenes_.begin(), currentMapScenes_.end()};
  }
  bool IsSceneManagedByCurrentMap(const std::string& sceneName) const { return currentMapScenes_.contains(sceneName); }
  int InitialSceneLoadCount() const { return initialSceneLoadCount; }
  void SetInitialSceneLoadCount(int count) { initialSceneLoadCount = std::max(count, 1); }
  float BackgroundSceneLoadIntervalSeconds() const { return backgroundSceneLoadIntervalSeconds; }
  void SetBackgroundSceneLoadIntervalSeconds(float seconds) {
    backgroundSceneLoadIntervalSeconds = std::max(seconds, 0.0f);
  }

  // ---- one scene at a time, while the player walks ----
  const std::vector<MapSceneEntry>& Maps() const;
  const MapSceneEntry* MapAt(Vector3 place) const;  // none: beside the maps
  static bool IsLoaded(const std::string& scene);
  Task<> BringNearbyScene(std::string mapName, std::string scene);
  Task<> LetSceneGo(std::string scene);

  Event<const std::string&> OnMapLoaded;
  Event<int> OnBiomeLeft;  // its ground was let go

  void OnStarted() override;

 private:
  Task<> LoadOneMap(std::string mapName, Progress onProgress);
  Task<> LoadInitialScenes(std::string mapName, std::vector<std::string> scenes, Progress onProgress);
  Task<> LoadRemainingScenes(std::string mapName, std::vector<std::string> scenes);
  Task<bool> LoadPiece(std::string mapName, std::string scene);
  Task<> EnsureSceneLoaded(std::string scene, Progress onProgress);

  Ref<MapSceneConfigSO> mapSceneConfig;
  bool bootstrapOnStart = false;
  std::string startMapName;
  int initialSceneLoadCount = 1;
  float backgroundSceneLoadIntervalSeconds = 1.5f;
  DESCRIBE(MapSceneLoadManager, mapSceneConfig, bootstrapOnStart, startMapName, initialSceneLoadCount,
           backgroundSceneLoadIntervalSeconds)

  std::set<std::string> currentMapScenes_;  // loaded, with all their scenery known to the culling
  std::string pendingMapName_, currentMapName_;
  bool isLoadingMap_ = false;
  int backgroundPass_ = 0;
};

// Loads a list of scenes in order, for places that are no map. Nothing in the game uses it yet.
class OrderedAdditiveSceneLoader final : public Component {
 public:
  void OnStarted() override;
  void LoadScenes() { Start(LoadScenesAsync()); }
  Task<> LoadScenesAsync();

 private:
  bool loadOnStart = true;
  bool setLastLoadedSceneActive = false;
  std::vector<std::string> scenesInOrder;
  WiredEvent<> onLoadCompleted;
  DESCRIBE(OrderedAdditiveSceneLoader, loadOnStart, setLastLoadedSceneActive, scenesInOrder, onLoadCompleted)
  CALLABLE(OrderedAdditiveSceneLoader, LoadScenes)
  bool isLoading_ = false;
};

}  // namespace game
