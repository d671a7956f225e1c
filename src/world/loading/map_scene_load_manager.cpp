/*
 * Loads maps as ordered lists of scenes. LoadMapAsync handles one map at a time: LoadOneMap awaits
 * the first scenes and their registration with the culling, announces the map, then leaves the
 * rest to a background pass that retries what fails. BringNearbyScene and LetSceneGo handle single
 * scenes without going through that queue, and share LoadPiece and currentMapScenes_ with it.
 * OrderedAdditiveSceneLoader brings in a plain list of scenes and does not retry.
 */
#include "world/loading/map_scene_load_manager.h"

#include <algorithm>

#include "culling/distance_culling_manager.h"
#include "culling/scene_cullable_group.h"
#include "engine/base/blanks.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/content/assets.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "world/loading/scene_loader.h"

COMPONENT(game::MapSceneLoadManager)
COMPONENT(game::OrderedAdditiveSceneLoader)

namespace game {
namespace {

PerRun<AssetTable<MapSceneConfigSO>> tables;

// Each usable name once, in the order given.
std::vector<std::string> UsableNames(const std::vector<std::string>& names) {
  std::vector<std::string> usable;
  for (const std::string& name : names)
    if (!IsBlank(name) && std::ranges::find(usable, name) == usable.end()) usable.push_back(name);
  return usable;
}

Task<> BringScene(std::string scene, MapSceneLoadManager::Progress onProgress) {
  SceneLoadConfig config(scene);
  config.DontUnloadCurrentScene = config.DontActiveNewScene = config.LoadInBackGround = true;
  if (onProgress) config.OnLoadingProgress = [onProgress](float part) { return onProgress(part), Task<>(); };
  return SceneLoader::LoadSceneAsync(std::move(config));
}

// Gives loading a larger part of each frame until it ends.
class Hurry {
 public:
  // The destructor puts the former priority back, so it also returns when a load throws.
  Hurry() : before_(Scenes::Priority()) { Scenes::SetPriority(LoadingPriority::High), TellCulling(true); }
  ~Hurry() { TellCulling(false), Scenes::SetPriority(before_); }
  Hurry(const Hurry&) = delete;
  static void TellCulling(bool loading) {
    if (const auto culling = DistanceCullingManager::Instance()) culling->SetRegistrationLoadingMode(loading);
  }

 private:
  LoadingPriority before_;
};

// A scene without cullable groups has nothing to wait for. If the culling manager is absent, a
// required scene fails, while another one simply counts as ready.
Task<> WaitForCulling(std::string scene, bool required) {
  if (!SceneCullableGroup::HasGroupsInScene(scene)) co_return;
  if (DistanceCullingManager::Instance())
    co_await SceneCullableGroup::WaitForSceneRegistrationAsync(scene);
  else if (required)
    throw std::runtime_error(Format(
        "[MapSceneLoadManager] Missing DistanceCullingManager while waiting for culling registration in scene '{0}'.",
        scene));
}

}  // namespace

// ---- the table of maps ----

Ref<MapSceneConfigSO> MapSceneConfigSO::Load(std::string_view address) {
  return tables->Get(address, [&](MapSceneConfigSO& table) {
    const std::string file = std::string(address) + ".json";
    const JsonDocument document = ContentFiles::ReadJson(file);
    // A misspelt member in the file thus ends in an error instead of silently leaving a default
    // value.
    JsonReading how{.unknownMembers = JsonReading::Unknown::Refused};
    try {
      ReadJson(document.Root(), table.maps, how);
    } catch (const JsonError& error) {
      throw error.Inside(file);
    }
  });
}

bool MapSceneEntry::Covers(Vector3 place) const {
  constexpr float Sky = 100;
  // South and West belong to the map, North and East do not. If two maps meet at z = 100, a place
  // exactly there lies only in the one that begins at 100.
  return West <= place.x && place.x < East && South <= place.z && place.z < North && place.y < Sky;
}

const MapSceneEntry* MapSceneConfigSO::TryGetMap(std::string_view mapName) const {
  const auto found = std::ranges::find(maps, mapName, &MapSceneEntry::MapName);
  return IsBlank(mapName) || found == maps.end() ? nullptr : &*found;
}

std::set<std::string> MapSceneConfigSO::CollectSceneNames(std::string_view mapName) const {
  const MapSceneEntry* const map = TryGetMap(mapName);
  const auto names = map ? UsableNames(map->SceneNames) : std::vector<std::string>();
  // The set sorts the names, so the order of loading is lost here.
  return {names.begin(), names.end()};
}

// ---- loading maps ----

void MapSceneLoadManager::OnStarted() {
  if (bootstrapOnStart) LoadMap(startMapName);
}

Task<> MapSceneLoadManager::LoadMapAsync(std::string mapName, Progress onProgress) {
  if (!mapSceneConfig || !mapSceneConfig->TryGetMap(mapName)) co_return;
  // The name is stored before the flag is tested, so a call during a load leaves its wish to the
  // loop that is already running. If B and then C are asked for while A loads, only C follows.
  // Such a call ends at once, and the loop goes on reporting to the first caller's onProgress.
  pendingMapName_ = mapName;
  if (std::exchange(isLoadingMap_, true)) co_return;
  try {
    while (!pendingMapName_.empty()) co_await LoadOneMap(std::exchange(pendingMapName_, {}), onProgress);
  } catch (...) {
    // Otherwise later calls would find the flag set and only store their names, with no loop left
    // to load them.
    isLoadingMap_ = false;
    throw;
  }
  isLoadingMap_ = false;
}

Task<> MapSceneLoadManager::LoadOneMap(std::string mapName, Progress onProgress) {
  const std::vector<std::string> scenes = UsableNames(mapSceneConfig->TryGetMap(mapName)->SceneNames);
  if (scenes.empty()) co_return;
  // At least one scene is awaited and at most all of them: of 3 scenes, a count of 0 awaits 1 and
  // a count of 5 awaits 3. The clamp needs a list that is not empty, hence the return above.
  const auto split = scenes.begin() + std::clamp<ptrdiff_t>(initialSceneLoadCount, 1, std::ssize(scenes));
  const std::vector<std::string> first(scenes.begin(), split), rest(split, scenes.end());
  co_await LoadInitialScenes(mapName, first, onProgress);
  // Replaced only after the first scenes have succeeded. The scenes of the map before leave this
  // set, but are not unloaded here.
  currentMapScenes_ = {first.begin(), first.end()};
  currentMapName_ = mapName;
  ++backgroundPass_;  // ends that of the map before
  OnMapLoaded(mapName);
  if (!rest.empty()) Start(LoadRemainingScenes(mapName, rest));
}

Task<> MapSceneLoadManager::LoadInitialScenes(std::string mapName, std::vector<std::string> scenes,
                                              Progress onProgress) {
  const Hurry hurry;
  const auto count = static_cast<float>(scenes.size());
  for (size_t i = 0; i < scenes.size(); ++i) {
    const Progress report = [onProgress, i, count](float progress) {
      // Spreads the progress of one scene over the whole list: half of the second of 4 scenes
      // gives (0.5 + 1) / 4 = 0.375.
      if (onProgress) onProgress((std::clamp(progress, 0.0f, 1.0f) + static_cast<float>(i)) / count);
    };
    co_await EnsureSceneLoaded(scenes[i], report);
    // EnsureSceneLoaded returns quietly for a scene that does not exist, so its absence becomes an
    // error only here.
    if (!IsLoaded(scenes[i]))
      throw std::runtime_error(
          Format("[MapSceneLoadManager] Required scene '{0}' failed to load for map '{1}'.", scenes[i], mapName));
    Hurry::TellCulling(true);  // the scene may have brought the manager
    co_await WaitForCulling(scenes[i], true);
  }
}

Task<> MapSceneLoadManager::EnsureSceneLoaded(std::string scene, Progress onProgress) {
  if (IsLoaded(scene)) {
    if (onProgress) onProgress(1);
    co_return;
  }
  while (SceneLoader::IsSceneLoading(scene)) co_await NextFrame();  // somebody else's load
  // Asked again, because the load that was waited for may have brought the scene, or may have
  // failed.
  if (IsLoaded(scene) || !Scenes::Exists(scene)) co_return;

  co_await BringScene(scene, onProgress);
}

// Pieces that can't be loaded now are tried again, after the others and after longer and longer pauses.
Task<> MapSceneLoadManager::LoadRemainingScenes(std::string mapName, std::vector<std::string> scenes) {
  constexpr float FirstPause = 5, LongestPause = 300;
  Scenes::SetPriority(LoadingPriority::Low);
  const Ref<MapSceneLoadManager> self(this);
  // A later pass or a newly loaded map raises the number, and this pass then ends before its next
  // scene.
  const int pass = ++backgroundPass_;
  // Each round takes only what the last one missed. The pauses run 5, 10, 20, 40, 80, 160 and then
  // 300 seconds.
  for (float pause = FirstPause; !scenes.empty(); pause = std::min(pause * 2, LongestPause)) {
    std::vector<std::string> missing;
    for (const std::string& scene : scenes) {
      if (backgroundSceneLoadIntervalSeconds > 0) co_await Seconds(backgroundSceneLoadIntervalSeconds);
      // The manager may have gone, or another pass begun, during the pauses.
      if (!self || backgroundPass_ != pass) co_return;
      const bool isThere = co_await LoadPiece(mapName, scene);
      if (!isThere) missing.push_back(scene);
    }
    scenes = std::move(missing);
    if (!scenes.empty()) co_await Seconds(pause);
  }
}

Task<bool> MapSceneLoadManager::LoadPiece(std::string mapName, std::string scene) {
  const Ref<MapSceneLoadManager> self(this);
  // Failures become a logged false, so one bad scene does not end the caller's loop.
  try {
    if (!IsLoaded(scene)) {
      co_await EnsureSceneLoaded(scene, {});
      co_await NextFrame();
    }
    // Sends a scene that does not exist down the same path as a failed load.
    if (!IsLoaded(scene)) throw std::runtime_error("there is no such scene");
    co_await WaitForCulling(scene, false);
    // Added only after the wait for the culling, so the set does not name scenes that are still
    // registering.
    if (self) currentMapScenes_.insert(scene);
    co_return true;
  } catch (const std::exception& error) {
    Log::Error("[MapSceneLoadManager] {0} of {1} is missing and will be tried again: {2}", scene, mapName,
               error.what());
    co_return false;
  }
}

// ---- one scene at a time ----

const std::vector<MapSceneEntry>& MapSceneLoadManager::Maps() const {
  // Gives the returned reference something lasting to point to when there is no table.
  static const std::vector<MapSceneEntry> none;
  return mapSceneConfig ? mapSceneConfig->Maps() : none;
}

const MapSceneEntry* MapSceneLoadManager::MapAt(Vector3 place) const {
  const auto found = std::ranges::find_if(Maps(), [place](const MapSceneEntry& map) { return map.Covers(place); });
  return found == Maps().end() ? nullptr : &*found;
}

bool MapSceneLoadManager::IsLoaded(const std::string& scene) {
  return Scene::Find(scene) && !SceneLoader::IsSceneLoading(scene);
}

Task<> MapSceneLoadManager::BringNearbyScene(std::string mapName, std::string scene) {
  constexpr float PauseAfterFailure = 5;
  Task<bool> piece = LoadPiece(mapName, scene);
  const bool isThere = co_await piece;
  // The pause is part of the task, so a caller that awaits it cannot ask for the same scene again
  // at once.
  if (!isThere) co_await Seconds(PauseAfterFailure);
}

Task<> MapSceneLoadManager::LetSceneGo(std::string scene) {
  // Erased before the unloading starts, so a scene on its way out no longer counts as part of the
  // map.
  currentMapScenes_.erase(scene);
  Task<> end = SceneLoader::UnloadSceneAsync(scene);
  co_await end;
  // Only the first scene of a map, its ground, raises the event; letting go of its other scenes is
  // silent. Every map must list at least one scene for front().
  for (const MapSceneEntry& map : Maps())
    if (map.SceneNames.front() == scene) OnBiomeLeft(map.BiomeID);
}

// ---- lists of scenes ----

void OrderedAdditiveSceneLoader::OnStarted() {
  if (loadOnStart) LoadScenes();
}

Task<> OrderedAdditiveSceneLoader::LoadScenesAsync() {
  // A second call during a run returns at once and does not raise onLoadCompleted itself.
  if (std::exchange(isLoading_, true)) co_return;
  try {
    std::vector<std::string> scenes;
    for (const std::string& entry : scenesInOrder)
      if (!IsBlank(entry)) scenes.push_back(Trimmed(entry));
    for (const std::string& scene : scenes) {
      // A scene that is already there is passed over entirely, so the last one is made active only
      // when this run brought it.
      if (MapSceneLoadManager::IsLoaded(scene) || !Scenes::Exists(scene)) continue;
      co_await BringScene(scene, {});
      if (setLastLoadedSceneActive && scene == scenes.back()) SceneLoader::ActiveScene(scene);
    }
  } catch (...) {
    isLoading_ = false;
    throw;
  }
  isLoading_ = false;
  onLoadCompleted();
}

}  // namespace game
