// A player's days with his phone: visits in which a finger plays, hours in which the hero plays alone, nights. The app
// dies now and then, and the network and the servers aren't always there. A MonthBook is kept meanwhile.
//
//   Life life({.name = "free", .visits = 2, .minutes = 15}, seed);
//   life.Install(32);                                // on the first of February
//   life.PlayDay(1);                                 // with an hour alone
//   life.book.Write(folder);
#pragma once
#include <functional>
#include <string_view>

#include "tests/app/month/month_book.h"
#include "tests/support/moody_servers.h"
#include "tests/support/test_services.h"

namespace game {

class Life {
 public:
  struct Habits {
    std::string_view name;
    int visits;      // a day, two at least
    double minutes;  // each
    bool watchesAdverts = false;
  };
  Life(const Habits& habits, uint64_t seed);

  // The first day, by its number in the year 2026.
  void Install(int day);
  void GoOnWith(int day, const std::function<void(PlayerData&)>& past);  // he has played before; this is what he has
  // A day ends with the night after its last visit, in which the hero plays alone: the next one may begin meanwhile.
  void PlayDay(double hoursAlone);

 private:
  const Habits habits_;

 public:
  RunningGame game{"Month"};
  MonthBook book{game, std::string(habits_.name)};
  OneFinger player{game, [this] { Frame(); }};

 private:
  struct Mishap {
    const char* name;
    float chance;
    void (Life::*happens)();
  };
  static const std::vector<Mishap> Mishaps;
  void Die();
  void LoseNetwork() { game.Phone().isOnline = false; }
  void LoseServers() { servers_->mood = MoodyServers::Mood::Silent; }
  void SlowServers() { servers_->mood = MoodyServers::Mood::Slow; }
  void LoseAnswers() { servers_->mood = MoodyServers::Mood::LosesAnswer; }

  void WakeUpOn(int day);
  void Visit();
  void LeaveItAlone(double seconds);
  void ComeBackAt(double moment);
  void Start(const std::string& how);
  void Frame(double length = SteppedGame::FrameLength);
  void CloseAdvert();
  void ChooseSave();

  double Now() const { return game.RealSeconds() - began_; }
  void Sleep(double seconds) { game.Pass(std::max(seconds, 0.0)); }

  double began_ = game.RealSeconds(), midnight_ = 0, advertSince_ = 0;
  TestServices services_;
  std::shared_ptr<MoodyServers> servers_ = std::make_shared<MoodyServers>();
};

}  // namespace game
