// Pets, to look at:
//   PICTURES=/tmp KINDS="cat owl" build/test_collection --gtest_filter=PetPictures.*
#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>

#include "core/prelude.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "tests/engine/picture/meadow.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

struct PetPictures : testing::Test {
  // Splits KINDS at white space; when it isn't set, all twelve kinds are taken. Set but empty, it
  // gives no kinds at all.
  static std::vector<std::string> Kinds() {
    const char* const chosen = std::getenv("KINDS");
    std::istringstream names(chosen ? chosen : "pup cat hare fox otter bear owl wolf turtle lion drake duck");
    return {std::istream_iterator<std::string>(names), {}};
  }
  void SetUp() override {
    // These tests check nothing and only write pictures, so without a folder for them they are
    // skipped.
    if (!folder) GTEST_SKIP();
  }
  // A camera that looks at what stands in the middle, at this height.
  static Ref<SceneObject> MakeStudio(Vector3 place, float height, float fieldOfView) {
    const auto camera = SceneObject::Make("Camera")->Add<Camera>();
    camera->Owner().SetPosition(place);
    camera->Owner().LookAt({0, height, 0});
    camera->fieldOfView = fieldOfView;
    camera->background = Background::Color;
    camera->color = {0.62f, 0.72f, 0.82f, 1};
    camera->atmosphere = Atmosphere::Load("studio");
    return camera->Owner();
  }
  // Lets time pass without drawing, then draws one frame, so that SavePicture finds the scene as
  // it is at the end. The time that passes is the given seconds and that frame.
  void Run(double seconds) {
    Loop::SetDrawing(false);
    game.Run(seconds);
    Loop::SetDrawing(true);
    game.Frame();
  }

  const char* const folder = std::getenv("PICTURES");
  SteppedGame game;
};

// Beside a hero at ease, from the front and as the gameplay camera sees them.
TEST_F(PetPictures, InTheMeadow) {
  for (const bool fromAbove : {false, true}) {
    Window::Open({.width = fromAbove ? 900 : 1800, .height = fromAbove ? 900 : 560, .shown = false});
    Meadow meadow;
    const Ref<Scene> stage = Scene::Find("Meadow");
    // What is instantiated from here on belongs to this scene, and so goes with it when the stage
    // ends below.
    Scene::SetActive(stage);
    Destroy(meadow.figure);
    Sky::ChangeTo(Atmosphere::Load("dawn_meadow"), 0);
    SceneObject& eye = meadow.camera->Owner();
    eye.SetPosition(fromAbove ? Vector3{0, 9.5f, -10} : Vector3{0, 2.6f, -16});
    eye.LookAt({0, fromAbove ? 0 : 0.8f, fromAbove ? -2.4f : 0});
    if (!fromAbove) meadow.camera->fieldOfView = 20;
    std::vector<std::string> actors{"characters/samurai"};
    for (const std::string& kind : Kinds()) actors.push_back("pets/looks/" + kind);
    const size_t columns = fromAbove ? 4 : actors.size();
    for (size_t i = 0; i < actors.size(); ++i) {
      // Centres the columns on zero: four of them give -1.5 to 1.5, which the spacing of 2
      // stretches to -3 to 3. From above, 13 actors fill four rows, each 2.4 nearer the camera, as
      // i / columns is a whole number. From the front all stand in one row.
      const float x = static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2;
      const auto actor = Instantiate(Templates::Get(actors[i]),
                                     {x * (fromAbove ? 2 : 1.32f), 0, static_cast<float>(i / columns) * -2.4f},
                                     Quaternion::Euler(0, 155, 0));
      // The first actor is the hero; with his components off he just stands there.
      if (i == 0)
        for (Component* component : actor->Components()) component->SetEnabled(false);
    }
    Run(0.5);
    Window::SavePicture(Format("{0}/pets_{1}.png", folder, fromAbove ? "above" : "near"));
    stage->End();
    Window::Close();
  }
}

// Each large, from four sides.
TEST_F(PetPictures, Portraits) {
  for (const std::string& kind : Kinds()) {
    Window::Open({.width = 1600, .height = 420, .shown = false});
    const auto camera = MakeStudio({0, 2.1f, -11}, 0.55f, 8);
    // Holds all four copies, so destroying it clears them before the next kind.
    const auto shelf = SceneObject::Make("Shelf");
    // SIZE enlarges or shrinks the pets; text that is no number reads as 0 and leaves nothing to
    // see.
    const float size = std::getenv("SIZE") ? std::strtof(std::getenv("SIZE"), nullptr) : 1;
    for (int i = 0; i < 4; ++i) {
      constexpr float Turns[] = {180, 145, 90, 20};
      const auto pet = Instantiate(Templates::Get("pets/looks/" + kind), shelf);
      pet->SetPlace({(static_cast<float>(i) - 1.5f) * 1.4f, 0, 0}, Quaternion::Euler(0, Turns[i], 0));
      pet->SetLocalScale(pet->LocalScale() * size);
    }
    Run(0.1);
    Window::SavePicture(Format("{0}/pet_{1}.png", folder, kind));
    Destroy(shelf);
    Destroy(camera);
    Window::Close();
  }
}

// Those that carry somebody, from two sides.
TEST_F(PetPictures, Riders) {
  constexpr const char* Mounts[] = {"bear", "wolf", "turtle", "lion", "drake"};
  Window::Open({.width = 1600, .height = 900, .shown = false});
  MakeStudio({0, 4, -16}, 1.9f, 17);
  // Each mount comes twice: the first five in an upper row turned by 130 degrees, the same five
  // below turned by 25.
  for (int i = 0; i < 10; ++i) {
    const auto pet = Instantiate(Templates::Get(Format("pets/looks/{0}", Mounts[i % 5])));
    pet->SetPlace({static_cast<float>(i % 5 - 2) * 1.65f, i < 5 ? 2.1f : 0, 0},
                  Quaternion::Euler(0, i < 5 ? 130 : 25, 0));
    const auto hero = Instantiate(Templates::Get("characters/scarf"), pet->FindChild("Body/Saddle"));
    hero->SetPlace(pet->FindChild("Body/Saddle")->Position(), pet->Rotation());
    // The hero hangs under the pet and would take on its scale. Dividing by it cancels that: on a
    // pet of scale 1.5 he gets 1 / 1.5 of his own and keeps his size. It reads x alone, so it
    // counts on a pet scaled evenly.
    hero->SetLocalScale(hero->LocalScale() / pet->Scale().x);
    // Everything on the hero is switched off first and then only the animator on again, so that
    // nothing but the riding pose moves him.
    for (Component* component : hero->Components()) component->SetEnabled(false);
    const auto animator = hero->Get<Animator>();
    animator->SetEnabled(true);
    animator->Play("Riding_Idle");
  }
  Run(0.3);
  Window::SavePicture(Format("{0}/pets_riders.png", folder));
  Window::Close();
}

// Their blows, from just before they land on: as the gameplay camera sees them.
TEST_F(PetPictures, Strikes) {
  Window::Open({.width = 1800, .height = 300, .shown = false});
  MakeStudio({0, 16, -14}, 0.4f, 7.5f);
  const std::vector<std::string> kinds = Kinds();
  // All are triggered before any time passes, so their blows run in step. Twelve kinds stand from
  // -8.25 to 8.25.
  for (size_t i = 0; i < kinds.size(); ++i) {
    const auto pet = Instantiate(Templates::Get("pets/looks/" + kinds[i]));
    pet->SetPlace({(static_cast<float>(i) - static_cast<float>(kinds.size() - 1) / 2) * 1.5f, 0, 0},
                  Quaternion::Euler(0, 150, 0));
    pet->Get<Animator>()->SetTrigger("Attack");
  }
  // A strike lands about 0.4 seconds after its trigger, so the first picture is just ahead of it.
  // The others follow 0.05 seconds and one frame apart.
  Run(0.38);
  for (int moment = 0; moment < 5; ++moment) {
    Window::SavePicture(Format("{0}/strike_{1}.png", folder, moment));
    Run(0.05);
  }
  Window::Close();
}

// What each does, from left to right.
TEST_F(PetPictures, Films) {
  // One row of the sheet: an empty trigger means none, and pace goes to the animator as "vel".
  struct Film {
    const char* trigger;
    float pace, seconds;
  };
  constexpr Film Films[] = {{"", 0, 3},         {"", 0.5f, 0.8f}, {"", 1, 0.6f},   {"Attack", 0, 0.7f},
                            {"Dance", 0, 2.8f}, {"Hit", 0, 0.4f}, {"Die", 0, 1.4f}};
  constexpr int Moments = 12;
  for (const std::string& kind : Kinds()) {
    Window::Open({.width = 1800, .height = 1260, .shown = false});
    // From 60 away, 16 degrees take in a height of about 16.9. The rows, from 7 down to -7.4, and
    // the columns, from -11 to 11, just fit.
    const auto camera = MakeStudio({0, 0, -60}, 0, 16);
    const auto shelf = SceneObject::Make("Shelf");
    for (size_t row = 0; row < std::size(Films); ++row)
      for (int i = 0; i < Moments; ++i) {
        const auto pet = Instantiate(Templates::Get("pets/looks/" + kind), shelf);
        pet->SetPlace({(static_cast<float>(i) - 5.5f) * 2, 7 - static_cast<float>(row) * 2.4f, 0},
                      Quaternion::Euler(-8, 128, 0));
        const auto animator = pet->Get<Animator>();
        // Switched off, the animator no longer runs with the game, so each copy stays at the
        // moment it is stepped to by hand, even through the Run below.
        animator->SetEnabled(false);
        animator->SetFloat("vel", Films[row].pace);
        if (*Films[row].trigger) animator->SetTrigger(Films[row].trigger);
        // Column i takes i * 8 + 1 steps of 1/96 of the film. The first has one step, so its
        // trigger has already been seen; the last has 89, which for the attack of 0.7 seconds is
        // 0.65.
        for (int step = 0; step <= i * 8; ++step) animator->Update(Films[row].seconds / Moments / 8);
      }
    Run(0.1);
    Window::SavePicture(Format("{0}/film_{1}.png", folder, kind));
    Destroy(shelf);
    Destroy(camera);
    Window::Close();
  }
}

}  // namespace
}  // namespace game
