/*
 * Checks the fight formulas and the short number texts through their own two headers, with plain
 * calls and no engine.
 */
#include <gtest/gtest.h>

#include "core/fight_formulas.h"
#include "core/number_texts.h"

using namespace game;
namespace H = InfinityHelper;

TEST(Numbers, ArmourAndSpeed) {
  EXPECT_FLOAT_EQ(H::CalculateArmorDamageReduction(0, 100), 0);
  EXPECT_FLOAT_EQ(H::CalculateArmorDamageReduction(100, 100), 0.5f);
  // No armour against nothing must give 0, not a division of zero by zero.
  EXPECT_FLOAT_EQ(H::CalculateArmorDamageReduction(0, 0), 0);
  EXPECT_FLOAT_EQ(H::CalculateBonusSpeed(0, 2, 1), 0);
  EXPECT_NEAR(H::CalculateBonusSpeed(50, 2, 1), 1.3142f, 1e-4f);
}

TEST(Numbers, ShortNumbers) {
  struct {
    float value;
    const char *text, *whole;
  } cases[] = {{999, "999", "999"},
               {999.5f, "999.5", "1000"},
               {1000, "1K", "1K"},
               {1500, "1.5K", "1.5K"},
               {1'234'567, "1.23M", "1.23M"},
               {2.5e9f, "2.5B", "2.5B"},
               {-5000, "-5000", "-5000"},
               {999'999, "1000K", "1000K"},
               {1e15f, "1000T", "1000T"},
               {12.4f, "12.4", "12"},
               {0, "0", "0"}};
  // Shortening starts at 1000 and looks at the amount before rounding, so 999.5 never gets a K. Up
  // to two decimals are kept: 1234567 is written as 1.23M.
  for (const auto& c : cases) {
    EXPECT_EQ(H::FormatValue(c.value), c.text);
    EXPECT_EQ(H::FormatValueVer2(c.value), c.whole);
  }
  EXPECT_EQ(H::FormatValue(12.345f, 1), "12.3");
  EXPECT_EQ(H::FormatValue(1500, 1), "1.5K");
  // A bool here asks for a percent sign; it is not taken as one decimal.
  EXPECT_EQ(H::FormatValue(1500, true), "1.5K%");
  EXPECT_EQ(H::BuildStringColor("abc", {1, 0, 0, 0.5f}), "<color=#FF0000>abc</color>");
}
