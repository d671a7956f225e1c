// Takes the player out of the open world into a game mode, and back to where he was.
//
//   if (!modes->EnterMode(GameModeType::TowerClimbing, {}, [] { DataManager::ConsumeTowerTicket(1); })) return;
//
// Every mode has a scene of its own, a hall beside the maps, which holds one IGameMode. It is loaded when the mode is
// entered first, and only switched on and off from then on.
// Nothing in the game calls ActiveMode yet.
#pragma once
#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/game_mode.h"
#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/task.h"

namespace game {

class Outing;

class IGameMode {
 public:
  virtual ~IGameMode() = default;
  virtual GameModeType ModeType() const = 0;
  virtual void TakeContext(const std::any&) {}  // of what is played; without one it goes on with the last
  virtual void OnModeEnter() = 0;
  virtual void OnModeUpdate() = 0;  // each frame
  virtual void OnPlayerDied() = 0;  // each frame in which he is dead
  virtual void OnModeExit() = 0;

  Event<> OnModeFinished;  // it wants to be left
};

struct GameModeSceneEntry {
  GameModeType ModeType = GameModeType::None;
  std::string SceneName;
  DESCRIBE(GameModeSceneEntry, ModeType, SceneName)
};

class GameModeManager : public MonoSingleton<GameModeManager>, public GameMode {
 public:
  using Callback = std::function<void()>;

  GameModeManager();
  ~GameModeManager() override;

  // False when it can't be entered now; then nothing happens. `onEntered` is called when the hall is there, right before
  // the mode begins: whoever takes a ticket for it takes it there, and leaves the mode again when there is none any more.
  bool EnterMode(GameModeType modeType, std::any context = {}, Callback onEntered = {});
  bool EnterMode(const std::string& sceneName, std::any context = {}, Callback onEntered = {});
  void ExitCurrentMode();  // a mode asks for it by OnModeFinished

  void RegisterMode(Ref<IGameMode> mode);  // as its scene comes
  void UnregisterMode(const Ref<IGameMode>& mode);

  const Ref<IGameMode>& ActiveMode() const { return activeMode_; }
  void SetActiveMode(const Ref<IGameMode>& mode);  // an empty one: the player is in the open world

  void OnInstanceCreated() override { SetActiveMode({}); }
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  Task<> OpenHall(std::string sceneName);
  void Begin(const std::string& sceneName, bool isFirstTime);
  void RestorePlayer();

  std::vector<GameModeSceneEntry> modeSceneMapping;
  DESCRIBE(GameModeManager, modeSceneMapping)

  std::map<std::string, Ref<IGameMode>> modes_;  // by scene, once loaded
  Ref<IGameMode> pendingMode_, activeMode_;      // the first: its scene is coming
  std::any pendingContext_;
  Callback onEntered_;
  std::unique_ptr<Outing> outing_;  // while the player is away
};

}  // namespace game
