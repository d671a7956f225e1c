// A player who has seen all three maps: he owns one of each weapon and armour, has all lessons behind him and a full purse.
//
//   game.PlayAs(4, &MakeRich);
//   game.PlayAs(4, &MakeVeteran);          // all bosses fell to him, so that all modes are open, too
#pragma once
#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "kinds/tutorial_type.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"

namespace game {

inline void MakeRich(PlayerData& player) {
  player.MapStage = 3, player.Gem = 300000, player.UpgradeStone = 20000, player.SkipAdsTicketCount = 99;
  for (const WeaponConfig& weapon : Config().GetWeaponConfigs()) DataManager::TryOwnWeapon(weapon.Id, "before");
  for (const ArmorConfig& armor : Config().GetArmorConfigs()) DataManager::TryOwnArmor(armor.Id, "before");
  for (int tutorial = 1; tutorial <= static_cast<int>(TutorialType::TutArena); ++tutorial)
    DataManager::SetTutorialCompleted(static_cast<TutorialType>(tutorial));
  for (int pet = 1; pet <= 11; ++pet) DataManager::AddPet(pet);
  for (int slot = 1; slot <= 3; ++slot) DataManager::EquipPet(3 * slot, slot);
  player.KilledBosses.push_back(Config().GetIdBossUnlockRelic());
  DataManager::SetDiggingShovelCount(1000);
}

inline void MakeVeteran(PlayerData& player) {
  MakeRich(player);
  for (const EnemyData& enemy : Config().EnemyConfig->EnemyDatas)
    if (IsBoss(enemy.EnemyType)) AddOnce(player.KilledBosses, enemy.ID);
}

}  // namespace game
