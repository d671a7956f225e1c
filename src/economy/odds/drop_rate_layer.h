// "What can be in it?": the odds of a chest, an egg or a digging board, a section for each rarity.
#pragma once
#include "core/mono_pool.h"
#include "economy/odds/drop_rates.h"
#include "engine/screen/scroll_view.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_base.h"

namespace game {

// A reward, and below it how likely it is.
class DropRateItemUI : public RewardItemUI {
 public:
  void SetDropRateItem(const RewardItem& rewardItem, float dropRate);

 private:
  Ref<Text> txtDropRate;
  std::vector<Color> colors;  // by Rarity
  DESCRIBE_MORE(DropRateItemUI, RewardItemUI, txtDropRate, colors)
};

class DropRateCategoryView : public Component {
 public:
  void Show(const DropRateCategoryData& categoryData);

  void OnCreated() override { items_ = {itemTemplate, trsItemsContainer}; }

 private:
  Ref<Text> txtCategoryName, txtOverallRate;
  Ref<Image> rank;  // on which the name stands, in the colour of its rarity
  Ref<SceneObject> trsItemsContainer;
  Ref<DropRateItemUI> itemTemplate;
  DESCRIBE(DropRateCategoryView, txtCategoryName, txtOverallRate, rank, trsItemsContainer, itemTemplate)
  MonoPool<DropRateItemUI> items_;
};

class DropRateLayer : public LayerBase {
 public:
  void InitLayer(const GenericDropRatePopupData& popupData);

 private:
  Ref<Text> txtPopupTitle, txtFooterNote;
  std::vector<Ref<DropRateCategoryView>> lstCategoryViews;
  Ref<DropRateCategoryView> upgradeStoneCategoryView;
  Ref<ScrollView> list;
  DESCRIBE_MORE(DropRateLayer, LayerBase, txtPopupTitle, txtFooterNote, lstCategoryViews, upgradeStoneCategoryView,
                list)
};

}  // namespace game
