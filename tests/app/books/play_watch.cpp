/*
 * Steps the game and records its cost, its log and the player's doings. A frame is timed first,
 * then its problems are collected, then a new hero is announced, and only then is the moment
 * classified, which needs that hero. The play clock moves on last, so that whatever is noted in a
 * frame bears the time at its start.
 */
#include "tests/app/books/play_watch.h"

#include <algorithm>

#include "engine/base/loop.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "tests/support/own_time.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

// Compares the stages by their latest time only, so it must be asked right after the frame in
// question.
std::string LongestStage() {
  const auto last = [](const auto& stage) { return FrameTimes::Of(stage.second).last; };
  const auto stages = EnumNames(Stage{});
  return std::string(std::ranges::max_element(stages, {}, last)->first);
}

}  // namespace

void PlayWatch::Frame(double length) {
  const double before = OwnTime();
  WaitForWorkers();
  game_.Frame(length);
  latest_ = OwnTime() - before;
  if (latest_ > ShownFrame) slowFrames_.push_back({seconds_, latest_, LongestStage()});
  for (std::string& problem : game_.TakeProblems()) {
    Note("⚠ " + problem);
    problems_.push_back(std::move(problem));
  }
  // Comparing with the stored hero makes onHero fire once for each change, and not when the hero
  // merely goes away.
  if (const auto hero = PlayerInstance::Instance(); hero != hero_) {
    hero_ = hero;
    if (hero && onHero) onHero(*hero);
  }
  now_ = WhatHappens(length);
  seconds_ += length;
}

bool PlayWatch::IsAScreenOpen() {
  const auto layers = LayerManager::Instance();
  return layers && std::ranges::any_of(layers->GetActiveLayers(), [](LayerType type) {
           return type != LayerType::HUD && type != LayerType::Topbar && type != LayerType::Tutorial;
         });
}

PlayWatch::Doing PlayWatch::WhatHappens(double length) {
  constexpr double FightGoesOn = 1;
  constexpr float LeastPace = 0.5f;
  if (!RunningGame::IsInWorld()) return Doing::Loading;
  if (hero_->IsDead()) return Doing::Dead;
  // The old place is swapped for the new one before screens are checked, so that the way covers
  // one frame only. At a length of 0.02 s, more than 0.01 units count as walking.
  const float way = Distance(hero_->Position(), std::exchange(lastPlace_, hero_->Position()));
  if (hero_->CombatController->IsPerformingAttack()) lastBlow_ = seconds_;
  if (IsAScreenOpen()) return Doing::Screens;
  if (seconds_ - lastBlow_ < FightGoesOn) return Doing::Fighting;
  return way > LeastPace * static_cast<float>(length) ? Doing::Walking : Doing::Standing;
}

}  // namespace game
