// A player who has all that some days of play bring, in a game mode: he goes for the nearest enemy, and steps out of half
// of what the ground warns of.
//
//   ModePlayer player(*ModePlayer::Find("week"), seed);
//   while (...) player.Lead(), player.Play().Game().Frame();
#pragma once
#include <algorithm>
#include <cstdlib>
#include <string_view>

#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/random.h"
#include "engine/space/collider.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "tests/config/balance_player.h"
#include "tests/config/self_play.h"
#include "tests/support/marks.h"

namespace game {

// How far he has come.
struct PlayerKind {
  const char* name;
  int boss;      // that he has just beaten
  double hours;  // played since then: one a day
  int gems = 0;  // paid for
};

class ModePlayer {
 public:
  using Kind = PlayerKind;
  static constexpr int LastMap = 3, OldSentinel = 19, TowerGuardian = 25, Chimera = 24;
  static constexpr Kind Kinds[] = {
      {"opening", TowerGuardian, 0},       {"raid_opens", OldSentinel, 0}, {"all_maps", Chimera, 0},
      {"third_day", TowerGuardian, 3},     {"week", TowerGuardian, 7},     {"month", TowerGuardian, 30},
      {"paying", TowerGuardian, 30, 20000}};
  static const Kind& Find(std::string_view name) { return *std::ranges::find(Kinds, name, &Kind::name); }

  ModePlayer(const Kind& kind, uint64_t seed)
      : play_({.map = LastMap, .seed = seed, .past = [&kind](BalancePlayer& player) { Grow(player, kind); }}) {
    play_.LookAfter();
    play_.Game().Run(1);
  }

  void Lead() {
    constexpr double Attention = 1.5;  // seconds; then it may have more of it, or less
    if (Time::Now() > wandersAt_) wandersAt_ = Time::Now() + Attention, isWary_ = Random::Value() < 0.5f;
    const auto movement = Hero().MovementController;
    const auto enemy = EnemyRegistry::GetNearestEnemy(Hero().Position());
    const auto out = isWary_ ? WayOutOfMarks(Hero().Owner()) : std::nullopt;
    const Vector3 way = enemy ? (enemy->Position() - Hero().Position()).Flat() : Vector3();
    movement->SetExternalInputPreference(true);
    movement->ApplyExternalMoveDirection(out ? *out : way.Length() > Near(enemy) ? way.Normalized() : Vector3());
  }

  SelfPlay& Play() { return play_; }
  static PlayerInstance& Hero() { return RunningGame::Hero(); }

 private:
  static void Grow(BalancePlayer& player, const Kind& kind) {
    for (int map = 1; map < LastMap; ++map) player.BeatMap(map, 400);
    player.PlayUntilBoss(LastMap, kind.boss);
    const double end = player.Minutes() + kind.hours * 60;
    if (kind.hours > 0) player.BeatMap(LastMap, kind.hours * 60);
    if (player.Minutes() < end) player.Stay(LastMap, end - player.Minutes());
    player.Buy(kind.gems);
  }
  static float Near(const Ref<EnemyBase>& enemy) {
    const auto body = enemy ? enemy->Get<CapsuleCollider>() : nullptr;
    return 1.3f + (body ? body->Radius() * body->Owner().Scale().x : 0);
  }

  SelfPlay play_;
  double wandersAt_ = 0;
  bool isWary_ = false;
};

// A number that the environment names.
inline int Wished(const char* name, int otherwise) {
  const char* const text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}

}  // namespace game
