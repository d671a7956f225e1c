/*
 * Turns drawing odds into the texts and percentages of a popup. Pets and relics share one path:
 * rates by rarity are scaled by their sum, joined with the items of that rarity and made into
 * sections. Chests take another: ChestRollManager gives shares and items ready made, and what the
 * shares leave over becomes a section for upgrade stones. On both paths the source order is
 * reversed, so the last rarity given comes first.
 */
#include "economy/odds/drop_rate_data_builder.h"

#include <numeric>
#include <ranges>

#include "config/config_holder.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "engine/text/local_format.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "ui/text_utility.h"

namespace game {
namespace {

std::string OrUsual(const std::string& text, std::string_view term) {
  return text.empty() ? TextUtility::GetI2(term) : text;
}

// Each of them is as likely as the others.
DropRateCategoryData Category(std::string_view name, float share, const RewardItems& rewards) {
  // `share` is a fraction of one. With 0.3 and four rewards the section reads "30%" and each
  // reward gets 7.5.
  const float percent = share * 100;
  DropRateCategoryData category{.CategoryName = TextUtility::GetI2(name),
                                .OverallRateText = FormatLocal("{0:0.##}%", percent)};
  for (const RewardItem& reward : rewards)
    category.Items.push_back({reward, percent / static_cast<float>(rewards.size())});
  return category;
}

// `itemsOf` a rarity. Those that have none are never drawn.
template <class ItemsOf>
std::vector<DropRateCategoryData> Categories(const std::vector<RarityRate>& rates, RewardType type, ItemsOf itemsOf) {
  // Rates are weights and need not add up to one or a hundred: 6, 3 and 1 have the sum 10 and
  // become shares of 0.6, 0.3 and 0.1.
  const float sum = std::accumulate(rates.begin(), rates.end(), 0.0f,
                                    [](float total, const RarityRate& rate) { return total + rate.Rate; });
  std::vector<DropRateCategoryData> categories;
  for (const RarityRate& rate : rates | std::views::reverse) {
    RewardItems rewards;
    for (const int id : itemsOf(rate.Rarity))
      rewards.push_back({.RewardType = type, .ItemId = id, .Quantity = 1, .Rarity = rate.Rarity});
    // The test for a rate above zero also guards the division: if all rates are zero, so is the
    // sum, and no section is made. The test for rewards keeps the promise that a section has at
    // least one item.
    if (rate.Rate > 0 && !rewards.empty())
      categories.push_back(Category(NameOf(rate.Rarity), rate.Rate / sum, rewards));
  }
  return categories;
}

// Odds get better with the level, so the player reads for which they hold.
std::string TitleOf(const std::string& title, std::string_view term, int level) {
  // A title from the caller replaces the whole line, so the level is then not added to it.
  return title.empty() ? Format("{0}: {1}", TextUtility::GetI2(term), TextUtility::GetI2Format("level", level)) : title;
}

}  // namespace

GenericDropRatePopupData DropRateDataBuilder::BuildChestDropRateData(const ChestData& chestData,
                                                                     const std::string& footerNote) {
  GenericDropRatePopupData popup{.PopupTitle = TextUtility::GetI2("ui_chest_rate"), .FooterNote = footerNote};
  // Without the roll manager there are no odds to ask for, so the popup has its title and the
  // caller's footer but no sections.
  if (!DataManager::ChestRollManager) return popup;
  if (footerNote.empty())
    popup.FooterNote =
        TextUtility::GetI2Format("ui_chest_batch", DataManager::ChestRollManager->GetBatchSize(chestData));
  // Starts as the whole and loses the share of each rarity. Shares of 0.05 and 0.15 leave 0.8,
  // which is shown as 80% for stones.
  float stones = 1;
  for (const ChestOdds& odds : DataManager::ChestRollManager->OddsOf(chestData) | std::views::reverse) {
    RewardItems rewards;
    for (const EquipmentPoolEntry& item : odds.Items)
      rewards.push_back({.RewardType = item.RewardType, .ItemId = item.Id, .Quantity = 1, .Rarity = odds.Rarity});
    popup.Categories.push_back(Category(NameOf(odds.Rarity), odds.Share, rewards));
    stones -= odds.Share;
  }
  // Subtracting floats can leave a tiny remainder where nothing should be left. The limit equals
  // 0.01%, the smallest step that two decimals can show, so no section appears that would read
  // "0%".
  constexpr float LeastToTell = 0.0001f;
  if (stones >= LeastToTell)
    popup.UpgradeStoneCategory =
        Category("ui_other", stones, {{.RewardType = RewardType::UpgradeStone, .Quantity = 1}});
  return popup;
}

GenericDropRatePopupData DropRateDataBuilder::BuildPetDropRateData(int gachaLevel,
                                                                   const std::vector<RarityRate>& rarityRates,
                                                                   const std::string& popupTitle,
                                                                   const std::string& footerNote) {
  // Called once for each rate, and goes through all pets each time to pick those of that rarity.
  const auto petsOf = [](Rarity rarity) {
    std::vector<int> ids;
    for (const PetConfig& pet : Config().GetAllPetConfigs())
      if (pet.Rarity == rarity) ids.push_back(pet.Id);
    return ids;
  };
  return {.PopupTitle = TitleOf(popupTitle, "ui_pet_rate", gachaLevel),
          .FooterNote = OrUsual(footerNote, "ui_guaranteed"),
          .Categories = Categories(rarityRates, RewardType::Pet, petsOf)};
}

GenericDropRatePopupData DropRateDataBuilder::BuildRelicDropRateData(int gachaLevel,
                                                                     const std::vector<RarityRate>& rarityRates,
                                                                     const std::string& popupTitle,
                                                                     const std::string& footerNote) {
  const auto relicsOf = [](Rarity rarity) {
    std::vector<int> ids;
    for (const RelicConfig* const relic : Config().GetRelicConfigsByRarity(rarity)) ids.push_back(relic->Id);
    return ids;
  };
  return {.PopupTitle = TitleOf(popupTitle, "ui_treasure_spawn_rate", gachaLevel),
          .FooterNote = OrUsual(footerNote, "ui_guaranteed"),
          .Categories = Categories(rarityRates, RewardType::Relic, relicsOf)};
}

}  // namespace game
