/*
 * Runs each load as one coroutine: LoadScene checks the request and starts Load, which awaits
 * BringAndTidy, which in turn awaits Bring for the scene itself. Whether that finishes, fails or
 * is cancelled, Load removes the entry from activeLoadings and then turns to the closing callback
 * that fits. LoadSceneAsync sets those callbacks itself, to turn the outcome into a return or an
 * exception. The loads share one state: the entries by scene name, and a single loadInProgress
 * flag.
 */
#include "world/loading/scene_loader.h"

#include <algorithm>
#include <map>

#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/content/scenes.h"

namespace game {
namespace {

constexpr const char* LoadingSceneName = "LoadingScene";

struct Loading {
  std::shared_ptr<SceneLoad> load;
  bool canBeCancelled = false;
};
struct State {
  std::string currentSceneName;
  bool loadInProgress = false;
  std::map<std::string, Loading> activeLoadings;
};
PerRun<State> state;

Task<> Call(SceneLoadConfig::Step step) {
  if (step) co_await step();
}

Task<> Report(const SceneLoadConfig& config, float progress) {
  if (config.OnLoadingProgress) co_await config.OnLoadingProgress(std::clamp(progress, 0.0f, 1.0f));
}

// Brings the scene in and makes it the active one.
Task<> Bring(const SceneLoadConfig& config) {
  const std::string name = config.SceneName;
  while (SceneLoader::IsSceneLoading(name)) co_await NextFrame();  // somebody else brings it
  // Looked up only after the wait, since the load that was waited for may have brought the scene;
  // then it is not loaded a second time.
  const bool isThere = Scene::Find(name) != nullptr;
  if (!isThere) {
    const auto load = Scenes::Load(name, true);
    state->activeLoadings[name] = {load, config.CanBeCancelled};
    Task<Ref<Scene>> done = load->Done();
    // Ends when the load is held before its last step, or is over already: one that ended without
    // being held would otherwise keep this loop running.
    while (!load->IsHeld() && !done.IsDone()) {
      co_await Report(config, load->Progress());
      co_await NextFrame();
    }
    if (load->IsHeld()) co_await Report(config, load->Progress());
    // The scene may come alive only from here on, so an OnLoadingProgress that takes its time
    // above delays that moment.
    load->Release();
    co_await done;
    state->currentSceneName = name;
    co_await NextFrame();
  }
  if (config.OnSceneLoaded) co_await config.OnSceneLoaded(name);
  co_await Report(config, 1);
  // DontActiveNewScene concerns new scenes: one that was there already is made active in spite of
  // it.
  if (isThere || !config.DontActiveNewScene) SceneLoader::ActiveScene(name);
}

Task<> BringAndTidy(const SceneLoadConfig& config) {
  // Taken before anything is loaded, because Bring may make another scene active. The name is
  // copied, as OnSceneUnloaded gets it after that scene has gone.
  const Ref<Scene> before = Scene::Active();
  const std::string previous = before->Name();
  co_await Call(config.OnLoadStarted);
  if (config.ShowLoadingScreen) {
    const auto cover = Scenes::Load(LoadingSceneName);
    co_await cover->Done();
  }
  co_await Bring(config);
  if (config.ShowLoadingScreen) co_await SceneLoader::UnloadSceneAsync(LoadingSceneName);
  const bool isReplaced = config.ShowLoadingScreen || !config.DontUnloadCurrentScene;
  if (isReplaced && previous != config.SceneName) {
    co_await SceneLoader::UnloadSceneAsync(previous);
    if (config.OnSceneUnloaded) co_await config.OnSceneUnloaded(previous);
  }
  co_await Call(config.OnLoadCompleted);
  co_await NextFrame();
}

// Takes the config by value, because this coroutine outlives the call of LoadScene. BringAndTidy
// and Bring may borrow it, since they are awaited here.
Task<> Load(SceneLoadConfig config) {
  enum class End { Finished, Cancelled, Failed } end = End::Finished;
  std::string reason;
  // A handler may not contain co_await, so the handlers only note the outcome, and what must be
  // awaited follows after them.
  try {
    co_await BringAndTidy(config);
  } catch (const Cancelled&) {
    end = End::Cancelled;
  } catch (const std::exception& error) {
    end = End::Failed;
    reason = error.what();
  }
  if (const auto loading = state->activeLoadings.find(config.SceneName); loading != state->activeLoadings.end()) {
    if (end != End::Finished) loading->second.load->Cancel();  // else a half-built scene would stay
    state->activeLoadings.erase(loading);
  }
  // Cleared before the closing callbacks, so that one of them can begin the next load: LoadScene
  // would refuse it otherwise.
  state->loadInProgress = false;
  // BringAndTidy was left early here, perhaps before it took the loading screen away.
  if (end != End::Finished && config.ShowLoadingScreen) co_await SceneLoader::UnloadSceneAsync(LoadingSceneName);
  if (end == End::Finished) Start(Call(config.OnLoadFinished));
  if (end == End::Cancelled) co_await Call(config.OnLoadCancelled);
  if (end != End::Failed) co_return;
  Log::Error("[SceneLoader] {0} cannot be loaded: {1}", config.SceneName, reason);
  if (config.OnLoadFailed) config.OnLoadFailed(reason);
}

void Cancel(const Loading& loading) {
  if (loading.canBeCancelled) loading.load->Cancel();
}

}  // namespace

bool SceneLoader::LoadScene(SceneLoadConfig config) {
  if (config.SceneName.empty() || (state->loadInProgress && !config.LoadInBackGround)) {
    Log::Warning("[SceneLoader] \"{0}\" was not loaded: {1}", config.SceneName,
                 config.SceneName.empty() ? "it has no name" : "another scene is on its way");
    return false;
  }
  state->loadInProgress = true;
  Start(Load(std::move(config)));
  return true;
}

Task<> SceneLoader::LoadSceneAsync(SceneLoadConfig config) {
  struct Outcome {
    Signal ended;
    std::string failure;
    bool cancelled = false;
  };
  // Shared between the callbacks and this coroutine, so that it lives as long as whichever of them
  // lasts longer.
  const auto outcome = std::make_shared<Outcome>();
  const auto end = [outcome]() -> Task<> {
    outcome->ended.Complete();
    return {};
  };
  // These three replace what the caller put into the config, so closing callbacks of his own are
  // not called.
  config.OnLoadFinished = end;
  config.OnLoadCancelled = [outcome, end] { return outcome->cancelled = true, end(); };
  config.OnLoadFailed = [outcome](const std::string& reason) { outcome->failure = reason, outcome->ended.Complete(); };
  const std::string name = config.SceneName;
  if (!LoadScene(std::move(config))) throw std::runtime_error("scene \"" + name + "\" was not loaded");
  co_await outcome->ended.Happened();
  if (outcome->cancelled) throw Cancelled{};
  if (!outcome->failure.empty()) throw std::runtime_error(outcome->failure);
}

Task<> SceneLoader::UnloadSceneAsync(std::string sceneName) { return Scenes::Unload(std::move(sceneName)); }

bool SceneLoader::ActiveScene(const std::string& sceneName) {
  const Ref<Scene> scene = Scene::Find(sceneName);
  return scene && scene->IsAwake() && Scene::SetActive(scene);
}

void SceneLoader::CancelLoading(const std::string& sceneName) {
  const auto loading = state->activeLoadings.find(sceneName);
  // Works on a copy: its pointer keeps the load alive should the entry be erased while it is being
  // cancelled.
  if (loading != state->activeLoadings.end()) Cancel(Loading(loading->second));
}
void SceneLoader::CancelAllLoadings() {
  const auto all = state->activeLoadings;  // cancelling removes them
  for (const auto& [name, loading] : all) Cancel(loading);
}
bool SceneLoader::IsSceneLoading(const std::string& sceneName) { return state->activeLoadings.contains(sceneName); }
float SceneLoader::GetLoadingProgress(const std::string& sceneName) {
  const auto loading = state->activeLoadings.find(sceneName);
  // A scene that is built but not yet alive stands at 0.9, which counts as full here: 0.45 gives
  // 0.5, and what lies above 0.9 stays at 1.
  return loading == state->activeLoadings.end() ? 0 : std::min(loading->second.load->Progress() / 0.9f, 1.0f);
}
std::string SceneLoader::GetCurrentActiveScene() { return state->currentSceneName; }

}  // namespace game
