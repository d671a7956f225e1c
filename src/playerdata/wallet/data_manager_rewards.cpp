/*
 * Grants rewards according to their RewardType. TryClaimReward sends stats to RaiseStat and looks
 * up the others in RewardKinds, whose functions fit the fields of a RewardItem to what the wallet
 * and the collection expect. ClaimReward and ClaimRewards wrap it: they first work out what the
 * player will see, then grant, then save. A pet or relic that he already has turns into fragments,
 * both in what is shown and in what AddPet and AddRelic do.
 */
#include "playerdata/wallet/data_manager_rewards.h"

#include <algorithm>
#include <array>

#include "config/config_holder.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"

namespace game {
namespace {

using namespace DataManager;

// ---- what each type of reward does; false when it can't be granted ----

int Whole(const RewardItem& reward) { return Truncate(reward.Quantity); }

using Grant = bool (*)(const RewardItem& reward, const std::string& source);

// Passes the quantity without its fraction, so 2.9 gems become 2. The item id isn't used, and
// TryOwn itself decides what it refuses.
template <bool (*TryOwn)(int, const std::string&)>
bool Counted(const RewardItem& reward, const std::string& source) {
  return TryOwn(Whole(reward), source);
}
// The counterpart of Counted: the id is passed and the quantity isn't used.
template <bool (*TryOwn)(int, const std::string&)>
bool Item(const RewardItem& reward, const std::string& source) {
  return TryOwn(reward.ItemId, source);
}

bool Chest(const RewardItem& reward, const std::string&) {
  if (reward.Quantity <= 0) return false;
  AddOwnedChest(reward.ItemId, Whole(reward));
  return true;
}
// For functions that return nothing and so can't tell of a refusal; the quantity is checked here
// instead.
template <void (*Add)(int)>
bool Added(const RewardItem& reward, const std::string&) {
  if (reward.Quantity <= 0) return false;
  Add(Whole(reward));
  return true;
}
// Gives the setter the shape that Added needs, and keeps a large sum from overflowing.
void AddPetStone(int count) { SetPetStoneCount(SaturatingAdd(GetPetStoneCount(), count)); }

// Hands over one pet or relic at level 1 without fragments, whatever the quantity says. AddPet and
// AddRelic deal with one that is owned already.
template <void (*Add)(int, int, int)>
bool Collected(const RewardItem& reward, const std::string&) {
  if (reward.ItemId < 1) return false;
  Add(reward.ItemId, 1, 0);
  return true;
}
bool QuestGroup(const RewardItem& reward, const std::string&) {
  // The item id is that of a quest group. A group that is unlocked already counts as not granted.
  return reward.ItemId > 0 && UnlockMainQuestGroupVip(reward.ItemId);
}

struct RewardKind {
  RewardType type;
  Grant grant;
  bool isShown = false;  // floats over the game when it is granted
};
// A type that is neither here nor a stat can't be granted, so a new one needs a row. Rows without
// isShown raise no OnPlayerRewardStatUI from TryClaimReward.
constexpr std::array RewardKinds{
    RewardKind{RewardType::Gem, &Counted<&TryOwnGem>, true},
    RewardKind{RewardType::Weapon, &Item<&TryOwnWeapon>},
    RewardKind{RewardType::Armor, &Item<&TryOwnArmor>},
    RewardKind{RewardType::UpgradeStone, &Counted<&TryOwnUpgradeStone>, true},
    RewardKind{RewardType::Chest, &Chest},
    RewardKind{RewardType::TeleportTicket, &Counted<&TryOwnTeleportTicket>, true},
    RewardKind{RewardType::MainQuestVipUnlock, &QuestGroup},
    RewardKind{RewardType::TowerTicket, &Counted<&TryOwnTowerTicket>, true},
    RewardKind{RewardType::EggPet, &Added<&AddPetEgg>},
    RewardKind{RewardType::Pet, &Collected<&AddPet>},
    RewardKind{RewardType::PetStone, &Added<&AddPetStone>},
    RewardKind{RewardType::EssenceHuntTicket, &Counted<&TryOwnEssenceHuntTicket>, true},
    RewardKind{RewardType::Relic, &Collected<&AddRelic>},
    RewardKind{RewardType::RelicDust, &Added<&AddRelicDust>},
    RewardKind{RewardType::DiggingShovel, &Added<&AddDiggingShovel>},
    RewardKind{RewardType::SkipAdsTicket, &Counted<&TryOwnSkipAdsTicket>},
    RewardKind{RewardType::BossRaidTicket, &Counted<&TryOwnBossRaidTicket>},
    RewardKind{RewardType::BossRaidToken, &Counted<&TryOwnBossRaidToken>},
    RewardKind{RewardType::ArenaTicket, &Counted<&TryOwnArenaTicket>},
    RewardKind{RewardType::ArenaToken, &Counted<&TryOwnArenaToken>},
};

// Any type but Pet is taken for a relic. Without the configuration a second one is worth 0
// fragments.
int FragmentsOfAnother(RewardType type) {  // pet or relic, for who has it
  if (type == RewardType::Pet) {
    const PetSystemConfig* const pets = Config().GetPetSystemConfig();
    return pets ? pets->DuplicatePetFragmentReward : 0;
  }
  const RelicSystemConfig* const relics = Config().GetRelicSystemConfig();
  return relics && relics->RelicStatScaleConfig ? relics->RelicStatScaleConfig->DuplicateRelicFragmentReward : 0;
}

// As it will come to who has what he has now.
RewardItem Foretell(RewardItem reward) {
  // The reward came by value, so these changes reach only the copy that is shown, not what is
  // granted.
  const bool isPet = reward.RewardType == RewardType::Pet;
  if (!isPet && reward.RewardType != RewardType::Relic) return reward;
  // Has to be asked before the grant, after which a new pet would look like one he had.
  const bool isKnown = isPet ? HasPet(reward.ItemId) : HasRelic(reward.ItemId);
  reward.CameAs = isKnown ? Arrival::Fragments : Arrival::New;
  // If a second pet is worth 10 fragments, a known one is shown with quantity 10, and a new one
  // with quantity 1, whatever the reward said.
  reward.Quantity = isKnown ? static_cast<float>(FragmentsOfAnother(reward.RewardType)) : 1;
  return reward;
}

bool RaiseStat(const RewardItem& reward, StatType stat) {
  float total;
  if (!TryModifyPlayerStat(stat, reward.Quantity, total)) return false;
  // This event carries the new total of the stat, the next one only what was added.
  GameEvents::OnPlayerRewardStat(stat, total);
  GameEvents::OnPlayerRewardStatUI(reward.RewardType, reward.Quantity);
  return true;
}

}  // namespace

RewardItems DataManager::ClaimRewards(std::span<const RewardItem> rewardItems, const std::string& source) {
  RewardItems got;
  bool isGranted = false;
  for (const RewardItem& reward : rewardItems) {
    // Foretold one by one, just before each grant: if the same new pet comes twice in a list, the
    // first is shown as New and the second as Fragments. Refused rewards are in the result as
    // well.
    got.push_back(Foretell(reward));
    // This form calls TryClaimReward for each reward; a short-circuiting "or" would skip the rest
    // after the first success.
    isGranted |= TryClaimReward(reward, source);
  }
  if (isGranted) SaveData();
  return got;
}

RewardItem DataManager::ClaimReward(const RewardItem& rewardItem, const std::string& source, bool saveCooldown) {
  const RewardItem got = Foretell(rewardItem);
  // The foretold reward is returned even when it was refused, so the result doesn't tell whether
  // anything was granted.
  if (!TryClaimReward(rewardItem, source)) return got;
  if (saveCooldown) {
    SavePlayerDataByCooldown();
  } else {
    SaveData();
  }
  return got;
}

// Grants without a save of its own, though some of the functions it calls do save. Callers that
// use it directly must see to the save.
bool DataManager::TryClaimReward(const RewardItem& rewardItem, const std::string& source) {
  StatType stat;
  if (!PlayerData) return false;
  if (TryGetRewardStatType(rewardItem.RewardType, stat)) return RaiseStat(rewardItem, stat);
  const auto kind = std::ranges::find(RewardKinds, rewardItem.RewardType, &RewardKind::type);
  if (kind == RewardKinds.end() || !kind->grant(rewardItem, source)) return false;
  if (kind->isShown) GameEvents::OnPlayerRewardStatUI(rewardItem.RewardType, rewardItem.Quantity);
  return true;
}

bool DataManager::TryGetRewardStatType(RewardType rewardType, StatType& statType) {
  // Rewards above 99 share their numbers with StatType: reward 105 is stat 105. Anything up to 99
  // sets statType to 0 and returns false.
  const bool isStat = static_cast<int>(rewardType) > 99;
  statType = static_cast<StatType>(isStat ? static_cast<int>(rewardType) : 0);
  return isStat;
}

// ---- pets, relics, quests ----

void DataManager::AddPet(int petId, int initialLevel, int initialFragment) {
  if (!PlayerData || !PlayerData->PetSaveData) return;
  if (HasPet(petId)) {
    // Level and fragments from the caller count only for a new pet. A second one brings the
    // configured fragments and no OnPetAdded.
    AddPetFragment(petId, FragmentsOfAnother(RewardType::Pet));
    return;
  }
  PlayerData->PetSaveData->OwnPets.push_back(
      PetData{.PetID = petId, .Level = initialLevel, .FragmentCount = initialFragment});
  SaveData();
  GameEvents::OnPetAdded(petId);
}

void DataManager::AddRelic(int relicId, int initialLevel, int initialFragment) {
  if (!PlayerData || !PlayerData->RelicSaveData) return;
  // Same rule as in AddPet: checking first keeps a second entry with this id out of the list.
  if (HasRelic(relicId)) {
    AddRelicFragment(relicId, FragmentsOfAnother(RewardType::Relic));
    return;
  }
  PlayerData->RelicSaveData->RelicDatas.push_back(
      RelicData{.Id = relicId, .Level = initialLevel, .FragmentCount = initialFragment});
  SaveData();
  GameEvents::OnRelicAdded(relicId);
}

bool DataManager::UnlockMainQuestGroupVip(int groupId) {
  if (!PlayerData || !PlayerData->MainQuestData) return false;
  // A group that is there already ends here without a save, and the false goes back through
  // QuestGroup to TryClaimReward.
  if (!AddOnce(PlayerData->MainQuestData->VipUnlockedGroupIds, groupId)) return false;
  SavePlayerDataByCooldown();
  return true;
}

}  // namespace game
