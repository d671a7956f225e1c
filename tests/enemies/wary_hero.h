// A hero who plays by itself against any boss: goes up to it, and walks out of what the ground warns of, as a player would.
#pragma once
#include <optional>

#include "engine/space/collider.h"
#include "tests/enemies/boss_fight.h"
#include "tests/support/marks.h"

namespace game {

struct WaryHero : Bosses {
  // One frame of its fight, and of whatever else there is.
  void Play(double frame, bool dodges) {
    constexpr double Reaction = 0.35;
    const std::optional<Vector3> out =
        dodges ? Marks::WayOut(hero->Position(), yard->Boss()->Position()) : std::nullopt;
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

  double warnedFor_ = 0;
};

}  // namespace game
