/*
 * Plays the states of a controller's plan on a figure. GoOn moves the playhead from stop to stop,
 * changes states, calls events and adds up the travelled way; Show then builds the pose and hands
 * it to the figure. Parameters are only noted when set, and the rules that read them run inside
 * GoOn. The legs keep a progress of their own, so that they can walk on beneath another state. The
 * frame's stage does this for running animators, Update for a single one.
 */
#include "engine/motion/animator.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator_plan.h"
#include "engine/motion/figure.h"
#include "engine/motion/legs.h"
#include "engine/motion/playhead.h"
#include "engine/space/swung_triggers.h"

COMPONENT(engine::Animator)

namespace engine {
namespace {

constexpr int None = AnimatorPlan::None;
constexpr float FastestPlay = 100;
constexpr float SlowestSteps = 0.5f, FastestSteps = 2.2f;  // how far steps may adapt to the body's pace
constexpr double MostOwed = 0.5;                           // seconds that a figure may have to catch up
constexpr int MostTurns = 200;      // states and events in one frame, should rules lead in a circle
constexpr double SwingStep = 0.01;  // of a clip, in seconds: so far a blade moves unwatched

using Poses = std::vector<PartPose>;

// `at` is a share of the pass, not seconds, so that clips of different lengths meet in the same
// phase when mixed. Parts that the clip does not move stay as the caller prepared them.
void Sample(const AnimatorPlan::Source& source, double at, Poses& poses) {
  const AnimationClip& clip = *source.clip;
  const float time = static_cast<float>(at) * clip.Length();
  for (size_t i = 0; i < source.parts.size(); ++i) poses[source.parts[i]] = clip.PoseOf(clip.Parts()[i], time);
}

void MixIn(Poses& poses, const Poses& other, float weight) {
  for (size_t i = 0; i < poses.size(); ++i) MixIn(poses[i], other[i], weight);
}

void Add(Poses& poses, const Poses& other) {
  for (size_t i = 0; i < poses.size(); ++i) {
    poses[i].position += other[i].position;
    poses[i].rotation = poses[i].rotation * other[i].rotation;
    poses[i].scale = poses[i].scale * other[i].scale;
    poses[i].look.tint = poses[i].look.tint * other[i].look.tint;
    if (other[i].look.switched != 0) poses[i].look.switched = other[i].look.switched;
  }
}

}  // namespace

// What one animator plays under one controller. Begin fills the parameters anew, so pointers to
// them last only until then.
class Animator::Playing {
 public:
  explicit Playing(Animator& animator) : animator_(animator) {}

  bool BelongsTo(const Ref<AnimatorController>& controller) const { return controller.GetIdentity() == controller_; }
  void Begin();

  float* Parameter(AnimatorParameter name) {
    const int found = plan_->FindParameter(name.hash);
    return found == None ? nullptr : &parameters_[static_cast<size_t>(found)];
  }
  // The rules are gone through only after a change, so setting the same value every frame does not
  // start them.
  void Set(float& parameter, float value) {
    callsChanged_ |= parameter != value;
    parameter = value;
  }

  // An ending called while another state plays stays noted, and would cut its state short as soon
  // as that is entered.
  void ForgetEndings() {
    for (const AnimatorPlan::State& state : plan_->states)
      if (state.until != None) parameters_[static_cast<size_t>(state.until)] = 0;
  }

  const AnimatorPlan& Plan() const { return *plan_; }
  int State() const { return state_; }
  double Progress() const { return playhead_.At(); }
  void Enter(int state, float fade);

  void GoOn(double seconds, bool paced);
  void Show();
  void Rest() { figure_.Rest(); }
  void SetPosing(bool posing) { posing_ = posing, isShown_ = false; }
  Vector3 Travelled() const { return travelled_ * size_; }

 private:
  struct Mix {  // the clips that are seen, and how much the second is
    const AnimatorPlan::Source *first, *second;
    float weight;
    const AnimatorPlan::Source& Leading() const { return weight < 0.5f ? *first : *second; }
  };
  const AnimatorPlan::State& StateOf(int number) const { return plan_->states[static_cast<size_t>(number)]; }
  const AnimatorPlan::State& Now() const { return StateOf(state_); }
  float ValueOf(int parameter, float otherwise) const {
    return parameter == None ? otherwise : parameters_[static_cast<size_t>(parameter)];
  }
  Mix MixOf(const AnimatorPlan::State& state) const;
  double PassSeconds(const AnimatorPlan::State& state, const Mix& mix) const;
  float StepsToKeepPace(const AnimatorPlan::State& state, const Mix& mix, float passSeconds) const;
  void Travel(const Mix& mix, double from, double to);
  void FollowCalls();
  void React(double seconds);
  static Playhead::Pace PaceWhen(bool paced, bool swings) {
    return swings ? Playhead::Pace::StepByStep : paced ? Playhead::Pace::EventByEvent : Playhead::Pace::Free;
  }
  void SampleState(const AnimatorPlan::State& state, double at, Poses& poses) const;

  // ---- the legs, which may go on with another state ----
  void Step(double seconds);
  void PutOnLegs(Poses& poses) const;
  float ShareOfLegs(const Poses& poses) const;

  Animator& animator_;
  Identity controller_;
  const AnimatorPlan* plan_ = &NoPlan();
  std::vector<float> parameters_;
  int state_ = 0;
  Playhead playhead_;
  double owed_ = 0;
  bool callsChanged_ = true;
  uint32_t lives_ = 0;            // how often it began
  std::vector<float> reactions_;  // seconds since each began; below 0: it doesn't play

  Figure figure_;
  SwungTriggers triggers_;
  float size_ = 1;
  Legs legs_;
  int legsState_ = 0;     // that they go on with: the first one, or a seat
  Poses poses_, before_;  // of the states, without reactions; what it fades from
  float fade_ = 0, faded_ = 0;
  bool posing_ = true, isShown_ = false;
  Vector3 travelled_;

  static const AnimatorPlan& NoPlan() {
    static const AnimatorPlan plan;
    return plan;
  }
};

void Animator::Playing::Begin() {
  const AnimatorController* const controller = animator_.controller.Get();
  controller_ = animator_.controller.GetIdentity();
  plan_ = controller ? &controller->Plan() : &NoPlan();
  ++lives_;

  parameters_.clear();
  for (const AnimatorPlan::Parameter& parameter : plan_->parameters) parameters_.push_back(parameter.first);
  reactions_.assign(plan_->reactions.size(), -1);
  state_ = 0, owed_ = 0, fade_ = 0, travelled_ = {}, callsChanged_ = true, isShown_ = false;
  playhead_.Restart();

  figure_.Find(animator_.Owner(), plan_->parts);
  poses_.assign(plan_->parts.size(), {});
  legs_.Find(figure_, plan_->parts.size(), plan_->waist), legsState_ = 0;
  // A figure 0.9 high under a plan measured at 1.8 gets the size 0.5. Without one of the two
  // heights it is 1.
  const float height = plan_->measuredHeight > 0 ? figure_.HeightOf(plan_->measuredPart) : 0;
  size_ = height > 0 ? height / plan_->measuredHeight : 1;
}

// ---- states ----

void Animator::Playing::Enter(int state, float fade) {
  // This may be the middle of a fade, so one that is broken off goes on from what was seen.
  before_ = poses_;
  fade_ = isShown_ ? fade : 0;
  faded_ = 0;
  // Has to come before state_ and legsState_ change. The legs take over the progress of the
  // playhead here, and below the playhead takes it back from them, so that walking does not start
  // over.
  if (state_ == legsState_) legs_.JumpTo(playhead_.At());
  if (!StateOf(state).leavesLegs) legsState_ = StateOf(state).isSeat ? state : 0;
  state_ = state;
  playhead_.JumpTo(state == legsState_ && legs_.AreThere() ? legs_.At() : 0);
  callsChanged_ = true;
}

void Animator::Playing::FollowCalls() {
  const auto enter = [&](int state) { Enter(state, plan_->states[static_cast<size_t>(state)].fade); };
  const auto take = [&](int trigger) {
    return trigger != None && std::exchange(parameters_[static_cast<size_t>(trigger)], 0.0f) != 0;
  };
  // The order of the states is their rank: the first that may follow and is called wins. One that
  // may not follow now leaves its triggers set, for later.
  for (int i = 0; i < static_cast<int>(plan_->states.size()); ++i) {
    const AnimatorPlan::State& state = plan_->states[static_cast<size_t>(i)];
    if (!state.mayFollow[static_cast<size_t>(state_)] || !state.during.Holds(parameters_)) continue;
    const bool isWanted = state.when.parameter != None && i != state_ && state.when.Holds(parameters_);
    // The search stops at the first trigger that is set, so one call is used up and others wait. A
    // trigger may enter the current state again; `when` does not.
    if (isWanted || std::ranges::any_of(state.on, take)) return enter(i);
  }
  if (take(Now().until) || !Now().during.Holds(parameters_)) enter(Now().next);
}

void Animator::Playing::GoOn(double seconds, bool paced) {
  travelled_ = {};
  // At a speed of 0 or below the figure stands still; it does not play backwards.
  if (plan_->states.empty() || seconds <= 0) return;
  React(seconds);
  seconds += std::exchange(owed_, 0);
  const uint32_t life = lives_;
  for (int turns = MostTurns; turns > 0;) {
    if (std::exchange(callsChanged_, false)) FollowCalls();
    const Mix mix = MixOf(Now());
    const AnimationClip& clip = *mix.Leading().clip;
    const double passSeconds = PassSeconds(Now(), mix), from = playhead_.At();
    const bool swings = paced && posing_ && playhead_.IsBetweenEvents() && triggers_.AreOn(animator_.Owner());
    if (swings) Show(), triggers_.Pass();

    // The step counts in seconds of the clip. At double speed, a clip of 1 second has a pass of
    // 0.5, and a step takes 0.005 seconds of the frame.
    const double stretch = swings ? std::min(seconds, SwingStep * passSeconds / clip.Length()) : seconds;
    double left = stretch;
    const Playhead::Stop stop = playhead_.Advance(left, passSeconds, clip, PaceWhen(paced, swings));
    seconds -= stretch - left;
    // A speed of 2 halves the time of a fade; one below 1 does not lengthen it.
    faded_ += static_cast<float>((stretch - left) * std::max(1.0f, ValueOf(Now().speed, 1)));
    if (legs_.AreThere()) Step(stretch - left);
    // Comes before the playhead restarts or the state changes, as both ends must lie in the same
    // pass.
    if (animator_.rootMotion) Travel(mix, from, playhead_.At());
    if (stop == Playhead::Stop::Time) {
      if (seconds <= 0) return;
      continue;
    }
    --turns;
    if (stop == Playhead::Stop::Wait) {
      // The next frame plays what is left; anything above the limit is dropped.
      owed_ = std::min(seconds, MostOwed);
      return;
    }
    if (stop == Playhead::Stop::Event) {
      Show();  // what is done at this moment finds everything where it is then
      CallEvent(animator_.Owner(), clip, playhead_.LastEvent());
      // The event may have stopped the animator or begun it anew. Then `life` is out of date, and
      // the time left belongs to a run that is over.
      if (!animator_.IsRunning() || life != lives_) return;
    } else if (Now().loops) {
      playhead_.Restart();
    } else if (Now().stays) {
      return;
    } else {
      // What is left of the frame already belongs to the next state.
      Enter(Now().next, plan_->states[static_cast<size_t>(Now().next)].fade);
    }
  }
}

// Sources rise by `at`. With 0, 2 and 5 and a value of 3, the second and the third are mixed, the
// third with a weight of 1/3.
Animator::Playing::Mix Animator::Playing::MixOf(const AnimatorPlan::State& state) const {
  const auto& sources = state.sources;
  if (sources.size() == 1) return {&sources[0], &sources[0], 0};
  const float value = ValueOf(state.blend, 0);
  size_t next = 1;
  while (next + 1 < sources.size() && sources[next].at < value) ++next;
  return {&sources[next - 1], &sources[next], InverseLerp(sources[next - 1].at, sources[next].at, value)};
}

double Animator::Playing::PassSeconds(const AnimatorPlan::State& state, const Mix& mix) const {
  const float seconds = Lerp(mix.first->clip->Length(), mix.second->clip->Length(), mix.weight);
  const float rate = state.rate * ValueOf(state.speed, 1) * StepsToKeepPace(state, mix, seconds);
  // A rate of 0 makes the pass endless, so its progress stands still. A rate below 0 counts as 0.
  return double{seconds} / std::clamp(rate, 0.0f, FastestPlay);
}

// How much faster than written the steps have to be.
float Animator::Playing::StepsToKeepPace(const AnimatorPlan::State& state, const Mix& mix, float passSeconds) const {
  const float pace = ValueOf(state.pace, 0);
  if (pace <= 0) return 1;
  const auto way = [](const AnimatorPlan::Source* source) { return source->clip->Travel(source->clip->Length()).z; };
  const float ahead = Lerp(way(mix.first), way(mix.second), mix.weight) * size_ * animator_.Owner().Scale().z;
  // A pace of 3, a pass of 0.8 seconds and 1.2 units ahead need steps twice as fast; a pace of 6
  // would need 4 and gets 2.2. Clips that lead nowhere keep their own speed.
  return ahead > 0 ? std::clamp(pace * passSeconds / ahead, SlowestSteps, FastestSteps) : 1;
}

void Animator::Playing::Travel(const Mix& mix, double from, double to) {
  const auto way = [&](const AnimationClip& clip) {
    return clip.Travel(static_cast<float>(to) * clip.Length()) - clip.Travel(static_cast<float>(from) * clip.Length());
  };
  travelled_ += Lerp(way(*mix.first->clip), way(*mix.second->clip), mix.weight);
}

void Animator::Playing::React(double seconds) {
  for (size_t i = 0; i < reactions_.size(); ++i) {
    const AnimatorPlan::Reaction& reaction = plan_->reactions[i];
    float& time = reactions_[i];
    if (time >= 0) time += static_cast<float>(seconds);
    if (time > reaction.source.clip->Length()) time = -1, isShown_ = false;
    // Asked after the time has moved on, so a new reaction starts at exactly 0. One that is
    // playing begins again.
    if (std::exchange(parameters_[static_cast<size_t>(reaction.on)], 0.0f) != 0) time = 0;
  }
}

// ---- poses ----

void Animator::Playing::SampleState(const AnimatorPlan::State& state, double at, Poses& poses) const {
  // One buffer for all animators. It is set back to rest before use, since a clip writes only the
  // parts it moves.
  static Poses second;
  const Mix mix = MixOf(state);
  poses.assign(plan_->parts.size(), {});
  Sample(*mix.first, at, poses);
  if (mix.weight == 0) return;
  second.assign(plan_->parts.size(), {});
  Sample(*mix.second, at, second);
  MixIn(poses, second, mix.weight);
}

void Animator::Playing::Show() {
  static Poses shown, reaction;
  if (!posing_ || plan_->states.empty()) return;
  SampleState(Now(), playhead_.At(), poses_);
  // The weight of the old pose falls from 1 to 0 and is one half at half time. A fade of 0 does
  // not get here, so nothing is divided by it.
  if (faded_ < fade_) MixIn(poses_, before_, 1 - SmoothStep(faded_ / fade_));
  if (legs_.AreThere() && (state_ == legsState_ || Now().leavesLegs)) PutOnLegs(poses_);
  // Reactions go onto a copy; otherwise a later fade would start from a pose that still holds
  // them.
  shown = poses_;
  for (size_t i = 0; i < reactions_.size(); ++i) {
    if (reactions_[i] < 0) continue;
    const AnimatorPlan::Source& source = plan_->reactions[i].source;
    reaction.assign(plan_->parts.size(), {});
    Sample(source, reactions_[i] / source.clip->Length(), reaction);
    Add(shown, reaction);
  }
  figure_.Show(shown, size_);
  isShown_ = true;
}

// ---- legs ----

void Animator::Playing::Step(double seconds) {
  // The legs advance by the pass of their own state, whatever else is playing.
  const AnimatorPlan::State& state = StateOf(legsState_);
  legs_.GoOn(ValueOf(state.way, 0), static_cast<float>(seconds), seconds / PassSeconds(state, MixOf(state)));
}

void Animator::Playing::PutOnLegs(Poses& poses) const {
  static Poses stepping;
  const float share = ShareOfLegs(poses);
  if (share == 0) return;
  SampleState(StateOf(legsState_), state_ == legsState_ ? playhead_.At() : legs_.At(), stepping);
  legs_.PutOn(poses, stepping, share);
}

// Who stands puts his legs into the blow, who whirls takes them along, and who sits stays seated.
float Animator::Playing::ShareOfLegs(const Poses& poses) const {
  constexpr float Standing = 0.5f, Walking = 1.5f;  // units a second
  constexpr float Twisted = 45, Whirling = 90;      // degrees
  if (legsState_ != 0) return 1;
  const float turned = legs_.TurnOfHips(poses);
  // A pace of 1 gives 0.5 and hips turned by 67.5 degrees give 0.5, together 0.25. Either of them
  // at 0 leaves the legs to the state.
  return InverseLerp(Standing, Walking, ValueOf(StateOf(0).pace, 0)) * InverseLerp(Whirling, Twisted, turned);
}

// ---- the component ----

Animator::Animator() : playing_(std::make_unique<Playing>(*this)) {}
Animator::~Animator() = default;

Animator::Playing& Animator::Ready() const {
  // Compared at each use, so a new controller takes effect without being announced, and parameters
  // set before that are gone.
  if (!playing_->BelongsTo(controller)) playing_->Begin();
  return *playing_;
}

void Animator::OnEnabled() {
  if (restarts) Rebind();
}

void Animator::SetFloat(AnimatorParameter parameter, float value) {
  if (float* const found = Ready().Parameter(parameter)) playing_->Set(*found, value);
}
void Animator::SetFloat(AnimatorParameter parameter, float value, float dampSeconds, float deltaSeconds) {
  const float now = GetFloat(parameter);
  // When both times are equal, 37% of the difference stays: from 0 towards 10 it gets to 6.3. Two
  // half steps lead as far as a whole one, so the frame rate does not matter.
  SetFloat(parameter, dampSeconds > 0 ? value + (now - value) * std::exp(-deltaSeconds / dampSeconds) : value);
}
void Animator::ForgetEndings() { Ready().ForgetEndings(); }
float Animator::GetFloat(AnimatorParameter parameter) const {
  const float* const found = Ready().Parameter(parameter);
  return found ? *found : 0;
}

// Does not ask whether the state may follow; the next GoOn applies the rules from there.
void Animator::CrossFade(const std::string& state, float seconds) {
  const int found = Ready().Plan().FindState(state);
  if (found != None)
    playing_->Enter(found, seconds);
  else
    Log::Warning("[Animator] \"{0}\" has no state \"{1}\"", Owner().Name(), state);
}
bool Animator::IsIn(std::string_view state) const {
  const Playing& playing = Ready();
  return !playing.Plan().states.empty() && playing.Plan().FindState(state) == playing.State();
}
float Animator::Progress() const { return static_cast<float>(Ready().Progress()); }

void Animator::Rebind() { playing_->Begin(); }

void Animator::Update(float seconds) {
  Ready().GoOn(double{seconds} * speed, false);
  // An event may have ended the animator during GoOn.
  if (IsLive()) playing_->Show();
}

void Animator::Rest() { Ready().Rest(); }

Vector3 Animator::RootMotion() const {
  // The way of the last GoOn, scaled and turned with the object. It asks playing_ directly, so
  // reading it does not begin a new controller.
  return rootMotion ? Owner().Rotation() * (Owner().Scale() * playing_->Travelled()) : Vector3{};
}

void Animator::SetInSight(bool inSight) { playing_->SetPosing(inSight); }

// ---- the frame ----

struct AnimationStage {
  static void Run() {
    static std::vector<Ref<Animator>> animators;  // events may end some and make others
    animators.clear();
    for (Component* found = FirstOfType(TypeOf<Animator>()); found; found = NextOfType(*found))
      if (found->IsRunning()) animators.emplace_back(static_cast<Animator*>(found));
    // Asked again at its turn, as the event of an earlier one may have stopped it. One made
    // meanwhile waits for the next frame.
    for (const Ref<Animator>& animator : animators)
      if (animator && animator->IsRunning()) Guarded(*animator, "animation", [&] { Run(*animator); });
  }
  static void Run(Animator& animator) {
    animator.Ready().GoOn(double{Time::Delta()} * animator.speed, true);
    if (animator.IsLive()) animator.playing_->Show();
  }
};
static const Loop::Joined running(Stage::Animation, 0, &AnimationStage::Run);

}  // namespace engine
