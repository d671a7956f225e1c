/*
 * Plays a fade in, a stay and a fade out as one coroutine that hands the visibility to a callback,
 * and counts how many are running.
 */
#include "world/biomes/appearance.h"

#include <algorithm>

#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"

namespace game {
namespace {

PerRun<int> underWay;
// Tied to the coroutine's life, so the count also falls when it is cancelled.
struct UnderWay {
  UnderWay() { ++*underWay; }
  ~UnderWay() { --*underWay; }
};

Task<> Fade(std::function<void(float)> show, float seconds, bool in, CancelToken token) {
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Time::Delta();
    const float part = std::min(elapsed / seconds, 1.0f);
    show(in ? part : 1 - part);
    co_await NextFrame(token);
  }
  // With zero seconds the loop is skipped and this alone sets the end.
  show(in ? 1.0f : 0.0f);
}

// Takes its settings by value, so the Appearance may be gone before the task ends.
Task<> FadeThrough(Appearance how, std::function<void(float)> show, CancelToken token) {
  const UnderWay isUnderWay;
  show(0);
  Task<> coming = Fade(show, how.fadeSeconds, true, token);
  co_await coming;
  co_await Seconds(how.staySeconds, token);
  Task<> going = Fade(show, how.goingSeconds.value_or(how.fadeSeconds), false, token);
  co_await going;
}

}  // namespace

bool Appearance::IsAnyUnderWay() { return *underWay > 0; }

Task<> Appearance::Play(std::function<void(float)> show, CancelToken token) const {
  return FadeThrough(*this, std::move(show), std::move(token));
}

}  // namespace game
