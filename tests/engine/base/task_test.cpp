/*
 * Runs coroutine tasks, object-bound routines, locks, worker threads, cancellation and tweens on
 * an engine that is stepped by hand, and checks what happened between two steps. The coroutines of
 * Runner and Sentry append words to one shared static list, Runner::notes. TakeNotes hands that
 * list over and empties it, so a comparison covers just what was written since the previous call.
 * The list outlives a single test, which is why tests that depend on its exact content empty it
 * before they start anything.
 */
#include <gmock/gmock.h>

#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/base/waiting.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

// The destructor is the probe: it writes its note when the coroutine holding it is unwound, so a
// test can see the exact call in which that happens.
struct CleanUp {
  std::vector<std::string>& notes;
  ~CleanUp() { notes.push_back("cleaned up"); }
};

class Runner : public Component {
 public:
  // Reads laps after the wait, so the component's memory must still be there when the coroutine
  // resumes. With laps at 0 it returns 1, which Race then stores.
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
    // The token goes to this wait alone. A test has to step past the 0.1 s sprint before a cancel
    // meets a coroutine that is waiting here.
    co_await Seconds(10, token);
    notes.push_back("never");
  }
  Task<> Fail() {
    co_await NextFrame();
    throw std::runtime_error("stumbled");
  }
  // Static, so that notes can still be read after the runner's object is destroyed.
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
  // 0.08 s is short of the 0.1 s sprint, so nothing new is noted. The next 0.06 s bring the total
  // to 0.14 s and carry the race into its long wait.
  engine.Run(0.08);
  EXPECT_TRUE(TakeNotes().empty());
  engine.Run(0.06);
  EXPECT_EQ(TakeNotes(), (Notes{"there", "lap 1"}));
  stop.Cancel();  // unwinds inside the call, quietly
  EXPECT_EQ(TakeNotes(), (Notes{"cleaned up"}));
}

TEST(Tasks, OutliveTheirObjectAndMayStillReadIt) {
  SteppedEngine engine;
  TakeNotes();
  const auto runner = SceneObject::Make("r")->Add<Runner>();
  Start(runner->Race());
  // The object goes while Sprint is still waiting. A task begun with Start is not tied to it, so
  // the sprint resumes, reads laps and reports lap 1.
  Destroy(Ref<SceneObject>(runner->Owner()));
  engine.Run(0.2);
  EXPECT_EQ(TakeNotes(), (Notes{"off", "there", "lap 1"}));
}

TEST(Tasks, AFailureThatNobodyAwaitsIsLogged) {
  SteppedEngine engine;
  // The exception is thrown a frame later, when Start has long returned and no caller can catch
  // it. It has to turn up among the engine's problems instead.
  Start(SceneObject::Make("r")->Add<Runner>()->Fail());
  engine.Run(0.1);
  EXPECT_THAT(engine.TakeProblems(), testing::ElementsAre(testing::HasSubstr("stumbled")));
}

TEST(Routines, EndWithTheirObjectsActivityButNotWithTheComponent) {
  SteppedEngine engine;
  TakeNotes();
  const auto runner = SceneObject::Make("r")->Add<Runner>();
  Routine routine = runner->StartRoutine(runner->Race());
  // Disabling the component leaves its object active, and a routine follows the object. The race
  // therefore goes on to its long wait.
  runner->SetEnabled(false);
  engine.Run(0.2);
  EXPECT_EQ(TakeNotes(), (Notes{"off", "there", "lap 1"}));
  EXPECT_TRUE(routine.IsRunning());
  // No frame is run between this call and the next check, so the routine has to be unwound inside
  // SetActive itself.
  runner->Owner().SetActive(false);
  EXPECT_EQ(TakeNotes(), (Notes{"cleaned up"}));
  EXPECT_FALSE(routine.IsRunning());
  // The routine has ended by now, so this covers stopping one that no longer runs.
  routine.Stop();
}

namespace {

// Routines that are switched off by what they do themselves.
class Sentry : public Component {
 public:
  // The text is taken by value because it is used after the wait, when the caller's string may be
  // gone. The coroutine keeps its own copy.
  Task<> Note(std::string note, float seconds = 0.1f) {
    co_await Seconds(seconds);
    Runner::notes.push_back(note);
  }
  Task<> FallAsleep() {
    co_await NextFrame();
    Owner().SetActive(false);
  }
  Task<int> Count() {
    co_await Seconds(0.1f);
    Runner::notes.push_back("counted");
    co_return 1;
  }

  // The awaited task switches the object off, so this routine has to end while it waits for its
  // own child.
  Task<> EndedByWhatItAwaits() {
    co_await FallAsleep();
    co_await Note("wrong");
  }
  // Here the routine switches its object off from its own running code and then awaits once more.
  // Note would write "wrong" 0.1 s later if that await were still served.
  Task<> AwaitsAfterItsEnd() {
    co_await NextFrame();
    Owner().SetActive(false);
    co_await Note("wrong");
  }
  // Three notes wait a full second while the fourth task switches the object off after one frame.
  // The end has to reach the waiting siblings too, or their letters would appear in the list.
  Task<> AwaitsSeveral() {
    std::vector<Task<>> all;
    for (const char* name : {"a", "b", "c"}) all.push_back(Note(name, 1));
    all.push_back(FallAsleep());
    co_await All(std::move(all));
    Runner::notes.push_back("wrong");
  }
  // FallAsleep runs as a separate task that nobody awaits. The end must pass through Within into
  // Count, otherwise "counted" would be noted after 0.1 s.
  Task<> AwaitsWithPatience() {
    Start(FallAsleep());
    co_await Within(Count(), 5);
    Runner::notes.push_back("wrong");
  }
  Task<> Stumbles() {
    co_await NextFrame();
    throw std::runtime_error("a root");
  }
};

}  // namespace
COMPONENT(Sentry)

TEST(Routines, EndWholeWhateverSwitchesTheirObjectOff) {
  SteppedEngine engine;
  TakeNotes();
  for (const auto routine : {&Sentry::EndedByWhatItAwaits, &Sentry::AwaitsAfterItsEnd, &Sentry::AwaitsSeveral,
                             &Sentry::AwaitsWithPatience}) {
    const auto sentry = SceneObject::Make("s")->Add<Sentry>();
    sentry->StartRoutine((sentry.Get()->*routine)());
    // Two seconds outlast the longest wait in these routines, the one-second notes, so a leftover
    // task would have time to betray itself.
    engine.Run(2);
    EXPECT_FALSE(sentry->Owner().IsActive());
    EXPECT_EQ(TakeNotes(), Notes());
  }
}

TEST(Routines, TellOfTheirFailureAtOnce) {
  SteppedEngine engine;
  const auto sentry = SceneObject::Make("Gate")->Add<Sentry>();
  sentry->StartRoutine(sentry->Stumbles());
  engine.Run(0.1);
  EXPECT_EQ(engine.TakeProblems(), (Notes{"[Sentry] task failed on \"Gate\": a root"}));
}

static Task<> TakeTurn(AsyncLock& lock, int number, std::vector<int>& order) {
  // The guard lives to the end of the coroutine, so the lock stays taken across the frame below
  // and the later callers have to queue.
  const auto turn = co_await lock.Take();
  order.push_back(number);
  co_await NextFrame();
}

TEST(Waiting, LocksServeFirstComeFirstServed) {
  SteppedEngine engine;
  AsyncLock lock;
  std::vector<int> order;
  for (int i = 0; i < 3; ++i) Start(TakeTurn(lock, i, order));
  // The first task finds the lock free and gets it inside Start. Tasks 1 and 2 are waiting at this
  // point.
  EXPECT_EQ(order, (std::vector{0}));
  EXPECT_TRUE(lock.IsTaken());
  engine.Run(0.2);
  EXPECT_EQ(order, (std::vector{0, 1, 2}));
  EXPECT_FALSE(lock.IsTaken());
}

static Task<> Compute(std::vector<int>& results) {
  results.push_back(co_await OnWorker([] { return 42; }));
  const auto late = co_await Within(OnWorker([] { return 1; }), 5);
  results.push_back(late.value_or(-1));
  // The wait of 100 s meets a limit of 0.1 s, so the optional comes back empty and -1 is stored.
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
  // The ranges must cover 0 to 999 without gaps or repeats: 999 * 1000 / 2 = 499500. The sum is
  // read right after the call, so all ranges must be done when it returns.
  ParallelFor(1000, 10, [&](size_t begin, size_t end) {
    for (; begin < end; ++begin) sum += begin;
  });
  EXPECT_EQ(sum, 499500u);

  std::atomic<size_t> done = 0;
  // Counts its range before it throws. A total of 1000 thus shows that a failure in one range does
  // not keep the others from running.
  const auto stumble = [&](size_t begin, size_t end) {
    done += end - begin;
    if (begin >= 500) throw std::runtime_error("stumbled");
  };
  EXPECT_THROW(ParallelFor(1000, 10, stumble), std::runtime_error);
  EXPECT_EQ(done, 1000u);
}

TEST(Cancelling, ReachesLinkedSourcesAndTheEndOfAnObject) {
  SteppedEngine engine;
  TakeNotes();
  const auto object = SceneObject::Make("r");
  const auto runner = SceneObject::Make("s")->Add<Runner>();
  // The runner sits on another object, so destroying the first one can reach it only through this
  // linked source.
  const CancelSource linked(EndOf(*object));
  Start(runner->Race(linked.Token()));
  engine.Run(0.2);
  TakeNotes();
  Destroy(object);
  EXPECT_EQ(TakeNotes(), (Notes{"cleaned up"}));
  EXPECT_TRUE(linked.IsCancelled());
}

TEST(Cancelling, ALinkHoldsThroughRenewingAndWithoutItsSource) {
  CancelSource parent;
  CancelSource renewed(parent.Token());
  // Renew cancels the token it gave before, so first is cancelled by the second Renew below. The
  // source behind left is a temporary that dies in this declaration, yet its token must still
  // follow the parent.
  const CancelToken first = renewed.Renew(), left = CancelSource(parent.Token()).Token();
  const CancelToken second = renewed.Renew();
  EXPECT_TRUE(first.IsCancelled());
  EXPECT_FALSE(second.IsCancelled() || left.IsCancelled());
  parent.Cancel();
  EXPECT_TRUE(second.IsCancelled() && left.IsCancelled());
  // A cancelled parent stays in force: renewing now gives a token that is cancelled from the
  // start.
  EXPECT_TRUE(renewed.Renew().IsCancelled());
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
  // Ends the run before the worker's answer is taken up on the main thread. The coroutine is
  // unwound inside this call, so farewell is destroyed but stored is never set.
  ResetRun();  // the answer comes too late
  EXPECT_TRUE(unwound);
  EXPECT_FALSE(stored);
}

TEST(Waiting, FramesAndTimeGoOnForWorkAtTheEndOfTheApp) {
  static bool isSaved;
  // The condition says that work is still going on, so the end waits while it returns true. Save
  // clears the flag before its first wait, and App::End must keep frames and time moving until it
  // is set again.
  App::WaitAtEndFor([] { return !isSaved; });
  struct Saver {
    static Task<> Save() {
      isSaved = false;
      co_await NextFrame();
      co_await Seconds(0.02f);
      isSaved = true;
    }
  };
  SteppedEngine engine;
  Start(Saver::Save());
  EXPECT_FALSE(isSaved);
  App::End();
  EXPECT_TRUE(isSaved);
}

TEST(Waiting, ABusyWorkerHoldsTheEndOnlySoLong) {
  SteppedEngine engine;
  std::atomic<bool> mayEnd = false;
  PostToWorker([&] { mayEnd.wait(false); });
  EXPECT_FALSE(ResetRun(0.01));
  // The value is set before the notification. In the other order the worker could wake, find false
  // and go back to sleep. The next ResetRun must see it finish, since the job refers to a local
  // variable.
  mayEnd = true, mayEnd.notify_all();
  EXPECT_TRUE(ResetRun());
}

TEST(Tweens, RunLegsEndWithTheirOwnerAndCancelInPlace) {
  SteppedEngine engine;
  std::vector<float> values;
  bool ended = false;
  Tween(0.0f, 1.0f, 0.04f).InLegs(2, Legs::BackAndForth).OnEnd([&] { ended = true; }).Run([&](float v) {
    values.push_back(v);
  });
  engine.Run(0.1);
  // Two legs of 0.04 s take 0.08 s, and values arrive half a leg apart: 0, 0.5, 1, 0.5, 0. The
  // rest of the 0.1 s must add none.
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
  // The tween is halfway when its owner goes. It has to stay at 0.5 rather than jump to its
  // target.
  Destroy(owner);
  engine.Run(0.1);
  EXPECT_NEAR(value, 0.5f, 1e-3f);
  EXPECT_FALSE(tween.IsActive());
}

TEST(Tweens, EndlessOnesStillMoveAfterDays) {
  SteppedEngine engine;
  float value = 0;
  Tween(0.0f, 1.0f, 1).InLegs(-1, Legs::Restart).Run([&](float v) { value = v; });
  // This makes 360000 s, or 100 hours. At that size neighbouring floats lie 1/32 s apart, so a
  // running time kept in single precision would lose the 1/120 s step measured below.
  for (int i = 0; i < 100 * 3600 * 3; ++i) engine.Frame(1 / 3.0);
  const float before = value;
  engine.Frame(1 / 120.0);
  EXPECT_NEAR(value - before, 1 / 120.0f, 1e-4f);
}
