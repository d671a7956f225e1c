/*
 * Lives through a player's days on the game's own clock, from the first visit at 8 to the last at
 * 23. Install or GoOnWith must come first: they set the midnight from which PlayDay reckons its
 * visits, and start the game. In each visit the finger plays and a mishap may strike; afterwards
 * the hero may go on alone. While the finger or the hero plays, time passes through Frame, which
 * keeps the book, closes adverts and answers the question about saves.
 */
#include "tests/app/month/life.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/screen/button.h"
#include "player/auto_play/auto_play_manager.h"
#include "screens/account/ui_select_account_layer.h"

namespace game {
namespace {

constexpr double Hour = 3600, DayLength = 24 * Hour;
constexpr double FirstVisit = 8, LastVisit = 23;  // o'clock
constexpr int64_t NewYear = 1'767'225'600;        // 2026

}  // namespace

const std::vector<Life::Mishap> Life::Mishaps = {
    {"the app dies", 0.15f, &Life::Die},
    {"the network goes", 0.15f, &Life::LoseNetwork},
    {"the servers say nothing", 0.05f, &Life::LoseServers},
    {"the servers are slow", 0.05f, &Life::SlowServers},
    {"the servers' answers get lost", 0.05f, &Life::LoseAnswers},
};

Life::Life(const Habits& habits, uint64_t seed) : habits_(habits) {
  Random::Seed(seed);
  player.watchesAdverts = habits.watchesAdverts;
  player.carelessness = 0.5f;  // who sees every mark never falls
  // The servers' clock follows the game's: Now() is 0 at the start of the year, so day 32 at 8
  // o'clock is 2,707,200 seconds later.
  servers_->utcSeconds = [this] { return NewYear + static_cast<int64_t>(Now()); };
  Http::SetTransport(servers_);
  game.Phone().isOnline = true;
}

void Life::Install(int day) {
  WakeUpOn(day);
  Start("is installed");
}

void Life::GoOnWith(int day, const std::function<void(PlayerData&)>& past) {
  WakeUpOn(day);
  MoodyServers::Serve();
  game.PlayAs(1, past);
  // This run only puts the past in place and isn't booked. The one that Start begins is the first
  // in the book.
  game.Kill();
  Start("starts again");
}

void Life::WakeUpOn(int day) {
  midnight_ = (day - 1) * DayLength;
  // Sleeps the whole way from the start of the year, so it is meant for a new Life, whose Now() is
  // still about 0.
  Sleep(midnight_ + FirstVisit * Hour);
}

void Life::PlayDay(double hoursAlone) {
  for (int visit = 0; visit < habits_.visits; ++visit) {
    // Spreads the visits evenly: three of them get 0, 0.5 and 1, which is 8:00, 15:30 and 23:00. A
    // single visit would divide by zero, here and in the remainder below.
    const double share = visit / (habits_.visits - 1.0);
    if (visit > 0 || book.Today() > 1) ComeBackAt(midnight_ + std::lerp(FirstVisit, LastVisit, share) * Hour);
    Visit();
    if (visit % (habits_.visits - 1) == 0) book.Keep(visit == 0 ? "morning" : "evening");
    LeaveItAlone(hoursAlone / habits_.visits * Hour);
  }
  book.EndDay(player);
  midnight_ += DayLength;
}

// Something may happen in the middle of it.
void Life::Visit() {
  // The break falls between 20% and 80% of the visit: for 15 minutes, between 180 and 720 seconds.
  const double length = habits_.minutes * 60, first = length * double{Random::Between(0.2f, 0.8f)};
  player.Play(first);
  // The mishaps are rolled in their order and the first that strikes ends the search, so there is
  // one at most. About 62% of the visits have none: 0.85² × 0.95³.
  const auto mishap = std::ranges::find_if(Mishaps, [](const Mishap& each) { return Random::Chance(each.chance); });
  if (mishap == Mishaps.end()) return player.Play(length - first);
  book.Note(mishap->name);
  (this->*mishap->happens)();
  player.Play(length - first);
  game.Phone().isOnline = true;
  servers_->mood = MoodyServers::Mood::Well;
}

void Life::Die() {
  game.Kill();
  Start("starts after its death");
}

void Life::LeaveItAlone(double seconds) {
  constexpr double Patience = 60;  // who has stopped doesn't begin again by himself
  if (seconds <= 0 || !player.LeaveItPlaying()) return;
  book.isLeftAlone = true;
  // The latest moment at which the hero was seen playing by himself. A minute without a newer one
  // ends the loop.
  double plays = Now();
  const auto advert = [this] { return services_.Adverts().Card(); };
  // An advert ends the loop in the frame that shows it, before CloseAdvert would close it: nobody
  // holds the phone now.
  for (const double end = Now() + seconds; Now() < end && Now() < plays + Patience && !advert(); Frame())
    if (AutoPlayManager::Instance()->IsAutoPlaying()) plays = Now();
  if (Now() > plays + 1) book.Note("the hero stops playing alone");
  if (advert()) book.Note("⚠ an advert that nobody closes ends the hero's hours alone");
  book.isLeftAlone = false;
}

// The phone lies in a pocket. Often the game is gone when he takes it out again.
void Life::ComeBackAt(double moment) {
  App::SetFocus(false);
  App::SetPaused(true);
  const bool isGone = Random::Chance(0.6f);
  // The kill comes before the sleep, so a game that is gone gets a new start afterwards instead of
  // being resumed.
  if (isGone) game.Kill();
  Sleep(moment - Now());
  if (isGone) return Start("starts again");
  App::SetPaused(false);
  App::SetFocus(true);
  player.TakeBack();
}

void Life::Start(const std::string& how) {
  MoodyServers::Serve();
  // The run is opened in the book before the game starts, so that the frames of the start are
  // counted as such.
  book.BeginRun(how);
  game.Start();
}

void Life::Frame(double length) {
  book.Frame(length);
  CloseAdvert();
  if (Time::Frame() % 50 == 0) ChooseSave();
}

// One that comes by itself; one that he wants to see has ended by then.
void Life::CloseAdvert() {
  constexpr double Length = 6;
  const auto advert = services_.Adverts().Card();
  // Moves along while there is no advert and stands still once there is one, so the six seconds
  // begin with its appearance.
  if (!advert) advertSince_ = Now();
  if (advert && Now() > advertSince_ + Length) advert->FindChild("Area/Cross")->Get<Button>()->onClick();
}

// He goes on with that of his phone, when the server lacks what he played without a network.
void Life::ChooseSave() {
  const auto question = RunningGame::IsInWorld() ? nullptr : FindFirst<UISelectAccountLayer>();
  if (!question) return;
  book.Note("he is asked which save goes on");
  question->Owner().GetAllInChildren<SelectAccountItem>().front()->OnSelectAccount();
}

}  // namespace game
