// The training yard of ./play --content tests/content --scene Training: a hero strikes dummies.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>

#include "combat/stats/character_stats.h"
#include "devtools/training_yard.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

class Training : public testing::Test {
 protected:
  Training() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Loop::SetDrawing(false);
  }
  ~Training() override {
    ContentFiles::SetFolders({"content"});
    Loop::SetDrawing(true);
  }
  void Enter() {
    const auto scene = Scenes::Load("Training");
    EXPECT_TRUE(engine.RunUntil([&] { return scene->Progress() == 1; }));
    engine.Run(0.1);
    yard = FindFirst<TrainingYard>();
    hero = PlayerInstance::Instance();
  }

  engine::SteppedEngine engine;
  Ref<TrainingYard> yard;
  Ref<PlayerInstance> hero;
};

}  // namespace

// PICTURES=/tmp KINDS="Sword Hammer" build/test_app --gtest_filter=Training.Films   leaves moments of their attacks there.
TEST_F(Training, Films) {
  const char *const folder = std::getenv("PICTURES"), *const kinds = std::getenv("KINDS");
  if (!folder || !kinds) GTEST_SKIP();
  const auto number = [](const char* name, double usual) {
    const char* const text = std::getenv(name);
    return text ? std::atof(text) : usual;
  };
  const double step = number("STEP", 0.04), far = number("FAR", 7);
  const int moments = static_cast<int>(number("MOMENTS", 24));
  Window::Open({.width = 420, .height = 380, .shown = false});
  Enter();
  const auto camera = Camera::Main();
  camera->Get<GameplayCamera>()->SetEnabled(false);
  FindFirst<CanvasScaler>()->Owner().SetActive(false);
  std::istringstream words(kinds);
  for (std::string name; words >> name;) {
    yard->Reset();
    for (const auto& [kind, value] : EnumNames(WeaponType{}))
      if (kind == name) yard->Choose(value);
    std::getenv("FLOAT") ? yard->Float() : yard->Hold();
    EXPECT_TRUE(engine.RunUntil([&] { return hero->CombatController->IsPerformingAttack(); }, 5));
    EXPECT_THAT(engine.TakeProblems(), testing::IsEmpty());
    for (int moment = 0; moment < moments; ++moment) {
      const Vector3 goal = hero->Position() + Vector3{0, 0.7f, 0.8f};
      camera->Owner().SetPosition(goal + Vector3{0, 0.68f, -0.73f} * static_cast<float>(far));
      camera->Owner().LookAt(goal);
      for (double passed = 0; passed < step - 0.005; passed += 0.02) {
        Loop::SetDrawing(passed + 0.02 >= step - 0.005);
        engine.Frame();
      }
      Window::SavePicture(Format("{0}/{1}_{2:D2}.png", folder, name, moment));
      Loop::SetDrawing(false);
    }
  }
}
