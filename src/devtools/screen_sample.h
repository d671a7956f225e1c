// How a screen is written: a page with two tabs, a grid, a list, a counter, a countdown and a question.
//   ./play --content tests/content --scene Screen
// Its template is tests/content/templates/screens/None.json, for it has no LayerType. A screen of the game adds one
// there, and its opener to the LayerManager.
#pragma once
#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"
#include "ui/lists/virtual_grid_scroll.h"
#include "ui/widgets/action_buttons.h"

namespace game {

class SampleItem : public Component, public IGridItem<RewardItem> {
 public:
  void SetData(const RewardItem& item) override;
};
class SampleBag : public VirtualGridScroll<RewardItem, SampleItem> {};

class SampleTask : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;

 private:
  Ref<Text> label;
  DESCRIBE(SampleTask, label)
};

class SampleLayer : public LayerBase {
 public:
  void InitLayer();  // fills it, each time it is opened
  void RegisterEvents() override {
    Listen(GameEvents::OnOwnedEquipmentChanged, &SampleLayer::ShowItems);
    EverySecond(&SampleLayer::ShowTimeLeft);
  }
  void OnCreated() override;

 private:
  void ShowItems();
  void ShowTimeLeft();
  void OnSellClicked() { Start(Sell()); }
  Task<> Sell();

  Ref<SampleBag> bag;
  Ref<AdvancedRecyclerScroll> tasks;
  Ref<Text> countText, timeText;
  Ref<Button> sellButton;
  DESCRIBE_MORE(SampleLayer, LayerBase, bag, tasks, countText, timeText, sellButton)
  RewardItems items_;
};

class OpenSampleButton : public ButtonBase {
 public:
  void OnButtonClicked() override;
  void OnStarted() override { OnButtonClicked(); }
};

}  // namespace game
