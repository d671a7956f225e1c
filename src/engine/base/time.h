// The clocks of the game. All stand still within a frame, except those of the device.
#pragma once
#include <cstdint>
#include <memory>

namespace engine {

class Time {
 public:
  static float Delta();  // of this frame; inside a physics step the step's length
  static float UnscaledDelta();
  static double Now();  // game time since the start: stands still while the scale is 0
  static double UnscaledNow();
  static double RealNow();  // since the start, also counting while the device slept
  static int64_t Frame();
  // What is seen, and where fingers are, changes only with each picture: a long one is lived in several frames.
  static int64_t Picture();
  static float PictureDelta();  // unscaled

  static float Scale();
  static void SetScale(float scale);
  static float FixedStep();  // seconds between physics steps
  static void SetFixedStep(float seconds);
  static int TargetFrameRate();  // frames a second that the app aims at; a phone has better uses for the rest
  static void SetTargetFrameRate(int framesPerSecond);

 private:
  friend class Loop;
};

// The device's calendar. Ticks are 100 ns since 0001-01-01.
constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t UnixEpochTicks = 621'355'968'000'000'000;

class Clock {
 public:
  static int64_t UtcTicks();
  static int64_t UtcMilliseconds() { return (UtcTicks() - UnixEpochTicks) / 10'000; }
  static int64_t UtcSeconds() { return (UtcTicks() - UnixEpochTicks) / TicksPerSecond; }
  static int64_t LocalOffsetSeconds(int64_t utcSeconds);  // what local time is ahead of UTC at that moment
  static double WorkSeconds();                            // goes on within a frame: for work that is shared out by time

  // Where the clocks read the time. Tests bring their own.
  struct Source {
    virtual ~Source() = default;
    virtual double RealSeconds() = 0;
    virtual int64_t UtcTicks() = 0;
    virtual int64_t LocalOffsetSeconds(int64_t utcSeconds) = 0;
    virtual double WorkSeconds();
  };
  static void SetSource(std::shared_ptr<Source> source);  // none: the device's
};

}  // namespace engine
