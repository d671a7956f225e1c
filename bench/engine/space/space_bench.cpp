// Each figure is read as a ratio to the library's own, which stands before it.
#include <BulletCollision/btBulletCollisionCommon.h>
#include <benchmark/benchmark.h>

#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/scene.h"
#include "engine/base/time.h"
#include "engine/space/character_mover.h"
#include "engine/space/queries.h"
#include "engine/space/world.h"

using namespace engine;

namespace {

// A field full of things at rest, over which triggers fly in circles.
constexpr int Resting = 2000, Moving = 300;
constexpr float Field = 60;

struct Flight {
  Vector3 center = {Random::Between(-Field, Field), 1, Random::Between(-Field, Field)};
  float phase = Random::Between(0.0f, 2 * Pi);
  Vector3 At(int step) const {
    const float angle = phase + static_cast<float>(step) * 0.05f;
    return center + Vector3{std::cos(angle), 0, std::sin(angle)} * 3;
  }
};

Vector3 RestingPlace() {
  return {Random::Between(-Field, Field), Random::Between(0.0f, 2.0f), Random::Between(-Field, Field)};
}

}  // namespace

static void BulletStep(benchmark::State& state) {
  Random::Seed(1);
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btCollisionWorld world(&dispatcher, &broadphase, &configuration);
  world.setForceUpdateAllAabbs(false);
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
  for (int i = 0; i < Resting; ++i) add(box, RestingPlace(), btCollisionObject::CF_STATIC_OBJECT, 1, 2);
  std::vector<Flight> flights(Moving);
  for (const Flight& flight : flights)
    add(ball, flight.At(0), btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_NO_CONTACT_RESPONSE, 2, 3);
  int step = 0;
  for (auto _ : state) {
    ++step;
    for (size_t i = 0; i < flights.size(); ++i) {
      const Vector3 at = flights[i].At(step);
      all[Resting + i]->getWorldTransform().setOrigin({at.x, at.y, at.z});
      all[Resting + i]->activate(true);
    }
    world.performDiscreteCollisionDetection();
  }
  state.counters["contacts"] = dispatcher.getNumManifolds();
}
BENCHMARK(BulletStep);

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
  for (int z = 0; z <= Side; ++z)
    for (int x = 0; x <= Side; ++x)
      surface->points.push_back({static_cast<float>(x - 50), Random::Between(0.0f, 0.3f), static_cast<float>(z - 50)});
  for (int z = 0; z < Side; ++z)
    for (int x = 0; x < Side; ++x) {
      const int corner = z * (Side + 1) + x, next = corner + Side + 1;
      for (const int point : {corner, next, corner + 1, corner + 1, next, next + 1})
        surface->triangles.push_back(point);
    }
  const auto ground = SceneObject::Make("ground");
  ground->SetLayer(Layers::Number("Map"));
  ground->Add<MeshCollider>()->SetSurface(surface);
  for (int i = 0; i < 30; ++i) {
    const auto wolf = SceneObject::Make("wolf");
    wolf->SetPosition({Random::Between(-15.0f, 15.0f), 1, Random::Between(-15.0f, 15.0f)});
    wolf->Add<CapsuleCollider>();
  }
  const auto hero = SceneObject::Make("hero")->Add<CharacterMover>();
  float angle = 0;
  for (auto _ : state) {
    angle += 0.01f;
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
    benchmark::DoNotOptimize(Space::Ray({0, 1, 0}, {std::cos(angle), 0, std::sin(angle)}, 50));
  }
  ResetRun();
}
BENCHMARK(RayThroughAHundred);
