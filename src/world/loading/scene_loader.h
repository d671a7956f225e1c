// The one place through which the game loads and unloads whole scenes. Each is added to those that are there.
// Nothing in the game calls CancelLoading, CancelAllLoadings, GetLoadingProgress and GetCurrentActiveScene yet.
#pragma once
#include <functional>
#include <string>

#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/task.h"

namespace game {

enum class SCENE_NAME { S_Loading, S_Main, S_Gameplay };
DESCRIBE_ENUM(SCENE_NAME, S_Loading, S_Main, S_Gameplay)

// Of the last three exactly one is called for a load that was accepted.
struct SceneLoadConfig {
  using Step = std::function<Task<>()>;

  explicit SceneLoadConfig(std::string sceneName) : SceneName(std::move(sceneName)) {}
  explicit SceneLoadConfig(SCENE_NAME sceneName) : SceneName(NameOf(sceneName)) {}

  std::string SceneName;
  bool ShowLoadingScreen = false;  // the scene "LoadingScene" covers the game meanwhile
  bool LoadInBackGround = false;   // may begin while another load runs
  bool CanBeCancelled = false;
  bool DontUnloadCurrentScene = false;  // else the scene that was active goes, as it does behind a loading screen
  bool DontActiveNewScene = false;

  Step OnLoadStarted;
  std::function<Task<>(float)> OnLoadingProgress;    // up to 0.9 while it is built, 1 when it lives; it may hold it up
  std::function<Task<>(std::string)> OnSceneLoaded;  // awaited before the load counts as finished
  std::function<Task<>(std::string)> OnSceneUnloaded;  // the scene that was active before
  Step OnLoadCompleted;
  Step OnLoadFinished;  // one frame later
  Step OnLoadCancelled;
  std::function<void(const std::string& reason)> OnLoadFailed;
};

class SceneLoader {
 public:
  // False when it is refused: without a name, or because another load runs and this one is not for the background.
  static bool LoadScene(SceneLoadConfig config);
  static bool LoadScene(SCENE_NAME sceneName) { return LoadScene(SceneLoadConfig(sceneName)); }
  // For those that wait: ends with the load, and throws when it fails or was refused.
  static Task<> LoadSceneAsync(SceneLoadConfig config);
  static Task<> UnloadSceneAsync(std::string sceneName);
  static bool ActiveScene(const std::string& sceneName);

  static void CancelLoading(const std::string& sceneName);  // those that may be cancelled
  static void CancelAllLoadings();
  static bool IsSceneLoading(const std::string& sceneName);
  static float GetLoadingProgress(const std::string& sceneName);  // 0 to 1; 0 when it is not loading
  static std::string GetCurrentActiveScene();                     // the one that was loaded last
};

}  // namespace game
