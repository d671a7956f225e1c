// A frame of a crowd, without drawing: 200 by 200 units with 300 obstacles, and walkers that chase a moving target,
// make way for one another, touch it, and look around six times a second.
#include <DetourCrowd.h>
#include <benchmark/benchmark.h>

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/base/time.h"
#include "engine/space/nav_agent.h"
#include "engine/space/nav_meshes.h"
#include "engine/space/queries.h"

using namespace engine;

namespace {

// Times the engine's walkers beside Detour's own crowd, and then hunters whose prey is within
// reach or on a ledge. A Pasture comes first in each benchmark: it resets the run, seeds the
// random numbers, lays out the field and builds the mesh on which walkers are then placed. Prey
// moves by simulated time, not by the clock, so its way does not depend on how fast the machine
// is. Both kinds of crowd run 600 frames, ten simulated seconds, before timing starts, so that the
// walkers are already under way.
constexpr float HalfSide = 100, FrameLength = 1 / 60.0f;

// Braces evaluate from left to right, so x is drawn before z and a seed gives the same places
// again.
Vector3 SomewhereOnTheField() {
  return {Random::Between(-HalfSide, HalfSide), 0, Random::Between(-HalfSide, HalfSide)};
}
// Runs after its prey.
class Chaser final : public Component {
 public:
  void OnStarted() override { agent_ = Get<NavAgent>(); }
  void OnUpdate() override {
    // Asked anew in every frame, though the prey has moved but a little: this is the load that the
    // agents must bear.
    agent_->SetDestination(prey->Position());
    // Only the looking is held back to six times a second; the chase above is not.
    if (Time::Now() < looksAt_) return;
    looksAt_ = Time::Now() + 1 / 6.0;
    std::array<Ref<Collider>, 16> found;
    seen += Space::OverlapSphere(Position(), 2, found);
    const Vector3 eyes = Position() + Vector3::Up(), way = prey->Position() - Position();
    // The ray starts one unit up but takes its direction from foot to foot, so it runs level when
    // both stand equally high. It ends at the prey or after 15 units, whichever is nearer.
    seen += Space::Ray(eyes, way, std::min(way.Length(), 15.0f), LayerMask::All(), Triggers::Ignored).has_value();
  }
  Ref<SceneObject> prey;
  size_t seen = 0;

 private:
  Ref<NavAgent> agent_;
  // Drawn for each walker, so that they do not all look in the same frame. It uses up a number of
  // the seeded sequence, which shifts where later walkers are placed.
  double looksAt_ = Random::Between(0.0f, 0.2f);
};

// Must be declared before whatever uses the field: it is then destroyed last, and its reset ends
// the run.
struct Pasture {
  Pasture() {
    ResetRun();
    Random::Seed(1);
    const auto box = [](const char* layer, Vector3 at, Vector3 size) {
      const auto object = SceneObject::Make("box");
      object->SetLayer(Layers::Number(layer));
      object->SetPosition(at);
      object->Add<BoxCollider>()->SetSize(size);
    };
    // One unit thick with its centre at -0.5, so the top lies at y = 0, the height at which places
    // are drawn.
    box("Map", {0, -0.5f, 0}, {2 * HalfSide, 1, 2 * HalfSide});
    for (int i = 0; i < 300; ++i) {
      const float size = Random::Between(1.0f, 6.0f);
      // Reaches from y = -0.5 to 3.5: sunk into the ground, with no gap beneath it.
      box("Scenery", SomewhereOnTheField() + Vector3{0, 1.5f, 0}, {size, 4, size});
    }
    Navigation::BuildNow();
  }
  ~Pasture() { ResetRun(); }
};

}  // namespace
COMPONENT(Chaser)

static void RunWithWalkers(benchmark::State& state, int64_t count, Vector3 (*preyAt)(double time)) {
  const auto prey = SceneObject::Make("prey");
  prey->SetLayer(Layers::Number("Player"));
  prey->Add<SphereCollider>();
  for (int64_t i = 0; i < count; ++i) {
    const auto walker = SceneObject::Make("walker");
    walker->SetLayer(Layers::Number("EnemyHitbox"));
    // A drawn point may lie inside an obstacle, so the walker starts at the nearest place on the
    // mesh. The result is used unchecked: the field must have such a place within 20 units.
    walker->SetPosition(*Navigation::Nearest(SomewhereOnTheField(), 20));
    const auto agent = walker->Add<NavAgent>();
    agent->stoppingDistance = 1, agent->speed = 4.5f;
    const auto touch = walker->Add<CapsuleCollider>();
    touch->SetTrigger(true), touch->SetCenter(Vector3::Up());
    // The prey is set before the first frame, since OnUpdate uses it without asking whether it is
    // there.
    walker->Add<Chaser>()->prey = prey;
  }
  double time = 0;
  const auto frame = [&] {
    prey->SetPosition(preyAt(time += FrameLength));
    Loop::RunFrame(FrameLength);
  };
  for (int i = 0; i < 600; ++i) frame();
  for (auto _ : state) frame();
}

static Vector3 InAWideCircle(double time) {
  // At radius 50 this makes 6 units a second, faster than the walkers' 4.5, so the chase does not
  // end by catching up from behind.
  const auto angle = static_cast<float>(time) * 0.12f;
  return *Navigation::Nearest({50 * std::cos(angle), 0, 50 * std::sin(angle)}, 20);
}

// The library's own crowd on the same mesh: it only walks and makes way, and hears of the target six times a second.
static void WalkersOfDetour(benchmark::State& state) {
  const Pasture pasture;
  const dtNavMeshQuery& query = NavMeshes::Get().ForPeople().Query();
  const auto count = static_cast<int>(state.range(0));
  dtCrowd crowd;
  // Detour's crowd wants a mesh it may change, while the query hands out a const one.
  crowd.init(count, 0.5f, const_cast<dtNavMesh*>(query.getAttachedNavMesh()));
  dtCrowdAgentParams form{};
  form.radius = 0.5f, form.height = 2, form.maxAcceleration = 8, form.maxSpeed = 4.5f;
  form.collisionQueryRange = 6, form.pathOptimizationRange = 15, form.obstacleAvoidanceType = 1;
  form.updateFlags =
      DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO | DT_CROWD_OBSTACLE_AVOIDANCE;
  for (int i = 0; i < count; ++i) {
    const Vector3 place = *Navigation::Nearest(SomewhereOnTheField(), 20);
    // Detour reads three floats from this address, so x, y and z must lie next to each other in
    // Vector3.
    crowd.addAgent(&place.x, &form);
  }
  int frames = 0;
  const auto frame = [&] {
    const Vector3 target = InAWideCircle(++frames * FrameLength), reach{2, 4, 2};
    // Each frame serves one walker in ten: frame 13 serves 3, 13, 23 and so on. Agents are never
    // removed, so their numbers run from 0 to count - 1.
    for (int i = frames % 10; i < count; i += 10) {
      dtPolyRef polygon = 0;
      Vector3 place;
      query.findNearestPoly(&target.x, &reach.x, crowd.getFilter(0), &polygon, &place.x);
      crowd.requestMoveTarget(i, polygon, &place.x);
    }
    crowd.update(FrameLength, nullptr);
  };
  for (int i = 0; i < 600; ++i) frame();
  for (auto _ : state) frame();
}

static void Walkers(benchmark::State& state) {
  const Pasture pasture;
  RunWithWalkers(state, state.range(0), &InAWideCircle);
}

static void Sizes(benchmark::internal::Benchmark* all) {
  // The fixed number of iterations makes both crowds run through the same 20 seconds of the
  // target's way at every size.
  for (const int64_t count : {30, 60, 120, 240, 480}) all->Arg(count)->Unit(benchmark::kMicrosecond)->Iterations(1200);
}
BENCHMARK(WalkersOfDetour)->Apply(&Sizes);
BENCHMARK(Walkers)->Apply(&Sizes);  // at most half of WalkersOfDetour, at every size

// Prey that walks up and down, on the ground or on a ledge that nobody can reach.
static void HuntersOf(benchmark::State& state, float height) {
  const Pasture pasture;
  const auto ledge = SceneObject::Make("ledge");
  ledge->SetLayer(Layers::Number("Map"));
  // The box is 2 high, so its top lies exactly at the given height.
  ledge->SetPosition({0, height - 1, 0});
  ledge->Add<BoxCollider>()->SetSize({30, 2, 6});
  // The mesh that Pasture built does not know the ledge yet.
  Navigation::BuildNow();
  RunWithWalkers(state, 60, [](double time) {
    // Swings between x = -10 and 10, well within the ledge's 30 units. The ray falls from y = 8
    // and sets the prey on the first walkable thing below.
    const Vector3 place{PingPong(static_cast<float>(time) * 3, 20) - 10, 8, 0};
    return Space::Ray(place, {0, -1, 0}, 20, Layers::Walkable())->point;
  });
}
static void HuntersOfPreyInReach(benchmark::State& state) { HuntersOf(state, 0.02f); }
static void HuntersOfPreyOnALedge(benchmark::State& state) { HuntersOf(state, 5); }
BENCHMARK(HuntersOfPreyInReach)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK(HuntersOfPreyOnALedge)->Unit(benchmark::kMicrosecond)->Iterations(1200);  // at most twice the one above
