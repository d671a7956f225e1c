/*
 * Turns real time into game time and runs the parts that joined the stages. RunFrame cuts the time
 * of a picture into one or more frames, moves the clocks for them and runs the stages from Input
 * to Free, then Draw once at the end. The Time functions read the clocks that RunFrame moves, and
 * a stopwatch notes what the stages cost. App passes pause, focus and quit to the running
 * components; at a pause and at the end the savers run after them.
 */
#include "engine/base/loop.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <numeric>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/life.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/base/tween.h"
#include "engine/base/waiting.h"

namespace engine {
namespace {

// In seconds. The longest picture makes 17 frames: 0.333 / 0.02 = 16.7, rounded up.
constexpr double LongestPicture = 1.0 / 3, LongestFrame = 0.02;

struct Clocks {
  double now = 0, unscaledNow = 0, realStart = 0;
  float delta = 0, unscaledDelta = 0, pictureDelta = 0, scale = 1, fixedStep = 0.02f;
  // Game time that physics has still to live through. It carries over from frame to frame; what
  // RunPhysics leaves is less than a fixed step.
  double owedPhysics = 0;
  int64_t frame = 0, picture = 0;
  int targetFrameRate = 60;
  bool quitting = false, drawing = true, paused = false;
};
PerRun<Clocks> clocks;

struct DeviceClock : Clock::Source {
  double RealSeconds() override {
    timespec now;
#ifdef __APPLE__
    // On Apple systems this clock counts sleep too; on Linux CLOCK_MONOTONIC does not, hence the
    // other one below.
    clock_gettime(CLOCK_MONOTONIC, &now);
#else
    clock_gettime(CLOCK_BOOTTIME, &now);  // goes on while the device sleeps
#endif
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
  }
  int64_t UtcTicks() override {
    using namespace std::chrono;
    return duration_cast<duration<int64_t, std::ratio<1, TicksPerSecond>>>(system_clock::now().time_since_epoch())
               .count() +
           UnixEpochTicks;
  }
  // The offset depends on the moment asked for, since daylight saving may change it. East of
  // Greenwich is positive: one hour ahead of UTC gives 3600.
  int64_t LocalOffsetSeconds(int64_t utcSeconds) override {
    const time_t time = utcSeconds;
    tm local{};
    localtime_r(&time, &local);
    return local.tm_gmtoff;
  }
};

std::shared_ptr<Clock::Source>& ClockSource() {
  static std::shared_ptr<Clock::Source> source = std::make_shared<DeviceClock>();
  return source;
}

struct Part {
  int order;
  void (*run)();
};
// Parts of equal order stay in the order in which they joined, because upper_bound finds the place
// behind them.
void AddInOrder(std::vector<Part>& parts, Part part) {
  parts.insert(std::ranges::upper_bound(parts, part.order, {}, &Part::order), part);
}
constexpr size_t Stages = static_cast<size_t>(Stage::Count);
std::vector<Part>& PartsOf(Stage stage) {
  // Made at first use, since static Joined objects of other files may come before those of this
  // one. It is not deleted, so it outlasts static objects that are destroyed at exit.
  static auto& parts = *new std::array<std::vector<Part>, Stages>;
  return parts[static_cast<size_t>(stage)];
}

// The times of the latest frames. The clock is read once a stage: each ends where the next one begins.
class StopWatch {
 public:
  void BeginFrame() {
    present_ = (present_ + 1) % FrameTimes::Frames;
    frames_ = std::min(frames_ + 1, FrameTimes::Frames);
    // The rows form a ring. The row taken now may still hold the picture of 120 pictures ago, and
    // End adds to what it finds.
    rows_[static_cast<size_t>(present_)] = {};
    mark_ = Now::now();
  }
  void End(Stage stage) {
    const Now::time_point now = Now::now();
    const std::chrono::duration<float, std::milli> passed = now - std::exchange(mark_, now);
    // Adds instead of setting, because a stage may run several times for one picture, as Physics
    // does with each fixed step.
    rows_[static_cast<size_t>(present_)][static_cast<size_t>(stage)] += passed.count();
  }
  template <class Cost>
  FrameTimes Sum(Cost cost) const {
    FrameTimes result;
    if (frames_ == 0) return result;
    // Until the ring is full, the used rows are the first `frames_` ones, so the empty rows don't
    // pull the average down.
    for (size_t i = 0; i < static_cast<size_t>(frames_); ++i) {
      result.average += cost(rows_[i]) / static_cast<float>(frames_);
      result.worst = std::max(result.worst, cost(rows_[i]));
    }
    result.last = cost(rows_[static_cast<size_t>(present_)]);
    return result;
  }

 private:
  using Now = std::chrono::steady_clock;
  std::array<std::array<float, Stages>, FrameTimes::Frames> rows_{};
  int present_ = -1, frames_ = 0;
  Now::time_point mark_;
};
PerRun<StopWatch> watch;

void Run(Stage stage) {
  for (const Part& part : PartsOf(stage)) {
    // Caught part by part: one that fails doesn't keep the later parts of the stage from running,
    // nor the stopwatch from being read.
    try {
      part.run();
    } catch (...) {
      Log::Exception("a part of the frame failed");
    }
  }
  watch->End(stage);
}

}  // namespace

float Time::Delta() { return clocks->delta; }
float Time::UnscaledDelta() { return clocks->unscaledDelta; }
double Time::Now() { return clocks->now; }
double Time::UnscaledNow() { return clocks->unscaledNow; }
double Time::RealNow() {
  const double now = ClockSource()->RealSeconds();
  // Zero stands for "not started". The first call sets the start and so returns 0.
  if (clocks->realStart == 0) clocks->realStart = now;
  return now - clocks->realStart;
}
int64_t Time::Frame() { return clocks->frame; }
int64_t Time::Picture() { return clocks->picture; }
float Time::PictureDelta() { return clocks->pictureDelta; }
float Time::Scale() { return clocks->scale; }
// Time doesn't run backwards. At scale 0 game time stands still and no physics is owed, while the
// unscaled clock goes on.
void Time::SetScale(float scale) { clocks->scale = std::max(scale, 0.0f); }
float Time::FixedStep() { return clocks->fixedStep; }
// The lower limit keeps the loop in RunPhysics finite: a step of 0 would never pay off what is
// owed.
void Time::SetFixedStep(float seconds) { clocks->fixedStep = std::max(seconds, 0.001f); }
int Time::TargetFrameRate() { return clocks->targetFrameRate; }
void Time::SetTargetFrameRate(int framesPerSecond) { clocks->targetFrameRate = std::max(framesPerSecond, 1); }

int64_t Clock::UtcTicks() { return ClockSource()->UtcTicks(); }
int64_t Clock::LocalOffsetSeconds(int64_t utcSeconds) { return ClockSource()->LocalOffsetSeconds(utcSeconds); }
double Clock::WorkSeconds() { return ClockSource()->WorkSeconds(); }
double Clock::Source::WorkSeconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
void Clock::SetSource(std::shared_ptr<Source> source) {
  ClockSource() = source ? std::move(source) : std::make_shared<DeviceClock>();
  // Two sources may count from different moments, so the start is taken anew from the next
  // reading.
  clocks->realStart = 0;
}

Loop::Joined::Joined(Stage stage, int order, void (*part)()) { AddInOrder(PartsOf(stage), {order, part}); }

static void BeginFrame(Clocks& c, double seconds) {
  ++c.frame;
  c.unscaledDelta = static_cast<float>(seconds);
  c.delta = c.unscaledDelta * c.scale;
  c.now += c.delta;
  c.unscaledNow += c.unscaledDelta;
}

static void RunPhysics(Clocks& c) {
  const float frameDelta = c.delta;
  // With steps of 0.02 s and frames of 0.0167 s, the first frame runs no step, and the second owes
  // 0.0333, runs one and leaves 0.0133. The 1e-6 lets a step run that rounding has left a hair
  // short.
  for (c.owedPhysics += frameDelta; c.owedPhysics >= c.fixedStep - 1e-6; c.owedPhysics -= c.fixedStep) {
    c.delta = c.fixedStep;
    Run(Stage::Physics);
  }
  // During the steps Time::Delta() gives the fixed step; the stages that follow need the length of
  // the frame again.
  c.delta = frameDelta;
}

static void RunStages(Stage from, Stage end) {
  for (Stage stage = from; stage < end; stage = static_cast<Stage>(static_cast<int>(stage) + 1)) Run(stage);
}

// Living costs a small part of drawing. So a slow phone shows fewer pictures of the same fight: in frames as long as its
// pictures, each blow, flight and pause would end up to a frame late, and quick blades strike half as often.
void Loop::RunFrame(double realSeconds) {
  Clocks& c = *clocks;
  Time::RealNow();                // the first frame starts that clock
  if (c.paused) realSeconds = 0;  // systems grant some frames to an app that nobody sees: no fight goes on in them
  realSeconds = std::clamp(realSeconds, 0.0, LongestPicture);
  // A picture of 1/30 s gives 1.67, so two frames of 16.7 ms. The 1e-6 keeps an exact 0.02 s from
  // becoming two frames through rounding. A picture of no length still gets one frame, so posted
  // calls and waiting work go on during a pause.
  const int frames = std::max(static_cast<int>(std::ceil(realSeconds / LongestFrame - 1e-6)), 1);
  ++c.picture;
  c.pictureDelta = static_cast<float>(realSeconds);

  watch->BeginFrame();
  for (int frame = 0; frame < frames; ++frame) {
    BeginFrame(c, realSeconds / frames);
    // Taken once for a picture, however many frames it has.
    if (frame == 0) Run(Stage::Input);
    RunPhysics(c);
    RunStages(Stage::Navigation, Stage::Draw);
  }
  if (c.drawing && !c.paused) Run(Stage::Draw);
}

FrameTimes FrameTimes::Of(Stage stage) {
  return watch->Sum([stage](const auto& row) { return row[static_cast<size_t>(stage)]; });
}
FrameTimes FrameTimes::OfWhole() {
  // Adds up the stages of a picture before comparing, so the worst whole frame may be less than
  // the sum of the worst stages, which can come from different pictures.
  return watch->Sum([](const auto& row) { return std::accumulate(row.begin(), row.end(), 0.0f); });
}

std::string FrameTimes::Table() {
  std::string lines = "milliseconds     last average   worst\n";
  const auto add = [&](std::string_view name, const FrameTimes& times) {
    char line[64];
    // A string_view need not end in a zero, so its length is passed as the precision, which printf
    // wants as an int.
    std::snprintf(line, sizeof line, "%-14.*s%7.2f %7.2f %7.2f\n", static_cast<int>(name.size()), name.data(),
                  double{times.last}, double{times.average}, double{times.worst});
    lines += line;
  };
  for (const auto& [name, stage] : EnumNames(Stage{})) add(name, Of(stage));
  add("whole frame", OfWhole());
  return lines;
}

bool Loop::SetDrawing(bool on) { return std::exchange(clocks->drawing, on); }
void Loop::Quit() { clocks->quitting = true; }
bool Loop::IsQuitting() { return clocks->quitting; }

// Order -100 puts posted calls ahead of the parts of Input with higher orders. Below, 0 and 10 run
// the waiting work before the tweens of the same frame.
static const Loop::Joined posted(Stage::Input, -100, &RunPostedCalls);
static const Loop::Joined waiting(Stage::Waiting, 0, &RunWaitingWork);
static const Loop::Joined tweens(Stage::Waiting, 10, &RunTweens);

// ---- the app ----

static std::vector<bool (*)()>& BusyAtEnd() {
  static auto& all = *new std::vector<bool (*)()>;
  return all;
}

static std::vector<Part>& Savers() {
  static auto& all = *new std::vector<Part>;
  return all;
}
static std::vector<Part>& MemorySavers() {
  static auto& all = *new std::vector<Part>;
  return all;
}

// A part that throws is logged and the next one still runs, so one failed saver doesn't cost the
// others their data.
static void RunAll(const std::vector<Part>& parts, const char* doing) {
  for (const Part& part : parts) {
    try {
      part.run();
    } catch (...) {
      Log::Exception(doing);
    }
  }
}
static void SaveAll() { RunAll(Savers(), "saving at pause or quit failed"); }

template <class Call>
static void TellAll(const char* event, Call call) {
  // Gathers the listeners before calling the first, because a callback may create or destroy
  // components and disturb the walk through them. For the same reason the references are tested
  // again before their calls.
  std::vector<Ref<Component>> listeners;
  for (const ComponentType* type : ComponentType::All())
    if (type->Has(Step::AppEvent))
      for (Component* component = FirstOfType(*type); component; component = NextOfType(*component))
        if (component->IsRunning()) listeners.emplace_back(component);
  // Stable, so listeners with the same appEventOrder keep the order in which they were found.
  std::ranges::stable_sort(listeners, {},
                           [](const Ref<Component>& listener) { return listener->GetType().appEventOrder; });
  for (const Ref<Component>& listener : listeners)
    if (listener) Guarded(*listener, event, [&] { call(*listener); });
}

void App::SetPaused(bool paused) {
  // Set before anybody is told: from here on RunFrame passes no time and draws nothing. The savers
  // follow the listeners, so they also catch what those change in their callbacks.
  clocks->paused = paused;
  TellAll("app paused", [&](Component& component) { component.OnAppPaused(paused); });
  if (paused) SaveAll();
}
void App::SetFocus(bool focused) {
  TellAll("app focus", [&](Component& component) { component.OnAppFocus(focused); });
}
void App::WaitAtEndFor(bool (*isBusy)()) { BusyAtEnd().push_back(isBusy); }
void App::SaveAtPauseAndEnd(void (*save)(), int order) { AddInOrder(Savers(), {order, save}); }

void App::SaveMemory() {
  // Comes first, so that what must last is handed over even if the system ends the app during the
  // rest.
  SaveAll();
  RunAll(MemorySavers(), "letting go of memory failed");
}
void App::LetGoToSaveMemory(void (*letGo)()) { AddInOrder(MemorySavers(), {0, letGo}); }

bool App::End() {
  using Now = std::chrono::steady_clock;
  constexpr auto MostPatience = std::chrono::seconds(5);
  constexpr std::chrono::duration<double> Pass(0.001);
  TellAll("app quit", [](Component& component) { component.OnAppQuit(); });
  // The five seconds start after the components have heard of the end, and are shared by the
  // waiting, the savers and ResetRun.
  const auto giveUp = Now::now() + MostPatience;
  while (std::ranges::any_of(BusyAtEnd(), [](auto isBusy) { return isBusy(); })) {
    if (Now::now() > giveUp) {
      Log::Info("[App] ends while work is still under way");  // a server that says nothing: it is owed what it lacks
      break;
    }
    ++clocks->picture;
    // A pass counts as 1 ms of unscaled time, however long the sleep really takes. Just posted
    // calls and waiting work run here: no physics, updates or tweens.
    BeginFrame(*clocks, Pass.count());  // the work may wait for the next one, or for game time
    RunPostedCalls();
    RunWaitingWork();
    std::this_thread::sleep_for(Pass);
  }
  // After the waiting, so that results which arrived during it are saved too.
  SaveAll();
  // Hands on what is left of the patience: work that took 2 s leaves nearly 3, and a wait that ran
  // out leaves 0.
  return ResetRun(std::max(std::chrono::duration<double>(giveUp - Now::now()).count(), 0.0));
}

}  // namespace engine
