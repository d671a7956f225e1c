/*
 * Presents a newly received item and, if it would improve what is worn, offers to equip it with
 * one touch. ShowAndAnimateAsync shows both parts side by side and hides them when the time is up
 * or nothing is visible any more. UpgradePlace::Find chooses the slot; ShowUpgrade stores it with
 * the item's id, and the click uses that stored pair. Changes to the equipment from elsewhere
 * withdraw the offer, so the pair can't go stale.
 */
#include "screens/prompts/new_equipment_prompt.h"

#include <algorithm>

#include "config/equipment_slot_catalog.h"
#include "core/game_events.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "kinds/tutorial_type.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "screens/inventory/equipment_card.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::NewWeaponUpgradePromptView)

namespace game {

namespace {

OwnedItem ItemIn(int slotId) {
  const auto slot = DataManager::FindSlot(slotId);
  return slot ? DataManager::GetOwnedEquipment(slot->EquipmentInsId) : nullptr;
}

std::string NameOfSlot(int slotId) {
  if (EquipmentSlotCatalog::IsArmorSlot(slotId))
    return TextUtility::GetI2("ui_name_armor");  // there is one for each kind
  if (slotId == 1) return TextUtility::GetI2("ui_mainweapon");
  return Format("{0} {1}", TextUtility::GetI2("ui_slot"), slotId);
}

// Who has not learnt to equip yet does so in the inventory.
bool KnowsHowToEquip() {
  // Where no lessons are given, nobody could finish this one, so the player counts as taught.
  return !TutorialManager::AreLessonsGiven() || DataManager::IsTutorialCompleted(TutorialType::TutEquipWeapon);
}

}  // namespace

// Finds where the item would be an improvement, or nothing if it is unknown or already in a slot.
// An empty open slot wins at once, even over a replacement found before. Otherwise it is the slot
// with the lowest rarity of the same type, strictly below the item's own. For an item of rarity 3
// and slots holding 2, 1 and 1, the second slot is chosen: the third is no lower.
std::optional<UpgradePlace> UpgradePlace::Find(const OwnedEquipmentData& item) {
  const auto known = EquipmentDisplayData::Of(item);
  if (!known || FindSlotHolding(item, -1)) return {};
  std::optional<UpgradePlace> best;
  Rarity lowest = known->Rarity;
  for (const int slot : DataManager::OpenSlotsFor(item)) {
    const OwnedItem held = ItemIn(slot);
    if (!held) return UpgradePlace{slot, nullptr};
    const auto old = EquipmentDisplayData::Of(*held);
    // `lowest` starts at the new item's rarity, so an equal one is never offered as an upgrade.
    if (old && old->Type == known->Type && old->Rarity < lowest) lowest = old->Rarity, best = {slot, held};
  }
  return best;
}

void NewWeaponUpgradePromptView::OnCreated() {
  clickAnywhereButton->onClick.Add(this, &NewWeaponUpgradePromptView::OnEquipButtonClick);
  heard_.Add(GameEvents::OnWeaponEquiped, this, &NewWeaponUpgradePromptView::WithdrawOffer);
  heard_.Add(GameEvents::OnWeaponUnEquip, this, &NewWeaponUpgradePromptView::WithdrawOffer);
  heard_.Add(GameEvents::OnArmorEquiped, this, &NewWeaponUpgradePromptView::WithdrawOffer);
  heard_.Add(GameEvents::OnArmorUnEquip, this, &NewWeaponUpgradePromptView::WithdrawOffer);
  heard_.Add(GameEvents::OnMergeEquipment, this, &NewWeaponUpgradePromptView::WithdrawOffer);
  HidePrompt();
}

// What he put on meanwhile, in his bag, may be the item itself: a touch would take it out of his hand again. Or it was
// merged, or what it would replace is off.
void NewWeaponUpgradePromptView::WithdrawOffer() {
  // Takes back only the offer; the picture of the received item plays on. With an empty id, a
  // later touch just hides everything.
  offered_.clear();
  rootObject->SetActive(false);
}

void NewWeaponUpgradePromptView::HidePrompt() {
  offered_.clear();
  slotId_ = -1;
  rootObject->SetActive(false);
  receivedWeaponRootObject->SetActive(false);
}

// Ranks items for showing: rarity, plus 100 if there is a place for it. A wearable item of rarity
// 1 gets 101 and beats an unwearable one of rarity 4. An item that is gone or unknown gets -1,
// below all others.
int NewWeaponUpgradePromptView::WorthOf(const std::string& instanceId) {
  constexpr int Wearable = 100;
  const OwnedItem item = DataManager::GetOwnedEquipment(instanceId);
  const auto known = item ? EquipmentDisplayData::Of(*item) : std::nullopt;
  return known ? static_cast<int>(known->Rarity) + (UpgradePlace::Find(*item) ? Wearable : 0) : -1;
}

Task<> NewWeaponUpgradePromptView::ShowAndAnimateAsync(std::string instanceId, int others, CancelToken cancellation) {
  HidePrompt();
  // The former routine switches the received picture off at its end; left running, it would do
  // that to the new item.
  received_.Stop();
  const OwnedItem item = DataManager::PlayerData ? DataManager::GetOwnedEquipment(instanceId) : nullptr;
  if (!item || !EquipmentDisplayData::Of(*item)) co_return;  // merged or melted down while it waited
  othersText->SetText(others > 0 ? Format("+{0}", others) : "");
  ShowUpgrade(*item);
  // Runs beside the offer and isn't awaited, so the time limit below counts for both from the same
  // moment.
  received_ = StartRoutine(ShowReceived(item, cancellation));
  // Unscaled time, so the prompt also goes away while the game is paused.
  const double end = Time::UnscaledNow() + AutoHideDelaySeconds;
  co_await Until([this, end] { return !IsAnyPromptVisible() || Time::UnscaledNow() >= end; }, cancellation);
  HidePrompt();
}

Task<> NewWeaponUpgradePromptView::ShowReceived(OwnedItem item, CancelToken cancellation) {
  receivedPicture->Show(*item);
  receivedWeaponRootObject->SetActive(true);
  co_await itemRewardAnimator->PlayRewardAnimationAsync(cancellation);
  receivedWeaponRootObject->SetActive(false);
}

void NewWeaponUpgradePromptView::ShowUpgrade(const OwnedEquipmentData& item) {
  const auto place = UpgradePlace::Find(item);
  // Without an offer the received item is still presented.
  if (!place || !KnowsHowToEquip()) return;
  offered_ = item.InstanceID;
  slotId_ = place->SlotId;
  // No replaced item means an empty slot, which decides between the "change" and "equip" looks.
  const bool replaces = static_cast<bool>(place->Replaced);
  picture->Show(item);
  if (replaces) oldPicture->Show(*place->Replaced);
  oldPicture->Owner().SetActive(replaces);
  emptySlotObject->SetActive(!replaces);
  changeButtonObject->SetActive(replaces);
  equipButtonObject->SetActive(!replaces);
  targetSlotLabelText->SetText(NameOfSlot(slotId_));
  rootObject->SetActive(true);
}

void NewWeaponUpgradePromptView::OnEquipButtonClick() {
  // The offer was withdrawn or never made, so the touch only dismisses what is shown.
  if (offered_.empty()) return HidePrompt();
  rootObject->SetActive(false);
  const auto layers = LayerManager::Instance();
  // Must be taken before equipping, or the change layer would have nothing to compare with.
  const auto before = layers->CapturePlayerStatSnapshot();
  // The id is moved out first: an equip event raised during the call runs WithdrawOffer, which
  // clears offered_, and a second touch finds it empty.
  DataManager::OnEquip(std::exchange(offered_, ""), slotId_);
  layers->ShowPlayerStatChangeLayer(before);
}

}  // namespace game
