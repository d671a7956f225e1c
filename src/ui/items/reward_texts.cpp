/*
 * Finds the words for a reward: its own name when the config has a record for it, otherwise the
 * name of its type. A second text tells how it arrived, as something new or as an amount.
 */
#include "ui/items/reward_texts.h"

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "engine/text/local_format.h"

namespace game {

template <class Item>
static std::string NameOf(const Item* item, RewardType type) {
  // A missing record and one with an empty name end alike in the type's name, so callers can pass
  // on a lookup's result unchecked.
  return item && !item->Name.empty() ? TextUtility::GetI2(item->Name) : RewardName(type);
}

std::string RewardName(const RewardItem& reward) {
  constexpr int SilverChest = 1;
  const ConfigHolder& config = Config();
  switch (reward.RewardType) {
    case RewardType::Weapon: return NameOf(config.GetWeaponConfig(reward.ItemId), reward.RewardType);
    case RewardType::Armor: return NameOf(config.GetArmorConfigByID(reward.ItemId), reward.RewardType);
    case RewardType::Pet: return NameOf(config.GetPetConfig(reward.ItemId), reward.RewardType);
    case RewardType::Relic: return NameOf(config.GetRelicConfig(reward.ItemId), reward.RewardType);
    // Every id other than 1 gets the second name.
    case RewardType::Chest: return TextUtility::GetI2(reward.ItemId == SilverChest ? "ui_chestname1" : "ui_chestname2");
    default: return RewardName(reward.RewardType);
  }
}

std::string ArrivalText(const RewardItem& reward) {
  if (reward.CameAs == Arrival::New) return TextUtility::GetI2("ui_new");
  return FormatLocal("+{0:N0}<sprite name=\"piece\">", reward.Quantity);
}

}  // namespace game
