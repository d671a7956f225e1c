// A hero who plays by itself through the real scenes, and the player who looks after it now and then: wears what is
// better, merges, raises slots, spends gems, and sends it to the enemies that a quest asks for. Keeps the books.
//
//   SelfPlay play({.map = 1});
//   play.Run(60);                                     // seconds
//   EXPECT_LT(play.Books().longestIdle, 10);
#pragma once
#include <functional>
#include <map>
#include <string>

#include "config/records/quests.h"
#include "core/prelude.h"
#include "engine/space/navigation.h"
#include "tests/support/running_game.h"

namespace game {

class BalancePlayer;
class ConfigHolder;
class PlayerInstance;
struct PlayerData;
struct SpawnPointData;

class SelfPlay {
 public:
  struct Wish {
    int map = 1;
    float strength = 1;   // of a player who has just come to that map
    int region = -1;      // to which it is led again and again; -1: it goes where it likes
    bool bosses = false;  // it goes for them, too
    bool prints = false;  // a line a minute; and a picture a second, when PICTURES names a folder
    uint64_t seed = 1;
    std::function<void(BalancePlayer&)> past;  // what it has done before; else it has just come to that map
    std::string save;                          // a file with a whole player, who stays on the first map
  };
  explicit SelfPlay(Wish wish);
  ~SelfPlay();

  void Run(double seconds);
  void Follow(const QuestData& quest, double mostSeconds);

  struct Book {
    double seconds = 0, fighting = 0, walking = 0, resting = 0, standing = 0, dead = 0;
    double longestIdle = 0;  // stood without a reason
    Vector3 idleAt;
    int deaths = 0;
    std::map<int, int> kills;           // by region
    std::map<std::string, int> earned;  // gems, stones ..., whatever became of them
    int Kills() const;
  };
  void LookAfter();  // at once; Run does it every few seconds
  RunningGame& Game() { return game_; }

  const Book& Books() const { return book_; }

 private:
  struct Purse;
  void MakePlayer();
  void Grow(PlayerData& player, const ConfigHolder& config) const;
  void Travel();
  void Frame();
  void Note();
  void Print();
  void LeadToWork();
  bool IsAtWork() const;
  void SendTo(const SpawnPointData* region);
  void BeatBoss(const SpawnPointData& region, int count, double end);
  void Wear();
  void SpendGems();

  RunningGame game_{"play"};
  const Wish wish_;
  Ref<PlayerInstance> hero_;
  const SpawnPointData* work_ = nullptr;  // where the player wants the hero to be
  Book book_;
  double idle_ = 0, lastBlow_ = 0, lookedAfterAt_ = 0;
  Vector3 lastPlace_;
  NavPath way_;
  int upgrades_ = 0, merges_ = 0, chests_ = 0;
  bool boostIsNext_ = false, needsChest_ = false;
};

}  // namespace game
