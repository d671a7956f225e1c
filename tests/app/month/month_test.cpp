// A month of the whole game, played by a finger in a few visits a day, and by the hero alone in between: with days, weeks
// and seasons that end, an app that dies now and then, and a network and servers that aren't always there.
// `tools/month FOLDER` plays it for several players, and leaves a page about each.
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/base/random.h"
#include "engine/screen/button.h"
#include "player/auto_play/auto_play_manager.h"
#include "screens/account/ui_select_account_layer.h"
#include "tests/app/month/month_book.h"
#include "tests/support/moody_servers.h"
#include "tests/support/test_services.h"

using namespace game;

namespace {

constexpr double Hour = 3600, DayLength = 24 * Hour;

// Who plays. `tools/month` has a page for each.
struct Kind {
  std::string_view name;
  int visits;      // a day, two at least
  double minutes;  // each
  bool watchesAdverts;
};
constexpr Kind Kinds[] = {
    {"free", 2, 15, false},
    {"adverts", 2, 15, true},
    {"eager", 5, 30, false},
};

double Setting(const char* name, double otherwise) {
  const char* const value = std::getenv(name);
  return value ? std::atof(value) : otherwise;
}

class Month {
  Kind kind_;

 public:
  Month(const Kind& kind, uint64_t seed) : kind_(kind) {
    Random::Seed(seed);
    player.watchesAdverts = kind.watchesAdverts;
    servers_->utcSeconds = [this] { return 1'767'225'600 + static_cast<int64_t>(game.RealSeconds() - began_); };
    Http::SetTransport(servers_);
    game.Phone().isOnline = true;
    Sleep(FirstVisit * Hour);
    Start("is installed");
  }

  // A day ends with the night after its last visit, in which the hero plays alone: the next one may begin meanwhile.
  void PlayDay(double hoursAlone) {
    const double midnight = (book.Today() - 1) * DayLength;
    for (int visit = 0; visit < kind_.visits; ++visit) {
      const double share = visit / (kind_.visits - 1.0);
      if (visit > 0 || midnight > 0) ComeBackAt(midnight + std::lerp(FirstVisit, LastVisit, share) * Hour);
      Visit();
      if (visit % (kind_.visits - 1) == 0) book.Keep(visit == 0 ? "morning" : "evening");
      LeaveItAlone(hoursAlone / kind_.visits * Hour);
    }
    book.EndDay(player);
  }

  RunningGame game{"Month"};
  MonthBook book{game, std::string(kind_.name)};
  OneFinger player{game, [this] { Frame(); }};

 private:
  static constexpr double FirstVisit = 8, LastVisit = 23;  // o'clock

  double Now() const { return game.RealSeconds() - began_; }

  void Start(const std::string& how) {
    servers_->Serve();
    book.BeginRun(how);
    game.Start();
  }

  void Frame() {
    book.Frame();
    CloseAdvert();
    if (Time::Frame() % 50 == 0) ChooseSave();
  }
  // Also one that he wants to see has ended by then.
  void CloseAdvert() {
    constexpr double Length = 6;
    const auto advert = services_.Adverts().Card();
    advertSince_ = advert ? advertSince_ : Now();
    if (advert && Now() > advertSince_ + Length) advert->FindChild("Area/Cross")->Get<Button>()->onClick();
  }
  // He goes on with that of his phone, when the server lacks what he played without a network.
  void ChooseSave() {
    const auto question = RunningGame::IsInWorld() ? nullptr : FindFirst<UISelectAccountLayer>();
    if (!question) return;
    book.Note("he is asked which save goes on");
    question->Owner().GetAllInChildren<SelectAccountItem>().front()->OnSelectAccount();
  }

  // Something may happen in the middle of it.
  void Visit() {
    const double length = kind_.minutes * 60, first = length * double{Random::Between(0.2f, 0.8f)};
    player.Play(first);
    const auto mishap = std::ranges::find_if(Mishaps, [](const Mishap& each) { return Random::Chance(each.chance); });
    if (mishap == Mishaps.end()) return player.Play(length - first);
    book.Note(mishap->name);
    (this->*mishap->happens)();
    player.Play(length - first);
    game.Phone().isOnline = true;
    servers_->mood = MoodyServers::Mood::Well;
  }

  struct Mishap {
    const char* name;
    float chance;
    void (Month::*happens)();
  };
  static const std::vector<Mishap> Mishaps;
  void Die() {
    game.Kill();
    Start("starts after its death");
  }
  void LoseNetwork() { game.Phone().isOnline = false; }
  void LoseServers() { servers_->mood = MoodyServers::Mood::Silent; }
  void SlowServers() { servers_->mood = MoodyServers::Mood::Slow; }
  void LoseAnswers() { servers_->mood = MoodyServers::Mood::LosesAnswer; }

  void LeaveItAlone(double seconds) {
    constexpr double Patience = 60;  // who has stopped doesn't begin again by himself
    if (seconds <= 0 || !player.LeaveItPlaying()) return;
    book.isLeftAlone = true;
    double plays = Now();
    for (const double end = Now() + seconds; Now() < end && Now() < plays + Patience; Frame())
      if (AutoPlayManager::Instance()->IsAutoPlaying()) plays = Now();
    if (Now() > plays + 1) book.Note("the hero stops playing alone");
    book.isLeftAlone = false;
  }

  // The phone lies in a pocket. Often the game is gone when he takes it out again.
  void ComeBackAt(double moment) {
    App::SetFocus(false);
    App::SetPaused(true);
    const bool isGone = Random::Chance(0.6f);
    if (isGone) game.Kill();
    Sleep(moment - Now());
    if (isGone) return Start("starts again");
    App::SetPaused(false);
    App::SetFocus(true);
    player.TakeBack();
  }
  void Sleep(double seconds) { game.Pass(std::max(seconds, 0.0)); }

  double began_ = game.RealSeconds(), advertSince_ = 0;
  TestServices services_;
  std::shared_ptr<MoodyServers> servers_ = std::make_shared<MoodyServers>();
};

const std::vector<Month::Mishap> Month::Mishaps = {
    {"the app dies", 0.15f, &Month::Die},
    {"the network goes", 0.15f, &Month::LoseNetwork},
    {"the servers say nothing", 0.05f, &Month::LoseServers},
    {"the servers are slow", 0.05f, &Month::SlowServers},
    {"the servers' answers get lost", 0.05f, &Month::LoseAnswers},
};

const Kind& Wished() {
  const char* const name = std::getenv("PLAYER");
  const auto kind = std::ranges::find(Kinds, name ? name : "free", &Kind::name);
  if (kind == std::end(Kinds)) throw std::runtime_error("there is no such PLAYER");
  return *kind;
}

}  // namespace

TEST(Month, IsPlayedByAFinger) {
  Kind player = Wished();
  player.minutes = Setting("MINUTES", std::getenv("DAYS") ? player.minutes : 1);
  Month month(player, static_cast<uint64_t>(Setting("SEED", 1)));
  for (int days = static_cast<int>(Setting("DAYS", 2)); days > 0; --days) {
    month.PlayDay(Setting("ALONE", 0));
    if (const char* const folder = std::getenv("PAGES")) month.book.Write(folder);
  }
  EXPECT_EQ(month.book.Problems(), std::vector<std::string>());
  EXPECT_EQ(month.player.puzzles, std::vector<std::string>());
}
