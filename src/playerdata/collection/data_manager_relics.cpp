/*
 * Looks up the relics the player owns and makes them stronger. A relic's record holds its id,
 * level and fragments, while its rarity comes from the configuration. The handles that the lookups
 * return share the stored record, so adding fragments or a level through them changes the player's
 * data directly.
 */
#include "playerdata/collection/data_manager_relics.h"

#include "config/config_holder.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"

namespace game {

const SavedList<Saved<RelicData>>& DataManager::GetOwnedRelics() {
  // The function returns a reference, so the empty list for a missing player or record must
  // outlive the call.
  static const SavedList<Saved<RelicData>> none;
  return PlayerData && PlayerData->RelicSaveData ? PlayerData->RelicSaveData->RelicDatas : none;
}

Saved<RelicData> DataManager::GetRelicData(int relicID) { return Find(GetOwnedRelics(), &RelicData::Id, relicID); }
bool DataManager::HasRelic(int relicID) { return GetRelicData(relicID) != nullptr; }

// Runs the action on the owned relics of one rarity, in list order. Missing entries and relics
// that the configuration doesn't know are skipped, so counts by rarity can add up to less than the
// number owned.
template <class Action>
static void ForEachOfRarity(Rarity rarity, Action action) {
  for (const Saved<RelicData>& relic : DataManager::GetOwnedRelics()) {
    const RelicConfig* kind = relic ? Config().GetRelicConfig(relic->Id) : nullptr;
    if (kind && kind->Rarity == rarity) action(relic);
  }
}

int DataManager::GetOwnedRelicCountByRarity(Rarity rarity) {
  int count = 0;
  ForEachOfRarity(rarity, [&](const Saved<RelicData>&) { ++count; });
  return count;
}

std::vector<Saved<RelicData>> DataManager::GetOwnedRelicsByRarity(Rarity rarity) {
  std::vector<Saved<RelicData>> relics;
  ForEachOfRarity(rarity, [&](const Saved<RelicData>& relic) { relics.push_back(relic); });
  return relics;
}

void DataManager::AddRelicFragment(int relicID, int amount) {
  const Saved<RelicData> relic = GetRelicData(relicID);
  if (!relic || amount < 1) return;
  // The sum stops at the limit of the number instead of overflowing.
  relic->FragmentCount = SaturatingAdd(relic->FragmentCount, amount);
  SaveData();
  GameEvents::OnRelicFragmentAdded(relicID, amount);
}

void DataManager::AddRelicDust(int amount) {
  if (amount > 0) SetRelicDustCount(SaturatingAdd(GetRelicDustCount(), amount));
}

void DataManager::UpgradeRelic(int relicID, int costFragment, int costDust) {
  const Saved<RelicData> relic = GetRelicData(relicID);
  // Both costs are checked before either is taken; with 10 fragments and a cost of 10 the upgrade
  // goes through and leaves 0.
  if (!relic || relic->FragmentCount < costFragment || GetRelicDustCount() < costDust) return;
  relic->FragmentCount -= costFragment;
  ++relic->Level;
  SetRelicDustCount(GetRelicDustCount() - costDust);
  // Saved after fragments, level and dust have changed, and before listeners hear of the new
  // level.
  SaveData();
  GameEvents::OnRelicUpgraded(relicID, relic->Level);
}

}  // namespace game
