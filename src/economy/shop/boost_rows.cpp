/*
 * Builds the rows of the shop's boosts, and the cells that draw them. BoostRows goes through a
 * fixed table of sections, and for each one puts a banner above rows of up to three packs, leaving
 * out sections with nothing to sell. It also notes the index at which each section begins, and
 * PutBelow has to keep those in step with the rows. The cells receive such a row later and hand
 * its pack ids to the shop items.
 */
#include "economy/shop/boost_rows.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/economy.h"
#include "economy/shop/boosts.h"
#include "engine/base/register.h"
#include "playerdata/data_manager_stats.h"
#include "ui/text_utility.h"

COMPONENT(game::ShopBannerCell)
COMPONENT(game::ShopStatRowCell)

namespace game {
namespace {

struct Section {
  const char* banner;  // a term
  int sprite;
  // Both ends belong to the section. KindsOf compares the values, so it relies on the order in
  // which RewardType declares them.
  RewardType first, last;  // what it sells
  // If false, `first` and `last` are the only two kinds, and nothing between them is sold.
  bool dependsOnMap = true;
};
constexpr Section Sections[] = {
    {"ui_stat_dmg", 0, RewardType::StrikeAttack, RewardType::MagicAttack},
    {"ui_stat_defense", 1, RewardType::StrikeDefense, RewardType::MagicDefense},
    {"ui_stat_max_health", 2, RewardType::MaxHealth, RewardType::HealthRegen, false},
    {"ui_name_upgradestone", 3, RewardType::UpgradeStone, RewardType::UpgradeStone, false},
};

std::vector<RewardType> KindsOf(const Section& section, int mapId) {
  if (section.first == section.last) return {section.first};
  if (!section.dependsOnMap) return {section.first, section.last};
  std::vector<RewardType> kinds = InfinityHelper::GetAllUnlockedRewardStatsType(Config().GetMaps(), mapId);
  // Of all that the map has unlocked, only the kinds from `first` to `last` stay, in the order in
  // which the helper gave them.
  std::erase_if(kinds, [&](RewardType kind) { return kind < section.first || kind > section.last; });
  return kinds;
}

void AddProducts(std::vector<RecyclerRow>& rows, RewardType kind, const AdvancedRecyclerScroll& list) {
  if (!IsSold(kind)) return;
  constexpr size_t AtOnce = 3;
  const CellType type = kind == RewardType::UpgradeStone ? CellType::UpgradeScrollRowItem : CellType::StatRowItem;
  const auto& names = Config().StatTypeNameSo;
  std::shared_ptr<ShopThreeRowData> row;
  for (const StatProduct& product : Config().GetStatProducts()) {
    if (product.Reward.RewardType != kind) continue;
    // A row is begun only when a product needs it: 7 products make rows of 3, 3 and 1, and a kind
    // without products makes none. Each kind begins a row of its own.
    if (!row || row->PackIds.size() == AtOnce) {
      row = std::make_shared<ShopThreeRowData>(type, list.GetHeightData(type));
      if (names) row->Name = TextUtility::GetI2(names->GetRewardTypeName(static_cast<StatType>(kind)));
      rows.push_back(row);
    }
    row->PackIds.push_back(product.PackID);
  }
}

}  // namespace

BoostRows::BoostRows(int mapId, const AdvancedRecyclerScroll& list) {
  // Written for each section, also for an empty one, so that the place in `starts` matches the
  // place in Sections. An empty section shares its start with the one after it. `starts` needs
  // room for as many entries as the table has.
  int* start = starts;
  for (const Section& section : Sections) {
    *start++ = static_cast<int>(rows.size());
    // Collected apart from `rows`, so that the banner is added only when there is something to put
    // under it.
    std::vector<RecyclerRow> products;
    for (const RewardType kind : KindsOf(section, mapId)) AddProducts(products, kind, list);
    if (products.empty()) continue;
    rows.push_back(std::make_shared<ShopBannerData>(TextUtility::GetI2(section.banner), section.sprite,
                                                    list.GetHeightData(CellType::BannerItem)));
    std::ranges::move(products, std::back_inserter(rows));
  }
}

void BoostRows::PutBelow(std::vector<RecyclerRow> others) {
  // With 5 rows above, a section that began at 3 begins at 8. The size has to be read before the
  // boosts are moved into `others`, which makes it grow.
  for (int& start : starts) start += static_cast<int>(others.size());
  std::ranges::move(rows, std::back_inserter(others));
  rows = std::move(others);
}

int BoostRows::FindFree() const {
  const auto found = std::ranges::find_if(rows, [](const RecyclerRow& row) {
    // Banners and other rows give null here and are passed over. The index counts them all the
    // same, as it points into the whole list, with whatever PutBelow has set on top; -1 means that
    // nothing is free.
    const auto* const products = dynamic_cast<const ShopThreeRowData*>(row.get());
    return products && std::ranges::any_of(products->PackIds, &DataManager::CanClaimFreeStatProduct);
  });
  return found == rows.end() ? -1 : static_cast<int>(found - rows.begin());
}

void ShopBannerCell::SetData(const IRecyclerData& row) {
  const auto& banner = static_cast<const ShopBannerData&>(row);
  _bannerTxt->SetText(banner.BannerText);
  // The sprite number from the section table is an index here, and `at` throws if the cell has too
  // few pictures.
  _bannerImg->SetSprite(_bannerSprites.at(static_cast<size_t>(banner.BannerID)));
}

void ShopStatRowCell::SetData(const IRecyclerData& row) {
  const auto& products = static_cast<const ShopThreeRowData&>(row);
  if (_name) _name->SetText(products.Name);
  // Goes by the items of the cell, not by the packs: items left over are switched off, and packs
  // beyond the last item are not shown. Items are switched on again too, as the cell may have held
  // a shorter row before.
  for (size_t i = 0; i < _statItems.size(); ++i) {
    const bool isUsed = i < products.PackIds.size();
    _statItems[i]->Owner().SetActive(isUsed);
    if (isUsed) _statItems[i]->SetPackId(products.PackIds[i]);
  }
}

}  // namespace game
