// Awaits a task by hand:  const auto answer = ResultOf(game, Http::Send(request));
#pragma once
#include <gtest/gtest.h>

#include "tests/support/stepped_game.h"

namespace engine {

// Steps the game until a task ends, and fails the test if it takes too long. ResultOf wraps the
// task to keep its answer; Finish awaits one without.
template <class T>
Task<> KeepResult(Task<T> task, std::optional<T>* result) {
  *result = co_await task;
}
template <class T>
T ResultOf(SteppedGame& game, Task<T> task, double mostSeconds = 20) {
  std::optional<T> result;
  Task<> keeping = KeepResult(std::move(task), &result);
  const bool isDone = game.RunUntil([&] { return keeping.IsDone(); }, mostSeconds);
  EXPECT_TRUE(isDone && result) << "the task has not ended";
  // The wrapper writes into this call's local result, so it mustn't run on after the return.
  if (!isDone) keeping.Cancel();
  return result ? std::move(*result) : T{};
}

inline void Finish(SteppedGame& game, Task<> task, double mostSeconds = 20) {
  EXPECT_TRUE(game.RunUntil([&] { return task.IsDone(); }, mostSeconds)) << "the task has not ended";
  if (!task.IsDone()) task.Cancel();
}

}  // namespace engine
