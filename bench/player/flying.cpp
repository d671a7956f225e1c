// What 40 arrows and 10 spells cost a frame among 60 enemies, without drawing, beside things that only move and look
// around as often. `ratio` stays below 2, and nothing is allocated.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <numeric>

#include "combat/launched/beat.h"
#include "core/pool_extensions.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/space/queries.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "player/weapons/zones/player_area_damage_zone.h"
#include "tests/support/allocations.h"
#include "tests/support/made_enemy.h"

using namespace game;

namespace {

// Both the bare and the real objects are built from these numbers, so a change here keeps them
// comparable: at 1/60 s a frame, speed 12 moves an arrow 0.2 units.
constexpr float FrameLength = 1 / 60.0f, Side = 12, Tick = 0.025f, ZoneTick = 0.3f, Speed = 12, Range = 12;
constexpr int Arrows = 40, Spells = 10, Enemies = 60;
const char *const Arrow = "projectiles/javelin", *const Spell = "zones/spell";

Vector3 Somewhere() { return {Random::Between(-Side, Side), 0, Random::Between(-Side, Side)}; }
void PutSomewhere(SceneObject& object) {
  object.SetPlace(Somewhere() + Vector3::Up() * 0.5f, Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0));
}

// The same objects, which only do what no projectile and no zone can do without.
class Bare final : public Component {
 public:
  void OnUpdate() override {
    std::array<Ref<Collider>, 32> found;
    // The shape decides which part an object plays: with a collider it flies and looks around like
    // an arrow, without one it stands still and looks around like a spell.
    if (shape) {
      Owner().SetPosition(Position() + Owner().Forward() * (Speed * Time::Delta()));
      // The distance is taken from the middle of the field, not from where the flight began. A
      // corner of the square lies about 17 units out, so an object put down there may be moved
      // again in the next frame.
      if (Position().Flat().Length() > Range) PutSomewhere(Owner());
      if (ticks_.IsDue(Tick)) seen += Space::OverlapCollider(*shape, found, LayerMask::Of("Enemy", "Player"));
    } else if (ticks_.IsDue(ZoneTick)) {
      seen += Space::OverlapSphere(Position(), 2, found, LayerMask::Of("Enemy", "Player"));
    }
  }
  Ref<Collider> shape;
  size_t seen = 0;

 private:
  Beat ticks_;
};

struct Field {
  // The generator is seeded alike for each field, so the places of the 60 enemies are drawn from
  // the same numbers in every measurement.
  Field() {
    ResetRun();
    Random::Seed(1);
    ContentFiles::SetFolders({"content", "tests/content"});
    Loop::SetDrawing(false);
    Scene::Make("Bench")->Wake();
    anArrow = Templates::Get<PlayerProjectile>(Arrow), aSpell = Templates::Get<PlayerAreaDamageZone>(Spell);
    // Arrows and spells have a base damage of 1, so with 1e30 health the enemies outlast the
    // measurement and their number stays the same.
    for (int i = 0; i < Enemies; ++i) MakeTarget(Somewhere())->SetOverrideHealth(1e30f);
    const auto body = SceneObject::Make("hero");
    hero = body->Add<PlayerInstance>();
    weapon = SceneObject::Make("bow")->Add<PlayerWeaponInstance>();
    // The listener keeps a pointer to this field, which must therefore stay where it is for as
    // long as blows can come.
    weapon->AttackHitEnemy.Add(&*weapon, [this](const WeaponHitEventData&) { ++blows; });
  }
  void BringBare() {
    for (int i = 0; i < Arrows + Spells; ++i) {
      const auto object = Instantiate(Templates::Get(i < Arrows ? Arrow : Spell));
      PutSomewhere(*object);
      // Bare takes the place of the Launched component, whose cost must not be counted here.
      Destroy(Ref<Component>(object->Get<Launched>()));
      object->Add<Bare>()->shape = object->Get<Collider>();
    }
  }
  // Makes room only: the references are empty, so the first Frame launches all of them.
  void BringWhole() { arrows.resize(Arrows), spells.resize(Spells); }
  // New ones come for those that have ended.
  void Frame() {
    // Both lists stay empty unless BringWhole was called, so an empty or a bare field goes
    // straight to the loop.
    for (auto& arrow : arrows)
      if (!arrow || !arrow->IsAtWork()) {
        arrow = PoolExtensions::GetFromPool(anArrow, true);
        PutSomewhere(arrow->Owner());
        arrow->Launch({.sourceAttacker = hero,
                       .sourceWeapon = weapon,
                       .projectileRange = Range,
                       .payload = {.BaseDamage = 1},
                       .speed = Speed,
                       .lifetime = 5,
                       .pierce = 100,
                       .dealDamageRate = Tick});
      }
    for (auto& spell : spells)
      if (!spell || !spell->IsAtWork()) {
        spell = PoolExtensions::GetFromPool(aSpell, true);
        spell->Owner().SetPosition(Somewhere());
        spell->Launch({.sourceAttacker = hero,
                       .sourceWeapon = weapon,
                       .payload = {.BaseDamage = 1},
                       .areaRadius = 2,
                       .tickInterval = ZoneTick,
                       .lifetime = 3});
      }
    Loop::RunFrame(FrameLength);
  }
  // Microseconds of a usual frame.
  double Measure() {
    // Five seconds of game time run first, so that what is made once, such as pooled objects, is
    // there before times and allocations are counted.
    for (int i = 0; i < 300; ++i) Frame();
    const Allocations allocated;
    std::vector<double> times(1200);
    for (double& time : times) {
      const auto start = std::chrono::steady_clock::now();
      Frame();
      time = std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count();
    }
    // The one taken off is the buffer of times, which is made after the count has begun.
    allocations = allocated.Count() - 1;
    std::ranges::sort(times);
    // Of 1200 sorted times the first 1080 are kept, so the slowest tenth doesn't touch the mean.
    const auto usual = std::span(times).first(times.size() * 9 / 10);  // others use this machine too
    return std::accumulate(usual.begin(), usual.end(), 0.0) / static_cast<double>(usual.size());
  }

  Ref<PlayerInstance> hero;
  Ref<PlayerWeaponInstance> weapon;
  Ref<PlayerProjectile> anArrow;  // templates
  Ref<PlayerAreaDamageZone> aSpell;
  std::vector<Ref<PlayerProjectile>> arrows;
  std::vector<Ref<PlayerAreaDamageZone>> spells;
  int64_t allocations = 0;
  int blows = 0;
};

void Flying(benchmark::State& state) {
  for (auto _ : state) {
    // The cost of the enemies and the loop alone, taken off both results so that the ratio
    // compares just the flying objects. With 100 for empty, 150 for bare and 180 for whole it is
    // 80 / 50 = 1.6.
    const double empty = Field().Measure();
    Field bare;
    bare.BringBare();
    const double least = bare.Measure() - empty;
    Field whole;
    whole.BringWhole();
    const double all = whole.Measure() - empty;
    state.counters["ratio"] = all / least;
    state.counters["bare_us"] = least;
    state.counters["whole_us"] = all;
    state.counters["blows"] = whole.blows;
    state.counters["allocations"] = static_cast<double>(whole.allocations);
  }
}
// Counters are assigned, not added up, so the report shows the last of the three rounds.
BENCHMARK(Flying)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
COMPONENT(Bare)
COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)
