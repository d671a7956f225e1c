/*
 * Draws small scenes into a hidden window and checks the outcome by the colour of single pixels or
 * by what the graphics card was given: calls, triangles and memory. The World fixture sets up the
 * window, a scene and a camera; Cube adds something to look at, and Seen draws a frame and reads
 * the pixel at its middle. Tests that count compare a frame with an earlier one, so the frame must
 * run before the numbers are read. The last two tests need no window and look at the blending of
 * the sky and the building of materials by address.
 */
#include <gtest/gtest.h>

#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/photo.h"
#include "engine/picture/renderer.h"
#include "engine/picture/sprite.h"
#include "engine/picture/window.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

// A camera three units before a row of cubes, which shine so that no light changes their colour much.
class World : public testing::Test {
 protected:
  World() {
    Window::Open({.width = 120, .height = 60, .shown = false, .samples = 1});
    Scene::Make("Test")->Wake();
    camera_ = SceneObject::Make("Camera")->Add<Camera>();
    camera_->Owner().SetPosition({0, 0, -3});
    camera_->background = Background::Color;
    // Shadows would darken pixels and add calls to those that the tests count; the test that needs
    // them switches them on.
    camera_->shadows = false;
  }
  ~World() override { Window::Close(); }

  // Cubes with the same material address share one material, so a change to it shows on all of
  // them.
  Ref<MeshRenderer> Cube(float x, std::string_view material) {
    const Ref<SceneObject> object = SceneObject::Make("Cube");
    object->SetPosition({x, 0, 0});
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->SetMesh(Mesh::Load("box"));
    renderer->SetMaterial(Material::Load(material));
    return renderer;
  }
  // What the cube shows at its middle.
  Color Seen(const Ref<MeshRenderer>& cube) {
    engine_.Frame();
    const Vector3 place = camera_->ToScreen(cube->Position());
    // ToScreen counts rows from the bottom and the picture from the top: with 60 rows, 20 becomes
    // 39.
    return Window::TakePicture().At(static_cast<int>(place.x), 59 - static_cast<int>(place.y));
  }
  // Compares the parts with one another, since light changes the brightness: 0.5, 0.2, 0.2 is red,
  // but 0.5, 0.3, 0.2 isn't.
  static bool IsRed(Color c) { return c.r > 0.3f && c.r > 2 * c.g && c.r > 2 * c.b; }
  static bool IsWhite(Color c) { return std::min({c.r, c.g, c.b}) > 0.75f; }

  SteppedEngine engine_;
  Ref<Camera> camera_;
};

TEST_F(World, OverridesChangeOneAndMaterialsChangeAll) {
  const Ref<MeshRenderer> left = Cube(-1.2f, "figure #ff0000"), right = Cube(1.2f, "figure #ff0000");
  EXPECT_EQ(left->GetMaterial(), right->GetMaterial());
  EXPECT_TRUE(IsRed(Seen(left)) && IsRed(Seen(right)));

  MaterialValues values = left->Overrides();
  values.Set(looks::Flash, 1.25f);
  left->SetOverrides(values);
  EXPECT_TRUE(IsWhite(Seen(left)));
  EXPECT_TRUE(IsRed(Seen(right)));
  // The override must not leak into the material, which the right cube uses too.
  EXPECT_EQ(left->GetMaterial()->Number(looks::Flash), 0);

  values.Set(looks::Flash, 0.0f);
  values.Set(looks::Tint, Color{1, 0, 0, 0});  // faded away
  left->SetOverrides(values);
  // A tint without alpha leaves the black background to be seen. The flash was set back first, so
  // that the tint alone decides.
  EXPECT_EQ(Seen(left), (Color{0, 0, 0, 1}));
  // The overrides have to go first: their flash of 0 would hide the material's new value on the
  // left cube.
  left->SetOverrides({});
  left->GetMaterial()->Set(looks::Flash, 1.0f);
  EXPECT_TRUE(IsWhite(Seen(left)) && IsWhite(Seen(right)));
}

TEST_F(World, ANewWindowShowsWhatWasThereBefore) {
  const Ref<MeshRenderer> cube = Cube(0, "figure #ff0000");
  EXPECT_TRUE(IsRed(Seen(cube)));
  Window::Close();
  // A frame without a window must pass as well, before the next window shows the same cube.
  engine_.Frame();
  Window::Open({.width = 120, .height = 60, .shown = false, .samples = 1});
  EXPECT_TRUE(IsRed(Seen(cube)));
}

// A piece of something larger brings its normals along, so that no seam shows.
TEST_F(World, GivenNormalsDecideTheLight) {
  MeshShape panel{.points = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}},
                  .triangles = {0, 1, 2, 0, 2, 3}};
  const Ref<MeshRenderer> seen = Cube(0, "solid");
  const auto brightness = [&](Vector3 normal) {
    // One normal for each of the four points; the flat shape stays the same, so a difference in
    // brightness comes from the normals.
    panel.normals.assign(4, normal);
    Mesh mesh(panel);
    seen->SetMesh(Ref<Mesh>(mesh));
    return Seen(seen).g;
  };
  // SunDirection points the way the light travels, so its opposite points to the sun.
  const Vector3 toSun = -Sky::Now().SunDirection();
  // C++ doesn't fix which of the two calls runs first; either order works, as each sets its own
  // mesh and draws its own frame.
  EXPECT_GT(brightness(toSun), 1.3f * brightness(-toSun));
}

TEST_F(World, PhotosShowNothingOfTheWorldAround) {
  // The blue cube stands in the world while the photo is taken, so it would show up in the pixels
  // that must be free.
  Cube(0, "solid #0000ff");
  engine_.Frame();
  ContentFiles::SetFolders({"content", "tests/content"});
  std::vector<uint8_t> photo(size_t{32} * 32 * 4);  // the lowest row first
  Gpu::Read(Photo::Take("photos/corner", {32, 32}), photo.data());
  const auto at = [&](int x, int y) {
    // Turns the rows over, so that y counts from the top: at(9, 9) reads row 22, which begins at
    // byte 2816, and there the tenth pixel.
    const uint8_t* const pixel = &photo[static_cast<size_t>(((31 - y) * 32 + x) * 4)];
    return Color{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
  };
  EXPECT_TRUE(IsRed(at(9, 9)));
  for (const Vector2Int free : {Vector2Int{24, 9}, {9, 24}, {24, 24}}) EXPECT_EQ(at(free.x, free.y).a, 0);
  Sprite::Load("🟥")->Find();  // asked for, but not there yet
  Gpu::Read(Photo::Take("photos/sign", {32, 32}), photo.data());
  EXPECT_TRUE(IsRed(at(16, 16))) << "a picture in it that nobody saw before";
  // Taking photos must leave no camera behind; the one found is the fixture's.
  EXPECT_EQ(FindAll<Camera>().size(), 1u);
  EXPECT_EQ(Sprite::Load("photos/corner 32x24")->Size(), (Vector2{32, 24}));
  EXPECT_EQ(Sprite::Load("photos/corner")->Size(), (Vector2{120, 60}));  // the window's
  EXPECT_THROW(Sprite::Load("photos/nobody 32x32"), std::invalid_argument);
  ContentFiles::SetFolders({"content"});
}

TEST_F(World, WhoeverFillsTheWindowHidesTheCamerasBefore) {
  Cube(0, "solid #ff0000");
  engine_.Frame();
  const int calls = Gpu::ThisFrame().calls;
  const Ref<Camera> curtain = SceneObject::Make("Curtain")->Add<Camera>();
  // The higher order draws the curtain after the fixture's camera, over the whole window.
  curtain->order = 1, curtain->layers = {}, curtain->shadows = false;
  curtain->background = Background::Color;
  engine_.Frame();
  EXPECT_LT(Gpu::ThisFrame().calls, calls);
  curtain->background = Background::Keep;
  engine_.Frame();
  // Keep lets the earlier picture stay, so the first camera has to draw again. The equal count
  // also shows that the curtain adds no calls of its own.
  EXPECT_EQ(Gpu::ThisFrame().calls, calls);
}

TEST_F(World, CamerasDrawTheirLayersAndPicturesComeFirst) {
  const Ref<MeshRenderer> figure = Cube(0, "solid #ff0000");
  figure->Owner().SetLayer(11);
  // Every layer but 11; the preview below gets the opposite, layer 11 alone.
  camera_->layers.bits = ~(1u << 11);
  EXPECT_EQ(Seen(figure), (Color{0, 0, 0, 1}));

  const Ref<Camera> preview = SceneObject::Make("Preview")->Add<Camera>();
  preview->Owner().SetPosition({0, 0, -3});
  preview->layers.bits = 1u << 11;
  preview->picture = CameraPicture::Load("test 32x32");
  preview->background = Background::Clear;
  // The texture comes with the first frame that draws into it.
  EXPECT_FALSE(preview->picture->GetTexture());
  engine_.Frame();
  ASSERT_TRUE(preview->picture->GetTexture());
  const int calls = Gpu::ThisFrame().calls;
  preview->SetEnabled(false);
  engine_.Frame();
  // With its camera off, the picture isn't drawn again.
  EXPECT_LT(Gpu::ThisFrame().calls, calls);

  const size_t drawn = Gpu::Memory();
  engine_.Run(11);
  EXPECT_LT(Gpu::Memory(), drawn) << "closed pages would hold it as long as the game runs";
  // The texture can still be asked for after its memory was given back, and drawing into it takes
  // the same amount again.
  EXPECT_TRUE(preview->picture->GetTexture());
  preview->SetEnabled(true);
  engine_.Frame();
  EXPECT_EQ(Gpu::Memory(), drawn);

  const uint32_t version = Sprite::PlacesVersion();
  preview->picture->SetSize(64, 64);
  EXPECT_NE(Sprite::PlacesVersion(), version) << "screens would go on showing the old one";
}

TEST_F(World, WhatIsOutOfSightCostsNothing) {
  Cube(0, "solid");
  engine_.Frame();
  const int triangles = Gpu::ThisFrame().triangles;
  // To the side, behind the camera at z = -3, too far away and below the view.
  for (const Vector3 place : {Vector3{30, 0, 0}, {0, 0, -8}, {0, 0, 2000}, {0, -40, 5}})
    Cube(0, "solid")->Owner().SetPosition(place);
  Cube(0, "solid")->SetEnabled(false);
  Cube(0, "solid")->Owner().SetActive(false);
  engine_.Frame();
  EXPECT_EQ(Gpu::ThisFrame().triangles, triangles);
}

TEST_F(World, LowSunThrowsLongShadowsIntoThePicture) {
  Atmosphere evening;
  evening.light.sunHeight = 19, evening.light.sunHeading = 0;
  Sky::ChangeTo(Ref<Atmosphere>(evening), 0);
  camera_->shadows = true;
  // From a height of 3 and tilted down by 30 degrees, the camera looks at the ground about 3 / tan
  // 30 = 5.2 ahead, close to the spot.
  camera_->Owner().SetPosition({0, 3, 0});
  camera_->Owner().SetRotation(Quaternion::Euler(30, 0, 0));
  MeshShape shape;
  // The tower is 14 high. With the sun at 19 degrees its shadow reaches 14 / tan 19, about 40
  // units: from z = -30 past the spot at z = 5, though the tower itself stands behind the camera.
  shape.Add(MeshShape::Solid("box"), Matrix::Placement({}, {}, {1, 14, 1}));
  Mesh tower(shape);
  const Ref<MeshRenderer> ground = Cube(0, "solid"), spot = Cube(0, "solid"), behind = Cube(0, "solid");
  // A cube of height 1 at -0.5 has its upper side at 0, where the spot barely rises above it.
  ground->Owner().SetPosition({0, -0.5f, 0}), ground->Owner().SetLocalScale({60, 1, 60});
  spot->Owner().SetPosition({0, 0, 5}), spot->Owner().SetLocalScale({0.1f, 0.02f, 0.1f});
  behind->Owner().SetPosition({0, 7, -30}), behind->SetMesh(Ref<Mesh>(tower));
  const Color shaded = Seen(spot);
  behind->SetEnabled(false);
  EXPECT_GT(Seen(spot).r, shaded.r + 0.1f);
}

TEST_F(World, CopiesAreDrawnForOneFrame) {
  const std::array places{Matrix{}, Matrix::Placement({1, 0, 0}, {}, Vector3::One())};
  engine_.Frame();
  EXPECT_EQ(Gpu::ThisFrame().triangles, 0);
  DrawCopies(Mesh::Load("box"), Material::Load("solid"), places);
  engine_.Frame();
  // Two boxes of 12 triangles.
  EXPECT_EQ(Gpu::ThisFrame().triangles, 24);
  engine_.Frame();
  EXPECT_EQ(Gpu::ThisFrame().triangles, 0);

  // Copies kept from the frames that aren't drawn would add up to 72 triangles. The last round
  // also leaves drawing switched on for the tests that follow.
  for (const bool isDrawn : {false, false, true}) {
    Loop::SetDrawing(isDrawn);
    DrawCopies(Mesh::Load("box"), Material::Load("solid"), places);
    engine_.Frame();
  }
  EXPECT_EQ(Gpu::ThisFrame().triangles, 24) << "they don't wait for a frame that is drawn";
}

TEST(SkyTest, ChangesSoftlyFromOnePlaceToTheNext) {
  SteppedEngine engine;
  Sky::ChangeTo(Atmosphere::Load("meadow"), 0);
  const float day = Sky::Now().sunStrength;
  const Ref<Atmosphere> night = Atmosphere::Load("night");
  Sky::ChangeTo(night, 2);
  EXPECT_EQ(Sky::Now().sunStrength, day);
  engine.Run(1);
  // After one of two seconds the strength is halfway between day and night.
  EXPECT_NEAR(Sky::Now().sunStrength, (day + night->light.sunStrength) / 2, 0.01f);
  Sky::ChangeTo(Atmosphere::Load("meadow"), 1);  // turned back on the way
  // The way back starts from the mixed value; starting from the full night would make the light
  // jump.
  EXPECT_NEAR(Sky::Now().sunStrength, (day + night->light.sunStrength) / 2, 0.01f);
  engine.Run(1.1);
  EXPECT_EQ(Sky::Now().sunStrength, day);
}

TEST(MaterialTest, BuildsOnOthersAndRefusesMistakes) {
  SteppedEngine engine;
  const Ref<Material> metal = Material::Load("metal"), red = Material::Load("metal #ff0000");
  // The address with a colour takes over what it doesn't change, such as the gloss.
  EXPECT_EQ(red->Number(looks::Gloss), metal->Number(looks::Gloss));
  EXPECT_EQ(red->ColorOf(looks::Tint), (Color{1, 0, 0, 1}));
  EXPECT_TRUE(metal->Has(looks::Flash));
  EXPECT_FALSE(metal->Has(ValueName("_Unheard")));
  // An unknown name, a colour that can't be read, and a good colour on an unknown name.
  for (const char* address : {"nothing", "metal #red", "nothing #ff0000"})
    EXPECT_THROW(Material::Load(address), std::runtime_error) << address;
}

}  // namespace
}  // namespace engine
