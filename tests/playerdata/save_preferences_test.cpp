// Preferences that belong to a player's save.
#include <gmock/gmock.h>

#include "engine/device/preferences.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/player_game.h"

using namespace game;

namespace {

Saved<PlayerData> PlayerOf(const char* account, int64_t updatedAt = 1) {
  return PlayerData{.DeviceId = "device-1",
                    .CreateTimeString = account,
                    .OwnedWeapons = {OwnedWeapon{111, "sword"}},
                    .UpdatedAt = updatedAt};
}

// "raid mark ad map": what there is.
std::string Left() {
  std::string left = DataManager::HasPendingBossRaidSession() ? "raid " : "";
  if (DataManager::IsOwnedEquipmentNew("sword")) left += "mark ";
  if (DataManager::GetPetGachaAdsDayCount() > 0) left += "ad ";
  if (Preferences::Has("HexFogState")) left += "map";
  return left;
}

}  // namespace

TEST(SavePreferences, StayWithTheirPlayerAndComeBackWithThem) {
  PlayerGame game;
  DataManager::SetPlayerDataOverride(PlayerOf("a"), true);
  Preferences::Remove("save_owner");  // as an earlier version of the game left them
  DataManager::StartBossRaidSession();
  DataManager::MarkOwnedEquipmentAsNew("sword");
  DataManager::IncrementPetGachaAdsDayCount();
  Preferences::SetText("HexFogState", "0,1,2");
  game.Run(1);
  game.Restart();
  EXPECT_EQ(Left(), "raid mark ad map");

  DataManager::SetPlayerDataOverride(PlayerOf("b"), true);
  EXPECT_EQ(Left(), "ad ");  // the device's
  DataManager::MarkOwnedEquipmentAsNew("sword");
  game.Run(1);
  game.Restart();
  EXPECT_EQ(Left(), "mark ad ");
  DataManager::SetPlayerDataOverride(PlayerOf("a"), true);
  EXPECT_EQ(Left(), "raid mark ad map");
}

TEST(SavePreferences, ARunOfAStateThatWasGivenUpIsNotPaid) {
  PlayerGame game;
  DataManager::SetPlayerDataOverride(PlayerOf("a"), true);
  DataManager::StartBossRaidSession();
  DataManager::MarkOwnedEquipmentAsNew("sword");
  const int64_t now = Clock::UtcMilliseconds();
  DataManager::SetPlayerDataOverride(PlayerOf("a", now + 60'000), true);  // a later copy of the same
  EXPECT_EQ(Left(), "raid mark ");
  DataManager::SetPlayerDataOverride(PlayerOf("a", now - 600'000), true);
  EXPECT_EQ(Left(), "mark ");
}
