// The shops of the boss raid and the arena limit some of their items for a season. These count what was bought.
#pragma once
#include "engine/base/numbers.h"
#include "playerdata/saved_lists.h"
#include "save/records/boss_raid_data.h"

namespace game {

inline int PurchasedCount(const SavedList<Saved<ShopItemBuyed>>& items, int itemId) {
  const Saved<ShopItemBuyed> item = Find(items, &ShopItemBuyed::Id, itemId);
  return item ? item->PurchasedCount : 0;
}

inline void CountPurchase(SavedList<Saved<ShopItemBuyed>>& items, int itemId, int count) {
  if (const Saved<ShopItemBuyed> item = Find(items, &ShopItemBuyed::Id, itemId))
    item->PurchasedCount = SaturatingAdd(item->PurchasedCount, count);
  else
    items.push_back(ShopItemBuyed{.Id = itemId, .PurchasedCount = count});
}

}  // namespace game
