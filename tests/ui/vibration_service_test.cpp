#include "ui/vibration_service.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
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
    for (int i = 0; i < 3; ++i) game.Run(0.26), felt.push_back(Felt());
    EXPECT_EQ(felt, c.felt) << NameOf(c.type) << " " << static_cast<int>(c.style);
  }
}

TEST_F(Vibration, ANewOneEndsTheOneBefore) {
  VibrationService::HapticAdvance(HapticType::LightImpact, HapticStyle::Continuous, 0.4f);
  game.Run(0.2);
  VibrationService::HapticAdvance(HapticType::HeavyImpact, HapticStyle::Single, 0);
  game.Run(1);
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
  game.Phone().systemLevel = 26;
  game.Phone().hasVibrator = false;
  VibrationService::Success();
  EXPECT_EQ(Felt(), 0u);
}

TEST_F(Vibration, AButtonIsFeltOncePerClick) {
  const auto button = MakeObject(R"({"components": {"Image": {}, "Button": {}, "ButtonVibration": {}}})");
  button->Get<ButtonVibration>()->SetEnabled(false);
  button->Get<ButtonVibration>()->SetEnabled(true);
  button->Get<Button>()->Click();
  EXPECT_EQ(Felt(), 1u);
}
