/*
 * Pets and relics go through the same kinds of change here: equipping, levels raised by a count,
 * and upgrades paid from two stocks. Each test puts owned items straight into the player's record,
 * acts through the static DataManager calls, then compares the events heard and the values left.
 * Listeners are attached after the setup calls, so the expected lists hold just the changes under
 * test.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Pets, SitInOneSlotAtMost) {
  PlayerGame game;
  game.Player().PetSaveData->OwnPets = {PetData{.PetID = 4}, PetData{.PetID = 7}};
  DataManager::EquipPet(7, 1);
  DataManager::EquipPet(4, 2);
  game.Hear(GameEvents::OnPetEquiped, "pet in slot");
  game.Hear(GameEvents::OnPetUnEquiped, "slot without pet");
  // Pet 7 moves from slot 1 into slot 2, where pet 4 sits. The target slot is emptied first, then
  // the pet's former slot, and the new place is announced last.
  DataManager::EquipPet(7, 2);
  DataManager::EquipPet(9, 3);  // not owned
  EXPECT_THAT(game.heard, ElementsAre("slot without pet 2 4", "slot without pet 1 7", "pet in slot 7 2"));
  EXPECT_TRUE(DataManager::IsPetEquipped(7));
  EXPECT_FALSE(DataManager::IsPetEquipped(4));
  EXPECT_FALSE(DataManager::GetEquippedPetSlot(1));
}

TEST(Pets, SummonsRaiseTheLevelUpToTheLast) {
  PlayerGame game(R"({"PetSystemConfig": {"GachaConfigs": [
      {"Level": 1}, {"Level": 2, "GachaCount": 10}, {"Level": 3, "GachaCount": 20}]}})");
  // Each level takes its own GachaCount out of the total: 35 - 10 gives level 2, 25 - 20 gives
  // level 3, and 5 are left over.
  DataManager::IncrementPetGachaCount(35);
  EXPECT_EQ(DataManager::GetPetGachaLevel(), 3);
  EXPECT_EQ(DataManager::GetPetGachaCount(), 5);
  // At the last level the count stops at that level's GachaCount: 5 + 25 would be 30, but 20
  // stays.
  DataManager::IncrementPetGachaCount(25);
  EXPECT_EQ(DataManager::GetPetGachaLevel(), 3);
  EXPECT_EQ(DataManager::GetPetGachaCount(), 20);
}

TEST(Pets, EggsAreOpenedWhileThereAreSome) {
  PlayerGame game;
  DataManager::SetPetEggCount(2);
  game.Hear(GameEvents::OnRemainingPetEggCountChanged, "eggs");
  EXPECT_FALSE(DataManager::ConsumePetEgg(3));
  EXPECT_TRUE(DataManager::ConsumePetEgg(2));
  // The count is already 0, so a negative value must not cause a second event.
  DataManager::SetPetEggCount(-1);
  EXPECT_THAT(game.heard, ElementsAre("eggs 0"));
}

TEST(Collection, UpgradesNeedFragmentsAndStonesOrDust) {
  PlayerGame game(R"({"RelicSystemConfig": {"RelicConfigs": [{"Id": 3, "Rarity": 2}]}})");
  game.Player().PetSaveData->OwnPets = {PetData{.PetID = 7, .Level = 1}};
  game.Player().RelicSaveData->RelicDatas = {RelicData{.Id = 3, .Level = 1}, RelicData{.Id = 99}};
  DataManager::AddPetFragment(7, 5);
  DataManager::AddRelicFragment(3, 5);
  DataManager::AddRelicFragment(4, 5);  // not owned
  DataManager::SetPetStoneCount(2);
  DataManager::AddRelicDust(2);
  game.Hear(GameEvents::OnPetUpgraded, "pet");
  game.Hear(GameEvents::OnRelicUpgraded, "relic");

  // The arguments are the item, the fragments and the stones or dust. Each call asks for one unit
  // too many of a single stock, and must then take nothing from the other stock either, or the
  // exact payment further down would fail.
  DataManager::UpgradePet(7, 6, 2), DataManager::UpgradePet(7, 5, 3);
  DataManager::UpgradeRelic(3, 6, 2), DataManager::UpgradeRelic(3, 5, 3);
  EXPECT_THAT(game.heard, IsEmpty());
  DataManager::UpgradePet(7, 5, 2), DataManager::UpgradeRelic(3, 5, 2);
  EXPECT_THAT(game.heard, ElementsAre("pet 7 2", "relic 3 2"));
  EXPECT_EQ(DataManager::GetPetData(7)->FragmentCount + DataManager::GetRelicData(3)->FragmentCount, 0);
  EXPECT_EQ(DataManager::GetPetStoneCount() + DataManager::GetRelicDustCount(), 0);

  EXPECT_EQ(DataManager::GetOwnedRelicCountByRarity(Rarity::Rare), 1);
  EXPECT_EQ(DataManager::GetOwnedRelicCountByRarity(Rarity::Common), 0);  // one isn't configured any more
}
