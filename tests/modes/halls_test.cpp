// The halls of the game modes. Pictures of them, as players see them from several places:
//   PICTURES=/tmp HALLS="Tower Arena" build/test_modes --gtest_filter=ModeHalls.Pictures
// GUEST=creatures/raid/rook puts somebody there, too.
#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "engine/base/random.h"
#include "engine/content/templates.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "player/camera/gameplay_camera.h"
#include "tests/support/walked_map.h"

namespace game {
namespace {

// Tests the halls of the game modes with a walker that runs into their edges and with paths across
// them, and takes pictures on request. Each loop enters a hall, measures everything from its
// middle and leaves it before the next. The table of halls gives the widths from which distances
// and limits follow, so it has to agree with the scenes.
struct ModeHalls : WalkedMap {
  // Its middle.
  Vector3 EnterHall(const std::string& name) {
    Enter("Mode_" + name);
    // Each mode's scene needs a root of this name: the result of the search is used without a
    // check, and its position is taken as the middle.
    const auto isHall = [](const SceneObject* root) { return root->Name() == "Hall"; };
    const auto roots = Scene::Find("Mode_" + name)->Roots();
    return (*std::ranges::find_if(roots, isHall))->Position();
  }
};

struct Hall {
  const char* name;
  // From edge to edge, so the edge lies at half of it: 20 from the middle for the Tower.
  float across;
};
constexpr Hall Halls[] = {{"Tower", 40}, {"Arena", 40}, {"BossRaid", 48}, {"EssenceHunt", 44}, {"Survival", 56}};

// Wherever somebody is driven to, he stays on the ground, within the edge, and gets away again.
TEST_F(ModeHalls, KeepWhoeverIsInThemAndWedgeNobody) {
  for (const Hall& hall : Halls) {
    SCOPED_TRACE(hall.name);
    const Vector3 middle = EnterHall(hall.name);
    const auto walker = PutWalker(middle);
    for (int i = 0; i < 150; ++i) {
      // Any direction, and up to 1 short of the edge, which is 19 in the Tower.
      const Vector3 start = middle + Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0) *
                                         Vector3{0, 0.1f, Random::Between(0.0f, hall.across / 2 - 1)};
      // Longer than the hall is wide, so he meets the edge from wherever he starts: 50 in the
      // Tower, where it is at most 39 away.
      const Vector3 end = Run(*walker, start, Random::Between(0.0f, 360.0f), hall.across + 10);
      EXPECT_NEAR(end.y, middle.y, 0.05f);
      // The larger of the two distances counts, so the limit is a square around the middle.
      EXPECT_LT(std::max(std::abs(end.x - middle.x), std::abs(end.z - middle.z)), hall.across / 2);
      EXPECT_GT(RoomAround(*walker, end), 2);
    }
    Leave();
  }
}

TEST_F(ModeHalls, CanBeWalkedFromEndToEndAndNowhereElse) {
  for (const Hall& hall : Halls) {
    SCOPED_TRACE(hall.name);
    const Vector3 middle = EnterHall(hall.name);
    for (int degrees = 0; degrees < 360; degrees += 15) {
      const Vector3 way = Quaternion::Euler(0, static_cast<float>(degrees), 0) * Vector3::Forward();
      const Vector3 edge = middle + way * (hall.across / 2 - 1.5f);
      NavPath path;
      // From one side to the opposite one, 37 in the Tower. The limit of 40 below leaves little
      // for a detour.
      EXPECT_TRUE(Navigation::FindPath(edge, middle - way * (hall.across / 2 - 1.5f), path));
      EXPECT_EQ(path.status, PathStatus::Complete);
      EXPECT_LT(path.Length(), hall.across) << "nothing stands in the way";
      // Well outside: 30 from the middle of the Tower, whose edge is at 20.
      const auto beyond = Navigation::Nearest(middle + way * (hall.across * 0.75f), 4);
      EXPECT_FALSE(beyond) << degrees;
    }
    Leave();
  }
}

TEST_F(ModeHalls, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP() << "no folder for them";
  const char* const wished = std::getenv("HALLS");
  // Names are separated by spaces. This list is apart from the table above, so a new hall has to
  // be added to both.
  std::istringstream halls(wished ? wished : "Tower Arena BossRaid EssenceHunt Survival");
  Window::Open({.width = 540, .height = 1170, .shown = false});
  // Time passes without drawing; it is switched on only for the one frame that becomes a picture.
  Loop::SetDrawing(false);
  Scene::Make("Test")->Wake();
  const Ref<SceneObject> figure = Instantiate(Templates::Get("figures/biped"));
  const Ref<GameplayCamera> eye = Instantiate(Templates::Get<GameplayCamera>("world/gameplay_camera"));
  eye->target = figure;
  const char* const guest = std::getenv("GUEST");
  const Ref<SceneObject> other = guest ? Instantiate(Templates::Get(guest)) : nullptr;
  for (std::string hall; halls >> hall;) {
    const Vector3 middle = EnterHall(hall);
    if (other) other->SetPlace(middle + Vector3{1, 0, 6}, Quaternion::Euler(0, 180, 0));
    // Offsets from the middle. They must stay under 20, half the width of the smallest halls.
    const std::pair<const char*, Vector3> places[] = {
        {"middle", {}}, {"north", {0, 0, 18}}, {"south", {0, 0, -19}}, {"east", {18, 0, 3}}, {"west", {-13, 0, 9}}};
    for (const auto& [name, place] : places) {
      figure->SetPlace(middle + place, Quaternion::Euler(0, 10, 0));
      // Otherwise the camera would still be on its way from the last place.
      eye->SnapToTarget();
      engine_.Run(2);
      Loop::SetDrawing(true);
      engine_.Frame();
      Loop::SetDrawing(false);
      Window::SavePicture(Format("{0}/{1} {2}.png", folder, hall, name));
      // Read before another frame runs, as the numbers belong to the one just drawn.
      std::printf("%s %s: %d calls, %d triangles\n", hall.c_str(), name, Gpu::ThisFrame().calls,
                  Gpu::ThisFrame().triangles);
    }
    Leave();
  }
  Window::Close();
}

}  // namespace
}  // namespace game
