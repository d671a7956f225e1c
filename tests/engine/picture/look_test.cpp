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

TEST_F(WorldPicture, Meadow) {
  Meadow meadow;
  engine_.Run(0.1);
  Keep("meadow");
  std::printf("calls %d, triangles %d, bytes %zu\n", Gpu::ThisFrame().calls, Gpu::ThisFrame().triangles,
              Gpu::ThisFrame().bytesSent);
  EXPECT_TRUE(engine_.Problems().empty());
}

}  // namespace
}  // namespace engine
