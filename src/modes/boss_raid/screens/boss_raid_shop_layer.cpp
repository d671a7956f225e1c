/*
 * Supplies the raid's own rules to the general token shop. The static table shop bundles the
 * functions for purchase counts, time left, locked offers and spent tokens, and both the layer and
 * its item cells return it from Shop(). Spending tokens raises a total through CountTokens, IsOpen
 * compares that total with what a part requires, and the headings show the same two numbers.
 */
#include "modes/boss_raid/screens/boss_raid_shop_layer.h"

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::BossRaidShopLayer)
COMPONENT(game::ContentShopBossRaid)
COMPONENT(game::BossRaidShopItemUI)
COMPONENT(game::ThreeShopItem)

namespace game {

// An offer is open once the tokens spent reach what its part requires: with 500 required, 499
// keeps it shut and 500 opens it. An offer that belongs to no part is open.
static bool IsOpen(int offer) {
  const BossRaidSubShopConfig* const part = Config().GetBossRaidSubShopByItemId(offer);
  return !part || DataManager::GetBossRaidTokenUsed() >= part->RequiredSpendToken;
}

// Only tokens open the next part.
static void CountTokens(RewardType currency, int price) {
  // A purchase in another currency leaves the total as it was.
  if (currency == RewardType::BossRaidToken) DataManager::AddBossRaidTokenUsed(price);
}

// Adapts the season query to the plain function that the table wants. The break flag is dropped,
// so during a break the count is whatever the query gives for it.
static int64_t SecondsLeft() {
  int64_t seconds = 0;
  bool isBreak = false;
  DataManager::GetCurrentBossRaidSeason(seconds, isBreak);
  return seconds;
}

// Cells and layer must share this one table, or they could disagree on what is open or how often
// an offer was bought.
static const TokenShop shop{.source = "BossRaidShop",
                            .purchased = DataManager::GetBossRaidShopItemPurchasedCount,
                            .countPurchase = DataManager::AddBossRaidShopItemPurchased,
                            .onPurchased = GameEvents::OnBossRaidShopPurchased,
                            .onTokenChange = GameEvents::OnBossRaidTokenChange,
                            .secondsLeft = SecondsLeft,
                            .isOpen = IsOpen,
                            .onPaid = CountTokens};

const TokenShop& BossRaidShopItemUI::Shop() const { return shop; }
const TokenShop& BossRaidShopLayer::Shop() const { return shop; }

// Puts a heading row before each part and then its offers. Closed parts are listed too, and
// without a shop config the list is empty.
std::vector<RecyclerRow> BossRaidShopLayer::Rows() const {
  const float heading = _recyclerScroll->GetHeightData(CellType::BannerItem);
  std::vector<RecyclerRow> rows;
  if (const BossRaidShopConfig* const goods = Config().GetBossRaidShopConfig())
    for (const BossRaidSubShopConfig& part : goods->SubShops) {
      // The first part is recognised by its address, which works only while the loop variable is a
      // reference to the element itself.
      if (&part != &goods->SubShops.front()) rows.push_back(std::make_shared<ContentIdRow>(part.Id, heading));
      AddOffers(part.ShopItems, rows);
    }
  return rows;
}

// Writes spent over required, such as 120/500. The row must be a ContentIdRow, and an unknown part
// leaves the text unchanged.
void ContentShopBossRaid::SetData(const IRecyclerData& row) {
  const auto* const part = Config().GetBossRaidSubShopConfigById(static_cast<const ContentIdRow&>(row).Id);
  if (part)
    _contentText->SetText(Format("{0} {1}/{2}", TextUtility::InCapitals("ui_unlock"),
                                 DataManager::GetBossRaidTokenUsed(), part->RequiredSpendToken));
}

void LayerManager::ShowBossRaidShopLayer(Callback onHideLayer) {
  Open<BossRaidShopLayer>(LayerType::BossRaidShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}

}  // namespace game
