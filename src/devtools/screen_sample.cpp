/*
 * A sample screen that fills a grid with armor and a list with a hundred made-up tasks. The opener
 * shows the layer and then has it filled; from there the grid and the counter are drawn from one
 * list of items, which selling empties. Selling doesn't redraw anything itself: it raises an event
 * that the layer listens to, and the listener draws the list as it then stands.
 */
#include "devtools/screen_sample.h"

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"

COMPONENT(game::SampleItem)
COMPONENT(game::SampleBag)
COMPONENT(game::SampleTask)
COMPONENT(game::SampleLayer)
COMPONENT(game::OpenSampleButton)

namespace game {

void SampleLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(sellButton, &SampleLayer::OnSellClicked);
}

void SampleLayer::InitLayer() {
  // The layer is filled at each opening, so without this the armor of the last time would be
  // listed twice.
  items_.clear();
  for (const ArmorConfig& armor : Config().GetArmorConfigs())
    items_.push_back({.RewardType = RewardType::Armor, .ItemId = armor.Id, .Quantity = 1});
  ShowItems();

  std::vector<RecyclerRow> rows;
  for (int task = 1; task <= 100; ++task)
    rows.push_back(std::make_shared<SimpleIdRow>(task, tasks->GetHeightData(CellType::SimpleRow)));
  tasks->Initialize(std::move(rows));
}

void SampleLayer::ShowItems() {
  Start(bag->Initialize(items_));
  countText->SetText(NumberDisplayUtility::FormatCompactValue(static_cast<int>(items_.size())));
}
void SampleLayer::ShowTimeLeft() {
  // Counts down to midnight UTC: at 86399 seconds into the day one is left, and at midnight itself
  // a full 86400.
  constexpr int64_t Day = 86400;
  timeText->SetText(TextUtility::FormatRemainingTime(Day - Clock::UtcSeconds() % Day));
}

Task<> SampleLayer::Sell() {
  const bool yes = co_await Ask("Sell everything?");
  if (!yes) co_return;
  // Emptied before the event, for ShowItems reads items_ when it hears it.
  items_.clear();
  GameEvents::OnOwnedEquipmentChanged();
}

void SampleItem::SetData(const RewardItem& item) { Get<RewardItemUI>()->SetReward(item); }
void SampleTask::SetData(const IRecyclerData& row) {
  label->SetText(Format("Defeat {0} wolves", static_cast<const SimpleIdRow&>(row).Id));
}

void OpenSampleButton::OnButtonClicked() {
  // A layer of another type is not filled, but the top bar is shown all the same.
  if (const auto sample = LayerManager::Instance()->ShowLayer(LayerType::None).As<SampleLayer>()) sample->InitLayer();
  LayerManager::Instance()->ShowTopbarLayer();
}

}  // namespace game
