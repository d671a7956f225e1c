/*
 * Checks how work is handed to the main thread, at once or after a delay, and how the periodic
 * routine is timed. Queued callbacks wait until a manager exists and runs a frame.
 */
#include "core/game_time_manager.h"

#include <gtest/gtest.h>

#include <thread>

#include "tests/support/stepped_engine.h"

using namespace game;

TEST(GameTimeManager, RunsCallbacksOfOtherThreadsInOrderAndPastFailures) {
  SteppedEngine engine;
  std::string calls;
  const auto note = [&](char name) { return [&calls, name] { calls += name; }; };
  // Joined at once, so everything is queued in a known order before the first frame.
  std::thread([&] {
    GameTimeManager::ExecuteOnMainThread(note('a'));
    GameTimeManager::ExecuteOnMainThread([] { throw std::runtime_error("service"); });
    GameTimeManager::ExecuteOnMainThread([&] {
      calls += 'b';
      // Queued while the queue is being worked off: it runs after c, but still in the same frame.
      GameTimeManager::ExecuteOnMainThread(note('d'));
    });
    // An empty callback is skipped and isn't counted as a failure.
    GameTimeManager::ExecuteOnMainThread({});
    GameTimeManager::ExecuteOnMainThread(note('c'));
  }).join();
  GameTimeManager::DispatchDelayedOnMainThread(note('x'), 0);  // nobody is there to keep it
  engine.Frame();
  // The frame ran without a manager, so the callbacks are still waiting.
  EXPECT_EQ(calls, "");
  SceneObject::Make("time")->Add<GameTimeManager>();
  engine.Frame();
  EXPECT_EQ(calls, "abcd");
  EXPECT_EQ(engine.TakeProblems().size(), 1u);  // the failure is told

  GameTimeManager::DispatchDelayedOnMainThread(note('e'), 1);
  // The delay counts scaled time: two seconds at scale 0 bring it no closer.
  Time::SetScale(0);
  engine.Run(2);
  EXPECT_EQ(calls, "abcd");
  Time::SetScale(1);
  engine.Run(1.1);
  EXPECT_EQ(calls, "abcde");
}

TEST(GameTimeManager, RunsItsRoutineWhenThePeriodIsExceeded) {
  SteppedEngine engine;
  const auto manager = SceneObject::Make("time")->Add<GameTimeManager>();
  int runs = 0;
  manager->OnUpdateRoutine = [&] { ++runs; };
  manager->TimeUpdateRoutine = 0.5f;
  engine.Run(0.48);
  EXPECT_EQ(runs, 0);
  // 0.54s in total, past the period of 0.5s, gives a single run.
  engine.Run(0.06);
  EXPECT_EQ(runs, 1);
}
