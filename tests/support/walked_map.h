// The scenes of maps, with somebody who walks through them.
#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/space/character_mover.h"
#include "engine/space/navigation.h"
#include "tests/support/stepped_engine.h"
#include "world/ground.h"

namespace game {

class WalkedMap : public testing::Test {
 protected:
  // "World_01_Biome_01" is all of the first map.
  void Enter(const std::string& map) {
    Scenes::SetPriority(LoadingPriority::High);
    std::vector<std::shared_ptr<SceneLoad>> loads;
    for (const std::string& file : ContentFiles::List("scenes", ".json"))
      if (file.starts_with("scenes/" + map)) {
        scenes_.push_back(file.substr(7, file.size() - 12));
        loads.push_back(Scenes::Load(scenes_.back()));
      }
    engine_.RunUntil(
        [&] { return std::ranges::all_of(loads, [](const auto& load) { return load->Progress() == 1; }); });
    Navigation::BuildNow();
  }
  void Leave() {
    for (const std::string& scene : scenes_) engine::Start(Scenes::Unload(scene));
    scenes_.clear();
    EXPECT_TRUE(engine_.RunUntil([] { return FindAll<Collider>().empty(); }));
    Navigation::BuildNow();
  }

  // The point itself where no map lies.
  static Vector3 OnGround(Vector3 point) {
    const Ref<Ground> ground = Ground::Below(point);
    return ground ? Vector3{point.x, ground->HeightAt(point), point.z} : point;
  }

  // As large as a hero.
  static Ref<CharacterMover> PutWalker(Vector3 place) {
    const Ref<SceneObject> walker = SceneObject::Make("Walker");
    walker->SetLayer(Layers::Number("Player"));
    walker->SetPosition(OnGround(place) + Vector3{0, 0.1f, 0});
    const auto mover = walker->Add<CharacterMover>();
    mover->SetCenter({0, 0.75f, 0}), mover->SetRadius(Radius), mover->SetHeight(1.5f);
    return mover;
  }
  static void Put(CharacterMover& walker, Vector3 place) {
    walker.SetEnabled(false), walker.Owner().SetPosition(place), walker.SetEnabled(true);
  }
  // Runs that far from a place, or until something stops it.
  static Vector3 Run(CharacterMover& walker, Vector3 from, float degrees, float distance) {
    constexpr float Stride = 0.15f;
    Put(walker, from);
    const Vector3 ahead = Quaternion::Euler({0, degrees, 0}) * Vector3{0, 0, Stride};
    for (float gone = 0; gone < distance; gone += Stride) walker.Move(ahead - Vector3{0, Stride, 0});
    return walker.Position();
  }
  // How far one gets away from a place in any direction, up to a few steps.
  static float RoomAround(CharacterMover& walker, Vector3 place) {
    float farthest = 0;
    for (float degrees = 0; degrees < 360 && farthest < 2.5f; degrees += 22.5f)
      farthest = std::max(farthest, Distance(Run(walker, place, degrees, 3), place));
    return farthest;
  }
  static bool IsOnGround(Vector3 place) {
    const Ref<Ground> ground = Ground::Below(place);
    return ground && place.y > ground->HeightAt(place) - 0.3f;
  }
  // Runs from a place in all directions, a `turn` apart: each run ends on ground from which one gets on. Returns their number.
  static int ExpectNoTrapAround(CharacterMover& walker, Vector3 place, float turn, float distance) {
    int runs = 0;
    for (float degrees = 0; degrees < 360; degrees += turn, ++runs) {
      const Vector3 end = Run(walker, place, degrees, distance);
      EXPECT_TRUE(IsOnGround(end)) << "a way out of the world at " << ToJson(end);
      const bool isOnAWay = Navigation::NearestWay(end, 0.3f).has_value();
      EXPECT_TRUE(isOnAWay || RoomAround(walker, end) >= 2.5f) << "a pit at " << ToJson(end);
    }
    return runs;
  }
  // One step towards a place; false when it is there.
  static bool Step(CharacterMover& walker, Vector3 to) {
    const Vector3 way = (to - walker.Owner().Position()).Flat();
    const float step = Speed * static_cast<float>(SteppedEngine::FrameLength);
    if (way.Length() < step) return false;
    walker.Move(way.Normalized() * step - Vector3{0, 0.2f, 0});
    return true;
  }
  // Straight on, and gives up after twice the time that it should take.
  static bool StepTo(CharacterMover& walker, Vector3 to) {
    int steps = static_cast<int>(2 * Distance(walker.Position(), to) / Speed / SteppedEngine::FrameLength) + 5;
    while (Step(walker, to))
      if (--steps < 0) return false;
    return true;
  }
  // Follows the way that the map shows, and gives up after twice the time that it should take.
  static bool Walk(CharacterMover& walker, Vector3 to) {
    NavPath path;
    if (!Navigation::FindPath(walker.Owner().Position(), OnGround(to), path) || path.status != PathStatus::Complete)
      return false;
    int steps = static_cast<int>(2 * path.Length() / Speed / SteppedEngine::FrameLength) + 50;
    for (const Vector3 corner : path.corners)
      while (Step(walker, corner))
        if (--steps < 0) return false;
    return true;
  }

  static constexpr float Speed = 8, Radius = 0.32f, RidersRadius = 0.6f;
  SteppedEngine engine_;

 private:
  std::vector<std::string> scenes_;
};

}  // namespace game
