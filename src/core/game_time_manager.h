// Brings callbacks of other threads onto the main thread, while it is there. The game's own services use PostToMain
// (engine/base/waiting.h), which always works.
// Nothing in the game calls ExecuteOnMainThread and DispatchDelayedOnMainThread yet.
#pragma once
#include <functional>

#include "core/mono_singleton.h"

namespace game {

class GameTimeManager : public MonoSingleton<GameTimeManager> {
 public:
  // From any thread. Runs in the next frame, in the order of the calls; a failing callback stops no other.
  static void ExecuteOnMainThread(std::function<void()> callback);
  // After so much game time. Without a GameTimeManager nothing happens.
  static void DispatchDelayedOnMainThread(std::function<void()> callback, float delaySeconds);

  float TimeUpdateRoutine = 2;  // seconds between calls of
  std::function<void()> OnUpdateRoutine;
  DESCRIBE(GameTimeManager, TimeUpdateRoutine)

  void OnUpdate() override;

 private:
  float routineTimer_ = 0;
};

}  // namespace game
