#include "modes/boss_raid/screens/boss_raid_shop_layer.h"

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "modes/match/season_time.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::BossRaidShopLayer)
COMPONENT(game::ContentShopBossRaid)
COMPONENT(game::BossRaidShopItemUI)
COMPONENT(game::ThreeShopItem)

namespace game {

static bool IsOpen(int offer) {
  const BossRaidSubShopConfig* const part = Config().GetBossRaidSubShopByItemId(offer);
  return !part || DataManager::GetBossRaidTokenUsed() >= part->RequiredSpendToken;
}

// Only tokens open the next part.
static void CountTokens(RewardType currency, int price) {
  if (currency == RewardType::BossRaidToken) DataManager::AddBossRaidTokenUsed(price);
}

static const TokenShop shop{.source = "BossRaidShop",
                            .purchased = DataManager::GetBossRaidShopItemPurchasedCount,
                            .countPurchase = DataManager::AddBossRaidShopItemPurchased,
                            .onPurchased = GameEvents::OnBossRaidShopPurchased,
                            .onTokenChange = GameEvents::OnBossRaidTokenChange,
                            .isOpen = IsOpen,
                            .onPaid = CountTokens};

const TokenShop& BossRaidShopItemUI::Shop() const { return shop; }

void BossRaidShopLayer::RegisterEvents() {
  Listen(GameEvents::OnBossRaidShopPurchased, &BossRaidShopLayer::ReloadData);
  EverySecond(&BossRaidShopLayer::UpdateSeasonResetTime);
}

void BossRaidShopLayer::InitLayer(std::function<void()> onHideLayer) {
  CallOnceHidden(std::move(onHideLayer));
  ReloadData();
  _recyclerScroll->ScrollRect->StopMovement();
  _recyclerScroll->JumpToIndex(0);
}

void BossRaidShopLayer::ReloadData() {
  const float heading = _recyclerScroll->GetHeightData(CellType::BannerItem);
  const float offers = _recyclerScroll->GetHeightData(CellType::ThreeRow);
  std::vector<RecyclerRow> rows;
  if (const BossRaidShopConfig* const goods = Config().GetBossRaidShopConfig())
    for (const BossRaidSubShopConfig& part : goods->SubShops) {
      if (&part != &goods->SubShops.front()) rows.push_back(std::make_shared<ContentIdRow>(part.Id, heading));
      AddTokenShopRows(part.ShopItems, offers, rows);
    }
  _recyclerScroll->Initialize(std::move(rows));
}

void BossRaidShopLayer::UpdateSeasonResetTime() {
  int64_t seconds = 0;
  bool isBreak = false;
  DataManager::GetCurrentBossRaidSeason(seconds, isBreak);
  _seasonResetTimeText->SetText(FormatSeasonTime(seconds));
}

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
