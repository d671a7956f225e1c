// Every weapon of the game in a hero's hands, and floating beside it, in the training yard.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "devtools/yards/training_yard.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/player_weapon_instance.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

// Loads the training yard for each test and finds the yard and its hero. Drawing is off except for
// the single frames that SavePicture needs.
class Armoury : public testing::Test {
 protected:
  Armoury() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Loop::SetDrawing(false);
    const auto scene = Scenes::Load("Training");
    // ASSERT can't stand in a constructor, because it returns, so a scene that doesn't load is
    // noted here and the test still goes on.
    EXPECT_TRUE(engine.RunUntil([&] { return scene->Progress() == 1; }));
    engine.Run(0.1);
    yard = FindFirst<TrainingYard>();
    hero = PlayerInstance::Instance();
  }
  ~Armoury() override {
    // Folders and drawing are settings of the whole process, and later tests would otherwise
    // inherit them.
    ContentFiles::SetFolders({"content"});
    Loop::SetDrawing(true);
  }

  static size_t Seen(const Component& part) { return part.Owner().GetAllInChildren<MeshRenderer>().size(); }

  // A camera of our own, near the hero, and nothing else to see.
  void LookAtHero() {
    // Has to come before SavePicture: it opens the window, hidden, and switches off the gameplay
    // camera, which could otherwise move the view away again.
    Window::Open({.width = 300, .height = 300, .shown = false});
    Camera::Main()->Get<GameplayCamera>()->SetEnabled(false);
    FindFirst<CanvasScaler>()->Owner().SetActive(false);
    FindFirst<PlayerAnimationHandler>()->EnableSleep(false);
  }
  // The camera stands at "from", measured from a point 0.65 above the hero's position and "ahead"
  // along z, and looks at that point.
  void SavePicture(const std::string& file, Vector3 from, float ahead = 0) {
    const auto camera = Camera::Main();
    const Vector3 goal = hero->Position() + Vector3{0, 0.65f, ahead};
    camera->Owner().SetPosition(goal + from);
    camera->Owner().LookAt(goal);
    Loop::SetDrawing(true);
    // This draws the picture, but it is also a frame of the game, so the fight moves on by it.
    engine.Frame();
    Window::SavePicture(file);
    Loop::SetDrawing(false);
  }
  // Those named in KINDS, or all.
  static std::vector<std::pair<std::string, WeaponType>> Kinds() {
    // Each name is searched for within the text, so KINDS may list several with whatever between
    // them. A name that is part of a listed one is taken along.
    const char* const wanted = std::getenv("KINDS");
    std::vector<std::pair<std::string, WeaponType>> kinds;
    for (const auto& [name, kind] : EnumNames(WeaponType{}))
      if (kind != WeaponType::None && (!wanted || std::string_view(wanted).find(name) != std::string_view::npos))
        kinds.emplace_back(name, kind);
    return kinds;
  }

  // Declared before the references, so it is destroyed after them.
  engine::SteppedEngine engine;
  Ref<TrainingYard> yard;
  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_F(Armoury, EveryWeaponCanBeWorn) {
  for (const auto& [name, kind] : Kinds())
    for (const auto& [color, rarity] : EnumNames(Rarity{})) {
      SCOPED_TRACE(name + " " + std::string(color));
      yard->Reset();
      ASSERT_TRUE(yard->Choose(kind, rarity));
      EXPECT_GT(Seen(*yard->Float()), 0u);
      // Counted while the weapon already floats, so that the rise below can only come from what
      // Hold gives the hero.
      const size_t bare = Seen(*hero);
      yard->Hold();
      EXPECT_GT(Seen(*hero), bare);  // in its hands
      // A weapon may fail only when it is updated, so it gets a moment before the problems are
      // read.
      engine.Run(0.1);
      EXPECT_THAT(engine.TakeProblems(), testing::IsEmpty());
    }
}

// Not a check. PICTURES=/tmp build/test_app --gtest_filter=Armoury.Portraits   shows every kind in the hand.
TEST_F(Armoury, Portraits) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  LookAtHero();
  for (const auto& dummy : FindAll<TrainingDummy>()) dummy->Owner().SetActive(false);
  for (const auto& [name, kind] : Kinds())
    for (const Rarity rarity : {Rarity::Common, Rarity::Legendary, Rarity::Prismatic}) {
      yard->Reset();
      yard->Choose(kind, rarity);
      std::getenv("FLOAT") ? yard->Float() : yard->Hold();
      engine.Run(0.3);
      SavePicture(Format("{0}/{1}_{2}.png", folder, name, static_cast<int>(rarity)),
                  hero->Owner().Forward() * 1.2f + Vector3{2.4f, 1.9f, 0});
    }
}

// The same for the moments in which its blows land.
TEST_F(Armoury, Blows) {
  const char* const folder = std::getenv("PICTURES");
  if (!folder) GTEST_SKIP();
  LookAtHero();
  for (const auto& [name, kind] : Kinds()) {
    yard->Reset();
    yard->Choose(kind, Rarity::Epic);
    const auto weapon = std::getenv("FLOAT") ? yard->Float() : yard->Hold();
    int blows = 0;
    bool lands = false;
    // The event only sets a flag and the picture is taken after the frame, since SavePicture runs
    // a frame itself. Several hits in one frame make one picture.
    weapon->AttackExecuted.Add(&*weapon, [&](const WeaponAttackEventData&) { lands = true; });
    // Ends after four blows or 400 frames, so a slow weapon gives fewer pictures and one that
    // never strikes can't hang the test.
    for (int frame = 0; frame < 400 && blows < 4; ++frame) {
      engine.Frame();
      if (!std::exchange(lands, false)) continue;
      // LATER delays the picture by that many seconds. The comma makes the condition true after
      // the wait, so a picture is taken with or without it.
      if (!std::getenv("LATER") || (engine.Run(std::atof(std::getenv("LATER"))), true))
        SavePicture(Format("{0}/{1}_{2}.png", folder, name, ++blows), Vector3{4.5f, 4, -0.5f}, 1);
    }
  }
}
