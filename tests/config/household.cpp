/*
 * Plays an account without screens, through the game's own DataManager, to learn how strong its
 * goods make it. The constructor loads a save and Get adds rewards; both end in UseAll, which
 * repeats UseOnce as long as Strength rises. Everything works on the one global
 * DataManager::PlayerData, so a second Household replaces the account of the first. Choices are
 * made by really putting a thing on, measuring and then settling on the best.
 */
#include "tests/config/household.h"

#include <algorithm>
#include <cmath>
#include <fstream>

#include "collection/growth.h"
#include "collection/pets/screens/pet_summoner.h"
#include "collection/relics/digging/auto_dig.h"
#include "collection/relics/digging/digging.h"
#include "combat/hits/damage_calculator.h"
#include "config/assets/economy_assets.h"
#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "economy/chests/chest_opening.h"
#include "engine/base/random.h"
#include "player/weapons/loadout/relic_bonuses.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/equipment/data_manager_merge.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/player_json.h"

namespace game {
namespace {

constexpr const char* Source = "test";
constexpr int PetSlots = 3;

// Goes by instance, so a second piece of the same kind does not count as worn.
bool IsWorn(const OwnedItem& item) {
  return std::ranges::any_of(DataManager::PlayerData->SlotEquipments,
                             [&](const auto& slot) { return slot->EquipmentInsId == item->InstanceID; });
}

// With armour, pets and relics.
float WholeStat(StatType stat) {
  const PlayerData& player = *DataManager::PlayerData;
  float value = DamageCalculator::CalculateFinalStat(&player, stat, {});
  if (!player.RelicSaveData) return value;
  const auto& relics = player.RelicSaveData->RelicDatas;
  // Each bonus is a share of the stat without relics, so they add up and do not compound: 100 with
  // 0.1 and 0.2 gains 30, not 32.
  for (const Saved<RelicData>& relic : relics)
    for (const EquipmentStatBonus& bonus : RelicBonuses::Of(*relic, relics))
      if (bonus.StatType == stat) value += DataManager::GetPlayerStat(stat) * bonus.Value;
  return value;
}

void RaisePet(int id) {
  // Growth is read anew after each step, as level and costs have changed. The stones are checked
  // first because an upgrade that did nothing would leave next as it was, and the loop would not
  // end.
  for (Growth next = Growth::OfPet(id); next.HasFragments() && !next.IsAtTop; next = Growth::OfPet(id)) {
    if (DataManager::GetPetStoneCount() < next.StoneCost) return;
    DataManager::UpgradePet(id, next.FragmentCost, next.StoneCost);
  }
}

}  // namespace

int MergeAll() {
  // The ids are copied out before the first merge, since merging changes what is owned.
  std::map<std::pair<EquipmentType, int>, std::vector<std::string>> kinds;
  for (const OwnedItem& item : DataManager::GetOwnedEquipments())
    kinds[{item->EquipmentType, item->EquipmentId}].push_back(item->InstanceID);
  int merges = 0;
  // Four are needed although three are used up, so that one of the kind stays. Each kind merges
  // once per call: seven become four, and the next call leaves one. Hence UseOnce calls until
  // nothing merges.
  for (const auto& [kind, items] : kinds)
    if (items.size() >= 4 && DataManager::MergeEquipments(std::span(items).last(3), 3)) ++merges;
  return merges;
}

Rarity RarityOf(const OwnedItem& item) {
  return item->EquipmentType == EquipmentType::Weapon ? Config().GetWeaponConfig(item->EquipmentId)->Rarity
                                                      : Config().GetArmorConfig(item->EquipmentId)->Rarity;
}

int RaiseSlots() {
  for (int upgrades = 0;; ++upgrades) {
    Saved<SlotEquipment> lowest;
    // Takes the filled slot with the lowest level, the first of equals, so levels rise evenly.
    // Empty slots get nothing.
    for (const auto& slot : DataManager::PlayerData->SlotEquipments)
      if (!slot->EquipmentInsId.empty() && (!lowest || slot->Level < lowest->Level)) lowest = slot;
    if (!lowest) return upgrades;
    const int before = lowest->Level;
    DataManager::UpgradeSlot(lowest->SlotID);
    // UpgradeSlot is judged by the level, which lowest shares with the player's slot. Unchanged
    // means that no more can be paid or raised.
    if (lowest->Level == before) return upgrades;
  }
}

Finds DigAll() {
  Finds all;
  while (DataManager::GetDiggingShovelCount() > 0) {
    InitializeBoardDataIfNeeded();
    // Fetched in every round, as the line before may have set up another board.
    const Saved<MinigameData> board = DataManager::GetRelicMinigameData();
    for (const RewardItem& find : DigUp(GetAutoDigTargetCellIndex(*board, 0)).Finds)
      all.relics += find.RewardType == RewardType::Relic;
    // Counts a board with the dig that completes it. It has to be replaced before the next dig, or
    // it would count again.
    all.boards += IsEachRelicFound(*board);
  }
  return all;
}

void RaiseRelics() {
  for (const Saved<RelicData>& relic : DataManager::GetOwnedRelics())
    for (Growth next = Growth::OfRelic(relic->Id); next.HasFragments() && !next.IsAtTop;
         next = Growth::OfRelic(relic->Id)) {
      // Too little dust ends the raising of all relics, even if a later one would cost less.
      // Missing fragments only lead on to the next relic.
      if (DataManager::GetRelicDustCount() < next.StoneCost) return;
      DataManager::UpgradeRelic(relic->Id, next.FragmentCost, next.StoneCost);
    }
}

// ---- a whole one ----

PlayerData ReadSave(const std::string& file) {
  std::ifstream save(file);
  if (!save) throw std::invalid_argument("there is no save " + file);
  return *PlayerFromJson(std::string(std::istreambuf_iterator<char>(save), {}));
}

Household::Household(const std::string& save, uint64_t seed) {
  // Seeded before anything is rolled, so that the same save and seed give the same result.
  Random::Seed(seed);
  SceneObject::Make("config")->Add<ConfigHolder>();
  DataManager::InitData();
  // Has to follow InitData, so that the save takes the place of the player set up there. The steps
  // after it find the loaded player.
  DataManager::PlayerData = ReadSave(save);
  DataManager::InitChestRollSystem();
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  constexpr int OfADay = 200;  // or nothing that hatches could grow: he has spent them on others
  if (DataManager::PlayerData->PetSaveData) DataManager::ClaimReward({RewardType::PetStone, 0, OfADay}, Source);
  UseAll();
}

void Household::Get(const RewardItems& rewards) {
  DataManager::ClaimRewards(rewards, Source);
  UseAll();
}

// The weapons' owner has his whole stats.
double Household::Strength() const {
  PlayerData fighter{.SlotEquipments = DataManager::PlayerData->SlotEquipments, .PlayerStats = Empty};
  for (const auto& stat : DataManager::PlayerData->PlayerStats)
    fighter.PlayerStats.push_back(PlayerStat{.StatType = stat->StatType, .Value = WholeStat(stat->StatType)});
  const double damage = DamageCalculator::CalculateDpsByPlayerData(&fighter);
  // Damage and health weigh alike, and the logarithm makes one percent more of either worth about
  // 1 point. No damage at all gives minus infinity, which beats nothing.
  return 100 * std::log(damage * double{WholeStat(StatType::MaxHealth)});
}

// Until nothing makes him stronger: a raised slot may suit another weapon.
void Household::UseAll() {
  // With strengths of 500, 520 and 520 this makes two passes: the second gains nothing and ends
  // it.
  for (double before = 0; Strength() > before;) before = Strength(), UseOnce();
}

void Household::UseOnce() {
  for (const ChestData& chest : Config().ChestDataSO->ChestDataList)
    OpenOwnedChests(chest, DataManager::GetOwnedChestCount(chest.ChestID));
  while (MergeAll() > 0) continue;
  // After the merging, so that the new pieces can be chosen too. Slots are raised last, as
  // RaiseSlots passes over those still empty.
  Wear();
  HatchAll();
  DigAll();
  RaiseRelics();
  RaiseSlots();
}

// Slot by slot, whatever makes him stronger there.
void Household::Wear() {
  constexpr size_t LooksAt = 10;  // kinds, the rarest first
  const auto& slots = *Config().InventorySlotConfigSO;
  std::vector<OwnedItem> items = DataManager::GetOwnedEquipments();
  std::ranges::stable_sort(items, std::greater(), &RarityOf);
  const auto fill = [&](int slot, auto fits) {
    const auto worn = DataManager::FindSlot(slot);
    std::string best = worn ? worn->EquipmentInsId : "";
    // A worn piece has to be beaten outright; in an empty slot anything with a strength above 0
    // wins.
    double most = best.empty() ? 0 : Strength();
    std::vector<int> seen;
    for (const OwnedItem& item : items) {
      // Only pieces that fit use up the ten tries, and of several alike one is tried.
      if (seen.size() == LooksAt || !fits(*item) || IsWorn(item) || std::ranges::count(seen, item->EquipmentId))
        continue;
      seen.push_back(item->EquipmentId);
      DataManager::OnEquip(item->InstanceID, slot);
      if (const double strength = Strength(); strength > most) most = strength, best = item->InstanceID;
    }
    // The last piece tried is still on, so the best has to be put back.
    if (!best.empty()) DataManager::OnEquip(best, slot);
  };
  for (const auto& slot : slots.weaponSlotConfigs)
    if (slot.LevelOpen <= DataManager::GetCurrentLevel())
      fill(slot.SlotId, [](const OwnedEquipmentData& item) { return item.EquipmentType == EquipmentType::Weapon; });
  for (const auto& slot : slots.armorSlotConfigs)
    fill(slot.SlotId, [&](const OwnedEquipmentData& item) {
      return item.EquipmentType == EquipmentType::Armor && slots.CanEquipToSlot(slot.SlotId, &item);
    });
}

// The pets that serve him best go with him, and only these are raised.
void Household::HatchAll() {
  if (!DataManager::PlayerData->PetSaveData) return;
  const int eggs = DataManager::GetRemainingPetEggCount();
  DataManager::ConsumePetEgg(eggs);
  for (int i = 0; i < eggs; ++i) {
    // Read anew for each egg, since the count and level updated below may change the odds.
    const PetSummoner::Odds odds = PetSummoner::Odds::Now();
    const Rarity rarity = odds.RollRarity();
    DataManager::ClaimReward({RewardType::Pet, odds.PickRandomPetByRarity(rarity), 1, rarity}, Source);
    DataManager::IncrementPetGachaCount(1);
    DataManager::NormalizePetGachaLevel();
  }
  // All come off first, so that every pet can be tried for every slot.
  for (int slot = 1; slot <= PetSlots; ++slot) DataManager::UnEquipPet(slot);
  for (int slot = 1; slot <= PetSlots; ++slot) {
    int best = 0;
    double most = 0;
    for (const Saved<PetData>& pet : DataManager::GetOwnedPets()) {
      if (DataManager::IsPetEquipped(pet->PetID)) continue;
      DataManager::EquipPet(pet->PetID, slot);
      if (const double strength = Strength(); strength > most) most = strength, best = pet->PetID;
      // Off again, so that the next pet is measured against the same companions.
      DataManager::UnEquipPet(slot);
    }
    // No pet is left that gives a strength above 0, so the remaining slots stay empty.
    if (best == 0) return;
    DataManager::EquipPet(best, slot);
    // Raised before the next slot is filled: the best pet has first call on the stones, and the
    // next choice reckons with its new level.
    RaisePet(best);
  }
}

}  // namespace game
