/*
 * Queues callbacks from any thread under a lock and runs them in OnUpdate. Delayed callbacks first
 * wait in a coroutine and then join the same queue, as does the repeating routine.
 */
#include "core/game_time_manager.h"

#include <deque>
#include <mutex>

#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::GameTimeManager)

namespace game {
namespace {

// Lasts as long as the program: other threads may call at any time.
class CallbackQueue : RunState {
 public:
  void Add(std::function<void()> callback) {
    const std::lock_guard lock(mutex_);
    callbacks_.push_back(std::move(callback));
  }
  // Hands out one callback at a time, so that the lock is free while it runs: a callback that adds
  // another would otherwise block on the mutex.
  std::function<void()> Take() {  // empty when none is left
    const std::lock_guard lock(mutex_);
    if (callbacks_.empty()) return {};
    std::function<void()> first = std::move(callbacks_.front());
    callbacks_.pop_front();
    return first;
  }

  void Reset() override {
    const std::lock_guard lock(mutex_);
    callbacks_.clear();
  }

 private:
  std::mutex mutex_;
  std::deque<std::function<void()>> callbacks_;
};
CallbackQueue mainThreadQueue;

Task<> DispatchLater(std::function<void()> callback, float seconds) {
  co_await Seconds(seconds);
  GameTimeManager::ExecuteOnMainThread(std::move(callback));
}

}  // namespace

void GameTimeManager::ExecuteOnMainThread(std::function<void()> callback) {
  // An empty function must not get into the queue: OnUpdate would take it for the end and leave
  // the rest waiting.
  if (callback) mainThreadQueue.Add(std::move(callback));
}

void GameTimeManager::DispatchDelayedOnMainThread(std::function<void()> callback, float delaySeconds) {
  if (HasInstance()) Start(DispatchLater(std::move(callback), delaySeconds));
}

void GameTimeManager::OnUpdate() {
  routineTimer_ += Time::Delta();
  if (routineTimer_ > TimeUpdateRoutine) {
    // The surplus is dropped: with a limit of 2 and frames of 0.3 seconds, the routine is queued
    // about every 2.1 seconds.
    routineTimer_ = 0;
    ExecuteOnMainThread(OnUpdateRoutine);
  }
  // Callbacks that are added while this loop runs still get their turn in it.
  while (const std::function<void()> callback = mainThreadQueue.Take()) {
    try {
      callback();
    } catch (...) {  // the next one still runs
      Log::Exception("[GameTimeManager] a callback failed", this);
    }
  }
}

}  // namespace game
