/*
 * Checks that scenery between the camera and the hero turns see-through, and solid again once it
 * no longer hides him. The fixture holds one camera, one hero and one piece of scenery in tree; a
 * test moves them or swaps the piece, lets the engine run, and then asks LooksClear, which reads
 * the alpha of whatever tree refers to at that moment. A test that swaps the piece destroys the
 * old one, so that a single piece stands in the line of sight. One test leaves the camera out and
 * switches the fade by hand.
 */
#include "engine/picture/renderer.h"
#include "engine/space/collider.h"
#include "player/camera/gameplay_camera.h"
#include "player/camera/player_camera_occlusion.h"
#include "player/camera/transparent_object.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"

using namespace game;

namespace {

class OcclusionTest : public HeroTest {
 protected:
  OcclusionTest() {
    // The straight line from here to the origin is 3.5 high at z = -3.5, and the tree is put into
    // it, so the tests start with a hidden hero.
    camera->SetPosition({0, 10, -10});
    // Switched off, so that the camera stays where the tests put it.
    camera->Add<GameplayCamera>()->SetEnabled(false);
    hero = engine::MakeObject(R"({"components": {"PlayerCameraOcclusion": {"occluderMask": ["Scenery", "Canopy"]}}})")
               ->Get<PlayerCameraOcclusion>();
    tree = Instantiate(Templates::Get("scenery/oak"));
    tree->SetPosition({0, 0, -3.5f});
    engine.Run(0.1);
  }
  bool LooksClear() const { return tree->Get<MeshRenderer>()->GetLook().color.a < 0.9f; }

  Ref<SceneObject> camera = SceneObject::Make("camera");
  Ref<PlayerCameraOcclusion> hero;
  Ref<SceneObject> tree;
};

TEST_F(OcclusionTest, WhatStandsBeforeTheHeroTurnsTransparent) {
  EXPECT_TRUE(LooksClear());
  engine.Run(1);
  EXPECT_TRUE(LooksClear());
  for (const auto& [aside, isHidden] : {std::pair{-1.6f, true}, {6.0f, false}, {1.6f, true}}) {  // half of him counts
    // Hero and camera shift together while the tree stays, so the line of sight keeps its slope
    // and only passes the trunk at another distance.
    hero->Owner().SetPosition({aside, 0, 0});
    camera->SetPosition({aside, 10, -10});
    engine.Run(0.25);
    EXPECT_EQ(LooksClear(), isHidden) << aside;
  }
}

// As near behind it as one can stand, and a step farther.
TEST_F(OcclusionTest, WhatIsAsLargeAsTheHeroNeverHidesHim) {
  Destroy(tree);
  for (const char* name :
       {"oak",       "pine",        "blossom",       "old_oak",   "giant",   "giant_hollow", "moon_mushroom",
        "saguaro",   "stall_fruit", "stall_potions", "awning",    "well",    "tent",         "banner",
        "camel",     "statue",      "beast",         "column",    "obelisk", "rune_stone",   "standing_stone",
        "ruin_wall", "sand_wall",   "palisade",      "dead_tree", "bare"}) {
    tree = Instantiate(Templates::Get(std::string("scenery/") + name));
    const float behind = tree->Get<Collider>()->WorldBounds().max.z;
    for (const float away : {0.3f, 0.8f}) {
      // The camera looks from the other side of the piece, rising 10.6 over 12.2. At 0.8 away the
      // line from the hero's position crosses the back edge at 0.75 + 0.8 * 10.6 / 12.2, about
      // 1.45 high; at 0.3 it is about 1.01.
      hero->Owner().SetPosition({0, 0.75f, behind + away});
      camera->SetPosition(hero->Position() + Vector3{0, 10.6f, -12.2f});
      engine.Run(0.25);
      EXPECT_TRUE(LooksClear()) << name << " " << away;
    }
    Destroy(tree);
  }
}

// Runes, lamps and sails are drawn by renderers of their own.
TEST_F(OcclusionTest, WhatAPieceWearsFadesWithIt) {
  Destroy(tree);
  for (const char* name : {"rune_stone", "witch_hut", "goblin_house", "mill", "gate_to_woods"}) {
    tree = Instantiate(Templates::Get(std::string("scenery/") + name));
    std::vector<std::pair<Ref<Renderer>, float>> parts;
    // Parts may start with different alphas, so each is measured against its own.
    for (const auto& part : tree->GetAllInChildren<Renderer>()) parts.emplace_back(part, part->GetLook().color.a);
    EXPECT_GT(parts.size(), 1u) << name;
    const auto piece = tree->GetInChildren<TransparentObject>();
    piece->SetTransparent();
    for (const auto& [part, before] : parts)
      EXPECT_LT(part->GetLook().color.a, before / 2) << name << "/" << part->Owner().Name();
    piece->SetNormal();
    for (const auto& [part, before] : parts)
      EXPECT_EQ(part->GetLook().color.a, before) << name << "/" << part->Owner().Name();
    Destroy(tree);
  }
}

TEST_F(OcclusionTest, ACrownHidesAsFarAsItReaches) {
  Destroy(tree);
  for (const auto& [name, reach] : {std::pair{"bent", 2.0f}, {"twisted", 1.5f}, {"old_oak", 4.5f}}) {
    tree = Instantiate(Templates::Get(std::string("scenery/") + name));
    for (const float aside : {-reach, reach}) {
      // Farther back, the line of sight crosses z = 0 higher up: about 3.4 for a distance of 3,
      // about 5.5 for the old oak. The name is a plain pointer, hence the string for comparing its
      // text.
      hero->Owner().SetPosition({aside, 0.75f, name == std::string("old_oak") ? 5.5f : 3.0f});
      camera->SetPosition(hero->Position() + Vector3{0, 10.6f, -12.2f});
      engine.Run(0.25);
      EXPECT_TRUE(LooksClear()) << name << " " << aside;
    }
    Destroy(tree);
  }
}

TEST_F(OcclusionTest, NothingStaysTransparentForGood) {
  camera->SetPosition({});  // in the hero's own head
  engine.Run(0.25);
  // Now the hero stands between the camera and the tree, so the tree hides nothing.
  camera->SetPosition({0, 10, 10});
  engine.Run(0.25);
  EXPECT_FALSE(LooksClear());
  camera->SetPosition({0, 10, -10});
  engine.Run(0.25);
  EXPECT_TRUE(LooksClear());
  // No engine time passes before the check: switching the hero off must restore the look at once.
  hero->Owner().SetActive(false);
  EXPECT_FALSE(LooksClear());
}

TEST_F(OcclusionTest, ABridgeHidesWhoIsBelowItAndNobodyOnIt) {
  Destroy(std::exchange(tree, Instantiate(Templates::Get("scenery/bridge"))));
  for (const float along : {-3.0f, 0.0f, 3.0f})
    for (const float height : {-1.0f, 1.1f}) {
      hero->Owner().SetPosition({0, height, along});
      camera->SetPosition(hero->Position() + Vector3{0, 10, -8});
      engine.Run(0.25);
      EXPECT_EQ(LooksClear(), height < 0) << Format("{0} along, {1} high", along, height);
    }
}

// There is nothing solid above the way through.
TEST_F(OcclusionTest, ItIsSeenThroughTheGateThatItHasJustPassed) {
  Destroy(tree);
  for (const auto& [name, height] : {std::pair{"gate_to_dunes", 5.6f},
                                     {"gate_to_woods", 5.6f},
                                     {"gate_to_peaks", 6.7f},
                                     {"arch", 3.9f},
                                     {"stone_arch", 6.2f},
                                     {"root_arch", 4.1f}}) {
    tree = Instantiate(Templates::Get(std::string("scenery/") + name));
    // Camera and hero are 10 apart both in height and in depth, so the line of sight is as high as
    // it is far from the hero. A piece at z = -5.6 is therefore crossed 5.6 above the ground.
    tree->SetPosition({0, 0, -height});
    engine.Run(0.25);
    EXPECT_TRUE(LooksClear()) << name;
    tree->SetPosition({0, 0, 4});
    engine.Run(0.25);
    EXPECT_FALSE(LooksClear()) << name;
    Destroy(tree);
  }
}

}  // namespace
