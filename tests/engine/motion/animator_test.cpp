/*
 * Plays small controllers and clips on a figure of plain scene objects and checks poses, states,
 * events and travel. A test sets parameters or triggers, lets the engine run frames or calls
 * Update itself, and then reads rotations and positions or the events a Listener has heard.
 * Update(0) applies the current pose without letting time pass. The later tests turn to legs that
 * move on their own beneath another action, and the last one to the simpler ClipPlayer.
 */
#include "engine/motion/animator.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/content/files.h"
#include "engine/motion/clip_player.h"
#include "engine/motion/legs.h"
#include "engine/space/collider.h"
#include "tests/support/allocations.h"
#include "tests/support/stepped_engine.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Hears the events of the clips, as a fighter's own component would.
class Listener : public Component {
 public:
  void Begin() { Note("Begin"); }
  // The note comes first, so an answer that throws leaves isOpen as it was.
  void Open() { Note("Open"), isOpen = true; }
  void Close() { Note("Close"), isOpen = false; }
  void End() { Note("End"); }
  void Step() { Note("Step"); }
  void Whirl() { Note("Whirl"); }
  // Adds 1 for each physics step between Open and Close, which shows whether physics had a chance
  // to meet the blow.
  void OnPhysicsStep() override { stepsWhileOpen += isOpen; }
  CALLABLE(Listener, Begin, Open, Close, End, Step, Whirl)

  void Note(const std::string& event) {
    heard.push_back(event);
    // The event is recorded before its answer runs and therefore counts as heard even if the
    // answer throws.
    if (const auto found = answers.find(event); found != answers.end()) found->second();
  }
  // Hands over the list and empties it, so the next check sees only what came later.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }

  std::vector<std::string> heard;
  // What a test wants done in the middle of an event, by the name of the event.
  std::map<std::string, std::function<void()>> answers;
  bool isOpen = false;
  int stepsWhileOpen = 0;
};

}  // namespace
COMPONENT(Listener)

namespace {

struct Motion : testing::Test {
  Motion() {
    // The test's own clips and controllers are added to the game's. The folders are shared by the
    // whole program, so the destructor has to put them back.
    ContentFiles::SetFolders({"content", "tests/engine/motion/content"});
    body = MakeFigure(1);
    animator = body->Add<Animator>();
    listener = body->Add<Listener>();
    animator->controller = AnimatorController::Load("fighter");
  }
  ~Motion() override { ContentFiles::SetFolders({"content"}); }
  // Builds Body, Hips and four limbs with their rest pose unturned. The names are what clips find
  // the parts by, and the height of the hips sets the scale of movements and steps.
  static Ref<SceneObject> MakeFigure(float height) {
    const auto body = SceneObject::Make("Body");
    const auto hips = SceneObject::Make("Hips", body);
    hips->SetLocalPosition({0, height, 0});
    for (const char* limb : {"LeftLeg", "RightLeg", "LeftArm", "RightArm"}) SceneObject::Make(limb, hips);
    return body;
  }
  static SceneObject& Part(const Ref<SceneObject>& body, const char* path) { return *body->FindChild(path); }
  SceneObject& Hips() { return Part(body, "Hips"); }

  SteppedEngine engine;
  Ref<SceneObject> body;
  Ref<Animator> animator;
  Ref<Listener> listener;
};

const std::vector<std::string> AllOfAStrike{"Begin", "Open", "Close", "End"};

}  // namespace

TEST_F(Motion, EachEventIsCalledOnceInOrderWhateverTheFramesAre) {
  struct Case {
    const char* name;
    double frame;
    float haste;
  };
  // The frames range from a small part of the strike to more than all of it: with haste as a
  // factor on the speed, the last case plays 0.3 * 50 = 15 seconds in one frame. Even then every
  // event must come once, with a physics step between Open and Close.
  for (const Case& c : {Case{"fast phone", 1 / 120.0, 1},
                        {"slow phone", 0.05, 1},
                        {"in haste", 1 / 30.0, 6},
                        {"a stutter", 0.3, 1},
                        {"both", 0.3, 50}}) {
    SCOPED_TRACE(c.name);
    // Brings back the first state and the default parameters, so no case inherits haste or a
    // trigger from the one before.
    animator->Rebind();
    listener->stepsWhileOpen = 0;
    animator->SetFloat("haste", c.haste);
    animator->SetTrigger("Strike");
    for (double passed = 0; passed < 2.5; passed += c.frame) engine.Frame(c.frame);
    EXPECT_EQ(listener->Take(), AllOfAStrike);
    EXPECT_GE(listener->stepsWhileOpen, 1);  // what stands in the way is met
    EXPECT_TRUE(animator->IsIn("Move"));
  }
}

TEST_F(Motion, NeitherAHitNorHidingSwallowsTheEndOfAnAttack) {
  animator->SetTrigger("Strike");
  engine.Run(0.3);
  animator->SetTrigger("Hit");
  animator->SetInSight(false);
  engine.Run(0.2);
  EXPECT_TRUE(animator->IsIn("Strike"));
  body->SetActive(false);  // time stands still for it
  engine.Run(3);
  // After 0.5 seconds of the strike End is still due, and the three hidden seconds must not bring
  // it. Another 0.6 seconds then carry the strike past its length of 1.
  EXPECT_EQ(listener->heard.back(), "Close");
  body->SetActive(true);
  engine.Run(0.6);
  EXPECT_EQ(listener->Take(), AllOfAStrike);
}

TEST_F(Motion, ReactionsPlayOnTopOfTheState) {
  animator->SetTrigger("Hit");
  engine.Run(0.28);
  EXPECT_NEAR(AngleBetween(Hips().LocalRotation(), Quaternion::Euler(-20, 0, 0)), 0, 1);
  EXPECT_TRUE(animator->IsIn("Move"));
  // The reaction used up its trigger although the state beneath it never changed.
  EXPECT_FALSE(animator->GetBool("Hit"));
  engine.Run(0.5);
  EXPECT_EQ(Hips().LocalRotation(), Quaternion());
}

TEST_F(Motion, TriggersWaitUntilAStateTakesThem) {
  animator->SetTrigger("Strike");
  animator->SetTrigger("Die");
  engine.Run(1);  // the upper state wins, and only Rise can follow it
  EXPECT_TRUE(animator->IsIn("Die"));
  // For a trigger, GetBool tells whether it is still waiting to be taken.
  EXPECT_TRUE(animator->GetBool("Strike"));
  EXPECT_THAT(listener->Take(), ElementsAre());
  // Without this the waiting Strike would be taken as soon as the figure is back in Move.
  animator->ResetTrigger("Strike");
  animator->SetTrigger("Rise");
  engine.Run(0.7);
  EXPECT_TRUE(animator->IsIn("Move"));

  animator->SetTrigger("StopSpin");  // left over from before: the loop ends as soon as it begins
  animator->SetTrigger("Spin");
  engine.Run(0.1);
  EXPECT_TRUE(animator->IsIn("Strike"));

  animator->SetFloat("vel", 1);
  animator->SetTrigger("Dance");
  // Dance needs its trigger and a low vel. The trigger outlasts more than a second of walking and
  // is taken in the first frame after vel drops.
  engine.Run(1.1);
  EXPECT_TRUE(animator->IsIn("Move"));
  animator->SetFloat("vel", 0);
  engine.Frame();
  EXPECT_TRUE(animator->IsIn("Dance"));
  animator->SetFloat("vel", 0.5f);
  engine.Frame();
  EXPECT_TRUE(animator->IsIn("Move"));

  animator->SetTrigger("Strike");
  animator->SetBool("Tired", true);  // a condition calls only while the first state plays
  engine.Run(0.5);
  EXPECT_TRUE(animator->IsIn("Strike"));
  engine.Run(0.6);
  EXPECT_TRUE(animator->IsIn("Nap"));
  animator->SetBool("Tired", false);
  engine.Frame();
  EXPECT_TRUE(animator->IsIn("Move"));

  animator->SetTrigger("Strike");
  animator->Rebind();
  EXPECT_FALSE(animator->GetBool("Strike"));
  EXPECT_EQ(animator->GetFloat("haste"), 1);
  // Setting an unknown name does nothing, and reading one gives 0.
  animator->SetTrigger("Sing");  // unknown to the controller
  EXPECT_EQ(animator->GetFloat("Sing"), 0);
}

TEST_F(Motion, AnEventMayChangeEverything) {
  animator->SetTrigger("Strike");
  listener->answers["Begin"] = [] { throw std::runtime_error("no sword"); };
  // Leaving the state inside its own event drops the rest of its events, so Close and End are
  // missing below.
  listener->answers["Open"] = [&] { animator->Play("Spin"); };
  // Swaps the controller while the old one is still calling out an event, after which the figure
  // must stand in the first state of the new one.
  listener->answers["Whirl"] = [&] { animator->controller = AnimatorController::Load("leftie"); };
  engine.Run(0.8);
  EXPECT_EQ(listener->Take(), (std::vector<std::string>{"Begin", "Open", "Whirl"}));
  EXPECT_TRUE(animator->IsIn("Move"));
  EXPECT_THAT(engine.TakeProblems(), ElementsAre(HasSubstr("no sword")));

  animator->SetTrigger("Strike");
  // The animator is destroyed in the middle of its own update and must not touch itself or the
  // body afterwards. Its Ref then turns false.
  listener->answers = {{"Open", [&] { Destroy(body); }}};
  engine.Run(1);
  EXPECT_FALSE(animator);
}

TEST_F(Motion, BlendsStatesSpeedsAndPosesAreMeasured) {
  animator->Update(0);
  EXPECT_EQ(Hips().LocalPosition(), (Vector3{0, 1, 0}));
  animator->SetFloat("vel", 0.5f);  // half a walk
  engine.Run(0.5);
  // Half a walk lies midway between the rest height of 1 and the 1.5 that a full walk reaches at
  // this moment.
  EXPECT_EQ(Hips().LocalPosition(), (Vector3{0, 1.25f, 0}));
  animator->SetFloat("vel", 1);
  animator->Update(0);
  const auto angles = [&](const char* part) { return Part(body, part).LocalRotation(); };
  EXPECT_EQ(angles("Hips/LeftLeg"), Quaternion::Euler(40, 10, 0));
  EXPECT_EQ(angles("Hips/RightLeg"), Quaternion::Euler(-40, -10, 0));  // half a pass behind, in a mirror

  const auto giant = MakeFigure(3);
  const auto large = giant->Add<Animator>();
  large->controller = animator->controller;
  large->SetFloat("vel", 1);
  large->Update(0.5f);
  // Movement grows with the figure: hips at 3 rise to 3 * 1.5 = 4.5 where hips at 1 would rise to
  // 1.5.
  EXPECT_EQ(Part(giant, "Hips").LocalPosition(), (Vector3{0, 4.5f, 0}));

  animator->Rebind();
  EXPECT_EQ(Hips().LocalPosition(), (Vector3{0, 1, 0}));
  EXPECT_EQ(angles("Hips/LeftLeg"), Quaternion());
}

TEST_F(Motion, FadesFromOnePoseIntoTheNext) {
  animator->SetFloat("vel", 1);
  animator->Update(0);
  EXPECT_EQ(Hips().LocalPosition(), (Vector3{0, 0.5f, 0}));
  animator->CrossFade("Strike", 0.2f);  // which leaves the hips at rest
  animator->Update(0.1f);
  // Halfway through the fade the hips are midway between the walk's 0.5 and their rest at 1.
  EXPECT_EQ(Hips().LocalPosition(), (Vector3{0, 0.75f, 0}));
  animator->Update(0.1f);
  EXPECT_EQ(Hips().LocalPosition(), (Vector3{0, 1, 0}));
  animator->CrossFade("Fly", 0.2f);
  // An unknown state is reported and the present one simply goes on.
  EXPECT_TRUE(animator->IsIn("Strike"));
  EXPECT_THAT(engine.TakeProblems(), ElementsAre(HasSubstr("Fly")));
}

TEST_F(Motion, APartTakenAwayIsLeftAloneAndOneOfTheRightNameJoins) {
  animator->Play("Strike");
  SceneObject& arm = Part(body, "Hips/RightArm");
  arm.SetParent({}, Keep::World);
  arm.SetLocalEulerAngles({0, 5, 0});
  engine.Run(0.4);
  EXPECT_EQ(arm.LocalRotation(), Quaternion::Euler(0, 5, 0));
  const auto hook = SceneObject::Make("Hook", body);
  // Hook hangs from the body and not from the hips, so it is found by its name alone. The search
  // happens in Rebind, which has to follow the renaming.
  hook->SetName("RightArm");
  animator->Rebind();
  animator->Play("Strike");
  animator->Update(0.5f);
  EXPECT_EQ(hook->LocalRotation(), Quaternion::Euler(60, 0, 0));

  animator->controller = AnimatorController::Load("leftie");
  animator->Play("Strike");
  animator->Update(0.5f);
  // The new controller strikes with the other arm, so the part moved before must return to its
  // rest pose and not freeze where it was.
  EXPECT_EQ(hook->LocalRotation(), Quaternion());
  EXPECT_EQ(Part(body, "Hips/LeftArm").LocalRotation(), Quaternion::Euler(60, 0, 0));
}

TEST_F(Motion, TheRootIsCarriedAsFarAtAnyFrameRate) {
  const auto enemy = SceneObject::Make("Enemy");
  body->SetParent(enemy);
  body->SetLocalPosition({0.3f, 0.2f, -0.4f});  // its model doesn't stand in its middle
  enemy->SetRotation(Quaternion::Euler(0, 90, 0));
  enemy->SetLocalScale(Vector3::One() * 0.5f);
  animator->rootMotion = true;
  // The walk covers 2 units a second at full size and 1 at half size, so 3.5 seconds lead 3.5
  // units along x, the way the enemy faces. Neither the frame time nor the model's offset may
  // change that.
  for (const double frame : {0.004, 0.01, 0.02}) {
    animator->Rebind();
    animator->SetFloat("vel", 1);
    enemy->SetPosition({});
    for (int i = 0; i < std::lround(3.5 / frame); ++i) {
      const Vector3 before = enemy->Position();
      engine.Frame(frame);
      EXPECT_EQ(enemy->Position(), before);  // whoever moves the body does it
      // RootMotion holds the travel of the last frame only, so it has to be added after each one.
      enemy->SetPosition(before + animator->RootMotion());
    }
    EXPECT_NEAR(enemy->Position().x, 3.5, 0.05);
    EXPECT_EQ(enemy->Position().Flat() - Vector3::Right() * enemy->Position().x, Vector3());
  }
  animator->rootMotion = false;
  engine.Frame();
  EXPECT_EQ(animator->RootMotion(), Vector3());
}

TEST_F(Motion, StepsKeepPaceWithTheBody) {
  struct Case {
    float height, pace, steps;  // in four seconds; two steps lead two units far
  };
  // At height 1 a step is one unit long, so pace 3 takes 3 * 4 = 12 steps. Half the height halves
  // the step, and pace 2 then needs 8 / 0.5 = 16. Pace 0 leaves the walk at its own speed.
  for (const Case& each : {Case{1, 0, 8}, {1, 2, 8}, {1, 3, 12}, {0.5f, 2, 16}, {2, 2, 4}}) {
    SCOPED_TRACE(Format("{0} high at {1}", each.height, each.pace));
    const auto walker = MakeFigure(each.height);
    const auto heard = walker->Add<Listener>();
    const auto legs = walker->Add<Animator>();
    legs->controller = AnimatorController::Load("fighter");
    legs->SetFloat("vel", 1);
    legs->SetFloat("pace", each.pace);
    engine.Run(4);
    EXPECT_NEAR(static_cast<float>(heard->heard.size()), each.steps, 1);
  }
}

// Whoever strikes on the run: his legs go on, and his body strikes as if he stood.
TEST_F(Motion, LegsRunOnUnderABlow) {
  Destroy(listener);
  const auto torso = SceneObject::Make("Torso", Ref<SceneObject>(Hips()));
  const SceneObject& leg = Part(body, "Hips/LeftLeg");
  animator->controller = AnimatorController::Load("runner");
  struct Case {
    float pace, way;
    float hips;   // how far they turn to the right
    float steps;  // in a second
  };
  // Standing still, the hips follow the blow and turn by 30. On the run they follow the way
  // instead, except that 180 leaves them straight, since the legs then step backwards.
  for (const Case& c : {Case{0, 0, 30, 0}, {2, 0, 0, 2}, {2, 50, 50, 2}, {2, -60, -60, 2}, {2, 180, 0, 2}}) {
    SCOPED_TRACE(Format("pace {0}, way {1}", c.pace, c.way));
    animator->Rebind();
    animator->SetFloat("pace", c.pace);
    animator->SetFloat("way", c.way);
    engine.Run(1);
    animator->SetTrigger("Lunge");
    engine.Run(0.2);  // the pose before has faded
    float swung = 0;
    for (int frame = 0; frame < 15; ++frame) {
      const float before = leg.LocalEulerAngles().x;
      engine.Frame();
      // AngleDifference takes the short way round, so passing from 359 to 1 counts as 2 degrees.
      swung += std::abs(AngleDifference(before, leg.LocalEulerAngles().x));
      // Euler angles are read within 0 to 360, so -60 is expected as 300.
      EXPECT_NEAR(Hips().LocalEulerAngles().y, Repeat(c.hips, 360), 0.1f);
      EXPECT_EQ(torso->Rotation(), Quaternion::Euler(0, 50, 0));
    }
    // A step swings the leg through 80 degrees, from 40 to -40 or back. Two steps a second over 15
    // frames, or 0.3 seconds, make 48.
    EXPECT_NEAR(swung, c.steps * 80 * 0.3f, 8);
  }
}

TEST(Legs, WhoBacksOffStepsBackwards) {
  Legs legs;
  // Turns the legs toward a way without moving them on, then moves them by a tenth of a pass.
  // Taken as an angle that is 36 degrees, positive for forwards, and the step from the end of a
  // pass to its start needs no special care. All calls share the same legs, so their order
  // matters.
  const auto stepped = [&](float way) {
    legs.GoOn(way, 0.2f, 0);  // they need a moment to change their mind
    const double before = legs.At();
    legs.GoOn(way, 0.02f, 0.1);
    return AngleDifference(static_cast<float>(before) * 360, static_cast<float>(legs.At()) * 360);
  };
  EXPECT_NEAR(stepped(40), 36, 0.1f);
  EXPECT_NEAR(stepped(-100), 36, 0.1f);
  EXPECT_NEAR(stepped(170), -36, 0.1f);
  // The same 100 degrees to the other side gave forwards above, since the legs went forwards
  // before. Here they come from 170 and keep going backwards.
  EXPECT_NEAR(stepped(100), -36, 0.1f) << "nearly to the side they go on as they did";
  EXPECT_NEAR(stepped(50), 36, 0.1f);
}

TEST_F(Motion, LegsSwingRoundWhenTheWayTurnsBack) {
  Destroy(listener);
  SceneObject::Make("Torso", Ref<SceneObject>(Hips()));
  animator->controller = AnimatorController::Load("runner");
  animator->SetFloat("pace", 2);
  animator->SetFloat("way", 60);
  engine.Run(1);
  animator->SetFloat("way", -60);
  for (int frame = 0; frame < 10; ++frame) {
    const float before = Hips().LocalEulerAngles().y;
    engine.Frame();
    // The turn from 60 to -60 is 120 degrees, so with less than 30 a frame it must spread over at
    // least five frames.
    EXPECT_LT(std::abs(AngleDifference(before, Hips().LocalEulerAngles().y)), 30) << frame;
  }
  EXPECT_NEAR(Hips().LocalEulerAngles().y, 300, 0.1f);
}

TEST_F(Motion, NoStepIsSkippedWhereABlowBeginsOrEnds) {
  Destroy(listener);
  SceneObject::Make("Torso", Ref<SceneObject>(Hips()));
  const SceneObject& leg = Part(body, "Hips/LeftLeg");
  animator->controller = AnimatorController::Load("runner");
  animator->SetFloat("pace", 2);
  engine.Run(1);
  for (int frame = 0; frame < 200; ++frame) {
    const float before = leg.LocalEulerAngles().x;
    // Blows begin at frames 5, 75 and 145, which leaves time for each to end and the run to take
    // over again.
    if (frame % 70 == 5) animator->SetTrigger("Lunge");
    engine.Frame();
    // An even swing at two steps a second turns the leg by about 3 degrees a frame; the limit of 8
    // leaves room for fades but not for a jump.
    EXPECT_LT(std::abs(AngleDifference(before, leg.LocalEulerAngles().x)), 8) << frame;
  }
  animator->Play("Ride");
  engine.Run(0.3);
  animator->SetTrigger("Lunge");
  engine.Run(0.3);
  EXPECT_TRUE(animator->IsIn("Lunge"));
  EXPECT_EQ(leg.LocalRotation(), Quaternion::Euler(-90, 0, 0)) << "who rides stays seated";
}

TEST_F(Motion, AFightAllocatesNothing) {
  // The listener stores every event in a growing list, and its own allocations would be counted.
  Destroy(listener);
  // With a collider on the moving arm and another one in the scene, physics has its part in what
  // is measured.
  Part(body, "Hips/RightArm").Add<SphereCollider>()->SetTrigger(true);
  SceneObject::Make("Straw")->Add<CapsuleCollider>();
  const auto fight = [&] {
    animator->SetFloat("vel", 0.7f);
    for (const char* call : {"Strike", "Hit", "Spin", "StopSpin"}) {
      animator->SetTrigger(call);
      engine.Run(0.5);
    }
  };
  // The first round may allocate whatever is kept for later use; only the second, after the
  // counter is made, has to do without.
  fight();
  const Allocations allocations;
  fight();
  EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(Motion, AClipPlayerPlaysItsClipAndRests) {
  const auto player = MakeFigure(1)->Add<ClipPlayer>();
  const auto heard = player->Owner().Add<Listener>();
  player->clip = AnimationClip::Load("strike");
  EXPECT_EQ(player->Length(), 1);
  player->Play();
  engine.Run(0.5);
  EXPECT_TRUE(player->IsPlaying());
  // Starts over at 0.5 seconds, after Close but before End. That is why three events are heard
  // twice and End only once.
  player->Play();  // anew
  engine.Run(1.02);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(heard->Take(), (std::vector<std::string>{"Begin", "Open", "Close", "Begin", "Open", "Close", "End"}));
  player->clip = AnimationClip::Load("spin");
  player->Play();
  engine.Run(0.76);
  EXPECT_EQ(heard->Take().size(), 2u);
  SceneObject& hips = Part(Ref<SceneObject>(player->Owner()), "Hips");
  EXPECT_NE(hips.LocalRotation(), Quaternion());
  // Stopping puts the parts back into their rest pose and doesn't leave them as the clip had them.
  player->Stop();
  EXPECT_EQ(hips.LocalRotation(), Quaternion());
}
