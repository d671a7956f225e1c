// Scripted scenes: a Timeline, and the small parts that tie it to the game. Nothing in the game uses them yet. These
// sit on the Timeline's own object:
//
//   "Timeline": {...}, "CutsceneManager": {}, "ActorPositionSnapper": {...}, "CutsceneSkipper": {}
#pragma once
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/wired_event.h"

namespace engine {
class Animator;
class Timeline;
}  // namespace engine

namespace game {

class PlayerInstance;

// Takes the player's character out of play while the scene runs.
class CutsceneManager : public Component {
 public:
  void Play();
  void Stop();

  void OnCreated() override;

 private:
  void OnPlayed(Ref<Timeline>);
  void OnStopped(Ref<Timeline>);
  void OnRevived(Ref<PlayerInstance> player);

  bool disablePlayerDuringCutscene = true;
  WiredEvent<> OnCutscenePlayed, OnCutsceneStopped;
  DESCRIBE(CutsceneManager, disablePlayerDuringCutscene, OnCutscenePlayed, OnCutsceneStopped)
  CALLABLE(CutsceneManager, Play, Stop)
  Ref<Timeline> timelinePlayer_;
  Ref<PlayerInstance> sceneCharacter_;
};

// Starts a scene when the character walks in.
class TimelineTrigger : public Component {
 public:
  void OnContactEntered(Ref<Collider> other) override;

 private:
  Ref<CutsceneManager> targetCutscene;
  bool triggerOnce = true;
  std::string triggerTag = "Player";
  DESCRIBE(TimelineTrigger, targetCutscene, triggerOnce, triggerTag)
  bool hasTriggered_ = false;
};

struct ActorTransformSnap {
  Ref<SceneObject> actor, targetTransform;
  DESCRIBE(ActorTransformSnap, actor, targetTransform)
};

// Puts the actors on their marks when the scene begins.
class ActorPositionSnapper : public Component {
 public:
  void SnapActors();
  void OnCreated() override;

 private:
  void OnPlayed(Ref<Timeline>) { SnapActors(); }
  std::vector<ActorTransformSnap> snapPoints;
  DESCRIBE(ActorPositionSnapper, snapPoints)
  CALLABLE(ActorPositionSnapper, SnapActors)
};

// Takes the signals of a Timeline that speak to the player. Nothing shows them yet.
class TimelineDialogueManager : public Component {
 public:
  void ShowDialogue(std::string) {}
  void HideDialogue() {}
  void TriggerCustomEvent(std::string) {}

 private:
  DESCRIBE(TimelineDialogueManager)
  CALLABLE(TimelineDialogueManager, ShowDialogue, HideDialogue, TriggerCustomEvent)
};

// For keyboards: one key jumps to the end of the scene, and while another is held it runs faster.
class CutsceneSkipper : public Component {
 public:
  void OnCreated() override;
  void OnUpdate() override;

 private:
  void OnPlayed(Ref<Timeline> timeline);
  std::string skipKey = "Space", fastForwardKey = "F";
  float fastForwardSpeed = 3;
  DESCRIBE(CutsceneSkipper, skipKey, fastForwardKey, fastForwardSpeed)
  Ref<Timeline> timelinePlayer_;
  double normalSpeed_ = 0;
};

// Walks an actor from mark to mark.
class CharacterMove : public Component {
 public:
  void Move();  // from where it is; a walk that runs begins anew
  void Dead();

  void OnStarted() override;

 private:
  Task<> Walk();
  Task<> GoTo(Vector3 target);
  void Show(const std::string& state, float fadeSeconds);

  std::vector<Ref<SceneObject>> targetPoints;
  float durationPerPoint = 2, delayBetweenPoints = 0;
  bool rotateTowardsTarget = true;
  Ref<Animator> animator;
  std::string moveStateName = "Walk", idleStateName = "Idle";
  bool playOnAwake = false;
  DESCRIBE(CharacterMove, targetPoints, durationPerPoint, delayBetweenPoints, rotateTowardsTarget, animator,
           moveStateName, idleStateName, playOnAwake)
  CALLABLE(CharacterMove, Move, Dead)
  Routine moveRoutine_;
};

}  // namespace game
