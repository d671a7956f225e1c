#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/base/waiting.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

struct CleanUp {
  std::vector<std::string>& notes;
  ~CleanUp() { notes.push_back("cleaned up"); }
};

class Runner : public Component {
 public:
  Task<int> Sprint(float seconds) {
    notes.push_back("off");
    co_await Seconds(seconds);
    notes.push_back("there");
    co_return laps + 1;
  }
  Task<> Race(CancelToken token = {}) {
    const CleanUp cleanUp{notes};
    laps = co_await Sprint(0.1f);
    notes.push_back("lap " + std::to_string(laps));
    co_await Seconds(10, token);
    notes.push_back("never");
  }
  Task<> Fail() {
    co_await NextFrame();
    throw std::runtime_error("stumbled");
  }
  static std::vector<std::string> notes;
  int laps = 0;
};
std::vector<std::string> Runner::notes;
using Notes = std::vector<std::string>;
Notes TakeNotes() { return std::exchange(Runner::notes, {}); }

}  // namespace
COMPONENT(Runner)

TEST(Tasks, StartInsideTheCallAndTheCallerGoesOnInTheSameTurn) {
  SteppedEngine engine;
  TakeNotes();
  const auto runner = SceneObject::Make("r")->Add<Runner>();
  CancelSource stop;
  Start(runner->Race(stop.Token()));
  EXPECT_EQ(TakeNotes(), (Notes{"off"}));
  engine.Run(0.08);
  EXPECT_TRUE(TakeNotes().empty());
  engine.Run(0.06);
  EXPECT_EQ(TakeNotes(), (Notes{"there", "lap 1"}));
  stop.Cancel();  // unwinds inside the call, quietly
  EXPECT_EQ(TakeNotes(), (Notes{"cleaned up"}));
  EXPECT_TRUE(engine.Problems().empty());
}

TEST(Tasks, OutliveTheirObjectAndMayStillReadIt) {
  SteppedEngine engine;
  TakeNotes();
  const auto runner = SceneObject::Make("r")->Add<Runner>();
  Start(runner->Race());
  Destroy(Ref<SceneObject>(runner->Owner()));
  engine.Run(0.2);
  EXPECT_EQ(TakeNotes(), (Notes{"off", "there", "lap 1"}));
}

TEST(Tasks, AFailureThatNobodyAwaitsIsLogged) {
  SteppedEngine engine;
  Start(SceneObject::Make("r")->Add<Runner>()->Fail());
  engine.Run(0.1);
  ASSERT_EQ(engine.Problems().size(), 1u);
  EXPECT_NE(engine.Problems()[0].find("stumbled"), std::string::npos);
}

TEST(Routines, EndWithTheirObjectsActivityButNotWithTheComponent) {
  SteppedEngine engine;
  TakeNotes();
  const auto runner = SceneObject::Make("r")->Add<Runner>();
  Routine routine = runner->StartRoutine(runner->Race());
  runner->SetEnabled(false);
  engine.Run(0.2);
  EXPECT_EQ(TakeNotes(), (Notes{"off", "there", "lap 1"}));
  EXPECT_TRUE(routine.IsRunning());
  runner->Owner().SetActive(false);
  EXPECT_EQ(TakeNotes(), (Notes{"cleaned up"}));
  EXPECT_FALSE(routine.IsRunning());
  routine.Stop();
}

static Task<> TakeTurn(AsyncLock& lock, int number, std::vector<int>& order) {
  const auto turn = co_await lock.Take();
  order.push_back(number);
  co_await NextFrame();
}

TEST(Waiting, LocksServeFirstComeFirstServed) {
  SteppedEngine engine;
  AsyncLock lock;
  std::vector<int> order;
  for (int i = 0; i < 3; ++i) Start(TakeTurn(lock, i, order));
  EXPECT_EQ(order, (std::vector{0}));
  EXPECT_FALSE(lock.TryTake());
  engine.Run(0.2);
  EXPECT_EQ(order, (std::vector{0, 1, 2}));
  EXPECT_TRUE(lock.TryTake());
}

static Task<> Compute(std::vector<int>& results) {
  results.push_back(co_await OnWorker([] { return 42; }));
  const auto late = co_await Within(OnWorker([] { return 1; }), 5);
  results.push_back(late.value_or(-1));
  const auto never = co_await Within(
      []() -> Task<int> {
        co_await Seconds(100);
        co_return 7;
      }(),
      0.1);
  results.push_back(never.value_or(-1));
}

TEST(Waiting, WorkersComeBackToTheMainThreadAndPatienceEnds) {
  SteppedEngine engine;
  std::vector<int> results;
  Start(Compute(results));
  EXPECT_TRUE(engine.RunUntil([&] { return results.size() == 3; }));
  EXPECT_EQ(results, (std::vector{42, 1, -1}));
  std::atomic<size_t> sum = 0;
  ParallelFor(1000, 10, [&](size_t begin, size_t end) {
    for (; begin < end; ++begin) sum += begin;
  });
  EXPECT_EQ(sum, 499500u);
}

TEST(Cancelling, ReachesLinkedSourcesAndTheEndOfAnObject) {
  SteppedEngine engine;
  TakeNotes();
  const auto object = SceneObject::Make("r");
  const auto runner = SceneObject::Make("s")->Add<Runner>();
  const CancelSource linked(EndOf(*object));
  Start(runner->Race(linked.Token()));
  engine.Run(0.2);
  TakeNotes();
  Destroy(object);
  EXPECT_EQ(TakeNotes(), (Notes{"cleaned up"}));
  EXPECT_TRUE(linked.IsCancelled());
}

static Task<> Store(bool& stored, bool& unwound) {
  struct Farewell {
    bool& said;
    ~Farewell() { said = true; }
  } farewell{unwound};
  const auto write = [] { return 1; };
  co_await OnWorker(write);
  stored = true;
}

TEST(Waiting, EndsWithTheRunAlsoForWorkers) {
  SteppedEngine engine;
  bool stored = false, unwound = false;
  Start(Store(stored, unwound));
  ResetRun();  // the answer comes too late
  EXPECT_TRUE(unwound);
  EXPECT_FALSE(stored);
}

TEST(Tweens, RunLegsEndWithTheirOwnerAndCancelInPlace) {
  SteppedEngine engine;
  std::vector<float> values;
  bool ended = false;
  Tween(0.0f, 1.0f, 0.04f).InLegs(2, Legs::BackAndForth).OnEnd([&] { ended = true; }).Run([&](float v) {
    values.push_back(v);
  });
  engine.Run(0.1);
  ASSERT_EQ(values.size(), 5u);
  EXPECT_FLOAT_EQ(values[0], 0);
  EXPECT_NEAR(values[1], 0.5f, 1e-4f);
  EXPECT_NEAR(values[2], 1, 1e-4f);
  EXPECT_FLOAT_EQ(values.back(), 0);
  EXPECT_TRUE(ended);

  float value = 0;
  const auto owner = SceneObject::Make("o");
  const TweenHandle tween = Tween(0.0f, 1.0f, 1).EndsWith(owner).Run([&](float v) { value = v; });
  engine.Run(0.5);
  Destroy(owner);
  engine.Run(0.1);
  EXPECT_NEAR(value, 0.5f, 1e-3f);
  EXPECT_FALSE(tween.IsActive());
}
