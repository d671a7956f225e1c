// A value on its way from one state to another.
//
//   TweenHandle fade = Tween(1.0f, 0.0f, 0.3f).With(Ease::OutQuad).EndsWith(Owner()).OnEnd([this] { Hide(); })
//                          .Run([this](float alpha) { group->SetAlpha(alpha); });
//   co_await fade.Ended();
//
// The first step is written inside Run. Cancelling leaves the value where it is and calls no OnEnd.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/ease.h"
#include "engine/base/math.h"
#include "engine/base/scene_object.h"
#include "engine/base/task.h"

namespace engine {

namespace detail {
struct RunningTween;
}

// Harmless when the tween has ended.
class TweenHandle {
 public:
  TweenHandle() = default;
  bool IsActive() const;
  void Cancel() const;
  void Finish() const;   // jumps to the end, with its callbacks
  Task<> Ended() const;  // also when it was cancelled

 private:
  friend class TweenPlan;
  friend class Sequence;
  explicit TweenHandle(std::shared_ptr<detail::RunningTween> tween) : tween_(std::move(tween)) {}
  std::weak_ptr<detail::RunningTween> tween_;
};

enum class Legs { Restart, BackAndForth };

// What all kinds of tweens can be told.
class TweenPlan {
 public:
  float seconds = 0;
  float delay = 0;  // nothing is written before it is over
  Ease ease = Ease::Linear;
  int legs = 1;  // -1: endless
  Legs legKind = Legs::Restart;
  bool unscaled = false;
  Ref<Object> owner;  // the tween ends silently with it
  bool hasOwner = false;
  std::function<void()> onEnd, onCancel;

  // step(0..1, eased)
  TweenHandle Run(std::function<void(float)> step) const;
};

template <class T>
class Tween {
 public:
  Tween(T from, T to, float seconds) : from_(from), to_(to) { plan_.seconds = seconds; }
  Tween& With(Ease ease) { return plan_.ease = ease, *this; }
  Tween& After(float delay) { return plan_.delay = delay, *this; }
  Tween& InLegs(int count, Legs kind) { return plan_.legs = count, plan_.legKind = kind, *this; }  // -1: endless
  Tween& Unscaled(bool unscaled = true) { return plan_.unscaled = unscaled, *this; }
  Tween& EndsWith(Ref<Object> owner) { return plan_.owner = owner, plan_.hasOwner = true, *this; }
  Tween& OnEnd(std::function<void()> call) { return plan_.onEnd = std::move(call), *this; }
  Tween& OnCancel(std::function<void()> call) { return plan_.onCancel = std::move(call), *this; }
  const TweenPlan& Plan() const { return plan_; }

  template <class Write>
  TweenHandle Run(Write write) const {
    return plan_.Run(
        [from = from_, to = to_, write = std::move(write)](float t) { write(LerpUnclamped(from, to, t)); });
  }

 private:
  T from_, to_;
  TweenPlan plan_;
};
template <>
template <class Write>
TweenHandle Tween<Quaternion>::Run(Write write) const {
  return plan_.Run([from = from_, to = to_, write = std::move(write)](float t) { write(Slerp(from, to, t)); });
}

// The common targets. Each ends with its object.
TweenHandle MoveTo(Ref<SceneObject> object, Vector3 position, float seconds, Ease ease = Ease::OutQuad);
TweenHandle MoveLocalTo(Ref<SceneObject> object, Vector3 position, float seconds, Ease ease = Ease::OutQuad);
TweenHandle RotateTo(Ref<SceneObject> object, Quaternion rotation, float seconds, Ease ease = Ease::OutQuad);
TweenHandle ScaleTo(Ref<SceneObject> object, Vector3 scale, float seconds, Ease ease = Ease::OutQuad);

// Tweens that start together (Join) or after what was added before (Append); one handle for all.
class Sequence {
 public:
  Sequence& Join(const TweenPlan& plan, std::function<void(float)> step);
  Sequence& Append(const TweenPlan& plan, std::function<void(float)> step);
  Sequence& OnEnd(std::function<void()> call) { return onEnd_ = std::move(call), *this; }
  TweenHandle Run();

 private:
  struct Part {
    TweenPlan plan;
    std::function<void(float)> step;
    float start;
  };
  std::vector<Part> parts_;
  float end_ = 0, lastStart_ = 0;
  std::function<void()> onEnd_;
};

void RunTweens();

}  // namespace engine
