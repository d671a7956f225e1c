// The relics that the player owns. Each gets stronger by its own fragments and by relic dust. They are dug
// (data_manager_digging.h) and granted as rewards.
// Nothing in the game calls GetOwnedRelicsByRarity yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

enum class Rarity;
struct RelicData;

namespace DataManager {

Saved<RelicData> GetRelicData(int relicID);  // none when it is not owned
bool HasRelic(int relicID);
const SavedList<Saved<RelicData>>& GetOwnedRelics();  // in the order in which they came
int GetOwnedRelicCountByRarity(Rarity rarity);
std::vector<Saved<RelicData>> GetOwnedRelicsByRarity(Rarity rarity);

void AddRelicFragment(int relicID, int amount);
void AddRelicDust(int amount);
void UpgradeRelic(int relicID, int costFragment, int costDust);  // nothing happens when either is missing

}  // namespace DataManager
}  // namespace game
