/*
 * Changes values over time. A TweenPlan or a Sequence becomes one RunningTween, which Begin puts
 * in running and advances by zero seconds, so a part without delay gets its first value before Run
 * returns. RunTweens then advances the active ones by the frame's time and drops the others.
 * Handles look the tween up without keeping it alive. However it ends, active is cleared and over
 * completes, which is what Ended waits for.
 */
#include "engine/base/tween.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"

namespace engine {

struct detail::RunningTween {
  struct Part {
    TweenPlan plan;
    std::function<void(float)> step;
    float start = 0;  // seconds after the whole began
    bool ended = false;
  };
  std::vector<Part> parts;
  std::function<void()> onEnd;
  float elapsed = 0;
  bool active = true;
  Signal over;

  // Ends the whole when an owner is gone.
  void Advance(float seconds, float unscaledSeconds, bool toTheEnd);
  void WrapElapsed();
  bool Step(Part& part, bool toTheEnd);
  void Stop() {
    // Cleared first, so an onCancel that cancels again does nothing. No onEnd is called, but over
    // completes as after a normal end.
    if (!std::exchange(active, false)) return;
    for (const Part& part : parts)
      if (!part.ended && part.plan.onCancel) part.plan.onCancel();
    over.Complete();
  }
};

using detail::RunningTween;
static PerRun<std::vector<std::shared_ptr<RunningTween>>> running;

// False while the part still has way to go.
bool RunningTween::Step(Part& part, bool toTheEnd) {
  const TweenPlan& plan = part.plan;
  const float time = elapsed - part.start - plan.delay;
  if (time < 0 && !toTheEnd) return false;
  // Keeps the divisions below from dividing by zero when a plan lasts 0 seconds.
  const float length = std::max(plan.seconds, 1e-6f);
  const bool last = toTheEnd || (plan.legs >= 0 && time >= length * static_cast<float>(plan.legs));
  const float legs = last ? static_cast<float>(std::max(plan.legs, 1)) : std::floor(time / length);
  // Two legs of 1 s, back and forth: at 1.25 s leg 1 is odd, so a way of 0.25 becomes 0.75. At 2 s
  // the last leg is still number 1, hence legs - 1, and the value ends where it began.
  const bool goesBack = plan.legKind == Legs::BackAndForth && static_cast<int64_t>(last ? legs - 1 : legs) % 2 != 0;
  const float way = last ? 1 : std::clamp(time / length - legs, 0.0f, 1.0f);
  part.step(Apply(plan.ease, goesBack ? 1 - way : way));
  return last;
}

// A frame's time is lost when it is added to the days that some endless one has run.
void RunningTween::WrapElapsed() {
  const TweenPlan& plan = parts.front().plan;
  // Parts of a sequence share elapsed, so turning it back for one would throw the others back too.
  if (plan.legs >= 0 || parts.size() > 1) return;
  const float manyLegs = 1000 * std::max(plan.seconds, 1e-6f);  // an even number: it goes on in the same direction
  if (elapsed - plan.delay > manyLegs) elapsed = plan.delay + std::fmod(elapsed - plan.delay, manyLegs);
}

void RunningTween::Advance(float seconds, float unscaledSeconds, bool toTheEnd) {
  // The first part's choice of clock counts for the whole sequence.
  elapsed += parts.front().plan.unscaled ? unscaledSeconds : seconds;
  WrapElapsed();
  bool allEnded = true;
  for (Part& part : parts) {
    if (part.ended) continue;
    // When an owner is gone the whole ends without onEnd or onCancel.
    if (part.plan.hasOwner && !part.plan.owner) {
      active = false;
      over.Complete();
      return;
    }
    if (Step(part, toTheEnd)) {
      // Set before the callback, so that a Cancel inside onEnd does not also call this part's
      // onCancel.
      part.ended = true;
      if (part.plan.onEnd) part.plan.onEnd();
    } else {
      allEnded = false;
    }
    if (!active) return;  // cancelled by its own step
  }
  if (!allEnded) return;
  active = false;
  if (onEnd) onEnd();
  over.Complete();
}

bool TweenHandle::IsActive() const {
  const auto tween = tween_.lock();
  return tween && tween->active;
}
void TweenHandle::Cancel() const {
  if (const auto tween = tween_.lock()) tween->Stop();
}
void TweenHandle::Finish() const {
  if (const auto tween = tween_.lock(); tween && tween->active) tween->Advance(0, 0, true);
}

// The tween comes by value, so the coroutine itself keeps over alive until the wait ends.
static Task<> WaitForEnd(std::shared_ptr<RunningTween> tween) { co_await tween->over.Happened(); }
Task<> TweenHandle::Ended() const {
  const auto tween = tween_.lock();
  return tween && tween->active ? WaitForEnd(tween) : Task<>();
}

static void Begin(const std::shared_ptr<RunningTween>& tween) {
  running->push_back(tween);
  tween->Advance(0, 0, false);
}

TweenHandle TweenPlan::Run(std::function<void(float)> step) const {
  auto tween = std::make_shared<RunningTween>();
  tween->parts.push_back({*this, std::move(step)});
  Begin(tween);
  return TweenHandle(tween);
}

Sequence& Sequence::Join(const TweenPlan& plan, std::function<void(float)> step) {
  parts_.push_back({plan, std::move(step), lastStart_});
  // The latest end so far. After an Append of 1 s and a Join of 3 s, both starting at 0, the next
  // Append starts at 3. An endless plan counts as a single leg.
  end_ = std::max(end_, lastStart_ + plan.delay + plan.seconds * static_cast<float>(std::max(plan.legs, 1)));
  return *this;
}
Sequence& Sequence::Append(const TweenPlan& plan, std::function<void(float)> step) {
  lastStart_ = end_;
  return Join(plan, std::move(step));
}
TweenHandle Sequence::Run() {
  if (parts_.empty()) return {};
  auto tween = std::make_shared<RunningTween>();
  // Plans and steps are moved out, so a sequence is good for one run.
  for (Part& part : parts_) tween->parts.push_back({std::move(part.plan), std::move(part.step), part.start});
  tween->onEnd = std::move(onEnd_);
  Begin(tween);
  return TweenHandle(tween);
}

void RunTweens() {
  auto& tweens = *running;
  // Tweens started by a step get their first frame time in the next call. As adding them can move
  // the vector, entries are read by index and the pointer is copied.
  const size_t count = tweens.size();
  for (size_t i = 0; i < count; ++i) {
    const std::shared_ptr<RunningTween> tween = tweens[i];
    if (!tween->active) continue;
    try {
      tween->Advance(Time::Delta(), Time::UnscaledDelta(), false);
    } catch (...) {
      Log::Exception("a tween failed");
      // Stopped, so that it does not fail again each frame; the others still get their turn.
      tween->Stop();
    }
  }
  std::erase_if(tweens, [](const auto& tween) { return !tween->active; });
}

// ---- common targets ----

template <class T, class Set>
static TweenHandle TweenObject(Ref<SceneObject> object, T from, T to, float seconds, Ease ease, Set set) {
  // The step uses the object without a check of its own and relies on EndsWith, since Advance
  // looks at the owner before each step.
  return Tween<T>(from, to, seconds).With(ease).EndsWith(object).Run([object, set](T value) {
    (object.Get()->*set)(value);
  });
}
TweenHandle MoveTo(Ref<SceneObject> object, Vector3 position, float seconds, Ease ease) {
  return TweenObject(object, object->Position(), position, seconds, ease, &SceneObject::SetPosition);
}
TweenHandle MoveLocalTo(Ref<SceneObject> object, Vector3 position, float seconds, Ease ease) {
  return TweenObject(object, object->LocalPosition(), position, seconds, ease, &SceneObject::SetLocalPosition);
}
TweenHandle RotateTo(Ref<SceneObject> object, Quaternion rotation, float seconds, Ease ease) {
  return TweenObject(object, object->Rotation(), rotation, seconds, ease, &SceneObject::SetRotation);
}
TweenHandle ScaleTo(Ref<SceneObject> object, Vector3 scale, float seconds, Ease ease) {
  return TweenObject(object, object->LocalScale(), scale, seconds, ease, &SceneObject::SetLocalScale);
}

}  // namespace engine
