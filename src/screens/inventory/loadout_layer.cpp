/*
 * Draws one card for each saved loadout and lets the player rename it or put it on. LoadoutLayer
 * fills the cards from LoadoutPrefsManager, and a card's place in the list doubles as the
 * loadout's index in every later request. A card renames its loadout directly, but it only asks
 * for a change through OnChangeRequested, which the layer answers. Configure has to run before a
 * card's buttons mean anything, since index_ starts at -1.
 */
#include "screens/inventory/loadout_layer.h"

#include <algorithm>

#include "engine/base/blanks.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::LoadoutItem)
COMPONENT(game::LoadoutLayer)

namespace game {

// ---- one card ----

void LoadoutItem::OnCreated() {
  changeButton->onClick.Add(this, &LoadoutItem::OnChangeClicked);
  renameButton->onClick.Add(this, &LoadoutItem::OnRenameClicked);
  renameInput->onEndEdit.Add(this, &LoadoutItem::OnRenameEnded);
  renameInput->SetReadOnly(true);
}

void LoadoutItem::Configure(int index, const LoadoutData& loadout, bool isActive) {
  index_ = index, name_ = loadout.Name;
  renameInput->SetTextWithoutNotify(name_);
  nameText->SetAlpha(isActive ? 1 : 0.5f);
  backgroundImage->SetSprite(isActive ? activeBackground : inactiveBackground);
  changeButton->Owner().SetActive(!isActive);
  equippedObject->SetActive(isActive);
  // Items that are no longer owned count as absent, so a loadout with two sold items is as empty
  // as one with no items at all.
  const bool isEmpty = std::ranges::none_of(
      loadout.Equipment, [](const auto& item) { return DataManager::GetOwnedEquipment(item.InstanceID) != nullptr; });
  changeLabel->SetTerm(isEmpty ? "ui_unequip" : "ui_equip");
  ShowSlots(loadout);
}

void LoadoutItem::ShowSlots(const LoadoutData& loadout) {
  const PlayerData& player = *DataManager::PlayerData;
  // One record serves every slot: each find overwrites it whole, so the returned pointer holds
  // good only until the next call and no level is carried over from the slot before. It must
  // outlive the call below, which is why it stands outside the lambda.
  SlotEquipment record;
  ShowProfileSlots(profileSlotViews, player, [&](int slotId) -> const SlotEquipment* {
    const auto item = std::ranges::find(loadout.Equipment, slotId, &LoadoutEquipmentData::SlotID);
    if (item == loadout.Equipment.end() || !DataManager::GetOwnedEquipment(item->InstanceID)) return nullptr;
    record = {.EquipmentInsId = item->InstanceID, .EquipmentId = item->EquipmentId, .SlotID = slotId};
    if (const auto slot = DataManager::FindSlot(slotId)) record.Level = slot->Level;  // whichever set is on
    return &record;
  });
}

void LoadoutItem::OnRenameClicked() {
  renameInput->SetReadOnly(false);
  renameInput->BeginEditing();
}

void LoadoutItem::OnRenameEnded(std::string text) {
  renameInput->SetReadOnly(true);
  // The comparison comes after trimming, so "Boss" with blanks around it is no change and brings
  // no message.
  const std::string name = Trimmed(text);
  if (name != name_) {
    const bool isValid = LoadoutPrefsManager::IsValidName(name);
    const bool isRenamed = isValid && LoadoutPrefsManager::RenameLoadout(index_, name);
    if (isRenamed) name_ = name;
    LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2(isRenamed ? "ui_change_name_success"
                                                                   : isValid ? "ui_enter_name_rule_fail"
                                                                             : "ui_invalid_name"));
  }
  // Runs on every path: the field takes the new name after success, and otherwise drops what was
  // typed for the old one.
  renameInput->SetTextWithoutNotify(name_);
}

// ---- all of them ----

void LoadoutLayer::OnCreated() {
  LayerBase::OnCreated();
  for (const Ref<LoadoutItem>& card : loadouts)
    card->OnChangeRequested.Add(this, &LoadoutLayer::OnLoadoutChangeRequested);
}

void LoadoutLayer::InitLayer() {
  if (!DataManager::PlayerData) return;
  // Must come before the cards are drawn, because ShowLoadouts reads the loadouts back from the
  // same manager.
  LoadoutPrefsManager::SnapshotActiveLoadout();
  ShowLoadouts();
}

void LoadoutLayer::ShowLoadouts() {
  const int active = LoadoutPrefsManager::GetData()->ActiveLoadoutIndex;
  for (int i = 0; i < static_cast<int>(loadouts.size()); ++i)
    if (const LoadoutData* loadout = LoadoutPrefsManager::GetLoadout(i))
      loadouts[static_cast<size_t>(i)]->Configure(i, *loadout, i == active);
}

void LoadoutLayer::OnLoadoutChangeRequested(int index) {
  const auto layers = LayerManager::Instance();
  if (!LoadoutPrefsManager::ApplyLoadout(index))
    return layers->ShowFeedbackLayer(TextUtility::GetI2("Unable to apply loadout."));
  Close();
  layers->ShowFeedbackLayer(TextUtility::GetI2("ui_equipped"));
}

// ---- how it opens ----

void LayerManager::ShowLoadoutLayer() { Open<LoadoutLayer>(LayerType::LoadoutLayer); }

}  // namespace game
