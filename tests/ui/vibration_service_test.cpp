/*
 * Counts the vibrations that a made phone records while game time is stepped. The first tests call
 * the service directly, for its patterns, for one pattern cutting off another and for the cases in
 * which it must stay still. The last goes through real touches on a scrolling list, where a click
 * has to be told from a drag. The setting for vibration is set through static calls, so the test
 * that turns it off turns it on again.
 */
#include "ui/vibration_service.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "save/game_setting_data.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"
#include "ui/widgets/button_senses.h"

using namespace game;

namespace {

struct Vibration : testing::Test {
  size_t Felt() { return game.Phone().vibrations.size(); }
  SteppedGame game;
};

}  // namespace

TEST_F(Vibration, PatternsInTime) {
  struct Case {
    HapticType type;
    HapticStyle style;
    float seconds;
    // For the continuous pattern of 0.4 seconds, {1, 2, 3, 3} means one pulse at once, a second
    // within 0.26 seconds, a third within 0.52 and no more after that.
    std::vector<size_t> felt;  // at once, and after each quarter of a second
  };
  const Case cases[] = {
      {HapticType::LightImpact, HapticStyle::Single, 1, {1, 1, 1, 1}},
      {HapticType::LightImpact, HapticStyle::Continuous, 0.4f, {1, 2, 3, 3}},
      {HapticType::SoftImpact, HapticStyle::HeadAndTail, 0.5f, {1, 1, 2, 2}},
      {HapticType::None, HapticStyle::Single, 1, {0, 0, 0, 0}},
      {static_cast<HapticType>(11), HapticStyle::Single, 1, {0, 0, 0, 0}},
  };
  for (const Case& c : cases) {
    game.Phone().vibrations.clear();
    VibrationService::HapticAdvance(c.type, c.style, c.seconds);
    std::vector<size_t> felt{Felt()};
    // A little more than a quarter, so that a pulse due exactly on the quarter is already counted.
    for (int i = 0; i < 3; ++i) game.Run(0.26), felt.push_back(Felt());
    EXPECT_EQ(felt, c.felt) << NameOf(c.type) << " " << static_cast<int>(c.style);
  }
}

TEST_F(Vibration, ANewOneEndsTheOneBefore) {
  VibrationService::HapticAdvance(HapticType::LightImpact, HapticStyle::Continuous, 0.4f);
  game.Run(0.2);
  VibrationService::HapticAdvance(HapticType::HeavyImpact, HapticStyle::Single, 0);
  game.Run(1);
  // Two pulses of the first pattern and the heavy one. The third light pulse, which would have
  // made it four, must not come.
  EXPECT_EQ(Felt(), 3u);
  EXPECT_EQ(game.Phone().vibrations.back().front().milliseconds, 60);
}

TEST_F(Vibration, StaysStillWhereItMustOrCannot) {
  GameSettingData::SetVibration(false);
  VibrationService::Success();
  VibrationService::HapticAdvance(HapticType::Success, HapticStyle::Continuous, 1);
  game.Run(1);
  GameSettingData::SetVibration(true);
  game.Phone().systemLevel = 25;
  VibrationService::Success();
  // Raised again so that the missing vibrator is the one reason left for silence. In the same way,
  // the setting was turned on before the level was tried.
  game.Phone().systemLevel = 26;
  game.Phone().hasVibrator = false;
  VibrationService::Success();
  EXPECT_EQ(Felt(), 0u);
}

// What is felt is also heard.
TEST_F(Vibration, AClickIsFeltOnceButNotAFingerThatScrolls) {
  // At 200 dots per inch the drag of 30 further down is 0.15 of an inch, enough to be a scroll and
  // no longer a click.
  Window::SetShape({.size = {1000, 1000}, .dotsPerInch = 200});
  const auto list = MakeObject(R"({"name": "List", "components": {
      "Canvas": {}, "Image": {}, "ScrollView": {"content": "#List/Content"}}, "children": [
      {"name": "Content", "components": {"RectTransform": {"sizeDelta": [1000, 3000]}}, "children": [
        {"name": "Buy", "components": {"Image": {}, "Button": {}, "ButtonVibration": {}}},
        {"name": "Tab", "components": {
          "RectTransform": {"anchoredPosition": [0, 300]}, "Image": {}, "Toggle": {}, "ButtonVibration": {}}}]}]})");
  game.Frame();
  const auto touch = [&](std::string_view name, float moved) {
    const size_t before = Felt();
    // Asked anew at each touch, since the drag before may have moved the content.
    const Vector2 at = RectTransform::WorldToScreen(list->FindChild(name)->Get<RectTransform>()->WorldCenter());
    Window::Touched()({TouchEvent::Phase::Pressed, 0, at});
    if (moved > 0) Window::Touched()({TouchEvent::Phase::Moved, 0, at + Vector2{0, moved}});
    Window::Touched()({TouchEvent::Phase::Released, 0, at + Vector2{0, moved}});
    return Felt() - before;
  };
  for (const char* const name : {"Content/Buy", "Content/Tab"}) {
    EXPECT_EQ(touch(name, 0), 1u) << name;
    EXPECT_EQ(touch(name, 30), 0u) << name;
    // Comes last for each name because it is not undone.
    list->FindChild(name)->Get<Selectable>()->SetInteractable(false);
    EXPECT_EQ(touch(name, 0), 0u) << name;
  }
}
