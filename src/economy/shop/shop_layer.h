// The shop: a tab for each kind of goods. One that has nothing to sell is out of sight.
#pragma once
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"
#include "ui/widgets/tab_bar.h"

namespace game {

enum class ShopTabType { Chest, Stats };

class ShopLayer : public LayerBase {
 public:
  void InitLayer();
  void GoToChestTab();

  void RegisterEvents() override;

 private:
  void LoadShopData();

  Ref<TabBar> tabs;  // by ShopTabType
  Ref<AdvancedRecyclerScroll> _chestRecycler;
  DESCRIBE_MORE(ShopLayer, LayerBase, tabs, _chestRecycler)
};

}  // namespace game
