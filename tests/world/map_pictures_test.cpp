// Pictures along the way through each map, as the player sees it:
//   PICTURES=/tmp MAPS=2 build/test_world --gtest_filter='MapPictures*'
// MAPS="1 2" shows the second with the first beside it. SPOTS="Village 4 -82; Bridge 5 -36" draws others; "Above 0 0" comes last and
// shows a whole map. PIECES="palm tent" chooses pieces of scenery.
#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>

#include "culling/distance_culling_manager.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "player/camera/gameplay_camera.h"
#include "tests/support/stepped_engine.h"
#include "world/ground.h"

namespace game {
namespace {

// Stays null if the variable isn't set, and then both tests skip themselves.
const char* const Folder = std::getenv("PICTURES");

// A variable that is set but empty counts as set, so the usual value isn't used then.
std::string Setting(const char* name, const char* usual) {
  const char* const set = std::getenv(name);
  return set ? set : usual;
}

// One way for each map, found by its number less one. A spot is a name, x and z, and spots are
// parted by semicolons; the height comes from the ground later.
constexpr const char* Ways[] = {
    "Landing 4.4 -95; Village 4.5 -84; Meadow 5 -65; Bridge 5 -38; Crossing 5 -8; Arch 5 13; Camp 11 26; Grove 5 53; "
    "Arena 0 78; Gate 0 93; Above 0 0",
    "Border 0 122; Canyon 0.5 136; Camp 3.5 149; Bones 12 186; Wreck 12 222; Oasis 15.5 230; Well 3 264; Steps 0 300; "
    "Arena 0 316; Gate 0 334; Above 0 240",
    "Arch 0 372; Portal 2 386; Giants 2 414; Brook 7 430; Toll 8 448; Roots 0 478; Lamps 5 504; Bog -3 528; Beasts 0 "
    "549; "
    "Lair 0 560; Gate 0 573; Nursery -18 412; Sapwood 34 424; Tower 66 464; Village -66 478; Tangle 24 492; Circle -30 "
    "505; "
    "Clearing 60 511; Coven -56 535; Above 0 480"};

TEST(MapPictures, AlongTheWay) {
  if (!Folder) GTEST_SKIP() << "no folder for them";
  ContentFiles::SetFolders({"content", "tests/content"});
  SteppedEngine engine;
  Window::Open({.width = 540, .height = 1200, .shown = false});
  // Drawing is off except for the one frame that becomes a picture, which spares the work while
  // the world loads and settles.
  Loop::SetDrawing(false);
  Scene::Make("Test")->Wake();
  Scenes::SetPriority(LoadingPriority::High);
  const Ref<SceneObject> figure = Instantiate(Templates::Get("figures/biped"));
  const Ref<GameplayCamera> eye = Instantiate(Templates::Get<GameplayCamera>("world/gameplay_camera"));
  // The figure stands in for the player, both for the camera that follows and for the culling that
  // decides what is near enough to show.
  eye->target = figure;
  const auto culling = Instantiate(Templates::Get("map_culling"));
  culling->Get<DistanceCullingManager>()->playerTransform = figure;
  std::istringstream maps(Setting("MAPS", "1"));
  int map = 0;
  // At the end of the text the failed read leaves map at its last number, so with "1 2" both are
  // loaded and the way of 2 is drawn. That last number must be from 1 to 3 even if SPOTS is set,
  // as the usual way is looked up regardless.
  while (maps >> map) {
    std::vector<std::shared_ptr<SceneLoad>> loads;
    // A map may consist of several scenes with the same beginning, and each is loaded. Cutting 7
    // characters in front and 5 behind makes scenes/A.json into A.
    for (const std::string& file : ContentFiles::List("scenes", ".json"))
      if (file.starts_with("scenes/World_01_Biome_0" + std::to_string(map)))
        loads.push_back(Scenes::Load(file.substr(7, file.size() - 12)));
    const auto isThere = [](const auto& load) { return load->Progress() == 1; };
    // Loading goes on while frames run, so the engine is stepped until each part is complete. With
    // no matching file this is true at once.
    engine.RunUntil([&] { return std::ranges::all_of(loads, isThere); });
  }

  std::istringstream spots(Setting("SPOTS", Ways[map - 1]));
  for (std::string spot; std::getline(spots, spot, ';');) {
    std::istringstream words(spot);
    std::string name;
    Vector3 place;
    // Reading by words skips the blank after each semicolon.
    words >> name >> place.x >> place.z;
    if (const Ref<Ground> ground = Ground::Below(place)) place.y = ground->HeightAt(place);
    figure->SetPlace(place, Quaternion::Euler(0, 10, 0));
    // Without this the camera would glide over from the spot before and might still be on its way
    // when the picture is taken.
    eye->SnapToTarget();
    if (name == "Above") {  // and from now on without culling
      // The following camera is switched off, or it would pull the view back to the figure.
      // Nothing switches it on again.
      eye->SetEnabled(false);
      eye->Owner().SetPosition({place.x, 290, place.z - 90});
      eye->Owner().LookAt({place.x, 0, place.z});
      const auto camera = eye->Get<Camera>();
      camera->farthest = 1000, camera->fieldOfView = 50;
      camera->atmosphere = Atmosphere::Load("studio");
      culling->Get<DistanceCullingManager>()->SetCullingDistance(1000);
    }
    // Two seconds without drawing let culling catch up with the figure's new place.
    engine.Run(2);
    Loop::SetDrawing(true);
    engine.Frame();
    Loop::SetDrawing(false);
    // The file is named after the spot alone, so a Gate from another map overwrites this one in
    // the same folder.
    Window::SavePicture(std::string(Folder) + "/" + name + ".png");
    std::printf("%s: %d calls, %d triangles\n", name.c_str(), Gpu::ThisFrame().calls, Gpu::ThisFrame().triangles);
  }
  Window::Close();
}

// Every piece of scenery, side by side.
TEST(MapPictures, Pieces) {
  if (!Folder) GTEST_SKIP() << "no folder for them";
  SteppedEngine engine;
  Window::Open({.width = 1500, .height = 1100, .shown = false});
  Scene::Make("Test")->Wake();
  Sky::ChangeTo(Atmosphere::Load("dawn_meadow"), 0);
  const auto lawn = SceneObject::Make("Lawn")->Add<MeshRenderer>();
  lawn->SetMesh(Mesh::Load("box"));
  lawn->SetMaterial(Material::Load("ground #a3ca58"));
  lawn->SetPlace({0, -0.5f, 0}, {}, {300, 1, 300});
  const std::string only = Setting("PIECES", "");
  float x = 0, z = 0, wide = 0;
  for (const std::string& file : ContentFiles::List("templates/scenery", ".json")) {
    // templates/ has 10 characters and .json has 5, so templates/scenery/palm.json becomes
    // scenery/palm.
    const std::string name = file.substr(10, file.size() - 15);
    if (name.ends_with("piece") || name.ends_with("ground") || name.ends_with("landmark")) continue;
    // Another 8 characters are dropped for scenery/. The blanks around both sides make it match
    // whole words: "tent" doesn't choose a piece named tents.
    if (!only.empty() && (" " + only + " ").find(" " + name.substr(8) + " ") == std::string::npos) continue;
    const auto piece = Instantiate(Templates::Get(name));
    const auto renderer = piece->Get<MeshRenderer>();
    if (!renderer) continue;  // only moves about another piece
    const Vector3 size = renderer->WorldBounds().Size();
    // x is the width used so far in a row of 34. With 30 used, a piece 5 wide starts a new row,
    // set back by the deepest piece of the old one and a gap of 1.4.
    if (x + size.x > 34) x = 0, z -= wide + 1.4f, wide = 0;
    // Moves from the left edge to the piece's middle and shifts the row to run from -17 to 17: a
    // first piece 4 wide stands at -15.
    piece->SetPosition({x + size.x / 2 - 17, 0, z});
    x += size.x + 0.8f, wide = std::max(wide, size.z);
  }
  const auto eye = SceneObject::Make("Camera");
  const auto camera = eye->Add<Camera>();
  camera->fieldOfView = 42, camera->atmosphere = Atmosphere::Load("studio");
  const float depth = -z;
  // The more rows there are, the higher and farther off the camera stands. For a depth of 40 it is
  // at height 46 and z -72 and looks at z -20, the middle, with the last row nearest.
  eye->SetPosition({0, 16 + depth * 0.75f, z - 20 - depth * 0.3f});
  eye->LookAt({0, 0, z * 0.5f});
  engine.Run(0.5);
  Window::SavePicture(std::string(Folder) + "/Pieces.png");
  Window::Close();
}

}  // namespace
}  // namespace game
