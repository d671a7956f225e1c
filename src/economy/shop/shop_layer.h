// The shop: a tab for each kind of goods. When its template names one list for both, all of them stand in that, and the
// tabs jump to their part and follow whoever scrolls.
#pragma once
#include "economy/shop/boost_rows.h"
#include "ui/layer_base.h"
#include "ui/widgets/tab_bar.h"

namespace game {

enum class ShopTabType { Chest, Stats };

class ShopLayer : public LayerBase {
 public:
  void InitLayer();
  void GoToChestTab();
  void GoToFreeBoost();
  void GoToAtkTab() { GoTo(BoostSection::Attack); }
  void GoToDefTab() { GoTo(BoostSection::Defense); }
  void GoToHpTab() { GoTo(BoostSection::Health); }
  void GoToStoneTab() { GoTo(BoostSection::Stones); }

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void LoadShopData();
  void LoadBoosts();
  bool IsOneList() const { return _chestRecycler == _statsRecycler; }
  void OnTabChosen(int tab);
  void FollowScroll(int row);
  std::vector<RecyclerRow> BuildChestTabData() const;
  void GoTo(BoostSection section);
  void UpdateFreeRewardTimeText();
  void RefreshNotifyState();

  Ref<TabBar> tabs;  // by ShopTabType
  Ref<AdvancedRecyclerScroll> _chestRecycler, _statsRecycler;
  Ref<SceneObject> _exchangeNotifyObj;  // a boost is free
  Ref<Text> _rewardFreeTimeText;        // when they are free again
  DESCRIBE_MORE(ShopLayer, LayerBase, tabs, _chestRecycler, _statsRecycler, _exchangeNotifyObj, _rewardFreeTimeText)
  int sectionStarts_[4] = {};
};

}  // namespace game
