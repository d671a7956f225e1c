// Brings the callbacks of outside services, which come on threads of their own, onto the main thread.
// Nothing in the game calls DispatchDelayedOnMainThread yet.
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
