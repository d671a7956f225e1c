/*
 * Brings saved data into a player character: stats first, then weapons, pets and relics. Single
 * stats also arrive through the reward event, which only the primary player listens to, and test
 * stats can be loaded at creation. Both of these go through OnPlayerRewardStat.
 */
#include "player/player_loader.h"

#include "combat/stats/character_stats.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "player/dressing.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

COMPONENT(game::PlayerLoader)

namespace game {

constexpr int PetSlots = 3;

void PlayerLoader::OnChecked() {
  if (!thisPlayer) thisPlayer = Get<PlayerInstance>();
}

void PlayerLoader::OnCreated() {
  if (_useTestStats) LoadStats(_testStats);
  // Other characters don't listen, or a reward would change their stats too.
  if (thisPlayer && thisPlayer->Primary) GameEvents::OnPlayerRewardStat.Add(this, &PlayerLoader::OnPlayerRewardStat);
}
void PlayerLoader::OnDestroyed() { GameEvents::OnPlayerRewardStat.Remove(this, &PlayerLoader::OnPlayerRewardStat); }

void PlayerLoader::LoadPlayer() {
  if (!thisPlayer || !DataManager::PlayerData) return;
  const PlayerData& saved = *DataManager::PlayerData;
  if (thisPlayer->Stats) InfinityHelper::LoadStats(saved.PlayerStats, *thisPlayer->Stats);
  // Stats are loaded even for a character without a loadout; the rest needs one.
  if (!thisPlayer->Loadout) return;
  PlayerWeaponLoadoutController& loadout = *thisPlayer->Loadout;
  InfinityHelper::LoadWeapons(saved.SlotEquipments, loadout);
  // Slots count from 1 to PetSlots, and a pet id of 0 or less means an empty slot.
  for (int slot = 1; slot <= PetSlots; ++slot)
    if (const auto pet = DataManager::GetEquippedPetSlot(slot); pet && pet->PetID > 0)
      loadout.EquipPet(pet->PetID, slot);
  if (saved.RelicSaveData) InfinityHelper::LoadRelics(saved.RelicSaveData->RelicDatas, loadout);
}

void PlayerLoader::LoadStats(const std::vector<StatValue>& stats) {
  for (const StatValue& stat : stats) OnPlayerRewardStat(stat.StatType, stat.Value);
}

void PlayerLoader::OnPlayerRewardStat(StatType stat, float value) {
  // The value is passed on as the new base, not added to the old one here.
  if (thisPlayer && thisPlayer->Stats) thisPlayer->Stats->SetBaseValue(stat, value);
}

}  // namespace game
