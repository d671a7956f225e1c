#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/files.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "tests/engine/picture/meadow.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

// With PICTURES=folder in the environment the tests leave what they drew there, to be looked at.
void Keep(const std::string& name) {
  if (const char* folder = std::getenv("PICTURES")) Window::SavePicture(std::string(folder) + "/" + name + ".png");
}

class WorldPicture : public testing::Test {
 protected:
  WorldPicture() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Window::Open({.width = 540, .height = 1200, .shown = false});
  }
  ~WorldPicture() override {
    ContentFiles::SetFolders({"content"});
    Window::Close();
  }
  SteppedEngine engine_;
};

TEST_F(WorldPicture, Moods) {
  const struct {
    const char* atmosphere;
    MeadowColors colors;
  } moods[] = {
      {"meadow", {}},
      {"dawn", {}},
      {"snow", {{0.93f, 0.95f, 0.98f}, {0.86f, 0.91f, 0.97f}, {0.80f, 0.80f, 0.84f}, {0.78f, 0.86f, 0.93f}}},
      {"desert", {{0.92f, 0.76f, 0.50f}, {0.87f, 0.66f, 0.42f}, {0.97f, 0.86f, 0.64f}, {0.80f, 0.74f, 0.44f}}},
      {"night", {}},
  };
  for (const auto& mood : moods) {
    ResetRun();
    Meadow meadow(mood.colors);
    Sky::ChangeTo(Atmosphere::Load(mood.atmosphere), 0);
    engine_.Run(0.1);
    Keep(mood.atmosphere);
    meadow.camera->Owner().SetPosition({-3, 2.2f, -7});
    meadow.camera->Owner().LookAt({0.5f, 1.9f, 0});
    engine_.Run(0.1);
    Keep(std::string(mood.atmosphere) + "_low");
  }
  EXPECT_TRUE(engine_.Problems().empty());
}

TEST_F(WorldPicture, Effects) {
  Meadow meadow;
  meadow.figure->SetActive(false);
  meadow.camera->fieldOfView = 75;
  const std::vector<std::string> files = ContentFiles::List("templates/effects", ".json");
  for (size_t i = 0; i < files.size(); ++i) {
    const std::string address = files[i].substr(10, files[i].size() - 15);
    Instantiate(Templates::Get(address),
                Meadow::At(static_cast<float>(i % 3) * 2.2f - 2.2f, static_cast<float>(i / 3) * 3 - 4), {});
  }
  for (int i = 0; i < 4; ++i) {
    engine_.Run(i ? 0.2 : 0.1);
    Keep("effects" + std::to_string(i));
  }
  EXPECT_TRUE(engine_.Problems().empty());
}

}  // namespace
}  // namespace engine
