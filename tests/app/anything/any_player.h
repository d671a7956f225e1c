// Whoever gets hold of a phone and tries everything: a child, a cat. Touches what can be touched and what can't, steers,
// fights, goes into all game modes, watches adverts, leaves the app for a second or two days, turns the clock back, loses
// the network, kills the app.
//
//   AnyPlayer player(game, seed);
//   player.Join();                         // in a world that is there; or Start(), the game from its first scene on
//   player.Play(60);                       // seconds
//   EXPECT_EQ(player.Complaints(), ...);   // what must never happen, with the latest deeds before it
#pragma once
#include <deque>
#include <random>
#include <string>

#include "engine/picture/window.h"
#include "tests/app/anything/honest_books.h"
#include "tests/support/moody_servers.h"
#include "tests/support/running_game.h"
#include "tests/support/test_services.h"

namespace game {

class AnyPlayer {
 public:
  AnyPlayer(RunningGame& game, uint64_t seed);
  ~AnyPlayer() { game_.Kill(); }  // what still flies to the hero belongs into the books
  void Join();
  void Start();
  void Play(double seconds);

  void GetWhatHePaidFor();  // once everything works again

  bool IsContent() const { return complaints_.empty(); }
  std::string Complaints() const;
  const std::map<std::string, int>& Touched() const { return touched_; }  // how often, by path

 private:
  struct Deed {
    int weight;
    void (AnyPlayer::*act)();
    bool endsApp = false;
  };
  static const Deed Deeds[];

  // ---- touches ----
  void TouchSomething();
  void TouchTwiceAtOnce();
  void TouchTwoAtOnce();
  void TouchManyTimes();
  void DragAway();
  void TouchAnywhere();
  void LeaveFingerThere();
  void Steer();
  void Type();
  void OpenTestersTool();
  void PressBackKey();
  void Wait();

  // ---- in the world, and in game modes ----
  void GoSomewhere();
  void LetHeroPlay();
  void GoToHall();
  void StayInHall();
  void WinFight();
  void LoseFight();

  // ---- what happens to phones ----
  void LeaveApp();
  void LookElsewhere();
  void TurnClock();
  void ChangeNetwork();
  void ChangeServers();
  void ChangeAdverts();
  void ChangeStore();
  void BuyForMoney();
  void ChangeWindow();
  void ChangeLanguage();
  void Kill();
  void DieWhileSaving();
  void FillPhone();
  void SwipeAway();
  void Quit();

  // ---- what must hold ----
  void FindWayBack();
  bool TryToWalk();
  void WatchVisits();
  void Frame();
  void Run(double seconds);
  void Complain(const std::string& what);

  // ---- hands and eyes ----
  std::vector<Ref<SceneObject>> WhatCanBeTouched() const;
  Ref<SceneObject> Something(const char* doing);  // to touch; empty when there is nothing
  void Send(TouchEvent::Phase phase, int64_t finger, Vector2 at);
  void Click(Vector2 at);
  void LiftAll();
  void Write(const std::string& deed);
  int Below(int end) { return static_cast<int>(chance_() % static_cast<uint64_t>(end)); }
  double Between(double from, double to) { return from + (to - from) * Below(1001) / 1000; }
  template <class List>
  auto& Pick(List& list) {
    return list[static_cast<size_t>(Below(static_cast<int>(std::size(list))))];
  }

  RunningGame& game_;
  std::mt19937_64 chance_;
  std::shared_ptr<MoodyServers> servers_ = std::make_shared<MoodyServers>();
  TestServices services_;
  std::shared_ptr<TestStore> store_ = TestServices::OpenStore();
  std::map<std::string, StorePurchase> payments_;  // by their transactions
  HonestBooks books_;
  std::vector<int> likings_;  // for each of the deeds
  double frameLength_;        // his phone's
  double seconds_ = 0;
  std::optional<double> silentSince_;   // nothing could be touched since then
  std::deque<Vector3> way_;             // of his hero in the world, for a few seconds; empty while he is dead
  int biome_ = 0;                       // in which he was there; 0 between two
  bool isAway_ = false;                 // in a game mode
  std::map<int64_t, Vector2> fingers_;  // that are down
  std::map<std::string, int> touched_;
  std::deque<std::string> deeds_;  // the latest
  std::vector<std::string> complaints_;
  bool tells_;  // each deed as it comes, for when the game crashes
};

}  // namespace game
