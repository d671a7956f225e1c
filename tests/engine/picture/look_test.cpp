/*
 * Draws the meadow in many states, both for the eye and for checks on pixels. Most tests set up a
 * scene, let time pass without drawing, draw one frame and then compare pixels between two
 * pictures or with fixed limits. The moods, changes and effects have no expectations of their own
 * and serve to be looked at. World points are turned into pixels through the meadow's camera, so a
 * check stays on its object when the view is moved.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "engine/base/time.h"
#include "engine/content/files.h"
#include "engine/picture/gpu.h"
#include "engine/picture/shaders.h"
#include "engine/picture/window.h"
#include "tests/engine/picture/meadow.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

// With PICTURES=folder in the environment the tests leave what they drew there, to be looked at.
const char* const Folder = std::getenv("PICTURES");

class WorldPicture : public testing::Test {
 protected:
  // The second folder adds what the tests bring along; the destructor sets the usual one back for
  // whatever runs next in this program.
  WorldPicture() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Window::Open({.width = 540, .height = 1200, .shown = false});
  }
  ~WorldPicture() override {
    ContentFiles::SetFolders({"content"});
    Window::Close();
  }
  // Time passes with drawing off, which spares the cost of pictures nobody sees, and then a single
  // frame is drawn. With 0 seconds just that frame remains, so two calls in a row differ by little
  // more than what was changed between them.
  void RunAndKeep(double seconds, const std::string& name) {
    Loop::SetDrawing(false);
    engine_.Run(seconds);
    Loop::SetDrawing(true);
    engine_.Frame();
    if (Folder) Window::SavePicture(std::string(Folder) + "/" + name + ".png");
  }
  SteppedEngine engine_;
};

TEST_F(WorldPicture, Moods) {
  // Empty braces keep the default colours; the others follow the order of the members in
  // MeadowColors.
  const struct {
    const char* atmosphere;
    MeadowColors colors;
  } moods[] = {
      {"meadow", {}},
      {"dawn_meadow", {}},
      {"snow", {{0.93f, 0.95f, 0.98f}, {0.86f, 0.91f, 0.97f}, {0.80f, 0.80f, 0.84f}, {0.78f, 0.86f, 0.93f}}},
      {"amber_dunes", {{0.92f, 0.76f, 0.50f}, {0.87f, 0.66f, 0.42f}, {0.97f, 0.86f, 0.64f}, {0.80f, 0.74f, 0.44f}}},
      {"night", {}},
  };
  for (const auto& mood : moods) {
    ResetRun();
    Meadow meadow(mood.colors);
    // A change over 0 seconds is complete at once, so the picture shows the new mood and not a
    // mixture.
    Sky::ChangeTo(Atmosphere::Load(mood.atmosphere), 0);
    RunAndKeep(0.1, mood.atmosphere);
    // When no pictures are kept, the first mood alone is drawn, to save time.
    if (!Folder) break;
    meadow.camera->Owner().SetPosition({-3, 2.2f, -7});
    meadow.camera->Owner().LookAt({0.5f, 1.9f, 0});
    RunAndKeep(0.1, std::string(mood.atmosphere) + "_low");
  }
}

// A figure as it is, being hit, fading, growing stronger, and without its line.
TEST_F(WorldPicture, Changes) {
  Meadow meadow;
  meadow.figure->SetActive(false);
  Window::SetShape({.size = {1000, 460}});
  meadow.camera->Owner().SetPosition({0, 2.2f, -7});
  meadow.camera->Owner().LookAt({0, 0.85f, 0});
  meadow.camera->fieldOfView = 25;
  // One list for one figure, placed from left to right at x = -2.4, -1.2, 0, 1.2 and 2.4.
  const std::vector<std::pair<ValueName, Color>> changes[] = {
      {},
      {{looks::Flash, Color{0.7f}}},
      {{looks::Tint, Color{1, 1, 1, 0.4f}}},
      {{looks::Rim, Color{1}}, {looks::RimAmount, Color{1}}},
      {{looks::Outline, Color{0}}},
  };
  float x = -2.4f;
  for (const auto& list : changes) {
    const Ref<SceneObject> figure =
        Instantiate(Templates::Get("figures/biped"), Meadow::At(x, 0), Quaternion::Euler(0, 165, 0));
    x += 1.2f;
    for (const Ref<MeshRenderer>& part : figure->GetAllInChildren<MeshRenderer>()) {
      MaterialValues values;
      for (auto [name, value] : list) {
        // The override replaces the whole colour, so the part's own colour is put in and just the
        // alpha of 0.4 is taken from the list. The binding is a copy, which leaves the list
        // unchanged.
        if (name == looks::Tint) value = part->GetMaterial()->ColorOf(name).WithAlpha(value.a);
        values.Set(name, value);
      }
      part->SetOverrides(values);
    }
  }
  RunAndKeep(0.1, "changes");
}

TEST_F(WorldPicture, AWindowShowsWhoStandsBehindAndLeavesTheRest) {
  Meadow meadow;
  meadow.figure->SetActive(false);
  Window::SetShape({.size = {500, 400}});
  // The small red ball stands here, and the big blue one between it and the camera. A window in
  // the blue one must let the red through at this place and nowhere near its side.
  const Vector3 behind = Meadow::At(0, 2) + Vector3{0, 1, 0};
  const auto put = [](Vector3 place, const char* material, float size) {
    const Ref<SceneObject> object = SceneObject::Make("ball");
    const auto ball = object->Add<MeshRenderer>();
    ball->SetMesh(Mesh::Load("sphere 16"));
    ball->SetMaterial(Material::Load(material));
    // This sizes the mesh within its object, while the object itself is moved below.
    ball->SetPlace({}, {}, Vector3::One() * size);
    object->SetPosition(place);
    return ball;
  };
  put(behind, "figure #ff0000", 0.8f);
  const auto wall = put(Meadow::At(0, -1.5f) + Vector3{0, 1.6f, 0}, "figure #0000ff", 4);
  Material::SetForAll(looks::SeenThrough, {behind.x, behind.y, behind.z, 1});
  const auto take = [&](float window) {
    wall->SetOverride(looks::Window, window);
    RunAndKeep(0, window > 0 ? "window" : "no_window");
    return Window::TakePicture();
  };
  const Window::Pixels solid = take(0), open = take(0.8f);
  // Screen points count y from below and pictures from the top, hence 399 - y in a picture 400
  // high.
  const auto at = [&](const Window::Pixels& picture, Vector3 place) {
    const Vector3 seen = meadow.camera->ToScreen(place);
    return picture.At(static_cast<int>(seen.x), 399 - static_cast<int>(seen.y));
  };
  // Red rises where the window opens. 1.3 units aside the blue must stay as it was, and no red may
  // show.
  EXPECT_GT(at(open, behind).r, at(solid, behind).r + 0.4f);
  const Vector3 aside = behind + Vector3{1.3f, 0, 0};
  EXPECT_NEAR(at(open, aside).b, at(solid, aside).b, 0.02f);
  EXPECT_LT(at(open, aside).r, 0.3f);
}

TEST_F(WorldPicture, AHaloLiesAroundAFigureAndNotWithin) {
  Meadow meadow;
  meadow.figure->SetActive(false);
  Window::SetShape({.size = {500, 400}});
  meadow.camera->Owner().SetPosition({0, 1, -4});
  meadow.camera->Owner().LookAt({0, 1, 0});
  const Ref<SceneObject> figure = SceneObject::Make("two balls");
  // The balls are 1.4 wide with centres 1 apart, so they overlap, and lie at different depths. A
  // halo drawn for each ball alone would show where one passes in front of the other.
  for (const float side : {-0.5f, 0.5f}) {
    const auto ball = figure->Add<MeshRenderer>();
    ball->SetMesh(Mesh::Load("sphere 16"));
    ball->SetMaterial(Material::Load("figure #203060"));
    ball->SetPlace({side, 1, side / 2}, {}, Vector3::One() * 1.4f);
    ball->SetOverride(looks::Halo, 1);
  }
  RunAndKeep(0, "halo");
  const Window::Pixels picture = Window::TakePicture();
  int light = 0, lightWithin = 0;
  // Walks along the middle row. A pixel counts as halo if it is bright with a little less blue
  // than red, which the dark blue balls are not.
  for (int x = 0; x < 500; ++x) {
    const Color color = picture.At(x, 200);
    const bool isLight = color.r > 0.9f && color.b > 0.7f && color.b < color.r;
    light += isLight;
    // Columns 191 to 309 lie within the figure, around the place where the balls overlap.
    lightWithin += isLight && std::abs(x - 250) < 60;
  }
  EXPECT_GE(light, 2) << "one on each side";
  EXPECT_EQ(lightWithin, 0);
}

TEST_F(WorldPicture, GrassBendsAwayFromWhoWalksThroughIt) {
  Meadow meadow;
  meadow.figure->SetActive(false);
  Window::SetShape({.size = {500, 400}});
  // With time standing still the bend is the one thing that differs between the two pictures, so
  // pixels can be compared exactly.
  Time::SetScale(0);  // no wind
  std::vector<Matrix> places;
  for (int i = 0; i < 400; ++i) {
    // 20 rows of 20 tufts, 0.3 apart, from -3 to 2.7 both ways.
    const Vector3 place = Meadow::At(static_cast<float>(i % 20) * 0.3f - 3, static_cast<float>(i / 20) * 0.3f - 3);
    places.push_back(Matrix::Placement(place + Vector3{0, 0.3f, 0}, {}, Vector3::One() * 0.7f));
  }
  meadow.camera->Owner().SetPosition({0, 5, -5});
  meadow.camera->Owner().LookAt({0, 0, 0});
  const auto draw = [&](float bend) {
    Material::SetForAll(looks::GrassInteractor, {0, 0, 0, 1});
    Material::SetForAll(looks::GrassBend, {1, bend, 0, 0});
    // The copies are handed over anew for each of the two pictures.
    DrawCopies(Mesh::Load("tuft 9"), Material::Load("grass"), places);
    RunAndKeep(0, bend > 0 ? "bent" : "upright");
    return Window::TakePicture();
  };
  const Window::Pixels upright = draw(0), bent = draw(1);
  // Counts the pixels that differ in a square of 20 by 20 around the point. More than 100 of the
  // 400 must change at the walker's place, and none 2 units away.
  const auto changed = [&](Vector3 place) {
    const Vector3 at = meadow.camera->ToScreen(place);
    int count = 0;
    for (int i = 0; i < 400; ++i) {
      const int x = static_cast<int>(at.x) + i % 20 - 10, y = 399 - static_cast<int>(at.y) + i / 20 - 10;
      count += !(upright.At(x, y) == bent.At(x, y));
    }
    return count;
  };
  EXPECT_GT(changed({0, 0, 0}), 100);
  EXPECT_EQ(changed({2, 0, 0}), 0);
}

TEST_F(WorldPicture, WaterAndCloudsDriftOnWhenTheirTimeBeginsAnew) {
  // Starts just before the shaders' time begins anew, so that the few frames below cross that
  // moment. The expectation on Time::Now makes sure that they did.
  engine_.Age(shaders::Round - 0.07);
  Meadow meadow;
  Window::SetShape({.size = {300, 300}});
  meadow.camera->Owner().SetPosition({5.5f, 1.5f, 0});
  meadow.camera->Owner().LookAt({5.5f, 1.5f, 9});
  const auto draw = [&](int frame) {
    RunAndKeep(0, "drift" + std::to_string(frame));
    return Window::TakePicture().bytes;
  };
  draw(0);  // what is new appears
  std::vector<int> changes;
  // Compares five pairs of neighbouring frames, from pictures 1 and 2 to pictures 5 and 6.
  for (std::vector<uint8_t> before = draw(1); changes.size() < 5;) {
    std::vector<uint8_t> picture = draw(static_cast<int>(changes.size()) + 2);
    // Adds up the differences of all bytes of the two pictures, which are equally long because the
    // window keeps its shape.
    changes.push_back(std::transform_reduce(picture.begin(), picture.end(), before.begin(), 0, std::plus(),
                                            [](int a, int b) { return std::abs(a - b); }));
    before = std::move(picture);
  }
  EXPECT_GT(Time::Now(), shaders::Round);
  const auto [least, most] = std::ranges::minmax(changes);
  EXPECT_GT(least, 0);
  // A jump at the wrap would make one change far bigger than the rest; steady drift keeps the
  // biggest below twice the smallest. The least must exceed 0, or nothing moved.
  EXPECT_LT(most, 2 * least);
}

TEST_F(WorldPicture, Effects) {
  Meadow meadow;
  meadow.figure->SetActive(false);
  Window::SetShape({.size = {900, 760}});
  meadow.camera->Owner().SetPosition({0, 7, -11});
  meadow.camera->Owner().LookAt({0, 0.4f, 0});
  const std::vector<std::string> files = ContentFiles::List("templates/effects", ".json");
  for (size_t i = 0; i < files.size(); ++i) {
    // Cuts "templates/" (10 characters) from the front and ".json" (5) from the end:
    // "templates/effects/a.json" becomes "effects/a".
    const std::string address = files[i].substr(10, files[i].size() - 15);
    // Four effects to a row at x = -4.5, -1.5, 1.5 and 4.5, with the rows 3 apart and coming
    // nearer.
    const float x = static_cast<float>(i % 4) * 3 - 4.5f, z = 3.2f - static_cast<float>(i / 4) * 3;
    const Ref<SceneObject> effect =
        Instantiate(Templates::Get(address), Meadow::At(x, z) + Vector3{0, 0.1f, 0}, Quaternion::Euler(0, 20, 0));
    if (address.find("warning") != address.npos) effect->SetLocalScale({2, 1, 3});
  }
  // The times add up: the pictures are taken after about 0.04, 0.18, 0.48 and 1.28 seconds, while
  // their names carry the single step.
  for (const double time : {0.04, 0.14, 0.3, 0.8}) {
    RunAndKeep(time, "effects" + std::to_string(static_cast<int>(time * 100)));
  }
}

}  // namespace
}  // namespace engine
