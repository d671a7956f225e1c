// An emblem whose parts come from around.
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/screen/canvas.h"
#include "modes/arena/screens/arena_win_animation_ui.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"

using namespace game;

namespace {

// Checks that the victory emblem flies in part by part, settles exactly where it was laid out, and
// can be interrupted. The banner is built switched off, so each test starts the animation itself
// by switching it on and then steps the game's time. IsAtRest compares with the numbers in the
// layout below, which must change together with it.
struct VictoryBanner : testing::Test {
  VictoryBanner() {
    banner = MakeObject(
        R"({"name": "Banner", "active": false, "components": {"RectTransform": {}, "Canvas": {}, "ArenaWinAnimationUI": {
        "_head": "#Banner/Crown", "_tail": "#Banner/Tail", "_tailStartOffsetY": -50, "_buttonCanvas": "#Banner/Ways"}}, "children": [
      {"name": "Crown", "components": {"RectTransform": {"anchoredPosition": [5, 100]}}},
      {"name": "Tail", "components": {"RectTransform": {}}},
      {"name": "Ways", "scale": [2, 2, 2], "components": {"RectTransform": {}, "CanvasGroup": {"alpha": 0.8}}}]})");
  }
  float HeightOfCrown() const { return RectTransform::Of(*banner->FindChild("Crown"))->AnchoredPosition().y; }
  Ref<CanvasGroup> Ways() const { return banner->FindChild("Ways")->Get<CanvasGroup>(); }
  bool IsAtRest() const {
    return HeightOfCrown() == 100 && Ways()->Alpha() == 0.8f && Ways()->BlocksTouches() &&
           banner->FindChild("Ways")->LocalScale() == Vector3{2, 2, 2};
  }

  // Declared before the banner, so it is built first and destroyed last.
  SteppedGame game;
  Ref<SceneObject> banner;
};

}  // namespace

TEST_F(VictoryBanner, ItsPartsComeOneAfterAnotherAndSettle) {
  banner->SetActive(true);
  // The crown starts 200 above its place: 100 + 200 = 300.
  EXPECT_EQ(HeightOfCrown(), 300);
  // The offset of -50 would put the tail below its place at 0; it starts at 0 instead.
  EXPECT_EQ(RectTransform::Of(*banner->FindChild("Tail"))->AnchoredPosition().y, 0)
      << "it never comes from the wrong side";
  EXPECT_FALSE(Ways()->BlocksTouches());
  game.Run(0.6);
  EXPECT_EQ(HeightOfCrown(), 100);
  EXPECT_EQ(Ways()->Alpha(), 0) << "nobody leaves yet";
  game.Run(2);
  EXPECT_TRUE(IsAtRest());
}

TEST_F(VictoryBanner, SwitchedOffHalfWayItIsAsLaidOutAndBeginsAnew) {
  banner->SetActive(true);
  game.Run(0.3);
  // Proves that the crown is still on its way, or the check after switching off would show
  // nothing.
  EXPECT_GT(std::abs(HeightOfCrown() - 100), 0.1f);
  banner->SetActive(false);
  EXPECT_TRUE(IsAtRest());
  banner->SetActive(true);
  // Again 300, so the start is measured from the laid-out height and not from where the crown was
  // stopped.
  EXPECT_EQ(HeightOfCrown(), 300);
  game.Run(3);
  EXPECT_TRUE(IsAtRest());
}
