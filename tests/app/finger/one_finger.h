// Somebody who plays the running game with one finger, and knows of it what a player sees. Habits decide what he does,
// the most urgent first; each is a touch or a look, then he looks again. A new player only needs to be told by the game:
// he taps where a tutorial leaves a hole, drags where its hand drags, and walks where its arrow points.
//
//   OneFinger player(game);
//   player.Play(60);                     // seconds, from wherever the game is: a cold start, a screen, a fight
//   EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsBossKilled(4); }, 600));
//   EXPECT_THAT(player.told, Contains("Drag to walk"));
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/space/navigation.h"
#include "tests/support/finger.h"
#include "tests/support/running_game.h"
#include "ui/layer_type.h"

namespace game {

class EnemyBase;
class LayerBase;
struct QuestData;

class OneFinger {
 public:
  // `runFrame` is called instead of the game's, by who measures it.
  explicit OneFinger(RunningGame& game, std::function<void()> runFrame = {});
  void Play(double seconds);
  bool PlayUntil(const std::function<bool()>& isDone, double mostSeconds);
  void PutDown() { stick_.reset(); }
  // By the button on the HUD, from wherever he is. While the hero plays by itself, let time pass by your own means.
  bool LeaveItPlaying();  // false: not to be had, because the game has just begun, or the day's time is used up
  void TakeBack();

  bool isCurious = true;        // presses what nobody told him to
  bool watchesAdverts = false;  // where one pays for something
  float carelessness = 0;       // the share of marks on the ground that he overlooks

  std::vector<std::string> told;                        // what the tutorials said, one after the other
  std::function<void(const std::string& what)> onNews;  // something was said, or opened; before he acts
  std::vector<std::string> deeds;                       // "02:31 claims quest 101"
  std::vector<std::string> puzzles;                     // where he did not know what to do
  std::set<std::string> met;                            // "Shop", "PetLayer": each screen that he saw; "mode Tower"
  std::map<std::string, int> shortOf;                   // "Gem": how often he wanted something and had too little

 private:
  using Habit = bool (OneFinger::*)();  // false: there is no reason for it now
  static const Habit Habits[];

  bool SetAutoPlay(std::string_view button);
  bool ChooseAHero();
  bool TapWhereTold();
  bool AnswerAScreen();
  bool ClaimTheQuest();
  bool FollowTheQuest();
  bool LookAtWhatIsMarked();
  bool StepAside();
  bool WalkWhereTold();
  bool GoToTheQuest();
  std::optional<Vector3> AskTheQuest();
  bool Fight();

  // ---- seeing and touching ----
  void Read();
  std::vector<Ref<SceneObject>> Buttons(const SceneObject& screen) const;  // that a finger reaches now
  bool Press(const Ref<SceneObject>& button, const std::string& path, int times);
  void Touch(const Ref<SceneObject>& element);
  void Wait(double seconds);
  bool Steer(Vector3 way);
  void NoteWhetherHeIsHeld(Vector3 before);
  bool WalkTo(Vector3 place);
  bool HasRested(const std::string& interest);  // he does not look at the same thing all the time
  void Write(const std::string& deed);

  RunningGame& game_;
  std::function<void()> runFrame_;
  double seconds_ = 0;
  std::optional<Finger> stick_;
  Vector2 stickAt_;
  double held_ = 0;  // for so long he steers, and stays where he is
  NavPath way_;
  std::map<std::string, int> pressed_;    // since he last saw the world
  std::string lastPressed_;               // of these
  std::map<std::string, double> looked_;  // when he last followed a mark
  bool wasDead_ = false;
  bool isInAMark_ = false, overlooksIt_ = false;
  double tryBossesAt_ = 0;  // who fell to one grows first
  int hunted_ = 0;          // for this quest
  double sawQuarryAt_ = 0;
  std::optional<Vector3> grounds_, lair_;  // where he hunts, and where its boss waits
};

}  // namespace game
