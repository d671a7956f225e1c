/*
 * Lets the player fit owned items into slots and shows what that does to his numbers. Opening
 * binds the slots to config rows, then draws slots, grid, selection and numbers from the player's
 * data; events about worn or owned items lead back to the same redraw. An item waits in seeking_
 * until a slot that can hold it is touched, then flies there and is equipped. Slots must be bound
 * before they are filled, because their record is looked up by the bound id.
 */
#include "screens/inventory/inventory_layer.h"

#include <algorithm>

#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"
#include "config/game_constant.h"
#include "config/records/enemies.h"
#include "core/game_events.h"
#include "core/number_texts.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "screens/inventory/auto_equip.h"
#include "screens/inventory/player_numbers.h"
#include "ui/guarded.h"
#include "ui/items/equipment_sort_helper.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::InventoryLayer)

namespace game {

namespace {

// The list of worn ids holds views into the records' strings, so no record may change before the
// loop over the owned items is done. PlayerData must be there; Refresh checks it before coming
// here.
std::vector<OwnedItem> ItemsNotWorn() {
  std::vector<std::string_view> worn;
  for (const auto& slot : DataManager::PlayerData->SlotEquipments)
    if (slot && !slot->EquipmentInsId.empty()) worn.push_back(slot->EquipmentInsId);
  const std::vector<OwnedItem>& owned = DataManager::GetOwnedEquipments();
  std::vector<OwnedItem> items;
  items.reserve(owned.size());
  for (const OwnedItem& item : owned)
    if (item && std::ranges::find(worn, item->InstanceID) == worn.end()) items.push_back(item);
  return EquipmentSortHelper::SortByRarityDescending(std::move(items));
}

// Pairs slots and rows by position. With 4 slots and 3 rows, slots 0 to 2 are bound and slot 3 is
// cleared; rows beyond the last slot are ignored. No rows at all clears every slot.
template <class Row>
void Bind(const std::vector<Ref<InventorySlot>>& slots, const std::vector<Row>& rows) {
  for (size_t i = 0; i < slots.size(); ++i) {
    if (i < rows.size())
      slots[i]->BindSlotConfig(rows[i].SlotId, rows[i].LevelOpen);
    else
      slots[i]->ClearSlotConfig();
  }
}

// Unbound slots drop out too, as IsUnlocked is false without a config.
AutoEquip::Slots OpenOnes(const std::vector<Ref<InventorySlot>>& slots) {
  AutoEquip::Slots open;
  for (const Ref<InventorySlot>& slot : slots)
    if (slot->IsUnlocked()) open.push_back(slot->SlotID());
  return open;
}

}  // namespace

// ---- coming and going ----

void InventoryLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(mergeButton, &InventoryLayer::OnMergeClicked);
  OnClick(showLoadoutButton, &InventoryLayer::OnLoadoutClicked);
  OnClick(statInfoButton, &InventoryLayer::OnStatsClicked);
  OnClick(showPetButton, &InventoryLayer::OnPetsClicked);
  OnClick(showRelicButton, &InventoryLayer::OnRelicsClicked);
  OnClick(equipSelectionOverlay, &InventoryLayer::CancelEquipSlotSelection);
  const std::pair<Ref<Button>, DamageType> best[] = {{strikeAutoEquipButton, DamageType::Strike},
                                                     {pierceAutoEquipButton, DamageType::Pierce},
                                                     {slashAutoEquipButton, DamageType::Slash},
                                                     {magicAutoEquipButton, DamageType::Magic}};
  // The init-capture copies the damage type into the handler, because the array and the loop's
  // bindings are gone by the time a button is pressed.
  for (const auto& [button, damage] : best)
    if (button)
      button->onClick.Add(
          this, [this, damage = damage] { AutoEquipFor(damage); }, 0);
  for (const Slots* slots : {&weaponInventorySlots, &armorInventorySlots})
    for (const Ref<InventorySlot>& slot : *slots) slot->Clicked.Add(this, &InventoryLayer::OnSlotClicked);
}

void InventoryLayer::RegisterEvents() {
  // The hero may fight on behind it.
  Listen(GameEvents::OnMapDataChanged, &InventoryLayer::ShowSlots);
  Listen(GameEvents::OnBossKilled, &InventoryLayer::ShowWhatWaits);
  Listen(GameEvents::OnPlayerRewardStat, &InventoryLayer::ShowNumbers);

  // From here to OnOwnedEquipmentChanged the events may alter both slots and grid, so they ask for
  // the full, gathered redraw. The others touch one part and redraw just that at once.
  Listen(GameEvents::OnWeaponEquiped, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnWeaponUnEquip, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnArmorEquiped, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnArmorUnEquip, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnUpgradeSlot, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnMergeEquipment, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnOwnedEquipmentChanged, &InventoryLayer::RefreshSoon);
  Listen(GameEvents::OnUpgradeStoneChange, &InventoryLayer::ShowSlots);
  Listen(GameEvents::OnRemainingPetEggCountChanged, &InventoryLayer::ShowWhatWaits);
  Listen(GameEvents::OnDiggingShovelCountChanged, &InventoryLayer::ShowWhatWaits);
  Listen(GameEvents::OnHideLayer, &InventoryLayer::ShowNumbers);  // pets, relics and boosts raise them on other pages
}

void InventoryLayer::InitLayer(std::function<void()> onHideLayer) {
  // Handed on before the data check, so that the callback is registered even when there is nothing
  // to draw.
  CallOnceHidden(std::move(onHideLayer));
  if (!DataManager::PlayerData) return;
  ShowWhatWaits();
  CancelEquipSlotSelection();
  BindSlots();
  Refresh();
  ShowHero();
}

void InventoryLayer::HideLayer() {
  CancelEquipSlotSelection();
  // Leaving counts as having seen everything owned, whether or not it was scrolled into view.
  DataManager::MarkAllOwnedEquipmentsAsSeen();
  LayerBase::HideLayer();
  // The panel with the stat changes is a layer of its own and would otherwise stay up after this
  // one has gone.
  if (const auto layers = LayerManager::Instance(); layers && layers->IsLayerActive(LayerType::StatChange))
    layers->HideStatChangeLayer();
  if (hero_) hero_->Owner().SetActive(false);
}

// ---- what it shows ----

void InventoryLayer::BindSlots() {
  const InventorySlotConfigSO* const rows = Config().InventorySlotConfigSO.Get();
  Bind(weaponInventorySlots, rows ? rows->GetWeaponSlotConfigs() : std::vector<WeaponSlotConfigData>());
  Bind(armorInventorySlots, rows ? rows->GetArmorSlotConfigs() : std::vector<ArmorSlotConfigData>());
}

// Before the next picture, but once for all that a deed changes: a thousand items may be merged at a touch.
void InventoryLayer::RefreshSoon() {
  // The exchange sets the flag and yields its old value: of three events in one pass, the first
  // finds false and starts the task, the other two find true and do nothing.
  if (!std::exchange(refreshIsDue_, true)) Start(RefreshInThisTurn());
}
Task<> InventoryLayer::RefreshInThisTurn() {
  // Taken before the wait, so that a hide in the meantime is noticed.
  const CancelToken untilHidden = UntilHidden();
  co_await NextPass();
  // Cleared before the token is asked. If it stayed set after a hide, RefreshSoon would not start
  // another task when the layer is shown again.
  refreshIsDue_ = false;
  if (!untilHidden.IsCancelled()) Refresh();
}

void InventoryLayer::Refresh() {
  if (!DataManager::PlayerData) return;
  ShowSlots();
  ShowItems();
  // Follows the items, since the preview is laid over the grid cell that shows the sought item.
  ShowSelection();
  ShowNumbers();
}

void InventoryLayer::ShowSlots() {
  // A slot without a record passes null, which SetupData draws as empty or locked. The raw pointer
  // is not kept beyond the call.
  for (const Slots* slots : {&weaponInventorySlots, &armorInventorySlots})
    for (const Ref<InventorySlot>& slot : *slots) slot->SetupData(DataManager::FindSlot(slot->SlotID()).get());
}

void InventoryLayer::ShowItems() {
  std::vector<OwnedItem> items = ItemsNotWorn();
  // Must ask for emptiness before the list is moved into the grid.
  UI_Utility::Switch(emptyObj, items.empty());
  if (inventoryGridScroll) Start(inventoryGridScroll->Initialize(std::move(items)));
}

void InventoryLayer::ShowHero() {
  // The hero is made once and kept; HideLayer merely switches him off, so later openings reuse him
  // and load his equipment anew.
  if (!hero_ && source) hero_ = Instantiate(source)->Get<HandleCharacterPreview>();
  if (!hero_) return;
  hero_->Owner().SetActive(true);
  hero_->LoadPlayerEquipment();
}

void InventoryLayer::ShowNumbers() {
  if (!DataManager::PlayerData) return;
  const PlayerData& player = *DataManager::PlayerData;
  if (hpText)
    hpText->SetText(NumberDisplayUtility::FormatCompactValue(
        static_cast<int64_t>(PlayerNumbers::FinalStat(player, StatType::MaxHealth))));
  if (dpsText) dpsText->SetText(InfinityHelper::FormatValue(PlayerNumbers::CombatPower(player)));
}

// Once the dot has led him to his pets it never comes back: eggs would gather unnoticed, as pickaxes do.
void InventoryLayer::ShowWhatWaits() {
  const auto show = [](const Ref<Text>& label, int count) {
    if (!label) return;
    label->SetText(NumberDisplayUtility::FormatCompactValue(count));
    // The sign is the label's parent, so a count of 0 hides the number together with its
    // background.
    label->Owner().Parent()->SetActive(count > 0);
  };
  const bool hasPets = DataManager::IsPetSystemUnlocked();
  // Dot and egg count exclude each other. With pets unlocked and 3 eggs, a key other than 1 shows
  // the dot and hides the eggs; once it is 1 the dot goes and the sign says 3. With pets locked
  // neither is shown.
  const bool areNews = hasPets && Preferences::GetInt(GameConstant::HasShownPetLayerKey) != 1;
  UI_Utility::Switch(petNotify, areNews);
  show(eggsWaiting, hasPets && !areNews ? DataManager::GetRemainingPetEggCount() : 0);
  show(pickaxesWaiting, DataManager::IsRelicSystemUnlocked() ? DataManager::GetDiggingShovelCount() : 0);
}

// ---- seeking a slot ----

const InventoryLayer::Slots& InventoryLayer::SlotsFor(const OwnedEquipmentData& item) const {
  // Whatever is not armor gets the weapon slots; CanHold then turns away types that are neither.
  return item.EquipmentType == EquipmentType::Armor ? armorInventorySlots : weaponInventorySlots;
}

bool InventoryLayer::CanHold(const InventorySlot& slot, const OwnedEquipmentData& item) const {
  const InventorySlotConfigSO* const rules = Config().InventorySlotConfigSO.Get();
  const bool isWearable = item.EquipmentType == EquipmentType::Weapon || item.EquipmentType == EquipmentType::Armor;
  // Without a config the last rule is skipped rather than failed; type, lock and compatibility
  // still decide.
  return isWearable && slot.IsUnlocked() && EquipmentSlotCatalog::IsCompatible(slot.SlotID(), item.EquipmentType) &&
         (!rules || rules->CanEquipToSlot(slot.SlotID(), &item));
}

bool InventoryLayer::CanSelectEquipSlot(const OwnedEquipmentData& item) const {
  return std::ranges::any_of(SlotsFor(item), [&](const Ref<InventorySlot>& slot) { return CanHold(*slot, item); });
}

bool InventoryLayer::BeginEquipSlotSelection(const OwnedEquipmentData& item) {
  // Runs before the test, so an item that fits nowhere also ends the selection of an earlier one.
  CancelEquipSlotSelection();
  if (!CanSelectEquipSlot(item)) return false;
  // Built from a copy, so the selection does not depend on the caller's reference after the
  // return.
  seeking_ = OwnedEquipmentData(item);
  ShowSelection();
  GameEvents::OnTutorialEquipSelectionStarted(item.InstanceID);
  return true;
}

void InventoryLayer::CancelEquipSlotSelection() {
  seeking_ = nullptr;
  ShowSelection();
}

void InventoryLayer::ShowSelection() {
  for (const Slots* slots : {&weaponInventorySlots, &armorInventorySlots})
    for (const Ref<InventorySlot>& slot : *slots)
      slot->SetSelectionState(static_cast<bool>(seeking_), seeking_ && CanHold(*slot, *seeking_));
  if (!equipSelectionOverlay || !equipSelectionPreviewItem) return;
  const auto copy = equipSelectionPreviewItem->Get<FlyingCopy>();
  // By now the slots have been reset, but overlay and preview stay as they are until the flight is
  // over.
  if (!seeking_ && copy->IsFlying()) return;  // it goes when it has arrived
  const auto isSought = [&](const OwnedItem& item) { return item && item->InstanceID == seeking_->InstanceID; };
  // The search runs only while seeking_ is set, which isSought relies on when it reads the id. A
  // sought item scrolled out of view gives null: the overlay still shows, the preview does not.
  const auto original = seeking_ && inventoryGridScroll ? inventoryGridScroll->FindVisible(isSought) : nullptr;
  equipSelectionOverlay->Owner().SetActive(static_cast<bool>(seeking_));
  equipSelectionPreviewItem->Owner().SetActive(static_cast<bool>(original));
  if (!original) return;
  equipSelectionPreviewItem->SetData(seeking_);
  copy->LayOver(*original->Get<RectTransform>());
}

void InventoryLayer::OnSlotClicked(InventorySlot& slot) {
  if (equipSelectionPreviewItem && equipSelectionPreviewItem->Get<FlyingCopy>()->IsFlying()) return;
  if (seeking_) {
    // The exchange empties seeking_ before the flight begins, so a second touch can't equip the
    // same item again. A slot that can't hold the item ignores the touch and the selection goes
    // on.
    if (CanHold(slot, *seeking_)) Start(FlyAndEquip(std::exchange(seeking_, nullptr), &slot));
    return;
  }
  const auto record = DataManager::FindSlot(slot.SlotID());
  if (const OwnedItem item = record ? DataManager::GetOwnedEquipment(record->EquipmentInsId) : nullptr)
    LayerManager::Instance()->ShowInventoryEquipmentPopupLayer(*item, true, slot.SlotID(), true);
}

// Item and slot come by value, because the coroutine needs them after its wait, when the caller's
// arguments may be gone.
Task<> InventoryLayer::FlyAndEquip(OwnedItem item, Ref<InventorySlot> slot) {
  const auto copy = equipSelectionPreviewItem ? equipSelectionPreviewItem->Get<FlyingCopy>() : nullptr;
  if (copy && copy->Owner().IsActiveInScene()) {
    // The flight starts before ShowSelection, which asks whether the copy is flying to decide if
    // it may be hidden. The call after the wait then clears overlay and preview. If no preview was
    // showing, the item is equipped without a flight.
    Task<> flight = copy->FlyTo(*slot->GetRect());
    ShowSelection();
    co_await flight;
  }
  ShowSelection();
  const auto layers = LayerManager::Instance();
  // Has to be captured before OnEquip, or there would be no old values to compare with.
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::OnEquip(item->InstanceID, slot->SlotID());
  layers->ShowPlayerStatChangeLayer(before);
}

// ---- buttons ----

void InventoryLayer::OnMergeClicked() {
  CancelEquipSlotSelection();
  LayerManager::Instance()->ShowMergeEquipmentLayer();
}
void InventoryLayer::OnLoadoutClicked() {
  CancelEquipSlotSelection();
  LayerManager::Instance()->ShowLoadoutLayer();
}
void InventoryLayer::OnStatsClicked() { LayerManager::Instance()->ShowStatInfoLayer(); }

void InventoryLayer::OnPetsClicked() {
  if (!DataManager::IsPetSystemUnlocked()) return TellToDefeatFirst(Config().GetIdBossUnlockPet());
  // Written before ShowWhatWaits, which reads the key to swap the dot for the egg count.
  Preferences::SetInt(GameConstant::HasShownPetLayerKey, 1);
  Preferences::Flush();
  ShowWhatWaits();
  LayerManager::Instance()->ShowPetLayer();
}
void InventoryLayer::OnRelicsClicked() {
  if (!DataManager::IsRelicSystemUnlocked()) return TellToDefeatFirst(Config().GetIdBossUnlockRelic());
  LayerManager::Instance()->ShowRelicLayer();
}

void InventoryLayer::AutoEquipFor(DamageType damage) {
  if (!DataManager::PlayerData) return;
  CancelEquipSlotSelection();
  const auto layers = LayerManager::Instance();
  const auto before = layers->CapturePlayerStatSnapshot();
  // Two separate statements, so that armor is planned and worn even when the weapons have already
  // improved; calls joined by || would stop after the first success.
  const bool hasBetterWeapons = AutoEquip::Wear(AutoEquip::PlanWeapons(damage, OpenOnes(weaponInventorySlots)));
  const bool hasBetterArmors = AutoEquip::Wear(AutoEquip::PlanArmors(damage, OpenOnes(armorInventorySlots)));
  if (hasBetterWeapons || hasBetterArmors)
    layers->ShowPlayerStatChangeLayer(before);
  else
    layers->ShowFeedbackLayer(
        TextUtility::GetI2(AutoEquip::HasAnyFor(damage) ? "ui_best_is_worn" : "ui_best_is_missing"));
}

// ---- for tutorials ----

Ref<RectTransform> InventoryLayer::TryGetSlotRect(int slotId) const {
  // A negative id finds nothing, whatever ids the slots hold.
  for (const Slots* slots : {&weaponInventorySlots, &armorInventorySlots})
    for (const Ref<InventorySlot>& slot : *slots)
      if (slotId >= 0 && slot->SlotID() == slotId) return slot->GetRect();
  return {};
}
// Passes over weapons that no open slot can take, so the one it points at can really be put on.
Ref<RectTransform> InventoryLayer::TryGetFirstVisibleUnequippedWeaponRect() const {
  const auto item = inventoryGridScroll->FindVisible([&](const OwnedItem& candidate) {
    return candidate && candidate->EquipmentType == EquipmentType::Weapon && CanSelectEquipSlot(*candidate);
  });
  return item ? item->Get<RectTransform>() : nullptr;
}

// ---- how it opens ----

void LayerManager::ShowInventoryLayer(Callback onHideLayer) {
  OpenForTutorial<InventoryLayer>(LayerType::Inventory, std::move(onHideLayer));
  ShowTopbarLayer();
}

}  // namespace game
