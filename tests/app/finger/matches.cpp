#include "tests/app/finger/matches.h"

#include <algorithm>

#include "engine/screen/slider.h"
#include "engine/text/unicode.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "screens/inventory/player_numbers.h"

namespace game {
namespace {

// Where a match begins, and what is said there about how hard it will be; none: each is another one, and always worth
// it.
struct Lobby {
  std::string_view page, mode, stage;
};
constexpr Lobby Lobbies[] = {{"TowerClimbingMode", "Tower", "Panel/Chamber/Floor"},
                             {"TowerEnd/Victory", "Tower", "Ways/Next/Label"},
                             {"EssenceHuntLayer", "EssenceHunt", "Panel/Glade/Choice/Name"},
                             {"BossRaidLayer", "BossRaid", ""},
                             {"GameMode", "Survival", ""},
                             {"ArenaLayer", "Arena", ""},
                             {"ArenaChallengeLayer", "Arena", ""}};

// How he sees that it went well.
struct End {
  std::string_view page;
  bool (*isVictory)(const SceneObject& page);
};
constexpr End Ends[] = {
    {"TowerEnd/Victory", [](const SceneObject&) { return true; }},
    {"TowerEnd/Defeat", [](const SceneObject&) { return false; }},
    {"ArenaEnd/Result", [](const SceneObject& page) { return page.FindChild("Won")->IsActiveInScene(); }},
    {"RaidEnd/Result", [](const SceneObject&) { return true; }},  // he always gets something
    {"SurvivalHud/Result", [](const SceneObject&) { return true; }},
    {"HuntEnd/Result",
     [](const SceneObject& page) { return page.FindChild("Panel/Score")->Get<Slider>()->Value() > 0.3f; }}};

std::string NameOfMatch(const Page& lobby) {
  const auto known = std::ranges::find(Lobbies, lobby.name, &Lobby::page);
  if (known == std::end(Lobbies)) return lobby.name;
  if (known->stage.empty()) return std::string(known->mode);
  return Format("{0} {1}", known->mode, ToUpper(Eyes::TextOn(lobby.root->FindChild(known->stage))));
}

float Power() { return PlayerNumbers::CombatPower(*DataManager::PlayerData); }

}  // namespace

// The one that he hasn't been to for longest. Without a ticket he only looks whether adverts bring some.
bool Matches::WantsToGo(const SceneObject& card) const {
  constexpr double Rest = 1000, LongRest = 1500;      // until he has seen the others
  const auto waited = [&](const SceneObject& mode) {  // in rests
    const auto tickets = mode.FindChild("Tickets/Amount");
    if (!tickets || !tickets->IsActiveInScene()) return 0.0;
    const bool hasAny = Eyes::NumberOn(tickets) >= 1;
    return hasAny || he_.watchesAdverts ? he_.SecondsSince("mode " + mode.Name()) / (hasAny ? Rest : LongRest) : 0;
  };
  const double longest = waited(card);
  const auto isBefore = [&](const SceneObject* other) { return waited(*other) > longest; };
  return longest >= 1 && std::ranges::none_of(card.Parent()->Children(), isBefore) &&
         he_.HasRested("mode " + card.Name(), 0);
}

// It costs no ticket and brings little: now and then, to see how long he lasts by now. The others come first.
bool Matches::WantsToSurvive() const {
  constexpr double First = 1800, Rest = 12'000;
  return he_.thumb.Seconds() >= First && he_.HasRested("mode Survival", Rest);
}

void Matches::Choose(const Page&) {
  fought_ = 0;
  hasTurnedBack_ = false;
}

bool Matches::IsHopeless(const Page& lobby) const {
  constexpr int Tries = 3;
  constexpr float MuchStronger = 1.25f;
  const auto known = defeats_.find(NameOfMatch(lobby));
  return known != defeats_.end() && known->second.count >= Tries && Power() < known->second.power * MuchStronger;
}

// What can be swept was won before.
bool Matches::IsTooEasy(const Page& lobby) const {
  const auto sweep = lobby.root->FindChild("Panel/Ways/Sweep");
  return !hasTurnedBack_ && sweep && sweep->IsActiveInScene();
}

void Matches::Enter(const Page& lobby) {
  match_ = NameOfMatch(lobby);
  he_.met.insert("match " + match_.substr(0, match_.find(' ')));
}

void Matches::Judge(const Page& end) {
  const auto known = std::ranges::find(Ends, end.name, &End::page);
  if (known == std::end(Ends)) return;
  ++fought_;
  const bool isWon = known->isVictory(*end.root);
  he_.Write(Format("{0} {1}", isWon ? "wins" : "loses", match_));
  if (isWon || match_.find(' ') == match_.npos) return void(defeats_.erase(match_));
  ++defeats_[match_].count;
  defeats_[match_].power = Power();
}

}  // namespace game
