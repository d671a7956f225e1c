/*
 * Turns a player's save into amounts by kind, and the differences between successive looks into
 * what was earned, spent or lost. Look compares the holdings from Of with what each flow had left,
 * so the first look counts all that he already has as earned. Reopen affects just the next look.
 */
#include "tests/app/month/purse.h"

#include "config/records/reward_item.h"
#include "save/records/player_data.h"

namespace game {

Purse::Holdings Purse::Of(const PlayerData& player) {
  Holdings all{{RewardType::Gem, player.Gem},
               {RewardType::UpgradeStone, player.UpgradeStone},
               {RewardType::TeleportTicket, player.TeleportPurchasedCount},
               {RewardType::SkipAdsTicket, player.SkipAdsTicketCount},
               {RewardType::Weapon, player.OwnedWeapons.size()},
               {RewardType::Armor, player.OwnedArmors.size()}};
  for (const auto& chest : player.OwnedChests) all[RewardType::Chest] += chest->Count;
  // Stats are numbered like the rewards that raise them, so the cast needs both enumerations to
  // agree.
  for (const auto& stat : player.PlayerStats) all[static_cast<RewardType>(stat->StatType)] = stat->Value;
  if (const auto& tower = player.TowerModeData) all[RewardType::TowerTicket] = tower->Tickets;
  if (const auto& hunt = player.EssenceHuntSaveData) all[RewardType::EssenceHuntTicket] = hunt->Tickets;
  if (const auto& raid = player.BossRaidData)
    all[RewardType::BossRaidTicket] = raid->Tickets, all[RewardType::BossRaidToken] = raid->Tokens;
  if (const auto& arena = player.ArenaSaveData)
    all[RewardType::ArenaTicket] = arena->Tickets, all[RewardType::ArenaToken] = arena->ArenaToken;
  if (const auto& pets = player.PetSaveData) {
    all[RewardType::EggPet] = pets->RemainingPetEggCount, all[RewardType::PetStone] = pets->PetStoneCount;
    all[RewardType::Pet] = static_cast<double>(pets->OwnPets.size());
  }
  if (const auto& relics = player.RelicSaveData) {
    all[RewardType::DiggingShovel] = relics->DiggingShovelRemaining;
    all[RewardType::RelicDust] = relics->RelicDustCount;
    all[RewardType::Relic] = static_cast<double>(relics->RelicDatas.size());
  }
  return all;
}

void Purse::Look(const PlayerData& player) {
  for (const auto& [type, amount] : Of(player)) {
    Flow& flow = flows_[type];
    // The exchange stores the new amount and returns the old: from 50 to 30 the change is -20, and
    // subtracting it below adds 20 to spent or lost.
    const double change = amount - std::exchange(flow.left, amount);
    if (change > 0) flow.earned += change;
    if (change < 0) (isNewRun_ ? flow.lost : flow.spent) -= change;
  }
  isNewRun_ = false;
}

void Purse::BeginDay() {
  // The amounts left are kept; otherwise the next look would count them as earned again.
  for (auto& [type, flow] : flows_) flow = {.left = flow.left};
}

}  // namespace game
