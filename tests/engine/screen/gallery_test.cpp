// The gallery scene, driven as a player would. To look at it in three shapes of window:
//   PICTURES=/tmp build/test_engine_screen --gtest_filter=Gallery.Looks*
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

class Gallery : public testing::Test {
 protected:
  Gallery() {
    ContentFiles::SetFolders({"content", "tests/content"});
    Window::SetShape({.size = {1080, 2400}});
  }
  ~Gallery() override {
    Window::Close();
    ContentFiles::SetFolders({"content"});
  }
  void Load() {
    const auto load = Scenes::Load("Gallery");
    EXPECT_TRUE(engine.RunUntil([&] { return load->Progress() >= 1; }));
    const Ref<SceneObject> content = Find("Panel/ScrollList/Viewport/Content");
    for (int i = 0; i < 1000; ++i) {
      const Ref<SceneObject> row = Instantiate(Templates::Get("gallery_row"), content);
      row->FindChild("Label")->Get<Text>()->SetText(Format("Wolf number {0}", i + 1));
    }
    engine.Run(0.1);
  }
  static Ref<SceneObject> Find(std::string_view path) {
    for (SceneObject* root : Scene::Find("Gallery")->Roots())
      if (root->Name() == path)
        return Ref<SceneObject>(root);
      else if (const Ref<SceneObject> found = root->FindChild(path))
        return found;
    throw std::runtime_error("the gallery has no " + std::string(path));
  }
  SteppedEngine engine;
};

}  // namespace

TEST_F(Gallery, LooksRightInEveryShapeOfWindow) {
  const char* const folder = std::getenv("PICTURES");
  Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
  Load();
  struct {
    const char* name;
    Vector2Int size;
  } shapes[] = {{"phone", {1080, 2400}}, {"long", {1080, 2520}}, {"tablet", {1536, 2048}}};
  for (const auto& [name, size] : shapes) {
    Window::SetShape({.size = size});
    engine.Run(0.1);
    if (folder) Window::SavePicture(Format("{0}/gallery-{1}.png", folder, name));
  }
  for (const std::string& problem : engine.Problems()) ADD_FAILURE() << problem;

  Find("Studio")->SetActive(false);
  engine.Run(0.1);
  EXPECT_LE(Gpu::ThisFrame().calls, 5);
  EXPECT_LT(Gpu::ThisFrame().bytesSent, 100u);  // nothing changed
}
