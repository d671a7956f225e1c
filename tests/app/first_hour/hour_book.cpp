/*
 * Gathers an hour of play frame by frame and writes it out as one HTML page. Frame asks the watch
 * what is going on and adds it to the last entry of minutes_, which is always the running minute;
 * the listeners on the hero add kills, deaths and sounds to the same books in between. When a
 * minute is full, EndMinute notes what the player owns, keeps a picture and opens the next entry.
 * Write comes last, since it drops the unfinished minute and then only reads.
 */
#include "tests/app/first_hour/hour_book.h"

#include <fstream>

#include "enemies/enemy_base.h"
#include "engine/screen/button.h"
#include "engine/sound/sound.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "tests/app/books/book_page.h"
#include "ui/layer_base.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

using BookPage::Clock, BookPage::Escaped;

}  // namespace

HourBook::HourBook(RunningGame& game) : game_(game) {
  watch_.onHero = [this](PlayerInstance& hero) { Listen(hero); };
}

// The watch goes first, because the rest reads its latest frame and state. EndMinute must stay
// last: it appends to minutes_, after which the reference to the running minute may no longer be
// valid.
void HourBook::Frame() {
  watch_.Frame();
  Minute& minute = minutes_.back();
  minute.frames += watch_.LatestFrame();
  minute.longestFrame = std::max(minute.longestFrame, watch_.LatestFrame());
  // A dead hero is left out, so this is the worst moment that he lived through, not 0 for each
  // death. A minute without a living hero keeps its initial 1.
  if (const auto& hero = watch_.Hero(); hero && !hero->IsDead() && watch_.Now() != Doing::Loading)
    minute.leastHealth = std::min(minute.leastHealth, hero->Health->GetCurrentHealth() / hero->Health->GetMaxHealth());
  LookAtDots();
  minute.seconds[static_cast<size_t>(watch_.Now())] += SteppedGame::FrameLength;
  // Without a call of Film both next and end are 0, so nothing is taken. From 10, with a length of
  // 1 and a step of 0.5, pictures are due at 10 and 10.5, but not at 11.
  if (Seconds() >= film_.next && film_.next < film_.end) {
    game_.Keep(Format("film {0:0000.0}", film_.next));
    film_.next += film_.step;
  }
  // The running minute is counted too: with one entry it ends at 60 seconds, with two at 120.
  if (Seconds() >= 60 * static_cast<double>(minutes_.size())) EndMinute();
}

void HourBook::Listen(PlayerInstance& hero) {
  GameplayEventManager::OnEnemyKilledByPlayer.Add(
      &hero,
      [this](Ref<EnemyBase> enemy, Ref<PlayerInstance>) {
        ++minutes_.back().kills;
        if (IsBoss(enemy->EnemyType())) Note("☠ " + enemy->Owner().Name() + " falls");
      },
      1);
  Loudspeaker::Began().Add(
      &hero, [this](const std::string& sound) { Hear(sound); }, 3);
  GameplayEventManager::OnPlayerDeath.Add(
      &hero, [this](Ref<PlayerInstance>) { ++minutes_.back().deaths, Note("✝ the hero falls"); }, 2);
}

void HourBook::Hear(const std::string& name) {
  constexpr double Blurred = 0.05;  // what follows so soon is one louder sound
  if (watch_.Now() != Doing::Fighting) return;
  Sound& sound = sounds_[name];
  ++sound.times;
  // Each sound is compared with the one just before it, not with the first of a row: at 10.00,
  // 10.04 and 10.08 it counts three times, two of them at once. The initial -1 keeps the very
  // first from counting as blurred.
  if (Seconds() - std::exchange(sound.last, Seconds()) < Blurred) ++sound.atOnce;
}

// Adds a frame's length to each lit button by its name, so buttons of the same name share one sum.
// Time under an open screen does not count.
void HourBook::LookAtDots() {
  const auto layers = LayerManager::Instance();
  const auto hud = layers ? layers->GetLayer(LayerType::HUD) : Ref<LayerBase>();
  if (!hud || PlayWatch::IsAScreenOpen()) return;
  for (const auto& button : hud->Owner().GetAllInChildren<Selectable>()) {
    const auto dot = button->Owner().FindChild("Badge");
    if (dot && dot->IsActiveInScene()) dots_[button->Owner().Name()] += SteppedGame::FrameLength;
  }
}

void HourBook::EndMinute() {
  Minute& minute = minutes_.back();
  if (const auto& player = DataManager::PlayerData) {
    minute.health = DataManager::GetPlayerStat(StatType::MaxHealth);
    minute.gems = player->Gem, minute.stones = player->UpgradeStone;
    minute.items = static_cast<int>(DataManager::GetOwnedEquipments().size());
  }
  // Named before the new entry is added, so the first picture is 01; Write finds it again as i +
  // 1.
  game_.Keep(Format("{0:00}", minutes_.size()));
  minutes_.emplace_back();
}

// ---- the page ----

void HourBook::WriteDots(std::ostream& page) const {
  page << "<h2>How long the red dots were lit</h2><table>";
  for (const auto& [name, seconds] : dots_) page << "<tr><td>" << name << "<td>" << Clock(seconds);
  page << "</table>";
}

void HourBook::WriteSounds(std::ostream& page) const {
  // The map is ordered by name, so a copy is sorted, the most frequent first.
  std::vector<std::pair<std::string, Sound>> sounds(sounds_.begin(), sounds_.end());
  std::ranges::sort(sounds, std::greater(), [](const auto& entry) { return entry.second.times; });
  double fights = 0;
  for (const Minute& minute : minutes_) fights += minute.seconds[static_cast<size_t>(Doing::Fighting)];
  page << "<h2>What a minute of fighting sounds like</h2><table>";
  // From a total to a rate: 30 times in 120 seconds of fighting gives 15.0.
  const auto aMinute = [fights](int times) { return Format("<td>{0:0.0}", 60 * times / fights); };
  for (const auto& [name, sound] : sounds)
    page << "<tr><td>" << Escaped(name) << aMinute(sound.times) << aMinute(sound.atOnce) << " on top of itself";
  page << "</table>";
}

// To be called once, after the last Frame: a second call would take away a finished minute. The
// pictures are linked by name only, so the page has to lie in the folder where they are.
void HourBook::Write(const std::string& folder, const OneFinger& player) {
  minutes_.pop_back();  // it only began
  std::ofstream page(folder + "/hour.html");
  BookPage::Begin(page, "An hour of Lumenfell",
                  ".minutes{display:grid;grid-template-columns:repeat(auto-fill,minmax(190px,1fr));gap:14px}"
                  ".minute{background:#2b2638;border-radius:10px;overflow:hidden;padding-bottom:8px}"
                  ".minute img{width:100%;display:block}.minute p{margin:6px 10px}");
  page << "<p class=key>";
  for (size_t i = 0; i < PlayWatch::Doings; ++i) {
    double sum = 0;
    for (const Minute& minute : minutes_) sum += minute.seconds[i];
    page << "<b style='background:" << BookPage::DoingColors[i] << "'>" << PlayWatch::DoingNames[i] << " " << Clock(sum)
         << "</b>";
  }
  page << "</p><div class=minutes>";
  for (size_t i = 0; i < minutes_.size(); ++i) {
    const Minute& minute = minutes_[i];
    page << "<div class=minute><img loading=lazy src='" << Format("FirstHour {0:00}.png", i + 1) << "'><div class=bar>";
    // The seconds serve as flex weights, so each part of the bar is as wide as its share of the
    // minute.
    for (size_t j = 0; j < PlayWatch::Doings; ++j)
      page << "<i style='background:" << BookPage::DoingColors[j] << ";flex:" << minute.seconds[j] << "'></i>";
    // The frame times were summed up, so they are divided by the number of frames in a minute;
    // with frames of 0.02 seconds that would be 3000.
    page << Format(
        "</div><p><b>{0}</b> &nbsp; ❤ {1:0}, at least {9:0} % &nbsp; 💎 {2} &nbsp; 🪨 {3} &nbsp; 🎒 {4}<br>"
        "{5} kills, {6} deaths<br>"
        "frames {7:0.00} ms before they are drawn, at most {8:0.0}</p></div>",
        i + 1, minute.health, minute.gems, minute.stones, minute.items, minute.kills, minute.deaths,
        minute.frames / (60 / SteppedGame::FrameLength), minute.longestFrame, 100 * minute.leastHealth);
  }
  page << "</div>";
  BookPage::WriteEvents(page, watch_);
  WriteSounds(page);
  WriteDots(page);
  BookPage::WriteSlowFrames(page, watch_);
  BookPage::WriteLines(page, "What the player did", player.deeds);
  BookPage::WriteLines(page, "Where he did not know what to do", player.puzzles);
}

}  // namespace game
