// Leads the hero through a fight in the arena, as people with one thumb do.
//
//   const auto [dealt, taken] = Duellist(game, Duellist::Draw()).FightToTheEnd();
#pragma once
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "modes/arena/arena_mode.h"
#include "modes/arena/arena_spawner.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/support/running_game.h"

namespace game {

class Duellist {
 public:
  enum class Manner { Stands, StepsAside, RunsInCircles };

  Duellist(RunningGame& game, Manner manner) : game_(game), manner_(manner) {}

  struct Result {
    float dealt = 0, taken = 0;
  };
  Result FightToTheEnd() {
    ArenaMode& arena = *ArenaMode::Instance();
    Result fought;
    arena.OnPlayerDealDamage.Add(
        &RunningGame::Hero(), [&](float damage) { fought.dealt = damage; }, Listener);
    arena.OnPlayerTakeDamage.Add(
        &RunningGame::Hero(), [&](float damage) { fought.taken = damage; }, Listener);
    game_.RunUntil([&] { return Play(), arena.CurrentState() == ArenaState::Finished; }, 100);
    arena.OnPlayerDealDamage.Remove(&RunningGame::Hero(), Listener);
    arena.OnPlayerTakeDamage.Remove(&RunningGame::Hero(), Listener);
    game_.Steer({});
    return fought;
  }

  // Whoever has a blade runs from nobody.
  static Manner Draw() {
    constexpr float Shot = 4;
    const bool shoots = RunningGame::Hero().Loadout->GetCurrentMainWeaponRange() > Shot;
    return static_cast<Manner>(Random::Below(shoots ? 3 : 2));
  }

 private:
  static constexpr int Listener = 1;

  void Play() {
    constexpr double Reaction = 0.15;
    const auto rival = ArenaMode::Instance()->Spawner()->Opponent();
    if (!rival || Time::Now() < lookedAt_ + Reaction) return;
    lookedAt_ = Time::Now();
    const Vector3 way = (rival->Position() - RunningGame::Hero().Position()).Flat();
    game_.Steer(manner_ == Manner::RunsInCircles ? AroundTheHall(way) : Towards(way));
  }
  // Into reach; there he stands, or goes a step to either side and now and then back.
  Vector3 Towards(Vector3 way) {
    if (way.Length() > RunningGame::Hero().Loadout->GetCurrentMainWeaponRange()) return step_ = {}, way;
    if (manner_ == Manner::Stands || Time::Now() < stepEnd_) return step_;
    stepEnd_ = Time::Now() + Random::Between(0.3f, 0.9f);
    const Vector3 aside{way.z, 0, -way.x};
    const Vector3 steps[] = {{}, {}, aside, aside, -aside, -aside, -way};
    return step_ = Random::Pick(steps);
  }
  // Along the wall, away from the rival.
  static Vector3 AroundTheHall(Vector3 toRival) {
    constexpr float Radius = 16;
    const Vector3 out = RunningGame::Hero().Position() - FindFirst<ArenaMode>()->Position();
    const Vector3 around{out.z, 0, -out.x};
    const Vector3 onwards = Dot(around, toRival) > 0 ? -around : around;
    return onwards.Normalized() + out.Normalized() * ((Radius - out.Length()) * 0.3f);
  }

  RunningGame& game_;
  Manner manner_;
  double lookedAt_ = 0, stepEnd_ = 0;
  Vector3 step_;
};

}  // namespace game
