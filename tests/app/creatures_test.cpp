// Everybody who fights the player, to look at:
//   PICTURES=/tmp build/test_app --gtest_filter=Creatures.Pictures
#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>

#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/window.h"
#include "engine/content/files.h"
#include "engine/screen/image.h"
#include "engine/screen/layout_groups.h"
#include "tests/engine/picture/meadow.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

struct Place {
  const char* name;
  MeadowColors colors;
  const char* atmosphere;
};
// PLACE picks one of these by its index, so a new place belongs at the end. Empty braces keep the
// default colors of the meadow.
const Place Places[] = {
    {"meadow", {}, "dawn_meadow"},
    {"dunes",
     {{0.90f, 0.74f, 0.46f}, {0.95f, 0.82f, 0.56f}, {0.98f, 0.88f, 0.66f}, {0.93f, 0.84f, 0.62f}},
     "desert"},
    {"woods", {{0.25f, 0.42f, 0.27f}, {0.33f, 0.46f, 0.25f}, {0.45f, 0.38f, 0.28f}, {0.4f, 0.4f, 0.3f}}, "meadow"},
};

// A variable that is set but empty counts as set. Where a number is wanted, std::stof or std::stoi
// then throws.
std::string Setting(const char* name, const char* usual) {
  const char* value = std::getenv(name);
  return value ? value : usual;
}

}  // namespace

// Driven by environment variables and skipped without PICTURES. WHO lists template addresses with
// spaces between them; VIEW=game looks down from above into an upright picture, anything else
// looks from near into a wide one.
TEST(Creatures, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  // The index isn't checked: PLACE must be 0, 1 or 2.
  const Place& place = Places[std::stoi(Setting("PLACE", "0"))];
  std::vector<std::string> names;
  std::istringstream words(Setting("WHO", "characters/samurai"));
  for (std::string word; words >> word;) names.push_back(word);
  const float turn = std::stof(Setting("TURN", "160")), gap = std::stof(Setting("GAP", "1.6"));
  const std::string trigger = Setting("TRIGGER", "");
  const bool game = Setting("VIEW", "near") == "game";

  SteppedEngine engine;
  const Vector2Int size = game ? Vector2Int{720, 1280} : Vector2Int{1800, 700};
  Window::Open({.width = size.x, .height = size.y, .shown = false});
  Meadow meadow(place.colors);
  Destroy(meadow.figure);
  Sky::ChangeTo(Atmosphere::Load(place.atmosphere), 0);
  std::vector<Ref<Animator>> animators;
  const auto columns = game ? 3 : static_cast<int>(names.size());
  for (int i = 0; i < static_cast<int>(names.size()); ++i) {
    // Centers the columns around x = 0: three with a gap of 1.6 stand at -1.6, 0 and 1.6. In the
    // game view a fourth actor starts a new row, 1.9 units nearer to the camera.
    const float x = (static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2) * gap;
    const auto actor = Instantiate(Templates::Get(names[static_cast<size_t>(i)]),
                                   {x, 0, static_cast<float>(i / columns) * -1.9f}, Quaternion::Euler(0, turn, 0));
    // Characters have the components on their root switched off, and their animators aren't
    // collected, so VEL and TRIGGER do nothing for them.
    if (names[static_cast<size_t>(i)].starts_with("characters/"))
      for (Component* component : actor->Components()) component->SetEnabled(false);
    else if (const auto animator = actor->GetInChildren<Animator>())
      animators.push_back(animator);
  }
  SceneObject& eye = meadow.camera->Owner();
  if (game) {
    eye.SetPosition({0, 9.5f, -7.5f}), eye.LookAt({0, 0, 0.3f});
  } else {
    eye.SetPosition({0, 2.1f, -9}), eye.LookAt({0, 0.95f, 0});
    meadow.camera->fieldOfView = std::stof(Setting("ZOOM", "17"));
  }
  for (const auto& animator : animators) {
    animator->SetFloat("vel", std::stof(Setting("VEL", "0")));
    if (!trigger.empty()) animator->SetTrigger(trigger);
  }
  // MOMENT is in seconds, at 50 frames each: 0.6 gives 30. The loop runs once more than that, and
  // only its last frame is drawn, which spares the cost of the others.
  const int frames = static_cast<int>(std::stof(Setting("MOMENT", "0.6")) * 50);
  for (int i = 0; i <= frames; ++i) {
    Loop::SetDrawing(i == frames);
    engine.Frame();
  }
  // Has to happen before the window closes, as the picture is taken from it.
  Window::SavePicture(std::string(folder) + "/" + Setting("NAME", "creatures") + ".png");
  for (const std::string& problem : engine.Problems()) std::printf("%s\n", problem.c_str());
  Window::Close();
}

TEST(Creatures, Icons) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  SteppedEngine engine;
  Window::Open({.width = 1440, .height = 400, .shown = false});
  // Eight cells of 176 with seven gaps of 2 take 1422 of the 1440 in width, and two rows take 354
  // of the 400 in height. More than 16 creatures need a larger window and canvas.
  const auto shelf = MakeObject(R"({"components": {
    "Canvas": {}, "CanvasScaler": {"referenceResolution": [1440, 400]}, "Image": {"color": "#f6e0ba"},
    "GridLayoutGroup": {"cellSize": [176, 176], "spacing": [2, 2], "childAlignment": "MiddleCenter"}}})");
  for (const std::string& file : ContentFiles::List("templates/photos/creatures", ".json")) {
    // The sprite's name is the template's address with a size behind it, such as
    // "photos/creatures/wolf 176x176". The size equals the cell's, so change both together.
    const auto cell = SceneObject::Make("cell", shelf);
    cell->Add<Image>()->SetSprite(Sprite::Load(file.substr(10, file.size() - 15) + " 176x176"));
  }
  // The grid gets a few frames to lay out its cells before the picture is saved.
  engine.Run(0.1);
  Window::SavePicture(std::string(folder) + "/creature_icons.png");
  Window::Close();
}
