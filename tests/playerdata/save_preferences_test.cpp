// Preferences that belong to a player's save.
#include <gmock/gmock.h>

#include "engine/device/preferences.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/loadout_data.h"
#include "tests/support/player_game.h"

using namespace game;

namespace {

// The accounts share one device id and differ in CreateTimeString, so preferences told apart by
// device alone would be mixed up. Both own a "sword", which lets the same mark exist for each.
Saved<PlayerData> PlayerOf(const char* account, int64_t updatedAt = 1) {
  return PlayerData{.DeviceId = "device-1",
                    .CreateTimeString = account,
                    .OwnedWeapons = {OwnedWeapon{111, "sword"}},
                    .UpdatedAt = updatedAt};
}

// "raid mark ad loadout map": what there is.
std::string Left() {
  LoadoutPrefsManager::ResetRuntimeState();  // as with the restart that follows
  std::string left = DataManager::HasPendingBossRaidSession() ? "raid " : "";
  if (DataManager::IsOwnedEquipmentNew("sword")) left += "mark ";
  if (DataManager::GetPetGachaAdsDayCount() > 0) left += "ad ";
  if (LoadoutPrefsManager::GetLoadout(1)->Name == "Bosses") left += "loadout ";
  if (Preferences::Has("HexFogState")) left += "map";
  return left;
}

}  // namespace

TEST(SavePreferences, StayWithTheirPlayerAndComeBackWithThem) {
  PlayerGame game;
  DataManager::SetPlayerDataOverride(PlayerOf("a"), true);
  // Without this note nothing says whose preferences these are, and they have to count as those of
  // the present player, "a".
  Preferences::Remove("save_owner");  // as an earlier version of the game left them
  DataManager::StartBossRaidSession();
  DataManager::MarkOwnedEquipmentAsNew("sword");
  DataManager::IncrementPetGachaAdsDayCount();
  LoadoutPrefsManager::RenameLoadout(1, "Bosses");
  Preferences::SetText("HexFogState", "0,1,2");
  game.Run(1);
  game.Restart();
  EXPECT_EQ(Left(), "raid mark ad loadout map");

  DataManager::SetPlayerDataOverride(PlayerOf("b"), true);
  EXPECT_EQ(Left(), "ad ");  // the device's
  // The new player uses the same key as the old one. Going back to "a" must bring back all five
  // parts, whatever "b" has stored meanwhile.
  DataManager::MarkOwnedEquipmentAsNew("sword");
  game.Run(1);
  game.Restart();
  EXPECT_EQ(Left(), "mark ad ");
  DataManager::SetPlayerDataOverride(PlayerOf("a"), true);
  EXPECT_EQ(Left(), "raid mark ad loadout map");
}

TEST(SavePreferences, ARunOfAStateThatWasGivenUpIsNotPaid) {
  PlayerGame game;
  DataManager::SetPlayerDataOverride(PlayerOf("a"), true);
  DataManager::StartBossRaidSession();
  DataManager::MarkOwnedEquipmentAsNew("sword");
  const int64_t now = Clock::UtcMilliseconds();
  // A copy one minute newer continues the state in which the raid began, so the raid stays open.
  // The copy ten minutes older comes from before the raid, which is therefore dropped, while the
  // mark on the sword remains.
  DataManager::SetPlayerDataOverride(PlayerOf("a", now + 60'000), true);  // a later copy of the same
  EXPECT_EQ(Left(), "raid mark ");
  DataManager::SetPlayerDataOverride(PlayerOf("a", now - 600'000), true);
  EXPECT_EQ(Left(), "mark ");
}
