/*
 * Checks overlays, which a component has to tell anew in each update. Tool tells a label, perhaps
 * a box, and two buttons, and counts the clicks that the button calls return. The test reads the
 * texts on the screen, taps, and runs frames so that the next update can hear of the tap. Overlay
 * places count from the top, touches from the bottom, hence the "2000 -" in each tap.
 */
#include "engine/screen/overlay.h"

#include "engine/base/register.h"
#include "engine/screen/text.h"
#include "tests/engine/screen/screen_fixture.h"

namespace engine {
namespace {

class Tool : public Component {
 public:
  void OnUpdate() override {
    Overlay::Label({20, 20, 400, 40}, "Loading", {.color = {1, 0.92f, 0.02f, 1}, .bold = true});
    if (warns) Overlay::Box({20, 70, 400, 80}, "Status: nothing is loaded yet");
    if (Overlay::Button({20, 160, 400, 40}, "Load")) ++loads;
    if (Overlay::Button({20, 210, 190, 40}, "Clear", {.color = {0, 1, 0, 1}})) ++clears;
  }
  bool warns = false;
  int loads = 0, clears = 0;
};

std::vector<std::string> SeenTexts() {
  std::vector<std::string> texts;
  for (const auto& text : FindAll<Text>()) texts.push_back(text->GetText());
  return texts;
}

}  // namespace
}  // namespace engine
COMPONENT(engine::Tool)

namespace engine {

TEST_F(ScreenTest, OverlaysShowWhatIsToldAndHearClicks) {
  const auto tool = SceneObject::Make("tool")->Add<Tool>();
  engine.Run(0.1);
  EXPECT_EQ(SeenTexts(), (std::vector<std::string>{"<b>Loading</b>", "Load", "Clear"}));
  Add<Image>("Game", {0, 0}, {1000, 2000});
  EXPECT_EQ(Under({100, 2000 - 40}), "Game") << "a label is in nobody's way";
  tool->warns = true;  // the buttons are now shown by other elements
  // Sent before the next update, which tells the box first and so shifts the buttons along. The
  // click still has to reach "Load".
  Tap({100, 2000 - 180});
  engine.Run(0.1);
  EXPECT_EQ(SeenTexts().size(), 4u);
  Tap({100, 2000 - 230});
  // Right of "Clear", which ends at 210, so it must not count.
  Tap({500, 2000 - 230});
  engine.Run(0.1);
  EXPECT_EQ(tool->loads, 1);
  EXPECT_EQ(tool->clears, 1);
  Destroy(tool);
  engine.Run(0.1);
  EXPECT_EQ(SeenTexts(), std::vector<std::string>());
}

}  // namespace engine
