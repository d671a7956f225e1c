// A hero who plays by itself against any boss: goes up to it, and walks out of what the ground warns of, as a player would.
#pragma once
#include <optional>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"
#include "tests/enemies/boss_fight.h"

namespace game {

struct WaryHero : Bosses {
  // One frame of its fight, and of whatever else there is.
  void Play(double frame, bool dodges) {
    constexpr double Reaction = 0.35;
    const std::optional<Vector3> out = dodges ? WayOut() : std::nullopt;
    warnedFor_ = out ? warnedFor_ + frame : 0;
    if (out)
      Walk(warnedFor_ > Reaction ? *out : Vector3{});
    else
      Walk(dodges && yard->Boss()->combatHandler->IsPerformingAttack() ? Vector3{} : WayToBoss());
    hero->MovementController->SetExternalInputPreference(true);  // it also stands by itself
    game.Frame(frame);
  }
  // It can be struck all day.
  void MakeImmortal() {
    hero->Stats->SetBaseValue(StatType::MaxHealth, 1e7f);
    hero->Stats->SetBaseValue(StatType::HealthRegen, 0);
    hero->Health->ResetHealth();
  }

 private:
  Vector3 WayToBoss() const {
    constexpr float Near = 1.3f;
    const Vector3 way = (yard->Boss()->Position() - hero->Position()).Flat();
    const auto body = yard->Boss()->Get<CapsuleCollider>();
    return way.Length() > Near + body->Radius() * body->Owner().Scale().x ? way.Normalized() : Vector3{};
  }

  // The shortest that does not lead through the boss; none: it is safe where it stands.
  std::optional<Vector3> WayOut() const {
    std::optional<Vector3> best;
    float least = INFINITY;
    const Vector3 boss = (yard->Boss()->Position() - hero->Position()).Flat().Normalized(), aside{boss.z, 0, -boss.x};
    for (const auto& warning : FindAll<EnemyAttackIndicatorObject>()) {
      if (!warning->Get<ParticleEffect>()->IsAlive()) continue;
      const SceneObject& area = warning->Owner();
      const Vector3 size = area.Scale(),
                    here = (area.Rotation().Inverse() * (hero->Position() - area.Position())).Flat();
      const auto consider = [&](Vector3 way, float left) {
        if (left < least && Dot(way, boss) < 0.5f) best = way, least = left;
      };
      constexpr float Body = 0.45f;
      if (size.x == size.y && size.x == size.z) {  // a circle
        const float left = size.x / 2 + Body - here.Length();
        if (left <= 0) continue;
        consider(area.Rotation() * (here.Length() > 0.05f ? here.Normalized() : Vector3::Right()), left);
        for (const float side : {-1.0f, 1.0f})
          consider(aside * side, left + 1 - side * Dot(hero->Position() - area.Position(), aside) / size.x);
      } else if (std::abs(here.x) < size.x / 2 + Body && std::abs(here.z) < size.z / 2 + Body) {
        for (const float side : {-1.0f, 1.0f}) {
          consider(area.Rotation() * Vector3{side, 0, 0}, size.x / 2 + Body - side * here.x);
          consider(area.Rotation() * Vector3{0, 0, side}, size.z / 2 + Body - side * here.z);
        }
      }
    }
    return best;
  }

  double warnedFor_ = 0;
};

}  // namespace game
