/*
 * Plays clips on actors and calls signals along one clock. Each frame the stage runs GoOn, which
 * calls the signals that are due, then shows the clips, and stops at the end. Signals are foreign
 * code that may stop, move or end the timeline, so its state is checked again after them.
 */
#include "engine/motion/timeline.h"

#include "engine/base/loop.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"

COMPONENT(engine::Timeline)

namespace engine {

double Timeline::Duration() const {
  if (duration > 0) return duration;
  float end = 0;
  for (const TimelineClip& clip : clips)
    if (clip.clip) end = std::max(end, clip.start + (clip.length > 0 ? clip.length : clip.clip->Length()));
  for (const TimelineSignal& signal : signals) end = std::max(end, signal.time);
  return end;
}

void Timeline::Play() {
  if (playing_ || !IsRunning()) return;
  playing_ = true;
  // Lies before all that was shown, so clips that ended before the present time still get their
  // last pose once.
  shownTime_ = -1;
  // The index of the next signal needs them in order of time; a stable sort keeps those of the
  // same time as they were listed.
  std::ranges::stable_sort(signals, {}, &TimelineSignal::time);
  SetTime(time_);
  figures_.resize(clips.size());
  for (size_t i = 0; i < clips.size(); ++i) {
    const TimelineClip& clip = clips[i];
    if (!clip.actor || !clip.clip) continue;
    // The animator lets go first, as Find records the actor's present pose as its rest.
    if (const Ref<Animator> animator = clip.actor->Get<Animator>()) animator->Rest();
    figures_[i].Find(*clip.actor, *clip.clip);
  }
  Started(Ref<Timeline>(this));
}

void Timeline::Stop() {
  if (!playing_) return;
  playing_ = false;
  time_ = 0;
  Stopped(Ref<Timeline>(this));
}

void Timeline::SetTime(double seconds) {
  seconds = std::clamp(seconds, 0.0, Duration());
  // Only a playing timeline that moves forward calls signals. Otherwise just the index is set, and
  // a signal exactly at the new time is still to come.
  if (playing_ && seconds > time_) return CallSignals(seconds);
  time_ = seconds;
  const auto next = std::ranges::find_if(signals, [&](const TimelineSignal& signal) { return signal.time >= time_; });
  nextSignal_ = static_cast<size_t>(next - signals.begin());
}

void Timeline::CallSignals(double until) {
  while (playing_ && nextSignal_ < signals.size() && signals[nextSignal_].time <= until) {
    // The clock stands at the signal's own time during its call, and the index is already past it,
    // so a call that moves the time on doesn't repeat it.
    time_ = signals[nextSignal_].time;
    signals[nextSignal_++].call();
  }
  // A signal may have moved the time beyond this goal, which must not pull it back.
  if (playing_) time_ = std::max(time_, until);
}

void Timeline::GoOn(double seconds) {
  const double end = Duration();
  CallSignals(std::min(time_ + seconds * speed_, end));
  if (!IsLive() || !playing_) return;
  // Shown before stopping, because Stop sets the time back to 0.
  Show();
  if (time_ >= end) Stop();
}

void Timeline::Show() {
  for (size_t i = 0; i < figures_.size(); ++i) {
    const TimelineClip& clip = clips[i];
    if (!clip.actor || !clip.clip) continue;
    const float length = clip.length > 0 ? clip.length : clip.clip->Length();
    const float passed = static_cast<float>(time_) - clip.start, shown = static_cast<float>(shownTime_) - clip.start;
    // With start 1 and length 2, a jump from 2.5 to 4 gives 3 passed and 1.5 shown: the pose at 2
    // is set. In the next frame 3 were shown, and the clip is left alone.
    if (passed < 0 || shown >= length) continue;  // its end is shown once, also when the time jumped over it
    const float time = std::min(passed, length);
    figures_[i].Show(*clip.clip, clip.clip->Loops() ? Repeat(time, clip.clip->Length()) : time);
  }
  shownTime_ = time_;
}

struct TimelineStage {
  static void Run() {
    static std::vector<Ref<Timeline>> timelines;  // signals may end some and start others
    timelines.clear();
    for (Component* found = FirstOfType(TypeOf<Timeline>()); found; found = NextOfType(*found))
      if (auto* const timeline = static_cast<Timeline*>(found); timeline->playing_) timelines.emplace_back(timeline);
    for (const Ref<Timeline>& timeline : timelines)
      if (timeline && timeline->playing_)
        Guarded(*timeline, "timeline", [&] { timeline->GoOn(engine::Time::Delta()); });
  }
};
static const Loop::Joined running(Stage::Animation, 20, &TimelineStage::Run);

}  // namespace engine
