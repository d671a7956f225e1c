/*
 * Ties the arena's tokens to the general token shop. One static TokenShop bundles the purchase
 * counter, the events and the clock, and both the layer and its items hand out that same object,
 * so they work by the same rules. The layer itself adds just the rows from the config.
 */
#include "modes/arena/screens/arena_shop_layer.h"

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "ui/layer_manager.h"

COMPONENT(game::ArenaShopLayer)
COMPONENT(game::ArenaShopItemUI)
COMPONENT(game::ArenaThreeShopItem)

namespace game {

static int64_t SecondsLeft() {
  int64_t seconds = 0;
  bool isBreak = false;
  DataManager::GetCurrentArenaSeason(seconds, isBreak);
  return seconds;
}

// SecondsLeft goes in as a function, so the time is read when it is asked for and not at start-up.
static const TokenShop shop{.source = "ArenaShop",
                            .purchased = DataManager::GetArenaShopItemPurchasedCount,
                            .countPurchase = DataManager::AddArenaShopItemPurchased,
                            .onPurchased = GameEvents::OnArenaShopPurchased,
                            .onTokenChange = GameEvents::OnArenaTokenChange,
                            .secondsLeft = SecondsLeft};

const TokenShop& ArenaShopItemUI::Shop() const { return shop; }
const TokenShop& ArenaShopLayer::Shop() const { return shop; }

std::vector<RecyclerRow> ArenaShopLayer::Rows() const {
  std::vector<RecyclerRow> rows;
  // Without a config the list stays empty.
  if (const ArenaShopConfig* const goods = Config().GetArenaShopConfig()) AddOffers(goods->ShopItems, rows);
  return rows;
}

void LayerManager::ShowArenaShopLayer(Callback onHideLayer) {
  Open<ArenaShopLayer>(LayerType::ArenaShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}

}  // namespace game
