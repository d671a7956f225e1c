/*
 * Draws what a chest gives from a stored bag and refills the bag when nothing usable is left in
 * it. A draw reads the entry at NextRollIndex, moves the index on, and falls back on a fresh bag
 * from ChestRollGenerator. The chest's record in saveData_ holds the bag, the index and the rare
 * and epic histories, so a refill goes on from what came before. Initialize must run first, since
 * the other methods that touch saveData_ use it without a check. The odds shown come from the same
 * item lists and the same epic test as the bags.
 */
#include "playerdata/chests/chest_roll_manager.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "save/records/chest_roll_save_data.h"

namespace game {
namespace {

// A rate of 0 for epic doesn't count. The answer decides the bag size, whether epic items are
// looked up, and how the generator works, so these must keep using this one test.
bool IsEpic(const ChestData& chest) {
  return std::ranges::any_of(chest.RarityRates,
                             [](const RarityRate& rate) { return rate.Rarity == Rarity::Epic && rate.Rate > 0; });
}

// An item may have left the game since the bag was filled.
bool IsStillThere(const ChestRollResult& result) {
  // Weapons and armor are looked up in the configuration by their id; other rewards, such as
  // stones, have no such check and pass.
  switch (result.RewardType) {
    case RewardType::Weapon: return Config().GetWeaponConfig(result.ItemId);
    case RewardType::Armor: return Config().GetArmorConfig(result.ItemId);
    default: return true;
  }
}

// The player's current level goes into the lookup, so the list holds for this moment: progress on
// the map shows in the next bag, not in one that is already filled. The type is kept beside the id
// because the history key is built from both.
EquipmentPool UnlockedItems(Rarity rarity) {
  const ConfigHolder& config = Config();
  const int stage = DataManager::GetCurrentLevel();
  EquipmentPool items;
  const auto add = [&](RewardType type, const std::vector<int>& ids) {
    for (const int id : ids) items.push_back({.Id = id, .RewardType = type});
  };
  add(RewardType::Weapon,
      InfinityHelper::GetListWeaponByRarity(rarity, config.GetWeaponConfigs(), stage, config.GetMaps()));
  add(RewardType::Armor,
      InfinityHelper::GetListArmorByRarity(rarity, config.GetArmorConfigs(), stage, config.GetMaps()));
  return items;
}

// From common to epic.
std::array<EquipmentPool, 4> UnlockedItems(const ChestData& chest) {
  return {UnlockedItems(Rarity::Common), UnlockedItems(Rarity::Uncommon), UnlockedItems(Rarity::Rare),
          IsEpic(chest) ? UnlockedItems(Rarity::Epic) : EquipmentPool()};
}

}  // namespace

void ChestRollManager::Initialize(Saved<ChestRollSaveData> saveData) {
  saveData_ = std::move(saveData);
  if (!saveData_) saveData_ = ChestRollSaveData{};
  // RollOneInternal casts the index to size_t, so a negative one from the file would point far
  // outside the bag.
  for (const Saved<ChestRollState>& state : saveData_->States)
    if (state) state->NextRollIndex = std::max(state->NextRollIndex, 0);
}

std::optional<ChestRollResult> ChestRollManager::RollOne(int chestId) {
  const std::vector<ChestRollResult> results = RollBatch(chestId, 1);
  return results.empty() ? std::nullopt : std::optional(results.front());
}

// A batch may run across two bags: with 2 entries left and a count of 5, it takes 2, refills, and
// takes 3 of the new ones. It can be shorter than count when even a new bag gives nothing.
std::vector<ChestRollResult> ChestRollManager::RollBatch(int chestId, int count) {
  std::vector<ChestRollResult> results;
  const ChestData* const chest = chests_.GetChestDataByID(chestId);
  for (int i = 0; chest && i < count; ++i)
    if (const auto result = RollOneInternal(*chest)) results.push_back(*result);
  // One save after the loop covers the whole batch, the moved index and any new bag included.
  if (chest) DataManager::SaveChestRollData(saveData_);
  return results;
}

void ChestRollManager::FillBag(int chestId) {
  const ChestData* const chest = chests_.GetChestDataByID(chestId);
  if (chest && !HasRemainingRolls(chestId)) RegeneratePool(*chest, GetOrCreateState(chestId));
}

std::optional<ChestRollResult> ChestRollManager::RollOneInternal(const ChestData& chest) {
  ChestRollState& state = GetOrCreateState(chest.ChestID);
  // The first pass uses what is left of the present bag, the second a new one. Stopping after two
  // keeps a configuration that yields nothing usable from looping forever.
  for (const bool isFresh : {false, true}) {
    if (isFresh) RegeneratePool(chest, state);
    while (!state.IsPoolExhausted()) {
      // The index moves on before the entry is checked, so an entry that is missing or whose item
      // is gone is used up and not met again.
      const Saved<ChestRollResult> next = state.CurrentPool[static_cast<size_t>(state.NextRollIndex++)];
      if (next && IsStillThere(*next)) return *next;
    }
  }
  return std::nullopt;
}

ChestRollState& ChestRollManager::GetOrCreateState(int chestId) {
  if (!saveData_->GetState(chestId)) saveData_->SetState(ChestRollState{.ChestId = chestId});
  return *saveData_->GetState(chestId);
}

// The histories go to the generator by reference and stay in the state. The index must return to 0
// along with the new content, or the first entries would be skipped.
void ChestRollManager::RegeneratePool(const ChestData& chest, ChestRollState& state) const {
  const auto [commons, uncommons, rares, epics] = UnlockedItems(chest);
  state.CurrentPool = Empty;
  for (const ChestRollResult& result : ChestRollGenerator::GeneratePool(
           config_, commons, uncommons, rares, epics, state.RareHistory, state.EpicHistory, IsEpic(chest)))
    state.CurrentPool.push_back(result);
  state.NextRollIndex = 0;
}

std::vector<ChestOdds> ChestRollManager::OddsOf(const ChestData& chest) const {
  std::array<EquipmentPool, 4> items = UnlockedItems(chest);
  const std::array<float, 4> shares = ChestRollGenerator::SharesOf(config_, items, IsEpic(chest));
  std::vector<ChestOdds> odds;
  // The position in the array is cast to Rarity, so the order in UnlockedItems must match the
  // values of the enum. A rarity without a share is left out.
  for (size_t rarity = 0; rarity < items.size(); ++rarity)
    if (shares[rarity] > 0) odds.push_back({static_cast<Rarity>(rarity), shares[rarity], std::move(items[rarity])});
  return odds;
}

bool ChestRollManager::HasRemainingRolls(int chestId) const {
  const Saved<ChestRollState> state = saveData_->GetState(chestId);
  return state && !state->IsPoolExhausted();
}

// With 30 entries and the index at 12 it gives 18. Entries whose item has gone are counted too,
// since they are sorted out when drawn. A chest that isn't known gets the normal size.
int ChestRollManager::GetRemainingRollCount(int chestId) const {
  if (HasRemainingRolls(chestId)) {
    const ChestRollState& state = *saveData_->GetState(chestId);
    return static_cast<int>(state.CurrentPool.size()) - state.NextRollIndex;
  }
  const ChestData* const chest = chests_.GetChestDataByID(chestId);
  return chest ? GetBatchSize(*chest) : config_.NormalPoolSize;
}

int ChestRollManager::GetBatchSize(const ChestData& chest) const {
  return IsEpic(chest) ? config_.EpicPoolSize : config_.NormalPoolSize;
}

}  // namespace game
