/*
 * Presses the buttons of a component that hands out weapons, armour and upgrade stones, and
 * compares what the player owns before and after.
 */
#include "devtools/yards/fake_equipment_action.h"

#include <gtest/gtest.h>

#include "save/records/player_data.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"

using namespace game;

TEST(FakeEquipmentAction, GivesWhatItsButtonsSay) {
  PlayerGame game;
  const auto nothing = MakeObject(R"({"components": {"FakeEquipmentAction": {}}})")->Get<FakeEquipmentAction>();
  // With no fields set these buttons give nothing. The second that follows leaves time for a save,
  // and none may be written.
  nothing->EarnEquipmentClick(), nothing->EarnArmor(), nothing->EarnUpgradeStone();
  game.Run(1);
  const size_t weapons = game.Player().OwnedWeapons.size(), armors = game.Player().OwnedArmors.size();
  EXPECT_EQ(game.Writes(), 0);

  const auto buttons = MakeObject(R"({"components": {"FakeEquipmentAction": {"weaponID": 213, "UpgradeStone": 40}}})")
                           ->Get<FakeEquipmentAction>();
  const int stones = game.Player().UpgradeStone;
  buttons->EarnEquipmentClick(), buttons->EarnUpgradeStone();
  buttons->EarnAllWeapon(), buttons->EarnAllWeapon();
  buttons->EarnAllArmor();
  // The click adds the one weapon 213 and each EarnAllWeapon another 24, owned or not: 1 + 2 * 24
  // = 49.
  EXPECT_EQ(game.Player().OwnedWeapons.size(), weapons + 1 + 2 * 24);
  EXPECT_EQ(game.Player().OwnedWeapons.back()->EquipmentId, 416);
  EXPECT_EQ(game.Player().OwnedArmors.size(), armors + 48);
  EXPECT_EQ(game.Player().OwnedArmors.back()->EquipmentId, 426);
  EXPECT_EQ(game.Player().UpgradeStone, stones + 40);
}
