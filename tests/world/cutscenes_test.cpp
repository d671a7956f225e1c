/*
 * Plays a four-second cutscene on a small stage and checks who is in control before, during and
 * after it. Walking into the door or calling the manager starts it; the hero is inactive while it
 * runs and gets control back at its end, unless dead. Actors are put on their marks at the start,
 * and keys hurry or end the timeline. The last test leaves the stage aside and follows one actor
 * along a list of points.
 */
#include "world/cutscenes/cutscene_manager.h"

#include <gtest/gtest.h>

#include "engine/motion/timeline.h"
#include "engine/picture/window.h"
#include "engine/space/collider.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

struct Cutscenes : testing::Test {
  // Calls the window's own key event, so no real window is needed. A key counts as held until its
  // release is sent too.
  void Press(const char* key, bool pressed) { Window::KeyChanged()({.key = key, .pressed = pressed}); }

  engine::SteppedEngine engine;
  // The hero waits at z -9, clear of the door at the origin, so that nothing starts before a test
  // wants it.
  Ref<PlayerInstance> hero =
      engine::MakeObject(
          R"({"layer": "Player", "tag": "Player", "position": [0, 0, -9], "components": {"SphereCollider": {}, "PlayerHealth": {}, "PlayerInstance": {"Primary": true}}})")
          ->Get<PlayerInstance>();
  Ref<SceneObject> stage = engine::MakeObject(R"({
    "components": {
      "Timeline": {"duration": 4}, "CutsceneManager": {}, "CutsceneSkipper": {},
      "ActorPositionSnapper": {"snapPoints": [{"actor": "#Guard", "targetTransform": "#Mark"}]}},
    "children": [
      {"name": "Guard"}, {"name": "Mark", "position": [3, 0, 4], "rotation": [0, 90, 0]},
      {"name": "Door", "layer": "Zone", "components": {"BoxCollider": {"trigger": true}, "TimelineTrigger": {"targetCutscene": "#"}}}]})");
  Ref<Timeline> timeline = stage->Get<Timeline>();
};

}  // namespace

TEST_F(Cutscenes, BeginWhereTheCharacterWalksInAndTakeItOutOfPlay) {
  // An empty vector is the origin, where the door's trigger stands; the short run lets the
  // collision be noticed.
  hero->Owner().SetPosition({});
  engine.Run(0.1);
  EXPECT_TRUE(timeline->IsPlaying());
  EXPECT_TRUE(hero->IsInactive());
  EXPECT_EQ(stage->FindChild("Guard")->Position(), Vector3(3, 0, 4));
  // The mark is turned by 90 degrees, so a guard that took over its rotation as well as its place
  // looks along x.
  EXPECT_GT(stage->FindChild("Guard")->Forward().x, 0.99f);
  // With the 0.1 seconds from before, this passes the timeline's length of 4.
  engine.Run(4);
  EXPECT_FALSE(timeline->IsPlaying());
  EXPECT_TRUE(hero->IsActive());

  hero->Owner().SetPosition({0, 0, -9});
  engine.Run(0.1);
  hero->Owner().SetPosition({});
  engine.Run(0.1);
  EXPECT_FALSE(timeline->IsPlaying()) << "once is enough";
}

TEST_F(Cutscenes, DoNotRaiseTheDead) {
  stage->Get<CutsceneManager>()->Play();
  hero->ChangeState(PlayerCharacterState::Dead);
  // The cutscene ends within these five seconds, and giving control back must not overwrite the
  // state Dead with Active.
  engine.Run(5);
  EXPECT_EQ(hero->CurrentState(), PlayerCharacterState::Dead);
}

TEST_F(Cutscenes, KeepWhoComesBackToLifeUntilTheirEnd) {
  stage->Get<CutsceneManager>()->Play();
  hero->ChangeState(PlayerCharacterState::Dead);
  engine.Run(1);
  // The state changes first and the revival is announced after it, so the cutscene has the last
  // word and takes the hero out of play again. At 2 seconds it is still running, at 5 it is over.
  hero->ChangeState(PlayerCharacterState::Active);
  GameplayEventManager::OnPlayerRevive(hero);
  engine.Run(1);
  EXPECT_TRUE(hero->IsInactive());
  engine.Run(3);
  EXPECT_TRUE(hero->IsActive());
}

TEST_F(Cutscenes, CanBeHurriedAndSkipped) {
  // A key pressed before the start must neither move the clock nor be remembered and skip the
  // scene later.
  Press("Space", true);
  engine.Frame();
  Press("Space", false);
  engine.Frame();
  EXPECT_EQ(timeline->Time(), 0) << "nothing plays yet";
  timeline->Play();
  engine.Run(0.5);
  Press("F", true);
  engine.Run(0.5);
  // Half a second at normal speed and half at triple speed make 0.5 + 1.5 = 2. After the release
  // the clock gains 0.5 in half a second again.
  EXPECT_NEAR(timeline->Time(), 2, 0.1);
  Press("F", false);
  engine.Run(0.5);
  EXPECT_NEAR(timeline->Time(), 2.5, 0.1);
  Press("Space", true);
  engine.Run(0.06);
  EXPECT_FALSE(timeline->IsPlaying());
  Press("Space", false);
}

TEST_F(Cutscenes, ActorsWalkFromMarkToMark) {
  // The empty entry in the middle is passed over without taking time. The plan is one second to A,
  // half a second of rest and one second to B.
  const auto way = engine::MakeObject(R"({"children": [
      {"name": "Actor", "components": {"CharacterMove": {"targetPoints": ["#A", "", "#B"], "durationPerPoint": 1, "delayBetweenPoints": 0.5}}},
      {"name": "A", "position": [4, 0, 0]}, {"name": "B", "position": [4, 0, 6]}]})");
  const auto actor = way->FindChild("Actor");
  const auto walk = actor->Get<CharacterMove>();
  walk->Move();
  engine.Run(0.5);
  EXPECT_NEAR(actor->Position().x, 2, 0.1f);
  // At 1.3 seconds the actor is inside the rest from 1 to 1.5, so it stands exactly on A.
  engine.Run(0.8);
  EXPECT_EQ(actor->Position(), Vector3(4, 0, 0)) << "it pauses";
  EXPECT_GT(actor->Forward().x, 0.99f);
  // At 2 seconds half of the second leg is done, hence z 3 of 6. Had the empty entry cost a turn,
  // the actor would still be near A.
  engine.Run(0.7);
  EXPECT_NEAR(actor->Position().z, 3, 0.4f);
  walk->Dead();
  // The place is taken after the call and compared exactly: the walk must stop where it is,
  // neither finishing the leg nor sliding on.
  const Vector3 end = actor->Position();
  engine.Run(1);
  EXPECT_EQ(actor->Position(), end);
}
