// Measures on any device how long the scenes of a map take to load, one by one or in a row, at each loading priority.
// Testers open it from the account panel, also on a phone; developers by ./play --content tests/content --scene Lands
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/scenes.h"

namespace game {

// By the scene's name, or through the content catalogue: then the tool lets go only of what it has loaded itself.
enum class LoadMode { SceneManager = 0, ContentCatalogue = 1 };
DESCRIBE_ENUM(LoadMode, SceneManager, ContentCatalogue)

class SceneTestLoaderUI final : public Component {
 public:
  void ApplyThreadPriority() const { Scenes::SetPriority(backgroundPriority); }
  void SwitchOnOrOff() { Owner().SetActive(!Owner().IsActive()); }
  void ToggleLoadMode();
  void CycleThreadPriority();
  void AdjustInterval(float delta);
  void StartSequentialLoadFromIndex1();
  void ToggleScene(std::string sceneName);

  const std::string& StatusMessage() const { return statusMessage_; }
  bool IsSceneLoaded(const std::string& sceneName) const;

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void SyncIntervalToMapManager() const;
  std::string Tag() const;
  Task<> RoutineLoad(std::string sceneName);
  Task<> RoutineUnload(std::string sceneName);
  Task<> RoutineSequentialLoadFromIndex1();
  void DrawOverlay();
  void DrawSettings(Rect row, float scale);
  void DrawScenes(Rect row, float scale);
  std::string StateOf(const std::string& sceneName) const;

  std::vector<std::string> sceneNamesToTest;
  LoadMode currentLoadMode = LoadMode::SceneManager;
  LoadingPriority backgroundPriority = LoadingPriority::Low;
  float backgroundSceneLoadIntervalSeconds = 1.5f;
  bool showOnGuiOverlay = true;
  int fontSize = 18;  // in a window 1080 high
  DESCRIBE(SceneTestLoaderUI, sceneNamesToTest, currentLoadMode, backgroundPriority, backgroundSceneLoadIntervalSeconds,
           showOnGuiOverlay, fontSize)
  CALLABLE(SceneTestLoaderUI, SwitchOnOrOff)

  std::map<std::string, float> loadTimesMs_;
  std::map<std::string, std::shared_ptr<SceneLoad>> catalogueHandles_;
  float smoothedDeltaTime_ = 0;
  std::string statusMessage_ = "Ready";
  bool isBusy_ = false, isPanelHidden_ = false;
  Routine sequentialRoutine_;
};

// Takes doubled colliders out of a scene, in the editor only.
class DuplicateColliderCleaner final : public Component {
 public:
  void RemoveDuplicateCollidersInScene() { Refuse(); }
  void RemoveDuplicateDistanceCullablesInScene() { Refuse(); }
  void CheckDuplicateDistanceCullablesInScene() { Refuse(); }
  CALLABLE(DuplicateColliderCleaner, RemoveDuplicateCollidersInScene, RemoveDuplicateDistanceCullablesInScene,
           CheckDuplicateDistanceCullablesInScene)

 private:
  void Refuse() const;
};

}  // namespace game
