// A frame in which 60 fighters of 15 parts walk, strike and flinch, with their events: at most 1,600 microseconds, a
// tenth of a frame.
#include <benchmark/benchmark.h>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/motion/animator.h"

using namespace engine;

namespace {

// Times whole frames of sixty animated bodies, once in sight and once out of it. MakeBody builds a
// tree of named, empty parts, and Fight puts a Fighter and an Animator on each root before the
// first frame runs. From then on each frame sets one trigger on one body, and the animators
// advance inside Loop::RunFrame. Fighter is the receiver of the attack events and does no more
// than count them, so its own work hardly adds to the figure.
class Fighter : public Component {
 public:
  void OnAttackStartEvent() { ++heard; }
  void OnAttackHitEvent() { ++heard; }
  void OnAttackEndEvent() { ++heard; }
  CALLABLE(Fighter, OnAttackStartEvent, OnAttackHitEvent, OnAttackEndEvent)
  int heard = 0;
};

// The shape alone: what it looks like is not measured here.
Ref<SceneObject> MakeBody() {
  const auto body = SceneObject::Make("Body");
  const auto add = [](const char* name, Ref<SceneObject> parent, Vector3 place) {
    const auto part = SceneObject::Make(name, parent);
    part->SetLocalPosition(place);
    return part;
  };
  const auto hips = add("Hips", body, {0, 0.49f, 0}), torso = add("Torso", hips, {0, 0.07f, 0});
  add("Eyes", add("Head", torso, {0, 0.43f, 0}), {0, 0.26f, 0});
  for (const std::string side : {"Left", "Right"}) {
    // Arms hang at the full offset and legs at half of it, so the left arm is at x = -0.2 and the
    // left leg at -0.1.
    const float x = side == "Left" ? -0.2f : 0.2f;
    const auto forearm =
        add((side + "Forearm").c_str(), add((side + "Arm").c_str(), torso, {x, 0.36f, 0}), {0, -0.19f, 0});
    add((side + "Hand").c_str(), forearm, {0, -0.19f, 0});
    const auto shin = add((side + "Shin").c_str(), add((side + "Leg").c_str(), hips, {x / 2, 0, 0}), {0, -0.19f, 0});
    add((side + "Foot").c_str(), shin, {0, -0.19f, 0});
  }
  return body;
}

}  // namespace
COMPONENT(Fighter)

static void Fight(benchmark::State& state, bool isSeen) {
  ContentFiles::SetFolders({"content"});
  std::vector<Ref<Animator>> fighters;
  for (int i = 0; i < 60; ++i) {
    const auto body = MakeBody();
    body->Add<Fighter>();
    fighters.push_back(body->Add<Animator>());
    fighters.back()->controller = AnimatorController::Load("enemy_biped");
    // Gives the speeds 0, 0.25, 0.5, 0.75 and 1 to twelve fighters each.
    fighters.back()->SetFloat("vel", static_cast<float>(i % 5) * 0.25f);
    fighters.back()->SetInSight(isSeen);
  }
  int frame = 0;
  for (auto _ : state) {
    // Setting the trigger is left out of the time; what it sets off in the frame is not.
    state.PauseTiming();
    Ref<Animator>& next = fighters[static_cast<size_t>(++frame % 60)];
    // Sixty divides by three, so a fighter gets the same trigger at each turn: numbers 0, 3, 6 and
    // so on flinch, the other forty strike.
    next->SetTrigger(frame % 3 ? "Attack" : "TakeDamage");
    state.ResumeTiming();
    Loop::RunFrame(1 / 60.0);
  }
  ResetRun();
}
static void SixtyFighters(benchmark::State& state) { Fight(state, true); }
static void SixtyHiddenFighters(benchmark::State& state) { Fight(state, false); }
BENCHMARK(SixtyFighters)->Unit(benchmark::kMicrosecond);
BENCHMARK(SixtyHiddenFighters)->Unit(benchmark::kMicrosecond);  // at most a tenth of those who are seen
