/*
 * Checks the space queries against shapes whose answers can be worked out by hand: rays, sphere
 * sweeps, overlaps, nearest points and the way out of an overlap. Each test starts its own engine
 * and asks straight after placing things, with no frame in between, so changes must show at once.
 * Layer masks and the choice of triggers narrow what a query may meet, and a caller's buffer
 * limits how many results come back.
 */
#include "engine/space/queries.h"

#include <gtest/gtest.h>

#include "engine/space/character_mover.h"
#include "tests/engine/space/space_fixture.h"

using namespace engine;

static std::string NameOf(const std::optional<SpaceHit>& hit) { return hit ? hit->collider->Owner().Name() : "none"; }

TEST(Queries, ARayFindsTheNearestOfTheWantedKind) {
  SteppedEngine engine;
  const auto mist = MakeBall("mist", {2, 0, 0}, 0.5f, true, "Zone");
  MakeBox("wall", {5, 0, 0}, {1, 4, 4}, "Scenery"), MakeBox("house", {8, 0, 0}, {1, 4, 4}, "Scenery");
  MakeBall("wolf", {3.5f, 0, 0}, 0.5f, false, "Enemy");
  const Vector3 right = Vector3::Right();
  const LayerMask scenery = LayerMask::Of("Scenery");

  EXPECT_EQ(NameOf(Space::Ray({}, right, 20)), "mist");
  EXPECT_EQ(NameOf(Space::Ray({}, right, 20, LayerMask::All(), Triggers::Ignored)), "wolf");
  EXPECT_EQ(NameOf(Space::Ray({2, 0, 0}, right, 20)), "wolf");  // from inside the mist
  EXPECT_EQ(NameOf(Space::Ray({}, right, 4.4f, scenery)), "none");
  // The direction is three units long, yet reach and distance are still in units of space: the hit
  // is 4.5 away, not 1.5.
  const auto wall = Space::Ray({0, 1, 0}, right * 3, 20, scenery);
  ASSERT_EQ(NameOf(wall), "wall");
  EXPECT_NEAR(wall->distance, 4.5f, 1e-4f);
  EXPECT_EQ(wall->point, (Vector3{4.5f, 1, 0}));
  EXPECT_EQ(wall->normal, -right);

  std::array<SpaceHit, 3> hits;
  EXPECT_EQ(Space::RayAll({}, right, 20, hits), 3u);  // the fourth does not fit
  EXPECT_EQ(Space::RayAll({}, right, 20, hits, scenery), 2u);
  mist->Owner().SetPosition({0, 9, 0});
  EXPECT_EQ(NameOf(Space::Ray({}, right, 20)), "wolf");  // seen at once
}

TEST(Queries, ASweptSphereRollsOverTheGroundAndStopsAtWalls) {
  SteppedEngine engine;
  MakeBox("floor", {0, -1, 0}, {50, 2, 50});
  MakeBox("wall", {3, 0, 0}, {1, 4, 4}, "Scenery");
  // The ball rests on the floor all the way, and that contact mustn't count as a hit. It stops
  // where its front meets the wall: 2.5 less its radius of 0.5 gives 2.
  const auto hit = Space::SweepSphere({0, 0.5f, 0}, 0.5f, Vector3::Right(), 10);
  ASSERT_EQ(NameOf(hit), "wall");
  EXPECT_NEAR(hit->distance, 2, 1e-3f);
  EXPECT_EQ(NameOf(Space::SweepSphere({2.2f, 0.5f, 0}, 0.5f, Vector3::Right(), 10)),
            "none");  // it began inside the wall
  EXPECT_EQ(NameOf(Space::SweepSphere({0, 2, 0}, 0.5f, -Vector3::Up(), 10)), "floor");

  // Over the next piece of ground, and up a slope, but not through a cliff.
  MakeBox("next floor", {-35, -0.99f, 0}, {20, 2, 50}), MakeBox("ramp", {-50, 0, 0}, {12, 1, 50}, "Map", {0, 0, -20});
  const auto hill = SceneObject::Make("hill");
  hill->SetLayer(Layers::Number("Map"));
  const auto surface = std::make_shared<MeshSurface>();
  // A slope climbs to height 2 over six units, then a cliff goes straight up to 9. In the world
  // the cliff stands at x = -26.
  surface->points = {{0, 0, 9}, {0, 0, -9}, {-6, 2, 9}, {-6, 2, -9}, {-6, 9, 9}, {-6, 9, -9}};
  surface->triangles = {0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5};
  hill->SetPosition({-20, 0, 15});
  hill->Add<MeshCollider>()->SetSurface(surface);
  // The next floor lies 0.01 higher, a tiny edge that must not stop the ball.
  EXPECT_EQ(NameOf(Space::SweepSphere({-22, 0.504f, 0}, 0.5f, -Vector3::Right(), 40)), "none");
  const auto cliff = Space::SweepSphere({-18, 2.2f, 15}, 0.5f, -Vector3::Right(), 20);
  ASSERT_EQ(NameOf(cliff), "hill");
  EXPECT_NEAR(cliff->distance, 7.5f, 0.5f);
  // Rolling at ground level the ball reaches up to 1, so it passes under the foot of the cliff,
  // and the slope alone doesn't stop it.
  EXPECT_EQ(NameOf(Space::SweepSphere({-18, 0.5f, 15}, 0.5f, -Vector3::Right(), 20)), "none");
}

TEST(Queries, OverlapsFillTheBufferAndNoMore) {
  SteppedEngine engine;
  for (int i = 0; i < 5; ++i) MakeBall("egg", {static_cast<float>(i), 0, 0}, 0.4f, i % 2, "Item");
  std::array<Ref<Collider>, 3> few;
  std::array<Ref<Collider>, 16> many;
  EXPECT_EQ(Space::OverlapSphere({2, 0, 0}, 5, few), 3u);
  EXPECT_EQ(Space::OverlapSphere({2, 0, 0}, 5, many), 5u);
  EXPECT_EQ(Space::OverlapSphere({2, 0, 0}, 5, many, LayerMask::All(), Triggers::Ignored), 3u);
  EXPECT_EQ(Space::OverlapSphere({2, 0, 0}, 5, many, LayerMask::Of("Enemy")), 0u);
  EXPECT_EQ(Space::OverlapCapsule({0, 0, 0}, {2, 0, 0}, 0.1f, many), 3u);
  EXPECT_TRUE(Space::AnyInSphere({0, 0.5f, 0}, 0.2f));
  EXPECT_FALSE(Space::AnyInSphere({0, 1, 0}, 0.2f));
  few[0]->SetEnabled(false);
  EXPECT_EQ(Space::OverlapSphere({2, 0, 0}, 5, many), 4u);
}

TEST(Queries, ShapesFollowTheirObjectsPlaceAndScale) {
  SteppedEngine engine;
  const auto ship = SceneObject::Make("ship");
  ship->SetPlace({10, 0, 0}, Quaternion::Euler(0, 90, 0));
  ship->SetLocalScale({2, 3, 1});
  const auto make = [&]<class T>(T*) {
    const auto object = SceneObject::Make("part", ship);
    object->SetLocalPosition({}), object->SetLocalRotation({});
    return object->Add<T>();
  };
  const Ref<BoxCollider> box = make(static_cast<BoxCollider*>(nullptr));
  box->SetCenter({1, 0, 0});
  // The quarter turn takes the ship's x to the world's -z, and the scale doubles it: 1 becomes 2
  // units along -z.
  EXPECT_EQ(box->WorldBounds().Center(), (Vector3{10, 0, -2}));
  EXPECT_EQ(box->WorldBounds().Size(), (Vector3{1, 3, 2}));
  EXPECT_EQ(box->ClosestPoint({10, 9, -2}), (Vector3{10, 1.5f, -2}));
  EXPECT_EQ(box->ClosestPoint({10, 1, -2}), (Vector3{10, 1, -2}));  // inside

  const Ref<SphereCollider> ball = make(static_cast<SphereCollider*>(nullptr));
  // A ball can't be stretched, so the largest scale, 3, counts for all sides.
  EXPECT_EQ(ball->WorldBounds().Size(), (Vector3{3, 3, 3}));
  const Ref<CapsuleCollider> capsule = make(static_cast<CapsuleCollider*>(nullptr));
  EXPECT_EQ(capsule->WorldBounds().Size(), (Vector3{2, 6, 2}));
  // Now the scales across it are 2 and 3, and the larger one makes it 3 thick.
  capsule->SetDirection(CapsuleAxis::Z);
  EXPECT_EQ(capsule->WorldBounds().Size(), (Vector3{3, 3, 3}));  // no shorter than it is round
}

TEST(Queries, AMeshIsMetFromBothSides) {
  SteppedEngine engine;
  const auto hill = SceneObject::Make("hill");
  hill->SetPosition({0, 1, 0});
  hill->Add<MeshCollider>()->SetSurface(MakeTerrain(40, [] { return 0; }));
  const auto mesh = hill->Get<Collider>();
  for (const float height : {5.0f, -5.0f}) {
    const auto hit = Space::Ray({3.3f, height, 4.1f}, {0, -height, 0}, 20);
    ASSERT_EQ(NameOf(hit), "hill");
    EXPECT_EQ(hit->point, (Vector3{3.3f, 1, 4.1f}));
  }
  EXPECT_EQ(mesh->ClosestPoint({-7.2f, 9, 3}), (Vector3{-7.2f, 1, 3}));
  EXPECT_EQ(mesh->ClosestPoint({50, 1, 0}), (Vector3{20, 1, 0}));
  EXPECT_TRUE(Space::AnyInSphere({12, 1.5f, 3}, 0.6f));
  EXPECT_FALSE(Space::AnyInSphere({12, 1.5f, 3}, 0.4f));

  MeshSurface broken;
  broken.triangles = {0, 1, 2};
  // The triangle names three points and the surface has none.
  EXPECT_THROW(broken.GetTree(), std::out_of_range);
}

TEST(Queries, PenetrationSaysHowToPartTwo) {
  SteppedEngine engine;
  const auto hero = SceneObject::Make("hero")->Add<CharacterMover>();
  const auto wolf = MakeBall("wolf", {0.6f, 1, 0}, 0.5f, false, "Enemy");
  // The place of the hero is an argument, so the same two bodies can be tried anywhere without
  // moving them. At the origin the wolf's near side is at 0.1 and the hero reaches to 0.5, which
  // makes the 0.4 below.
  EXPECT_FALSE(Space::Penetration(*hero, {-5, 0, 0}, {}, *wolf));
  const auto out = Space::Penetration(*hero, {}, {}, *wolf);
  ASSERT_TRUE(out);
  EXPECT_EQ(out->direction, -Vector3::Right());
  EXPECT_NEAR(out->distance, 0.4f, 1e-4f);
}
