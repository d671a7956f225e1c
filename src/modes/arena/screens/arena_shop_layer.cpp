#include "modes/arena/screens/arena_shop_layer.h"

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "modes/match/season_time.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "ui/layer_manager.h"

COMPONENT(game::ArenaShopLayer)
COMPONENT(game::ArenaShopItemUI)
COMPONENT(game::ArenaThreeShopItem)

namespace game {

static const TokenShop shop{.source = "ArenaShop",
                            .purchased = DataManager::GetArenaShopItemPurchasedCount,
                            .countPurchase = DataManager::AddArenaShopItemPurchased,
                            .onPurchased = GameEvents::OnArenaShopPurchased,
                            .onTokenChange = GameEvents::OnArenaTokenChange};

const TokenShop& ArenaShopItemUI::Shop() const { return shop; }

void ArenaShopLayer::RegisterEvents() {
  Listen(GameEvents::OnArenaShopPurchased, &ArenaShopLayer::ReloadData);
  EverySecond(&ArenaShopLayer::ShowTimeLeft);
}

void ArenaShopLayer::InitLayer(std::function<void()> onHideLayer) {
  CallOnceHidden(std::move(onHideLayer));
  ReloadData();
  _recyclerScroll->ScrollRect->StopMovement();
  _recyclerScroll->JumpToIndex(0);
}

void ArenaShopLayer::ReloadData() {
  std::vector<RecyclerRow> rows;
  if (const ArenaShopConfig* const goods = Config().GetArenaShopConfig())
    AddTokenShopRows(goods->ShopItems, _recyclerScroll->GetHeightData(CellType::ThreeRow), rows);
  _recyclerScroll->Initialize(std::move(rows));
}

void ArenaShopLayer::ShowTimeLeft() {
  int64_t seconds = 0;
  bool isBreak = false;
  DataManager::GetCurrentArenaSeason(seconds, isBreak);
  _seasonResetTimeText->SetText(FormatSeasonTime(seconds));
}

void LayerManager::ShowArenaShopLayer(Callback onHideLayer) {
  Open<ArenaShopLayer>(LayerType::ArenaShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}

}  // namespace game
