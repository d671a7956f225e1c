// Every map can be walked through, nobody leaves it, and nothing in it hangs in the air.
#include <cstdlib>

#include "config/config_holder.h"
#include "config/records/maps.h"
#include "culling/scene_cullable_group.h"
#include "engine/picture/renderer.h"
#include "engine/space/nav_obstacle.h"
#include "tests/support/walked_map.h"

namespace game {
namespace {

// One row of the table below. The maps lie in a line towards the north, 240 apart, with number 1
// around the origin, and the positions are world positions: the start of number 2 at z = 122 is
// just past the border at 120.
struct Map {
  const char* name;
  int number;
  Vector3 start, gate;
  std::vector<Vector3> places;  // besides the regions
};

void PrintTo(const Map& map, std::ostream* out) { *out << map.name; }

class Maps : public WalkedMap, public testing::WithParamInterface<Map> {
 protected:
  // Enters the map under test alone. A test that runs beyond its edges has to call EnterNeighbours
  // first.
  Maps() { Enter(SceneOf(GetParam().number)); }
  // With the land beside it, where its ways go on.
  void EnterNeighbours() {
    // The numbers are not clamped: map 2 asks for 1 and 3, map 1 for 0 and 2.
    for (const int number : {GetParam().number - 1, GetParam().number + 1}) Enter(SceneOf(number));
  }
  static std::string SceneOf(int number) { return "World_01_Biome_0" + std::to_string(number); }
};

// The lambda turns the name into the end of the test's name, so names must be unique and made of
// letters and digits, without spaces.
INSTANTIATE_TEST_SUITE_P(
    , Maps,
    testing::Values(
        Map{"DawnMeadow", 1, {4.4f, 0, -95}, {0, 0, 100}, {{4.5f, 0, -84}, {26, 0, -80}, {66, 0, -92}, {-83, 0, 8}}},
        Map{"AmberDunes", 2, {0, 0, 122}, {0, 0, 338}, {{4, 0, 158}, {-10, 0, 149}, {12, 0, 250}, {0, 0, 336}}},
        Map{"WhisperingWoods", 3, {0, 0, 362}, {0, 0, 579}, {{4, 0, 397}}}),
    [](const auto& map) { return map.param.name; });

TEST_P(Maps, CanBeReachedEverywhereOnFoot) {
  std::vector<std::pair<std::string, Vector3>> places;
  for (const Vector3 place : GetParam().places) places.emplace_back(ToJson(place), place);
  const auto config = SceneObject::Make("Config")->Add<ConfigHolder>();
  // The list is read by position, so its order in the config has to follow the numbers of the
  // maps.
  for (const SpawnPointData& region : config->GetMaps()[static_cast<size_t>(GetParam().number) - 1].SpawnRegions) {
    places.emplace_back(region.regionName, region.position);
    EXPECT_NEAR(region.position.y, OnGround(region.position).y, 0.3f) << region.regionName;
  }
  places.emplace_back("gate", GetParam().gate);

  // One walker goes through the list without being put back: each walk begins where the last one
  // ended, and the gate comes last. The position in the message is read after the walk, so it
  // tells where he got stuck.
  const auto walker = PutWalker(GetParam().start);
  for (const auto& [name, place] : places) {
    EXPECT_TRUE(Walk(*walker, place)) << name << " was not reached from " << ToJson(walker->Position());
    EXPECT_NEAR(walker->Position().y, OnGround(walker->Position()).y, 0.4f) << name;
  }
}

// Lowers each gate by the world height of its obstacle, so size.y = 4 at a scale of 0.5 sinks it
// by 2. The navigation has to be built anew afterwards, or paths would still go around the old
// places. Gates of scenes entered later are not touched.
void SinkGates() {
  for (const auto& obstacle : FindAll<NavObstacle>())
    if (SceneObject& gate = obstacle->Owner(); gate.Name() == "Gate")
      gate.SetPosition(gate.Position() - Vector3::Up() * obstacle->size.y * gate.Scale().y);
  Navigation::BuildNow();
}

// A named line of points. ReadJson fills it by the fields that DESCRIBE lists, so their names have
// to match the file.
struct Way {
  std::string name;
  std::vector<Vector3> points;
  DESCRIBE(Way, name, points)
};

struct Ways {
  std::vector<Way> ways;
  DESCRIBE(Ways, ways)
};

// Also a rider can follow each way along its middle, as with a stick: nothing stands on it, and it is never too steep.
TEST_P(Maps, KeepTheirWaysFree) {
  constexpr float Far = 2;
  // The neighbours come first, because SinkGates finds gates only in what has been entered.
  EnterNeighbours();
  SinkGates();
  Ways all;
  JsonReading how{.shortForms = true};
  // The ways lie with the tests and not with the game's content. The folder is set back right
  // after reading, for whatever is loaded later.
  ContentFiles::SetFolders({"tests/content"});
  ReadJson(ContentFiles::ReadJson("ways/" + SceneOf(GetParam().number) + ".json").Root(), all, how);
  ContentFiles::SetFolders({"content"});
  const auto walker = PutWalker(GetParam().start);
  walker->SetRadius(RidersRadius);
  for (const auto& [name, points] : all.ways) {
    Put(*walker, OnGround(points.front()));
    for (size_t i = 1; i < points.size(); ++i) {
      const Vector3 from = points[i - 1], way = points[i] - from;
      // Runs up to one step past the length, and min() cuts the last step to the end point: a
      // length of 5 gives 2, 4 and then 5. Two equal points give no step at all, so nothing is
      // divided by zero.
      for (float gone = Far; gone < way.Length() + Far; gone += Far) {
        const Vector3 to = OnGround(from + way * std::min(gone / way.Length(), 1.0f));
        if (StepTo(*walker, to)) continue;
        ADD_FAILURE() << name << " is blocked at " << ToJson(walker->Position());
        // Puts him behind the obstacle, so that one blocked spot does not make the rest of the way
        // fail too.
        Put(*walker, to);
      }
    }
  }
}

// Whoever just walks on is stopped by hills and deep water, and still stands on the ground.
TEST_P(Maps, AreLeftByNobody) {
  EnterNeighbours();
  std::vector<Vector3> starts = {GetParam().start, GetParam().gate};
  const auto config = SceneObject::Make("Config")->Add<ConfigHolder>();
  for (const SpawnPointData& region : config->GetMaps()[static_cast<size_t>(GetParam().number) - 1].SpawnRegions)
    starts.push_back(region.position);
  const auto walker = PutWalker(GetParam().start);
  for (const Vector3 start : starts)
    for (int i = 0; i < 12; ++i) {
      // Twelve headings, 30 degrees apart, make the full circle. A run of 240 is as long as a map,
      // enough to meet its edge from the starts.
      const Vector3 end = Run(*walker, OnGround(start), static_cast<float>(i) * 30, 240);
      EXPECT_TRUE(IsOnGround(end)) << "from " << ToJson(start) << " to " << ToJson(end);
      // Standing on the ground is not enough: he could have slid into a hole that is too narrow to
      // leave.
      EXPECT_GE(RoomAround(*walker, end), 2.5f) << "a pit at " << ToJson(end);
    }
}

// What has been entered can be left again, on foot. EVERY=1.25 looks closer: tools/make_map does.
TEST_P(Maps, HoldNobodyInAPit) {
  EnterNeighbours();
  const float every = std::getenv("EVERY") ? static_cast<float>(std::atof(std::getenv("EVERY"))) : 5;
  // The middle of map 3 is at z = 480, so its grid begins at z = 362.
  const Vector3 middle{0, 0, static_cast<float>(GetParam().number - 1) * 240}, home = OnGround(GetParam().start);
  const auto walker = PutWalker(home);
  int runs = 0;
  NavPath way;
  for (float z = -118; z < 118; z += every)
    for (float x = -118; x < 118; x += every) {
      const auto start = Navigation::Nearest(OnGround(middle + Vector3{x, 0, z}), 1);
      // Skips points with no walkable ground within 1 and those without a whole way home. The
      // status is asked as well, since a path that was found may end short of its goal.
      if (!start || !Navigation::FindPath(*start, home, way) || way.status != PathStatus::Complete) continue;
      // The comma keeps both calls in the loop: the radius has to be set before the runs that are
      // counted.
      for (const float radius : {Radius, RidersRadius})
        walker->SetRadius(radius), runs += ExpectNoTrapAround(*walker, *start, 45, 6);
    }
  // Guards against a test that passes because nearly all points were skipped.
  EXPECT_GT(runs, 10000);
}

// A blow lifts him who stands on a slope.
TEST_P(Maps, HoldWhoeverIsThrownAgainstTheirWalls) {
  constexpr float High = 2, Near = 1.5f;
  EnterNeighbours();
  const Vector3 middle{0, 0, static_cast<float>(GetParam().number - 1) * 240}, home = OnGround(GetParam().start);
  const auto walker = PutWalker(home);
  int throws = 0;
  NavPath way;
  for (float z = -118; z < 118; z += 4)
    for (float x = -118; x < 118; x += 4) {
      const auto start = Navigation::Nearest(OnGround(middle + Vector3{x, 0, z}), 0.5f);
      if (!start || !Navigation::FindPath(*start, home, way) || way.status != PathStatus::Complete) continue;
      for (float degrees = 0; degrees < 360; degrees += 45) {
        const Vector3 beyond = *start + Quaternion::Euler({0, degrees, 0}) * Vector3{0, 0, Near};
        // Where there is walkable ground 1.5 ahead, there is no wall to be thrown against. What
        // remains are the directions in which the walkable land ends.
        if (Navigation::Nearest(OnGround(beyond), 0.5f)) continue;
        // Begins 2 above the ground, as after a blow, and goes 4 towards the wall, well beyond the
        // 1.5 that were looked at.
        const Vector3 end = Run(*walker, *start + Vector3::Up() * High, degrees, 4);
        EXPECT_TRUE(IsOnGround(end)) << "a way out of the world at " << ToJson(end);
        ++throws;
      }
    }
  EXPECT_GT(throws, 500);
}

// Every piece stands on its foot, with all corners of what is solid in the ground, and none has sunk into it.
TEST_P(Maps, HaveEverythingOnTheGround) {
  size_t count = 0;
  for (const auto& renderer : FindAll<MeshRenderer>(Search::WithInactive)) {
    const SceneObject& piece = renderer->Owner();
    // Judges pieces that have no parent or lie directly in a culling group. Deeper parts may well
    // be above the ground, as they rest on their piece.
    if (piece.Parent() && !piece.Parent()->Get<SceneCullableGroup>()) continue;  // a part of a piece
    const std::string& name = piece.Name();
    const bool isOnWater = name == "Boat" || name == "Jetty" || name == "Lilies" || name.ends_with("Bridge");
    if (isOnWater || piece.Get<Ground>() || renderer->GetMaterial()->GetSurface() == Surface::Water) continue;
    ++count;
    const Vector3 foot = piece.Position();
    const auto where = [&] { return name + " at " + ToJson(foot); };
    EXPECT_LT(foot.y, OnGround(foot).y + 0.05f) << where();
    const Bounds seen = renderer->WorldBounds();
    // More than 35 percent of the height has to be seen: a piece 2 high whose top is 0.6 above the
    // ground shows 0.3 and fails.
    EXPECT_GT((seen.max.y - OnGround(foot).y) / seen.Size().y, 0.35f) << where();
    for (const auto& body : piece.GetAll<BoxCollider>()) {
      // Takes the bottom face in the piece's own space, with corners drawn in to 90 percent: a box
      // 2 wide is tested at 0.9 from its middle instead of 1. ToWorld then adds the turn and scale
      // of the piece.
      const Vector3 size = body->Size() * 0.45f, low = body->Center() - Vector3{0, body->Size().y / 2, 0};
      for (const Vector3 corner :
           {Vector3{-size.x, 0, -size.z}, {size.x, 0, -size.z}, {-size.x, 0, size.z}, {size.x, 0, size.z}}) {
        const Vector3 place = piece.ToWorld(low + corner);
        EXPECT_LT(place.y, OnGround(place).y + 0.15f) << where();
      }
    }
  }
  EXPECT_GT(count, 100u);
}

// Enters the joined world instead of single maps, for what shows only where they meet.
class World : public WalkedMap {
 protected:
  World() { Enter("World_01"); }
  // How far north its maps meet.
  static std::vector<float> Borders() {
    std::vector<float> borders;
    // Goes on while there is ground 1 beyond the border, so the scene has to be entered before.
    // With three maps it gives 120 and 360 and stops at 600.
    for (float z = 120; Ground::Below({0, 0, z + 1}); z += 240) borders.push_back(z);
    return borders;
  }
};

// The walls beside a way are made map by map. Whoever runs along one comes upon the next.
TEST_F(World, HoldsNobodyInAPitBetweenItsMaps) {
  const auto walker = PutWalker({0, 0, 118});
  for (const float border : Borders()) {
    int runs = 0;
    for (float z = border - 10; z <= border + 10; z += 2)
      for (float x = -118; x < 118; x += 2)
        if (const auto start = Navigation::Nearest(OnGround({x, 0, z}), 0.5f))
          runs += ExpectNoTrapAround(*walker, *start, 22.5f, 12);
    // Counted per border, so that a border with hardly any starting point cannot hide behind
    // another.
    EXPECT_GT(runs, 500) << border;
  }
}

TEST_F(World, IsOneWalkOnceItsGatesHaveSunk) {
  const Vector3 start{4.4f, 0, -95}, lastGate{0, 0, 579};
  const auto walker = PutWalker(start);
  // The closed gates have to stop him first, otherwise the walks below would prove nothing about
  // sinking them.
  EXPECT_FALSE(Walk(*walker, lastGate));
  SinkGates();
  EXPECT_TRUE(Walk(*walker, lastGate)) << ToJson(walker->Position());
  EXPECT_TRUE(Walk(*walker, start)) << ToJson(walker->Position());
}

TEST_F(World, IsCrossedOnItsBridges) {
  constexpr float ToTheBank = 6;
  const auto walker = PutWalker({});
  NavPath path;
  int bridges = 0;
  for (const auto& renderer : FindAll<MeshRenderer>()) {
    const SceneObject& bridge = renderer->Owner();
    if (!bridge.Name().ends_with("Bridge")) continue;
    ++bridges;
    for (const float side : {-1.0f, 1.0f}) {
      const Vector3 from = OnGround(bridge.ToWorld({0, 0, ToTheBank * side}));
      const Vector3 to = OnGround(bridge.ToWorld({0, 0, -ToTheBank * side}));
      // From the side at -6 he looks along the bridge's own z, from the side at +6 the other way.
      // So both directions are run, and ahead + 90 below tries the rail on either side.
      const float ahead = bridge.EulerAngles().y + (side > 0 ? 180 : 0);
      EXPECT_LT(Distance(Run(*walker, from, ahead, 2 * ToTheBank), to), 1) << ToJson(from);
      EXPECT_TRUE(Navigation::FindPath(from, to, path));
      // The banks are 12 apart. A limit of 13 leaves no room for a path that goes around by
      // another crossing.
      EXPECT_LT(path.Length(), 2 * ToTheBank + 1) << ToJson(from);
      const Vector3 lifted = bridge.ToWorld({0, 2.5f, 0});  // by a blow
      EXPECT_TRUE(IsOnGround(Run(*walker, lifted, ahead + 90, 4))) << "over the rail at " << ToJson(lifted);
    }
  }
  EXPECT_EQ(bridges, 5);
}

TEST_F(World, HasNoStepWhereItsMapsMeet) {
  // Fails at once if a border is not found, since the loop below would then pass over less than
  // there is.
  ASSERT_EQ(Borders().size(), 2u);
  for (const float border : Borders())
    for (float x = -119; x < 119; x += 1.7f)
      EXPECT_NEAR(OnGround({x, 0, border - 0.01f}).y, OnGround({x, 0, border + 0.01f}).y, 0.05f) << x << ", " << border;
}

}  // namespace
}  // namespace game
