#include "tests/app/first_hour/hour_book.h"

#include <chrono>
#include <fstream>

#include "enemies/enemy_base.h"
#include "engine/screen/button.h"
#include "engine/sound/sound.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "ui/layer_base.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

constexpr double ShownFrame = 16;  // milliseconds: what a screen waits for

constexpr std::array<const char*, HourBook::Doings> DoingNames{"loads", "screens", "fights",
                                                               "walks", "stands",  "is dead"};
constexpr std::array<const char*, HourBook::Doings> DoingColors{"#888", "#6ac", "#d64", "#7b5", "#ecc94b", "#333"};

std::string Clock(double seconds) {
  const int whole = static_cast<int>(seconds);
  return Format("{0:00}:{1:00}", whole / 60, whole % 60);
}

std::string Escaped(std::string_view text) {
  std::string safe;
  for (const char letter : text) letter == '<' ? safe += "&lt;" : safe += letter;
  return safe;
}

bool IsAScreenOpen() {
  const auto layers = LayerManager::Instance();
  return layers && std::ranges::any_of(layers->GetActiveLayers(), [](LayerType type) {
           return type != LayerType::HUD && type != LayerType::Topbar && type != LayerType::Tutorial;
         });
}

}  // namespace

void HourBook::Frame() {
  const auto before = std::chrono::steady_clock::now();
  game_.Run(SteppedGame::FrameLength);
  const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;

  Minute& minute = minutes_.back();
  minute.frames += took.count();
  minute.longestFrame = std::max(minute.longestFrame, took.count());
  if (took.count() > ShownFrame) slowFrames_.push_back({seconds_, took.count()});
  for (std::string& problem : game_.TakeProblems()) {
    Note("⚠ " + problem);
    problems_.push_back(std::move(problem));
  }
  Listen();
  now_ = WhatHappens();
  if (hero_ && !hero_->IsDead() && now_ != Doing::Loading)
    minute.leastHealth =
        std::min(minute.leastHealth, hero_->Health->GetCurrentHealth() / hero_->Health->GetMaxHealth());
  LookAtDots();
  minute.seconds[static_cast<size_t>(now_)] += SteppedGame::FrameLength;
  seconds_ += SteppedGame::FrameLength;
  if (seconds_ >= film_.next && film_.next < film_.end) {
    game_.Keep(Format("film {0:0000.0}", film_.next));
    film_.next += film_.step;
  }
  if (seconds_ >= 60 * static_cast<double>(minutes_.size())) EndMinute();
}

void HourBook::Listen() {
  const auto hero = PlayerInstance::Instance();
  if (hero == hero_) return;
  hero_ = hero;
  if (!hero) return;
  GameplayEventManager::OnEnemyKilledByPlayer.Add(
      &*hero,
      [this](Ref<EnemyBase> enemy, Ref<PlayerInstance>) {
        ++minutes_.back().kills;
        if (IsBoss(enemy->EnemyType())) Note("☠ " + enemy->Owner().Name() + " falls");
      },
      1);
  Loudspeaker::Began().Add(
      &*hero, [this](const std::string& sound) { Hear(sound); }, 3);
  GameplayEventManager::OnPlayerDeath.Add(
      &*hero, [this](Ref<PlayerInstance>) { ++minutes_.back().deaths, Note("✝ the hero falls"); }, 2);
}

void HourBook::Hear(const std::string& name) {
  constexpr double Blurred = 0.05;  // what follows so soon is one louder sound
  if (now_ != Doing::Fighting) return;
  Sound& sound = sounds_[name];
  ++sound.times;
  if (seconds_ - std::exchange(sound.last, seconds_) < Blurred) ++sound.atOnce;
}

void HourBook::LookAtDots() {
  const auto layers = LayerManager::Instance();
  const auto hud = layers ? layers->GetLayer(LayerType::HUD) : Ref<LayerBase>();
  if (!hud || IsAScreenOpen()) return;
  for (const auto& button : hud->Owner().GetAllInChildren<Selectable>()) {
    const auto dot = button->Owner().FindChild("Badge");
    if (dot && dot->IsActiveInScene()) dots_[button->Owner().Name()] += SteppedGame::FrameLength;
  }
}

HourBook::Doing HourBook::WhatHappens() {
  constexpr double FightGoesOn = 1;
  constexpr float LeastPace = 0.5f;
  if (!RunningGame::IsInWorld()) return Doing::Loading;
  if (hero_->IsDead()) return Doing::Dead;
  const float way = Distance(hero_->Position(), std::exchange(lastPlace_, hero_->Position()));
  if (hero_->CombatController->IsPerformingAttack()) lastBlow_ = seconds_;
  if (IsAScreenOpen()) return Doing::Screens;
  if (seconds_ - lastBlow_ < FightGoesOn) return Doing::Fighting;
  return way > LeastPace * static_cast<float>(SteppedGame::FrameLength) ? Doing::Walking : Doing::Standing;
}

void HourBook::EndMinute() {
  Minute& minute = minutes_.back();
  if (const auto& player = DataManager::PlayerData) {
    minute.health = DataManager::GetPlayerStat(StatType::MaxHealth);
    minute.gems = player->Gem, minute.stones = player->UpgradeStone;
    minute.items = static_cast<int>(DataManager::GetOwnedEquipments().size());
  }
  game_.Keep(Format("{0:00}", minutes_.size()));
  minutes_.emplace_back();
}

// ---- the page ----

void HourBook::WriteDots(std::ostream& page) const {
  page << "</table><h2>How long the red dots were lit</h2><table>";
  for (const auto& [name, seconds] : dots_) page << "<tr><td>" << name << "<td>" << Clock(seconds);
}

void HourBook::WriteSounds(std::ostream& page) const {
  std::vector<std::pair<std::string, Sound>> sounds(sounds_.begin(), sounds_.end());
  std::ranges::sort(sounds, std::greater(), [](const auto& entry) { return entry.second.times; });
  double fights = 0;
  for (const Minute& minute : minutes_) fights += minute.seconds[static_cast<size_t>(Doing::Fighting)];
  page << "</table><h2>What a minute of fighting sounds like</h2><table>";
  const auto aMinute = [fights](int times) { return Format("<td>{0:0.0}", 60 * times / fights); };
  for (const auto& [name, sound] : sounds)
    page << "<tr><td>" << Escaped(name) << aMinute(sound.times) << aMinute(sound.atOnce) << " on top of itself";
}

void HourBook::Write(const std::string& folder, const OneFinger& player) {
  minutes_.pop_back();  // it only began
  std::ofstream page(folder + "/hour.html");
  page << "<!doctype html><meta charset=utf-8><title>An hour of Lumenfell</title><style>"
          "body{font:14px sans-serif;background:#1d1a26;color:#eee;margin:24px}"
          ".minutes{display:grid;grid-template-columns:repeat(auto-fill,minmax(190px,1fr));gap:14px}"
          ".minute{background:#2b2638;border-radius:10px;overflow:hidden;padding-bottom:8px}"
          ".minute img{width:100%;display:block}.minute p{margin:6px 10px}.bar{display:flex;height:8px}"
          "td{padding:2px 12px 2px 0;vertical-align:top}h2{margin-top:32px}.key b{padding:2px 8px;margin-right:6px}"
          "</style><h1>An hour of Lumenfell</h1><p class=key>";
  for (size_t i = 0; i < Doings; ++i) {
    double sum = 0;
    for (const Minute& minute : minutes_) sum += minute.seconds[i];
    page << "<b style='background:" << DoingColors[i] << "'>" << DoingNames[i] << " " << Clock(sum) << "</b>";
  }
  page << "</p><div class=minutes>";
  for (size_t i = 0; i < minutes_.size(); ++i) {
    const Minute& minute = minutes_[i];
    page << "<div class=minute><img loading=lazy src='" << Format("FirstHour {0:00}.png", i + 1) << "'><div class=bar>";
    for (size_t j = 0; j < Doings; ++j)
      page << "<i style='background:" << DoingColors[j] << ";flex:" << minute.seconds[j] << "'></i>";
    page << Format(
        "</div><p><b>{0}</b> &nbsp; ❤ {1:0}, at least {9:0} % &nbsp; 💎 {2} &nbsp; 🪨 {3} &nbsp; 🎒 {4}<br>"
        "{5} kills, {6} deaths<br>"
        "frames {7:0.00} ms before they are drawn, at most {8:0.0}</p></div>",
        i + 1, minute.health, minute.gems, minute.stones, minute.items, minute.kills, minute.deaths,
        minute.frames / (60 / SteppedGame::FrameLength), minute.longestFrame, 100 * minute.leastHealth);
  }
  page << "</div><h2>What happened</h2><table>";
  for (const Event& event : events_) page << "<tr><td>" << Clock(event.at) << "<td>" << Escaped(event.text);
  WriteSounds(page);
  WriteDots(page);
  page << "</table><h2>Frames over " << ShownFrame << " ms, before they are drawn</h2><table>";
  for (const SlowFrame& frame : slowFrames_)
    page << "<tr><td>" << Clock(frame.at) << "<td>" << Format("{0:0.0} ms", frame.milliseconds);
  page << "</table><h2>What the player did</h2><table>";
  for (const std::string& deed : player.deeds) page << "<tr><td>" << Escaped(deed);
  page << "</table><h2>Where he did not know what to do</h2><table>";
  for (const std::string& puzzle : player.puzzles) page << "<tr><td>" << Escaped(puzzle);
  page << "</table>";
}

}  // namespace game
