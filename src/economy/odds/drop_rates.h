// What can come out of a chest, an egg or a digging board, item by item, with the chance of each: what the popup of odds
// shows. DropRateDataBuilder makes it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/records/reward_item.h"

namespace game {

struct DropRateItemData {
  RewardItem Reward;
  float DropRate = 0;  // in percent
};

struct DropRateCategoryData {
  std::string CategoryName, OverallRateText;  // as the player reads them
  std::vector<DropRateItemData> Items;        // never empty
};

struct GenericDropRatePopupData {
  std::string PopupTitle, FooterNote;
  std::vector<DropRateCategoryData> Categories;                // one a rarity
  std::optional<DropRateCategoryData> UpgradeStoneCategory{};  // what is no item
};

}  // namespace game
