// The way from a cold start into the world: finds the player's save, loads the scenes behind one progress bar, lets a
// new player choose a character, and begins. Whatever fails on the way is told to the player, who can try again.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class MapSceneLoadManager;
class UISelectAccountLayer;
class UISelectCharacterLayer;

class DownloadDataManager final : public Component {
 public:
  void OnStarted() override { Try(&DownloadDataManager::FindSave); }

 private:
  using Step = Task<> (DownloadDataManager::*)();
  void Try(Step step) { Start(Run(step)); }
  Task<> Run(Step step);  // shows a failure, with a way to run it again

  Task<> FindSave();
  void EnterGame();

  Task<> LoadGameScenes();
  Task<> LoadStartMap();
  Task<> LetPlayerChooseCharacter();
  Task<> BeginPlay();

  void Report(float& part, float progress);  // of the bar
  void SetProgress(float value);             // never moves it back

  Ref<UISelectAccountLayer> selectAccountLayer;
  Ref<UISelectCharacterLayer> selectCharacterLayer;
  Ref<MapSceneLoadManager> mapSceneLoadManager;
  std::string startMapName;
  DESCRIBE(DownloadDataManager, selectAccountLayer, selectCharacterLayer, mapSceneLoadManager, startMapName)

  float mainSceneProgress_ = 0, gameplaySceneProgress_ = 0, startMapProgress_ = 0, shownProgress_ = -1;
  bool isNewAccount_ = false;
};

}  // namespace game
