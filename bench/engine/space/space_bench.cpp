// Each figure is read as a ratio to the library's own, which stands before it.
#include <BulletCollision/btBulletCollisionCommon.h>
#include <DetourNavMeshQuery.h>
#include <benchmark/benchmark.h>

#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/scene.h"
#include "engine/base/time.h"
#include "engine/space/character_mover.h"
#include "engine/space/crowd.h"
#include "engine/space/nav_meshes.h"
#include "engine/space/queries.h"
#include "engine/space/world.h"

using namespace engine;

namespace {

// A field full of things at rest, over which triggers fly in circles.
constexpr int Resting = 2000, Moving = 300;
// Half the width of the field. Centres of flight stay within it, but a circle of radius 3 may lead
// a little beyond.
constexpr float HalfSide = 60;

// Centre and phase are drawn when a Flight is made. Both step benchmarks seed with 1 and make all
// resting things before the flights, so they get the same scene; another order in one of them
// would spoil the comparison.
struct Flight {
  Vector3 center = {Random::Between(-HalfSide, HalfSide), 1, Random::Between(-HalfSide, HalfSide)};
  float phase = Random::Between(0.0f, 2 * Pi);
  // Worked out from the step alone, so no error adds up. A step covers 0.05 * 3 = 0.15 units, and
  // a circle takes about 126 steps.
  Vector3 At(int step) const {
    const float angle = phase + static_cast<float>(step) * 0.05f;
    return center + Vector3{std::cos(angle), 0, std::sin(angle)} * 3;
  }
};

Vector3 RestingPlace() {
  return {Random::Between(-HalfSide, HalfSide), Random::Between(0.0f, 2.0f), Random::Between(-HalfSide, HalfSide)};
}

}  // namespace

static void BulletStep(benchmark::State& state) {
  Random::Seed(1);
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btCollisionWorld world(&dispatcher, &broadphase, &configuration);
  // Bullet then refreshes the bounds of active objects only, which is why each ball is activated
  // after it is moved.
  world.setForceUpdateAllAabbs(false);
  // Bullet takes half the lengths of the sides, so this is a cube of side 1, as wide as the ball.
  btBoxShape box({0.5f, 0.5f, 0.5f});
  btSphereShape ball(0.5f);
  std::vector<std::unique_ptr<btCollisionObject>> all;
  const auto add = [&](btCollisionShape& shape, Vector3 at, int flags, int group, int mask) {
    auto& object = all.emplace_back(std::make_unique<btCollisionObject>());
    object->setCollisionShape(&shape);
    object->setWorldTransform(btTransform(btQuaternion::getIdentity(), {at.x, at.y, at.z}));
    object->setCollisionFlags(flags);
    world.addCollisionObject(object.get(), group, mask);
  };
  // Group 1 looks only for group 2, so boxes are not paired with one another. Balls have mask 3,
  // which is 1 and 2 together, and meet both boxes and balls.
  for (int i = 0; i < Resting; ++i) add(box, RestingPlace(), btCollisionObject::CF_STATIC_OBJECT, 1, 2);
  std::vector<Flight> flights(Moving);
  for (const Flight& flight : flights)
    add(ball, flight.At(0), btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_NO_CONTACT_RESPONSE, 2, 3);
  int step = 0;
  for (auto _ : state) {
    ++step;
    for (size_t i = 0; i < flights.size(); ++i) {
      const Vector3 at = flights[i].At(step);
      // The balls were added after all the boxes, so ball i is at Resting + i.
      all[Resting + i]->getWorldTransform().setOrigin({at.x, at.y, at.z});
      all[Resting + i]->activate(true);
    }
    world.performDiscreteCollisionDetection();
  }
  state.counters["contacts"] = dispatcher.getNumManifolds();
}
BENCHMARK(BulletStep);

// Builds the scene of BulletStep out of scene objects and steps the world directly, without the
// rest of a frame. Moving the objects is part of the time, as it is there.
static void OurStep(benchmark::State& state) {
  ResetRun();
  Random::Seed(1);
  for (int i = 0; i < Resting; ++i) {
    const auto object = SceneObject::Make("rock");
    object->SetPosition(RestingPlace());
    object->Add<BoxCollider>();
  }
  std::vector<Flight> flights(Moving);
  std::vector<Ref<SceneObject>> flying;
  for (const Flight& flight : flights) {
    flying.push_back(SceneObject::Make("arrow"));
    flying.back()->SetPosition(flight.At(0));
    flying.back()->Add<SphereCollider>()->SetTrigger(true);
  }
  int step = 0;
  for (auto _ : state) {
    ++step;
    for (size_t i = 0; i < flights.size(); ++i) flying[i]->SetPosition(flights[i].At(step));
    World::Get().Step();
  }
  size_t contacts = 0;
  for (uint32_t i = 0; i < Resting + Moving; ++i) contacts += World::Get()[i].contacts.size();
  // A contact is listed with both of those that touch, so the sum counts it twice.
  state.counters["contacts"] = static_cast<double>(contacts / 2);
  ResetRun();
}
BENCHMARK(OurStep);  // at most 1.3 times BulletStep

// A mover on a hilly mesh among 30 others, as in a fight.
static void MoveOneCharacter(benchmark::State& state) {
  ResetRun();
  Random::Seed(1);
  constexpr int Side = 100;
  const auto surface = std::make_shared<MeshSurface>();
  // Lays down 101 by 101 points row by row, x running fastest. The triangles below count on this
  // order.
  for (int z = 0; z <= Side; ++z)
    for (int x = 0; x <= Side; ++x)
      surface->points.push_back({static_cast<float>(x - 50), Random::Between(0.0f, 0.3f), static_cast<float>(z - 50)});
  for (int z = 0; z < Side; ++z)
    for (int x = 0; x < Side; ++x) {
      // The point at x = 3, z = 2 is number 2 * 101 + 3 = 205, and the one behind it in the next
      // row is 306. The square becomes the triangles 205, 306, 206 and 206, 306, 307, both wound
      // the same way.
      const int corner = z * (Side + 1) + x, next = corner + Side + 1;
      for (const int point : {corner, next, corner + 1, corner + 1, next, next + 1})
        surface->triangles.push_back(point);
    }
  const auto ground = SceneObject::Make("ground");
  ground->SetLayer(Layers::Number("Map"));
  ground->Add<MeshCollider>()->SetSurface(surface);
  for (int i = 0; i < 30; ++i) {
    const auto wolf = SceneObject::Make("wolf");
    // Close around the origin, where the hero starts, so that its way leads among them.
    wolf->SetPosition({Random::Between(-15.0f, 15.0f), 1, Random::Between(-15.0f, 15.0f)});
    wolf->Add<CapsuleCollider>();
  }
  const auto hero = SceneObject::Make("hero")->Add<CharacterMover>();
  float angle = 0;
  for (auto _ : state) {
    angle += 0.01f;
    // Steps of 0.08 that turn by 0.01 make a circle of radius 8 if nothing is in the way. The
    // downward part, 0.032 a step, keeps pressing the hero onto the hills.
    hero->Move(Vector3{std::cos(angle), -0.4f, std::sin(angle)} * 0.08f);
  }
  ResetRun();
}
BENCHMARK(MoveOneCharacter);

static void RayThroughAHundred(benchmark::State& state) {
  ResetRun();
  Random::Seed(1);
  for (int i = 0; i < Resting; ++i) {
    const auto object = SceneObject::Make("rock");
    object->SetPosition(RestingPlace());
    object->Add<BoxCollider>();
  }
  float angle = 0;
  for (auto _ : state) {
    angle += 0.01f;
    // Level rays at half the height over which the rocks are strewn, each turned a little from the
    // last. Without DoNotOptimize the compiler could drop a result that nobody reads.
    benchmark::DoNotOptimize(Space::Ray({0, 1, 0}, {std::cos(angle), 0, std::sin(angle)}, 50));
  }
  ResetRun();
}
BENCHMARK(RayThroughAHundred);

// ---- navigation ----

// A field with houses and rocks, and a hundred pairs of places far from each other.
struct Village {
  // Both ends lie on the mesh and a complete path joins them, so the benchmarks need not deal with
  // places that cannot be reached.
  std::vector<std::pair<Vector3, Vector3>> trips;

  Village() {
    ResetRun();
    Random::Seed(1);
    const auto box = [](const char* layer, Vector3 at, Vector3 size) {
      const auto object = SceneObject::Make("box");
      object->SetLayer(Layers::Number(layer));
      object->SetPosition(at);
      object->Add<BoxCollider>()->SetSize(size);
    };
    box("Map", {0, -0.5f, 0}, {2 * HalfSide, 1, 2 * HalfSide});
    for (int i = 0; i < 200; ++i) {
      const float size = Random::Between(1.0f, 6.0f);
      box("Scenery", {Random::Between(-HalfSide, HalfSide), 1.5f, Random::Between(-HalfSide, HalfSide)},
          {size, 4, size});
    }
    // Must follow the boxes and come before the trips, which are looked for on the finished mesh.
    Navigation::BuildNow();
    // Draws pairs until a hundred are good. A pair is dropped if either place has no mesh within 5
    // units or if the path between them is not complete.
    while (trips.size() < 100) {
      const auto place = [] { return Navigation::Nearest(RestingPlace().Flat(), 5); };
      const auto from = place(), to = place();
      NavPath path;
      // The order matters: from and to may be empty and are opened only once both are known to be
      // there.
      if (from && to && Navigation::FindPath(*from, *to, path) && path.status == PathStatus::Complete)
        trips.emplace_back(*from, *to);
    }
  }
  ~Village() { ResetRun(); }
};

static void DetourPaths(benchmark::State& state) {
  const Village village;
  dtNavMeshQuery& query = NavMeshes::Get().ForPeople().Query();
  const dtQueryFilter& filter = NavMesh::FilterFor(AllAreas);
  // Holds the polygons of one path. Its size goes to findPath as the limit, so a longer way is cut
  // off there.
  std::array<dtPolyRef, NavMesh::LongestWay> way;
  for (auto _ : state) {
    for (const auto& [from, to] : village.trips) {
      const Vector3 reach{2, 4, 2};
      dtPolyRef start, end;
      Vector3 first, last;
      int count;
      // Detour plans between polygons, so both ends are first looked up; the search reaches 2
      // units sideways and 4 up and down.
      query.findNearestPoly(&from.x, &reach.x, &filter, &start, &first.x);
      query.findNearestPoly(&to.x, &reach.x, &filter, &end, &last.x);
      query.findPath(start, end, &first.x, &last.x, &filter, way.data(), &count, static_cast<int>(way.size()));
    }
  }
}
BENCHMARK(DetourPaths);

static void AgentsPlanInTurn(benchmark::State& state) {
  const Village village;
  std::vector<Ref<NavAgent>> agents;
  for (const auto& [from, to] : village.trips) {
    const auto object = SceneObject::Make("agent");
    object->SetPosition(from);
    agents.push_back(object->Add<NavAgent>());
  }
  for (auto _ : state) {
    for (size_t i = 0; i < agents.size(); ++i) {
      // Destinations are the same in each iteration, so the old path is cleared to have all
      // hundred planned again. The crowd is then stepped by no time at all until none is pending:
      // agents plan but do not walk, and the next iteration starts from the same places.
      agents[i]->ClearPath();
      agents[i]->SetDestination(village.trips[i].second);
    }
    while (std::ranges::any_of(agents, [](const auto& agent) { return agent->IsPathPending(); })) Crowd::Get().Step(0);
  }
}
BENCHMARK(AgentsPlanInTurn);  // at most 1.3 times DetourPaths

static void AHundredAgentsWalk(benchmark::State& state) {
  const Village village;
  std::vector<Ref<NavAgent>> agents;
  for (const auto& [from, to] : village.trips) {
    const auto object = SceneObject::Make("agent");
    object->SetPosition(from);
    agents.push_back(object->Add<NavAgent>());
  }
  for (auto _ : state) {
    // Agents that have arrived or have no path are sent on, each to the end of the next trip; the
    // last one takes that of trip 0. The 100 is the number of trips that Village collects.
    for (size_t i = 0; i < agents.size(); ++i)
      if (agents[i]->RemainingDistance() < 1 || !agents[i]->HasPath())
        agents[i]->SetDestination(village.trips[(i + 1) % 100].second);
    Crowd::Get().Step(0.02f);
  }
}
BENCHMARK(AHundredAgentsWalk);

static void BuildingOneTile(benchmark::State& state) {
  const Village village;
  const auto gate = SceneObject::Make("gate")->Add<NavObstacle>();
  for (auto _ : state) {
    // Lifts the gate to y = 5 and sets it down again by turns, so that each build finds an
    // obstacle that has moved.
    gate->Owner().SetPosition({8, gate->Position().y < 1 ? 5.0f : 0.0f, 8});
    Navigation::BuildNow();
  }
}
BENCHMARK(BuildingOneTile);
