// A whole engine that a test steps by hand: its own clocks, its own seed, and nothing left over from the test before.
// How fast the machine is changes nothing. Each warning or error that the test doesn't take fails it.
//
//   SteppedEngine engine;
//   engine.Run(1.5);                  // seconds, in frames of 0.02 s: one physics step each
//   EXPECT_EQ(engine.TakeProblems().size(), 1u);
//
// What is logged isn't printed, unless LOG is set: `LOG= build/test_save`.
#pragma once
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/scene.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"

namespace engine {

class SteppedEngine {
 public:
  static constexpr double FrameLength = 0.02;

  explicit SteppedEngine(int64_t utcSeconds = 1'767'225'600) : clock_(std::make_shared<HandClock>()) {  // 2026-01-01
    ResetRun();
    clock_->ticks = utcSeconds * TicksPerSecond + UnixEpochTicks;
    Clock::SetSource(clock_);
    Random::Seed(1);
    Log::SetEnabled(std::getenv("LOG") != nullptr);
    Log::SetListener([this](Log::Level level, std::string_view line) {
      if (level != Log::Level::Info) problems_.emplace_back(line);
    });
  }
  ~SteppedEngine() {
    ResetRun();
    Log::SetListener({});
    Log::SetEnabled(true);
    Clock::SetSource(nullptr);
    for (const std::string& problem : problems_) ADD_FAILURE() << "Nobody took this problem: " << problem;
  }
  SteppedEngine(const SteppedEngine&) = delete;

  void Frame(double seconds = FrameLength) {
    Pass(seconds);
    Loop::RunFrame(seconds);
  }
  // Draws only the last frames, which is all that a picture needs: drawing takes long.
  void Run(double seconds) {
    constexpr int64_t Drawn = 15;
    const bool draws = Loop::SetDrawing(false);
    for (int64_t frames = std::llround(seconds / FrameLength); frames > 0; --frames) {
      if (frames <= Drawn) Loop::SetDrawing(draws);
      WaitForWorkers();
      Frame();
    }
    Loop::SetDrawing(draws);
  }
  // Steps until it holds; false when it never does.
  template <class Condition>
  bool RunUntil(Condition condition, double mostSeconds = 60);
  // From now on loads get as much done in a frame as on this machine they do: to see what frames cost.
  void MeasureWork() { clock_->measuresWork = true; }
  // Time goes by without frames, as when the app sleeps.
  void Pass(double seconds) {
    clock_->real += seconds;
    TurnClock(seconds);
  }
  // As if the game had run for so long: floats that count its time have grown coarse by then. Before anybody lives in it,
  // for whom this would be one endless frame.
  void Age(double seconds) {
    const float step = Time::FixedStep();
    Time::SetFixedStep(static_cast<float>(seconds));
    Time::SetScale(static_cast<float>(seconds / FrameLength));
    Frame();
    Time::SetScale(1);
    Time::SetFixedStep(step);
  }
  // Somebody sets the device's calendar, which changes nothing else.
  void TurnClock(double seconds) { clock_->ticks += static_cast<int64_t>(seconds * TicksPerSecond); }
  double RealSeconds() const { return clock_->real; }

  // Warnings and errors since the start, or since they were last taken: then they are expected.
  const std::vector<std::string>& Problems() const { return problems_; }
  std::vector<std::string> TakeProblems() { return std::exchange(problems_, {}); }

 private:
  struct HandClock : Clock::Source {
    double real = 1000;
    int64_t ticks = 0;
    double RealSeconds() override { return real; }
    int64_t UtcTicks() override { return ticks; }
    int64_t LocalOffsetSeconds(int64_t) override { return 0; }
    double WorkSeconds() override {
      constexpr double Step = 1e-5;
      return measuresWork ? Source::WorkSeconds() : work += Step;
    }
    double work = 0;
    bool measuresWork = false;
  };
  std::shared_ptr<HandClock> clock_;
  std::vector<std::string> problems_;
};

template <class Condition>
bool SteppedEngine::RunUntil(Condition condition, double mostSeconds) {
  for (double passed = 0; passed < mostSeconds; passed += FrameLength) {
    if (condition()) return true;
    WaitForWorkers();
    Frame();
  }
  return condition();
}

}  // namespace engine
