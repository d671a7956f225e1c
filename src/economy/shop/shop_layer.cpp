#include "economy/shop/shop_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "economy/shop/chest_shop_item.h"
#include "engine/base/register.h"
#include "progression/tutorials/tutorial_manager.h"

COMPONENT(game::ShopLayer)

namespace game {

void ShopLayer::RegisterEvents() { Listen(GameEvents::GoToChestTab, &ShopLayer::GoToChestTab); }

void ShopLayer::InitLayer() {
  const auto tutorials = TutorialManager::Instance();
  if (tutorials && tutorials->CurrentTutorialType == TutorialType::TutOpenChest)
    tabs->Show(static_cast<int>(ShopTabType::Chest));
  LoadShopData();
}

void ShopLayer::GoToChestTab() {
  tabs->Show(static_cast<int>(ShopTabType::Chest));
  constexpr float Duration = 0.1f;
  _chestRecycler->SmoothScrollToIndex(0, Duration);
}

// A few chests share the whole window; more of them are scrolled.
void ShopLayer::LoadShopData() {
  const auto& chests = Config().ChestDataSO;
  if (!chests) return;
  constexpr float AtOnce = 2, Gaps = 30;
  Layout::Rebuild(*Get<RectTransform>());
  const float least = _chestRecycler->GetHeightData(CellType::ChestItem);
  const float share = (_chestRecycler->ScrollRect->Viewport()->Height() - Gaps) / AtOnce;
  std::vector<RecyclerRow> rows;
  for (const ChestData& chest : chests->ChestDataList)
    rows.push_back(std::make_shared<ShopChestData>(chest.ChestID, std::max(least, share)));
  _chestRecycler->Initialize(std::move(rows));
  _chestRecycler->JumpToIndex(0);
}

}  // namespace game
