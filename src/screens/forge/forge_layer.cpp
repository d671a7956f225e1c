/*
 * Lets the player pick equipment in a grid, adds up its points and turns them into digging
 * shovels. A click runs through PickIfSure, which may refuse or ask, to ToggleSelection, which
 * changes picked_ and redraws. SetupEquipmentGrid then sums points_ from picked_, and
 * UpdateSelectedDisplay works out shovels_ from points_, so they have to run in that order. The
 * exchange takes the picked items away first, gives the shovels after that and starts again with
 * nothing picked.
 */
#include "screens/forge/forge_layer.h"

#include <algorithm>

#include "config/config_holder.h"
#include "core/game_events.h"
#include "core/object_action_manager.h"
#include "core/sound_manager.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "screens/inventory/equipment_card.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ForgeLayer)

namespace game {

namespace {
void Jump(const Ref<SceneObject>& object) {
  object->SetLocalScale(Vector3::One() * 1.3f);
  ScaleTo(object, Vector3::One(), 0.4f, Ease::OutBack);
}

// What to ask before it is melted down.
std::vector<std::string> WarningsAbout(const ForgeItemViewData& item) {
  // An item can earn both warnings, and PickIfSure then asks them one after the other.
  std::vector<std::string> warnings;
  if (const LoadoutData* const loadout = LoadoutPrefsManager::FindWith(item.OwnedEquipment.InstanceID))
    warnings.push_back(TextUtility::GetI2Format("ui_forge_confirm_loadout", loadout->Name));
  if (item.Rarity > Rarity::Rare)
    warnings.push_back(
        TextUtility::GetI2Format("ui_forge_confirm_high_rarity", TextUtility::GetI2(NameOf(item.Rarity))));
  return warnings;
}
}  // namespace

void ForgeLayer::OnCreated() {
  LayerBase::OnCreated();
  exchangeButton->Sells([this] { return Price::Picked(shovels_ > 0); },
                        [this](const Price&) { Start(ExchangeIfSure()); });
  virtualGridScroll->Clicked.Add(this, &ForgeLayer::OnItemClicked);
}

// The shop above it has chests.
void ForgeLayer::RegisterEvents() { Listen(GameEvents::OnHideLayer, &ForgeLayer::SetupEquipmentGrid); }

void ForgeLayer::InitLayer() {
  picked_.clear();
  SetupEquipmentGrid();
  UpdateSelectedDisplay(false);
}

void ForgeLayer::HideLayer() {
  // FlyIntoFire puts the copy away only at the end of a flight, so closing the layer in the middle
  // of one has to do it here.
  selectionPreviewItem->Owner().SetActive(false);
  LayerBase::HideLayer();
}

// ---- what it shows ----

void ForgeLayer::SetupEquipmentGrid() {
  std::vector<ForgeItemViewData> cells;
  // Summed anew from the items at hand, so a picked item counts only while it still gets a cell.
  points_ = 0;
  if (DataManager::PlayerData) {
    for (const OwnedItem& item : DataManager::GetOwnedEquipments()) {
      const auto known = item ? EquipmentDisplayData::Of(*item) : std::nullopt;
      // The test of `known` has to come first: it is also empty for an empty entry, and only then
      // is *item left alone.
      if (!known || FindSlotHolding(*item, -1)) continue;
      const int points = Config().GetForgePointsByRarity(known->Rarity);
      const bool isPicked = picked_.contains(item->InstanceID);
      if (isPicked) points_ += points;
      cells.push_back({*item, known->Rarity, points, isPicked});
    }
  }
  emptyObj->SetActive(cells.empty());
  Start(virtualGridScroll->Initialize(std::move(cells)));
}

void ForgeLayer::UpdateSelectedDisplay(bool animate) {
  const int price = Config().GetForgePointsPerShovel();
  // Whole shovels only: 25 points at a price of 10 make 2, while the slider stands at 1 because
  // 2.5 is capped. A price of 0 or less gives no shovels and an empty slider instead of a division
  // by zero.
  shovels_ = price > 0 ? points_ / price : 0;
  totalPointsText->SetText(Format("{0}/{1}", points_, price));
  resultQuantityText->SetText(Format("{0}", shovels_));
  exchangeButton->Refresh();
  const float progress = price > 0 ? std::min(static_cast<float>(points_) / static_cast<float>(price), 1.0f) : 0;
  if (animate)
    pointsProgressSlider->SetValueSmooth(progress, flyDuration);
  else
    pointsProgressSlider->SetValue(progress);
}

// ---- picking ----

bool ForgeLayer::IsLastWeapon(const OwnedEquipmentData& item) const {
  if (item.EquipmentType != EquipmentType::Weapon) return false;
  const auto& weapons = DataManager::PlayerData->OwnedWeapons;
  // Counts the weapons that are not picked yet, the asked one among them. With three weapons and
  // two picked the count is 1, so the third is refused.
  return std::ranges::count_if(
             weapons, [&](const auto& weapon) { return weapon && !picked_.contains(weapon->InstanceID); }) <= 1;
}

// Takes the data by value, since it goes on after the questions, when the reference from the click
// is gone. Taking an item back needs no question and is not stopped by the weapon rule.
Task<> ForgeLayer::PickIfSure(ForgeItemViewData data) {
  const bool isPicked = picked_.contains(data.OwnedEquipment.InstanceID);
  if (!isPicked && IsLastWeapon(data.OwnedEquipment)) {
    LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_forge_keep_at_least_one_weapon"));
    co_return;
  }
  const std::vector<std::string> warnings = isPicked ? std::vector<std::string>() : WarningsAbout(data);
  for (const std::string& warning : warnings) {
    const bool yes = co_await Ask(warning);
    if (!yes || IsLastWeapon(data.OwnedEquipment)) co_return;  // two fingers may have asked for two of them
  }
  ToggleSelection(data);
}

void ForgeLayer::ToggleSelection(const ForgeItemViewData& data) {
  // The data belongs to the waiting PickIfSure and not to a cell, so the id stays good while the
  // grid is rebuilt below.
  const std::string& id = data.OwnedEquipment.InstanceID;
  // One call both asks and acts: erase gives 0 if the item was not picked, and otherwise has
  // already taken it out.
  const bool isNew = picked_.erase(id) == 0;
  if (isNew) picked_.insert(id);
  SetupEquipmentGrid();
  UpdateSelectedDisplay(true);
  if (isNew) Start(FlyIntoFire(data));
}

Task<> ForgeLayer::FlyIntoFire(ForgeItemViewData data) {
  // The flight is only for show, as the pick already counts. It is left out when the item is
  // scrolled out of sight or the single copy is still on its way with an earlier one.
  const Ref<RectTransform> from = virtualGridScroll->TryGetVisibleItemRect(data.OwnedEquipment.InstanceID);
  if (!from || selectionPreviewItem->Get<FlyingCopy>()->IsFlying()) co_return;
  const auto copy = selectionPreviewItem->Get<FlyingCopy>();
  copy->Owner().SetActive(true);
  selectionPreviewItem->SetData(data);
  copy->LayOver(*from);
  co_await copy->FlyTo(*flyTargetRect);
  copy->Owner().SetActive(false);
  Jump(flyTargetRect->Owner());
}

// ---- melting down ----

Task<> ForgeLayer::ExchangeIfSure() {
  if (shovels_ < 1) co_return;
  // Points beyond the last whole shovel are lost with the items. With 25 points at 10 each, two
  // shovels use up 20 and the question names the other 5.
  const int left = points_ - shovels_ * Config().GetForgePointsPerShovel();
  if (left > 0) {
    const bool yes = co_await Ask(TextUtility::GetI2Format("ui_forge_warning", left));
    if (!yes) co_return;
  }
  ExecuteExchange();
}

void ForgeLayer::ExecuteExchange() {
  const int made = shovels_;
  const std::vector<std::string> items(picked_.begin(), picked_.end());
  // Shovels are given only when the items have really been removed; if that fails, the picks stay
  // as they were.
  if (made < 1 || !DataManager::RemoveOwnedEquipments(items)) return;
  DataManager::AddDiggingShovel(made);
  SoundManager::Play(_forgeSound);
  sparks->Restart();
  Jump(resultObj);
  ObjectActionManager<Ref<RectTransform>>::Instance().Bind(static_cast<int>(RewardType::DiggingShovel),
                                                           RectTransform::Of(*resultObj));
  // Empties the picks and brings shovels_ back to 0, so another press stops at the first check in
  // ExchangeIfSure.
  InitLayer();
}

// ---- how it opens ----

void LayerManager::ShowForgeLayer() {
  Open<ForgeLayer>(LayerType::Forge);
  ShowTopbarLayer();
}

}  // namespace game
