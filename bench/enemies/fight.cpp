// What 30 enemies cost that fight the hero on the first map, without drawing: their bodies alone (contacts, navigation,
// animation), what thinking and fighting add to that, and what 100 more add that are far away.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <numeric>

#include "config/config_holder.h"
#include "culling/distance_culling_manager.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/space/nav_agent.h"
#include "player/health/player_health.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "world/ground.h"

using namespace game;

namespace {

// Times the frames of a freshly built map with a chosen crowd on it, and gets the cost of a part
// as the difference between two such times. FrameWith keeps the order: the map loads and gets its
// navigation and its hero, then Bring places enemies, then Frame lets them gather and measures.
// Puppet stands in for an enemy's mind and movement, so that a crowd without minds still walks,
// turns and strikes. Everything is placed around this point, where the hero stands.
constexpr Vector3 Middle{4, 0, -84};
constexpr float FrameLength = 1 / 60.0f;

// Keeps x and z and takes the height from the ground. There must be ground below the place, as the
// result is used without asking.
Vector3 OnGround(Vector3 place) { return {place.x, Ground::Below(place)->HeightAt(place), place.z}; }

// A body without a mind: it runs up to the hero and strikes now and then.
class Puppet final : public Component {
 public:
  void OnCreated() override {
    agent_ = Get<NavAgent>();
    animator_ = GetInChildren<Animator>();
    animator_->rootMotion = true;
    // The agent's speed and the animation's pace get the same 3 in one assignment.
    animator_->SetFloat("pace", agent_->speed = 3);
  }
  void OnUpdate() override {
    // Flat, so that a difference in height counts neither for the distance nor for the facing.
    const Vector3 hero = PlayerInstance::Instance()->Position(), way = (hero - Position()).Flat();
    const bool isNear = way.Length() < 1.8f;
    agent_->SetStopped(isNear);
    // A new path only in one frame of nine, which is six or seven times a second at 60 frames.
    if (!isNear && Time::Frame() % 9 == 0) agent_->SetDestination(hero);
    animator_->SetFloat("vel", isNear ? 0 : 1);
    Owner().SetForward(way);
    if (isNear && Random::Below(150) == 0) animator_->SetTrigger("Attack");
  }
  // The step that the animation made goes through the agent, and the body is put where the agent
  // says.
  void OnAfterAnimation() override { Owner().SetPosition(agent_->Carry(animator_->RootMotion())); }

 private:
  Ref<NavAgent> agent_;
  Ref<Animator> animator_;
};

struct Map {
  Map() {
    // One round of Fight builds four maps in turn, so each starts by resetting the run.
    ResetRun();
    Log::SetListener([](Log::Level, std::string_view) {});
    ContentFiles::SetFolders({"content", "tests/content"});
    Loop::SetDrawing(false);
    Scene::Make("Bench")->Wake();
    SceneObject::Make("Config")->Add<ConfigHolder>();
    Instantiate(Templates::Get("map_culling"));
    Scenes::SetPriority(LoadingPriority::High);
    for (const char* part : {"World_01_Biome_01", "World_01_Biome_01_South"}) {
      const auto load = Scenes::Load(part);
      // Loading goes on while frames run, so frames are run until this part is complete; the next
      // one is asked for only then.
      while (load->Progress() < 1) {
        WaitForWorkers();
        Loop::RunFrame(FrameLength);
      }
    }
    // After both parts are in, and before Bring looks for places on it.
    Navigation::BuildNow();
    const auto hero = Instantiate(Templates::Get<PlayerInstance>("characters/scarf"), OnGround(Middle), {});
    hero->AnimationHandler->EnableSleep(false);
  }
  void Bring(int count, Vector3 middle, float spread, bool minded) {
    const char* const kinds[] = {"enemies/slime", "enemies/sporecap", "enemies/tusker"};
    // The index moves on only once a place is found. A miss draws another offset, so exactly
    // `count` enemies come, provided that there is walkable ground within the spread.
    for (int i = 0; i < count;) {
      const Vector3 offset{Random::Between(-spread, spread), 0, Random::Between(-spread, spread)};
      const auto place = Navigation::Nearest(OnGround(middle + offset), 1);
      if (!place) continue;
      // Kinds take turns: 0, 1, 2 are slime, sporecap, tusker, with the records 1, 2, 3. Thirty
      // enemies are ten of each.
      const int kind = i++ % 3;
      const auto enemy = Instantiate(Templates::Get<EnemyBase>(kinds[kind]), *place, {});
      // True for the near crowd with its spread of 8, not for the far one with 30, which keeps its
      // own radii.
      if (spread < 10) enemy->enemyAI->detectionRadius = 40, enemy->enemyAI->activeAreaRadius = 0;  // they all come
      enemy->PrepareForSpawn({}, *place, {});
      enemy->InitData(Config().GetConfig(kind + 1), {});
      if (minded) continue;
      // The enemy is fully set up first, then loses its mind and movement, and the puppet moves
      // what is left.
      Destroy(Ref<Component>(enemy->enemyAI)), Destroy(Ref<Component>(enemy->movementHandler));
      enemy->Owner().Add<Puppet>();
    }
  }
  // Microseconds of a usual frame, when all have come.
  double Frame() {
    const auto frame = [] {
      // Healed before each frame, so that the hero outlasts the 1500 frames; the check below
      // throws if it fell all the same.
      PlayerInstance::Instance()->Health->Heal(1e6f);
      Loop::RunFrame(FrameLength);
    };
    // Ten seconds of the game for the crowd to arrive, not measured.
    for (int i = 0; i < 600; ++i) frame();
    std::vector<double> times(900);
    for (double& time : times) {
      const auto start = std::chrono::steady_clock::now();
      frame();
      time = std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count();
    }
    if (PlayerInstance::Instance()->IsDead()) throw std::runtime_error("the fight is over");
    std::ranges::sort(times);
    // The second quarter of the sorted times: of 900, those from 225 to 449. Neither the quickest
    // frames nor anything above the median counts.
    const auto usual = std::span(times).subspan(times.size() / 4, times.size() / 4);  // others use this machine too
    return std::accumulate(usual.begin(), usual.end(), 0.0) / static_cast<double>(usual.size());
  }
};

double FrameWith(int near, bool minded, int far) {
  Map map;
  map.Bring(near, Middle, 8, minded);
  // Centred 90 to the north of the hero, so even with the spread of 30 they stay some 60 away.
  map.Bring(far, Middle + Vector3{0, 0, 90}, 30, minded);
  return map.Frame();
}

// `thinking` stays below 1, and `far` below 0.05.
void Fight(benchmark::State& state) {
  for (auto _ : state) {
    // If empty is 400, bodies 1000, whole 1500 and far 420, then thinking is 500 / 600 = 0.83, and
    // far is 20 / 1500 = 0.013.
    const double empty = FrameWith(0, false, 0), bodies = FrameWith(30, false, 0), whole = FrameWith(30, true, 0),
                 far = FrameWith(0, true, 100);
    state.counters["bodies_us"] = bodies - empty;
    state.counters["thinking_us"] = whole - bodies;
    state.counters["thinking"] = (whole - bodies) / (bodies - empty);
    state.counters["far"] = (far - empty) / whole;
    state.counters["world_us"] = empty;
  }
}
BENCHMARK(Fight)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
COMPONENT(Puppet)
