/*
 * Puts colliders into a stepped world and reads from a diary on each side who was reported as
 * entered or left. The diaries are filled while the engine runs a frame, so a test changes
 * something, steps the engine and then takes the story. Taking it empties it, which makes the next
 * check see just what is new. Small scenes cover switching, destroying, fast movement, layers and
 * turning, and a random crowd is compared with a plain test of all pairs.
 */
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/space/queries.h"
#include "tests/engine/space/space_fixture.h"

using namespace engine;

namespace {

using Story = std::vector<std::string>;

// Writes down who came and left, and may act on it.
class Diary : public Component {
 public:
  void OnContactEntered(Ref<Collider> other) override {
    // Written before the callback runs, so the entry is there even if the callback destroys or
    // switches off either side.
    story.push_back("+" + other->Owner().Name());
    if (whenEntered) whenEntered(other);
  }
  // The other side may have been destroyed by now; then the reference is empty and there is no
  // name left to write.
  void OnContactLeft(Ref<Collider> other) override { story.push_back(other ? "-" + other->Owner().Name() : "-gone"); }
  Story Take() { return std::exchange(story, {}); }

  Story story;
  std::function<void(Ref<Collider>)> whenEntered;
};

Ref<SphereCollider> MakeListeningBall(const char* name, Vector3 center, float radius, bool trigger,
                                      const char* layer = "Default") {
  const auto ball = MakeBall(name, center, radius, trigger, layer);
  ball->Owner().Add<Diary>();
  return ball;
}
Story StoryOf(const Ref<SphereCollider>& ball) { return ball->Get<Diary>()->Take(); }

}  // namespace
COMPONENT(Diary)

TEST(Contacts, BothSidesHearOnceWhoeverMoves) {
  SteppedEngine engine;
  const auto zone = MakeListeningBall("zone", {}, 1, true), wolf = MakeListeningBall("wolf", {5, 0, 0}, 0.5f, false);
  engine.Frame();
  EXPECT_TRUE(StoryOf(zone).empty());
  // The radii add up to 1.5, so a distance of 1.4 is a contact. Moving the zone to -1 makes it 2.4
  // and ends it.
  wolf->Owner().SetPosition({1.4f, 0, 0});
  engine.Run(0.1);
  EXPECT_EQ(StoryOf(zone), Story{"+wolf"});
  EXPECT_EQ(StoryOf(wolf), Story{"+zone"});
  zone->Owner().SetPosition({-1, 0, 0});
  engine.Run(0.1);
  EXPECT_EQ(StoryOf(zone), Story{"-wolf"});
  EXPECT_EQ(StoryOf(wolf), Story{"-zone"});
  // Nobody moves here: 1 + 2 now reaches over the distance of 2.4, and a change of size alone has
  // to be noticed.
  wolf->SetRadius(2);
  engine.Frame();
  EXPECT_EQ(StoryOf(zone), Story{"+wolf"});
  zone->SetTrigger(false);  // two solids have nothing to tell
  engine.Frame();
  EXPECT_EQ(StoryOf(zone), Story{"-wolf"});
  wolf->SetTrigger(true);
  zone->SetTrigger(true);
  engine.Frame();
  EXPECT_EQ(StoryOf(zone), Story{"+wolf"});
}

TEST(Contacts, ATriggerSwitchedOffAndOnWithinOneCallReportsAllInsideAgain) {
  SteppedEngine engine;
  const auto hitbox = MakeListeningBall("hitbox", {}, 1, true);
  MakeListeningBall("wolf", {0.5f, 0, 0}, 0.5f, false), MakeListeningBall("hurtbox", {0, 0.5f, 0}, 0.5f, true);
  engine.Run(0.1);
  EXPECT_EQ(StoryOf(hitbox).size(), 2u);
  for (int window = 0; window < 3; ++window) {
    // Takes turns between switching the object and switching the collider alone, as both ways must
    // report the same.
    if (window % 2)
      hitbox->Owner().SetActive(false), hitbox->Owner().SetActive(true);
    else
      hitbox->SetEnabled(false), hitbox->SetEnabled(true);
    engine.Run(0.1);
    Story story = StoryOf(hitbox);
    // The order of the reports is left open. Sorted, the plus lines stand before the minus lines.
    std::ranges::sort(story);
    EXPECT_EQ(story, (Story{"+hurtbox", "+wolf", "-hurtbox", "-wolf"})) << window;
  }
}

TEST(Contacts, ASolidSwitchedOffAndOnWithinOneCallGoesOnAsBefore) {
  SteppedEngine engine;
  const auto portal = MakeListeningBall("portal", {}, 1, true), hero = MakeListeningBall("hero", {}, 0.5f, false);
  engine.Frame();
  StoryOf(portal);
  // Unlike a trigger, a solid that is back in the same place before the next frame causes no
  // report. If it has moved out meanwhile, as below, it has left.
  hero->SetEnabled(false), hero->SetEnabled(true);
  engine.Frame();
  EXPECT_TRUE(StoryOf(portal).empty());
  hero->SetEnabled(false);
  hero->Owner().SetPosition({9, 0, 0});
  hero->SetEnabled(true);
  engine.Frame();
  EXPECT_EQ(StoryOf(portal), Story{"-hero"});
}

TEST(Contacts, WhoeverIsSwitchedOffOrDestroyedHasLeft) {
  SteppedEngine engine;
  const auto zone = MakeListeningBall("zone", {}, 1, true);
  const auto wolf = MakeListeningBall("wolf", {}, 1, false), bear = MakeListeningBall("bear", {}, 1, true);
  engine.Frame();
  // Empties the diary of the two arrivals, so that the next story holds the leaving alone.
  StoryOf(zone);
  wolf->SetEnabled(false);
  engine.Frame();
  EXPECT_EQ(StoryOf(zone), Story{"-wolf"});
  Destroy(Ref<SceneObject>(bear->Owner()));
  engine.Frame();
  EXPECT_EQ(StoryOf(zone), Story{"-gone"});
}

TEST(Contacts, ThoseWhoHearMayMoveSwitchAndDestroyAnything) {
  SteppedEngine engine;
  const auto arrow = MakeListeningBall("arrow", {}, 1, true);
  std::vector<Ref<SphereCollider>> pack;
  for (int i = 0; i < 6; ++i)
    pack.push_back(MakeListeningBall("wolf", {0.1f * static_cast<float>(i), 0, 0}, 0.5f, false));
  arrow->Get<Diary>()->whenEntered = [&](Ref<Collider>) { arrow->SetEnabled(false); };
  engine.Frame();
  EXPECT_EQ(StoryOf(arrow), Story{"+wolf"});  // switched off by the first hit, it hits no other

  int cubs = 0;
  // Each one that enters is destroyed, and the arrow restarts itself in the middle of the report.
  // The first three entries also bring a cub, so new colliders appear meanwhile; after that no
  // more come and the pack runs out.
  arrow->Get<Diary>()->whenEntered = [&](Ref<Collider> wolf) {
    Destroy(Ref<SceneObject>(wolf->Owner()));
    if (++cubs < 4) MakeListeningBall("cub", {0, 0, 0}, 0.5f, false);
    arrow->SetEnabled(false), arrow->SetEnabled(true);
  };
  arrow->SetEnabled(true);
  for (int i = 0; i < 20; ++i) engine.Frame();
  EXPECT_TRUE(std::ranges::none_of(pack, [](const auto& wolf) { return static_cast<bool>(wolf); }));
}

TEST(Contacts, FastThingsMeetWhatLiesOnTheirWayAndTeleportsDoNot) {
  constexpr float Frames[] = {0.02f, 1 / 15.0f};  // also when a slow phone moves them in long steps
  for (const float frame : Frames) {
    SteppedEngine engine;
    const auto hero = MakeListeningBall("hero", {0, 0, 0}, 0.3f, false),
               arrow = MakeListeningBall("arrow", {-2.03f, 0, 0.3f}, 0.05f, true);
    for (float way = 0; way < 4; way += 20 * frame) {
      engine.Frame(frame);
      // At speed 20 a long frame makes a step of 1.33. The arrow stands at about -0.70 and then at
      // 0.64, while the two overlap only within 0.18 of the middle, so no single place would show
      // the hit. The way between has to be searched.
      arrow->Owner().SetPosition(arrow->Position() + Vector3::Right() * 20 * frame);
    }
    engine.Run(0.1);
    EXPECT_EQ(StoryOf(hero), (Story{"+arrow", "-arrow"})) << frame;
    // Leads back across the hero, but a jump of about ten units in one step counts as a teleport
    // and meets nothing on its way.
    arrow->Owner().SetPosition({-8, 0, 0});
    engine.Run(0.1);
    arrow->SetEnabled(false);  // from a pool, to where it is shot anew
    arrow->Owner().SetPosition({-1, 0, 0});
    arrow->SetEnabled(true);
    engine.Run(0.1);
    EXPECT_TRUE(StoryOf(hero).empty()) << frame;
  }
}

TEST(Contacts, LayersThatStandApartAndPartsOfOneBodyDoNotReport) {
  SteppedEngine engine;
  const auto zone = MakeListeningBall("zone", {}, 1, true, "Zone");
  const auto wolf = MakeListeningBall("wolf", {}, 1, false, "Enemy"),
             claw = MakeListeningBall("claw", {}, 1, true, "EnemyHitbox");
  // Makes the wolf and the claw below it one body, so they do not report each other although they
  // overlap.
  wolf->Owner().Add<OneBody>();
  claw->Owner().SetParent(wolf->Owner());
  engine.Frame();
  EXPECT_TRUE(StoryOf(zone).empty());
  EXPECT_TRUE(StoryOf(claw).empty());
  // A new layer has to take effect on a collider that is already lying in the zone and does not
  // move.
  wolf->Owner().SetLayer(Layers::Number("Player"));
  engine.Frame();
  EXPECT_EQ(StoryOf(zone), Story{"+wolf"});
  claw->Owner().SetParent({});
  // Out of the wolf's body and switched on anew, the claw now reports the wolf like any stranger.
  claw->SetEnabled(false), claw->SetEnabled(true);
  engine.Frame();
  EXPECT_EQ(StoryOf(claw), Story{"+wolf"});
}

// Everything at once against a look at every pair, for neighbours that a faster search might lose.
TEST(Contacts, NoPairIsLostInACrowd) {
  SteppedEngine engine;
  const auto point = [] { return Random::InsideSphere() * 7; };
  const auto length = [] { return Random::Between(0.2f, 3.0f); };
  int made = 0;
  const auto make = [&]() -> Ref<Collider> {
    // Numbers are not used twice, so a name in an old list cannot mean a newer collider.
    const auto object = SceneObject::Make(std::to_string(++made));
    object->SetPosition(point());
    object->Add<Diary>();
    Ref<Collider> collider;
    // Every tenth is a mesh; of the others, two thirds or so are boxes and the rest capsules. Odd
    // numbers become triggers, so the meshes, being even, are all solid.
    if (made % 10 == 0) {
      const auto hill = object->Add<MeshCollider>();
      hill->SetSurface(MakeTerrain(4, [] { return Random::Between(0.0f, 1.0f); }));
      collider = hill;
    } else if (made % 3) {
      const auto box = object->Add<BoxCollider>();
      box->SetSize({length(), length(), length()});
      collider = box;
    } else {
      collider = object->Add<CapsuleCollider>();
    }
    collider->SetTrigger(made % 2);
    return collider;
  };
  std::vector<Ref<Collider>> all(150);
  std::ranges::generate(all, make);
  size_t contacts = 0;
  std::map<std::string, Story> inside;
  for (int round = 0; round < 40; ++round) {
    for (auto& collider : all) {
      if (Random::Chance(0.3f)) collider->Owner().SetPlace(point(), Quaternion::Euler(point() * 40));
      // The switched collider starts with an empty list. The others keep theirs and have to hear
      // for themselves that it left.
      if (Random::Chance(0.1f)) collider->SetEnabled(!collider->IsEnabled()), inside.erase(collider->Owner().Name());
      if (!Random::Chance(0.05f)) continue;
      // The others will read "-gone" without a name, so the destroyed one is struck from their
      // lists by hand, and that line is skipped when the diaries are read.
      for (auto& [name, known] : inside) std::erase(known, collider->Owner().Name());
      Destroy(Ref<SceneObject>(collider->Owner()));
      collider = make();
    }
    engine.Frame();
    engine.Frame();  // who only flew through has left
    for (const auto& one : all) {
      Story& known = inside[one->Owner().Name()];
      for (const std::string& line : one->Get<Diary>()->Take()) {
        if (line == "-gone") continue;
        if (line[0] == '+')
          known.push_back(line.substr(1));
        else
          ASSERT_EQ(std::erase(known, line.substr(1)), 1u) << round;
      }
      if (!one->IsEnabled()) continue;
      const bool isMesh = one->GetTree();
      Story expected;
      for (const auto& other : all) {
        // The same rule as for the reports: both switched on, and at least one of them a trigger.
        if (one == other || !other->IsEnabled() || !(one->IsTrigger() || other->IsTrigger())) continue;
        if (isMesh && other->GetTree()) continue;  // two surfaces have nothing to tell
        // The mesh has to be passed as the hill, whichever side is asking; a pair of meshes was
        // skipped above.
        const Collider &mover = isMesh ? *other : *one, &hill = isMesh ? *one : *other;
        if (Space::Penetration(mover, mover.Position(), mover.Owner().Rotation(), hill))
          expected.push_back(other->Owner().Name());
      }
      std::ranges::sort(known), std::ranges::sort(expected);
      ASSERT_EQ(known, expected) << round;
      contacts += known.size();
    }
  }
  // Guards the test itself: if the crowd hardly touched, empty lists would agree as well.
  EXPECT_GT(contacts, 3000u);
}

// What turns reaches what lies between its old and its new place, and only that.
TEST(Contacts, WhatTurnsMeetsWhatItSweepsOver) {
  SteppedEngine engine;
  const auto beam = SceneObject::Make("beam");
  beam->Add<Diary>();
  const auto box = beam->Add<BoxCollider>();
  // The box begins at the pivot and reaches to 10. The hero stands at 9 and can be swept, while
  // the near side of "far" is at 10.7 and stays out of reach.
  box->SetTrigger(true), box->SetCenter({0, 0, 5}), box->SetSize({0.1f, 1, 10});
  const auto hero = MakeListeningBall("hero", Quaternion::Euler(0, 20, 0) * Vector3{0, 0, 9}, 0.3f, false);
  MakeListeningBall("behind", {0, 0, -3}, 0.3f, false), MakeListeningBall("far", {0, 0, 11}, 0.3f, false);
  for (int turns = 0; turns < 36; ++turns) {  // ten degrees a step
    engine.Frame();
    // The beam stops at 5, 15, 25 degrees and so on, and the hero stands at 20. Five degrees at a
    // distance of 9 are about 0.78, more than the 0.35 at which they touch, so it is met between
    // two stops.
    beam->SetRotation(Quaternion::Euler(0, static_cast<float>(turns + 1) * 10 - 5, 0));
  }
  engine.Run(0.1);
  EXPECT_EQ(StoryOf(hero), (Story{"+beam", "-beam"}));
  // In the order of the turn: the hero at 20 degrees, then the one behind at 180.
  EXPECT_EQ(beam->Get<Diary>()->Take(), (Story{"+hero", "-hero", "+behind", "-behind"}));
}
