/*
 * Lets the player pick alike items, shows what they would become and merges them, by hand or all
 * at once. Rebuild is the centre: picks, filters and equipment events change the state and then
 * call it, and it draws list, buttons and details from the save, selection_ and filter_. A pick
 * first flies a copy of the item to its slot and only then changes the selection. A merge passes
 * through MergeIfSure, which may ask the player, to Merge, which changes the save, reports to
 * analytics and opens the result.
 */
#include "screens/merge/merge_layer.h"

#include <algorithm>
#include <map>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/reward_item.h"
#include "core/flag_guard.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_merge.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/loadout_data.h"
#include "screens/inventory/equipment_card.h"
#include "screens/merge/merge_census.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::MergeEquipmentLayer)

namespace game {

namespace {

constexpr int Needed = MergeEquipmentSelectionState::RequiredCount;

bool IsWorn(const OwnedEquipmentData& item) { return static_cast<bool>(FindSlotHolding(item, -1)); }
// What to ask before they are merged; empty when nobody will miss them.
std::string WarningAbout(const std::vector<MergeList::InstanceIds>& groups) {
  std::string warning;
  for (const MergeList::InstanceIds& group : groups)
    for (const std::string& id : group) {
      const OwnedItem item = DataManager::GetOwnedEquipment(id);
      // A worn item settles the question at once, even when a loadout was found before. A loadout
      // only fills in the text, and the search goes on in case a worn item follows.
      if (item && IsWorn(*item)) return TextUtility::GetI2("ui_warning_forge");
      if (const LoadoutData* const loadout = LoadoutPrefsManager::FindWith(id))
        warning = TextUtility::GetI2Format("ui_warning_forge_loadout", loadout->Name);
    }
  return warning;
}

bool IsInTutorial() {
  const auto tutorials = TutorialManager::Instance();
  return tutorials && tutorials->CurrentTutorialType != TutorialType::None;
}

RewardItem AsReward(const OwnedEquipmentData& item) {
  const auto known = EquipmentDisplayData::Of(item);
  return {.RewardType = item.EquipmentType == EquipmentType::Armor ? RewardType::Armor : RewardType::Weapon,
          .ItemId = item.EquipmentId,
          .Quantity = 1,
          .Rarity = known ? known->Rarity : Rarity::Common};
}

// Each kind once, with its number: there may be hundreds.
std::vector<RewardItem> AsRewards(const std::vector<OwnedItem>& items) {
  std::vector<RewardItem> rewards;
  std::map<std::pair<EquipmentType, int>, size_t> places;
  for (const OwnedItem& item : items) {
    // For a new kind the size is the index that the next push_back fills; for a known one
    // try_emplace changes nothing and returns the old place. Items A, B, A give A twice and B
    // once, in the order of their first appearance.
    const auto [place, isNew] = places.try_emplace({item->EquipmentType, item->EquipmentId}, rewards.size());
    if (isNew)
      rewards.push_back(AsReward(*item));
    else
      ++rewards[place->second].Quantity;
  }
  return rewards;
}

}  // namespace

// ---- coming and going ----

void MergeEquipmentLayer::OnCreated() {
  LayerBase::OnCreated();
  // The price is worked out from the selection of the moment, so ShowButtons refreshes the button
  // at each rebuild.
  mergeButton->Sells([this] { return Price::Picked(CanMerge()); }, [this](const Price&) { OnMergeClicked(); });
  autoMergeButton->Sells([] { return Price::Picked(true); }, [this](const Price&) { OnMergeAllClicked(); });
  filterPanelView->AllToggled.Add(this, &MergeEquipmentLayer::OnAllToggled);
  filterPanelView->DamageTypeToggled.Add(this, &MergeEquipmentLayer::OnDamageTypeToggled);
  filterPanelView->ArmorTypeToggled.Add(this, &MergeEquipmentLayer::OnArmorTypeToggled);
}

void MergeEquipmentLayer::RegisterEvents() {
  // Cells and slots show whether an item is worn, so they are drawn again whenever that changes.
  Listen(GameEvents::OnWeaponEquiped, &MergeEquipmentLayer::Rebuild);
  Listen(GameEvents::OnWeaponUnEquip, &MergeEquipmentLayer::Rebuild);
  Listen(GameEvents::OnArmorEquiped, &MergeEquipmentLayer::Rebuild);
  Listen(GameEvents::OnArmorUnEquip, &MergeEquipmentLayer::Rebuild);
}

void MergeEquipmentLayer::InitLayer() {
  selection_.Reset();
  // Matches the selection that was just emptied, so the rebuild below finds no change and sends no
  // event.
  couldMerge_ = false;
  filter_ = {};
  StopPick();
  // Has to be done here: with nothing picked, ShowDetails changes only the panel's state and
  // leaves the old contents.
  detailPanelView->Clear();
  filterPanelView->SetPanelVisible(false);
  Rebuild();
}

void MergeEquipmentLayer::HideLayer() {
  // Hides a copy that is still flying; Pick returns without touching it once the layer was hidden.
  StopPick();
  LayerBase::HideLayer();
}

// ---- what it shows ----

void MergeEquipmentLayer::Rebuild() {
  // Events that arrive during a merge would draw a save that is still changing. Merge calls this
  // itself once the flag is down.
  if (isMerging_) return;
  const std::vector<OwnedItem> mergeable =
      DataManager::PlayerData
          ? MergeList::Mergeable(EquipmentSortHelper::Sort(DataManager::GetOwnedEquipments(), sortMode))
          : std::vector<OwnedItem>();
  // Comes before all drawing, since list, buttons and details read the selection. It gets the
  // unfiltered list, so that a picked item hidden by the filter doesn't look as if it were gone.
  selection_.Sync(mergeable);
  filterPanelView->RefreshSelection(filter_);
  ShowItems(mergeable);
  ShowButtons(mergeable);
  ShowDetails();
}

MergeEquipmentViewData MergeEquipmentLayer::ViewDataOf(const OwnedEquipmentData& item) const {
  return {.OwnedEquipment = item, .IsEquipped = IsWorn(item), .OnClick = {}};
}

void MergeEquipmentLayer::ShowItems(const std::vector<OwnedItem>& mergeable) {
  std::vector<OwnedItem> shown;
  // The filter narrows only the cells. The buttons and the merging of all groups look past it, so
  // there may be something to merge while the list is empty.
  std::ranges::copy_if(mergeable, std::back_inserter(shown),
                       [this](const OwnedItem& item) { return filter_.Shows(*item); });
  std::vector<MergeEquipmentViewData> cells;
  cells.reserve(shown.size());
  for (const MergeList::Entry& entry : MergeList::Order(shown, selection_)) {
    MergeEquipmentViewData cell = ViewDataOf(*entry.Item);
    cell.IsSelected = selection_.Contains(entry.Item->InstanceID);
    cell.IsInteractable = selection_.CanInteractWith(*entry.Item);
    // The mark helps to find a first item; as soon as one is picked, it goes from all cells.
    cell.CanNotifyMerge = entry.HasCompleteGroup && selection_.SelectedCount() == 0;
    cell.OnClick = [this](const MergeEquipmentViewData& data) { OnItemClicked(data); };
    cells.push_back(std::move(cell));
  }
  emptyObj->SetActive(cells.empty());
  Start(inventoryGridScroll->Initialize(std::move(cells)));
}

void MergeEquipmentLayer::ShowButtons(const std::vector<OwnedItem>& mergeable) {
  const bool canMerge = CanMerge();
  mergeButton->Refresh();
  autoMergeButton->Refresh();
  const bool hasThreeAlike = !MergeList::CompleteGroups(mergeable).empty();
  // Merging everything is offered only while nothing is picked, so the two ways to merge don't
  // mix.
  autoMergeButton->Owner().SetActive(selection_.SelectedCount() == 0 && hasThreeAlike);
  hint->SetTerm(hasThreeAlike ? "ui_merge_pick" : "ui_merge_find");
  // The exchange stores the new value and returns the old one, so only a change is told: rebuilds
  // with false, false, true send a single event.
  if (std::exchange(couldMerge_, canMerge) != canMerge) GameEvents::OnMergeEquipmentSelectionChanged(canMerge);
}

void MergeEquipmentLayer::ShowDetails() {
  if (selection_.SelectedCount() == 0)  // what it shows is still seen while it leaves
    return detailPanelView->RefreshDetailState(MergeEquipmentDetailState::EmptySelection);
  ShowPicked();
  ShowNext();
  detailPanelView->RefreshDetailState(CanMerge() ? MergeEquipmentDetailState::ReadyToMerge
                                                 : MergeEquipmentDetailState::InsufficientSelection);
}

void MergeEquipmentLayer::ShowPicked() {
  MergeEquipmentDetailPanelView::Slots slots;
  // Every slot gets an entry, empty if it holds no item, so that positions in the list match the
  // slots: one pick in three slots gives one filled entry and two empty ones.
  for (int slot = 0; slot < detailPanelView->SelectedSlotCount(); ++slot) {
    const auto id = selection_.GetSelectedInstanceIdAt(slot);
    const OwnedItem item = id ? DataManager::GetOwnedEquipment(*id) : nullptr;
    slots.emplace_back();
    if (!item) continue;
    slots.back() = ViewDataOf(*item);
    slots.back()->OnClick = [this](const MergeEquipmentViewData& data) { OnSlotClicked(data); };
  }
  // For the slots still empty: the kind that is being collected, without an instance and not
  // clickable.
  MergeEquipmentViewData placeholder{.OwnedEquipment = KindOfPicked(), .IsInteractable = false, .OnClick = {}};
  detailPanelView->RefreshSelectedEquipmentItems(slots, placeholder);
}

void MergeEquipmentLayer::ShowNext() {
  const OwnedEquipmentData kind = KindOfPicked(), next = NextItem();
  // The next item isn't owned yet, so a click on it tells about the kind and leaves the selection
  // alone.
  detailPanelView->RefreshNextEquipmentItem({.OwnedEquipment = next, .OnClick = &MergeEquipmentLayer::TellAbout});
  detailPanelView->RefreshStatChanges(MergeEquipmentStatChangeBuilder::Build(kind.EquipmentType, kind.EquipmentId,
                                                                             next.EquipmentType, next.EquipmentId, 1));
  detailPanelView->RefreshUnlockedBonuses(EquipmentRarityStatBonusPreviewBuilder::BuildNew(next));
}

void MergeEquipmentLayer::TellAbout(const MergeEquipmentViewData& data) {
  LayerManager::Instance()->ShowEquipmentInfoLayer(data.OwnedEquipment, -1);
}

OwnedEquipmentData MergeEquipmentLayer::KindOfPicked() const {
  return {.EquipmentId = selection_.SelectedEquipmentId(),
          .EquipmentType = selection_.SelectedEquipmentType(),
          .InstanceID = ""};
}
OwnedEquipmentData MergeEquipmentLayer::NextItem() const {
  OwnedEquipmentData next = KindOfPicked();
  int id;
  const bool isThere = DataManager::TryGetNextMergedEquipmentId(Config(), next.EquipmentType, next.EquipmentId, id);
  // The variable has no value unless the call succeeded, so it is read only then. Zero stands for
  // a kind that has no next one, and CanMerge tests for it.
  next.EquipmentId = isThere ? id : 0;
  return next;
}
bool MergeEquipmentLayer::CanMerge() const {
  // The full number isn't enough: a kind at the end of its line has nothing to become.
  return selection_.SelectedCount() == Needed && NextItem().EquipmentId > 0;
}

// ---- the filter ----

void MergeEquipmentLayer::ResetFilterState() {
  filter_ = {};
  Rebuild();
}
void MergeEquipmentLayer::OnAllToggled() {
  filter_.ToggleAll();
  Rebuild();
}
void MergeEquipmentLayer::OnDamageTypeToggled(DamageType type) {
  filter_.Toggle(type);
  Rebuild();
}
void MergeEquipmentLayer::OnArmorTypeToggled(ArmorType type) {
  filter_.Toggle(type);
  Rebuild();
}

// ---- picking ----

void MergeEquipmentLayer::OnItemClicked(const MergeEquipmentViewData& data) {
  const OwnedEquipmentData& item = data.OwnedEquipment;
  // One flight at a time. The selection grows only on landing, so a second pick in the meantime
  // would aim at the same slot.
  if (mergeSelectionPreviewItem->Get<FlyingCopy>()->IsFlying()) return;
  // A picked item is still in the list; clicking it there gives it back, just like a click on its
  // slot.
  if (selection_.Contains(item.InstanceID)) return OnSlotClicked(data);
  if (selection_.CanInteractWith(item)) Start(Pick(item));
}

void MergeEquipmentLayer::OnSlotClicked(const MergeEquipmentViewData& data) {
  selection_.Deselect(data.OwnedEquipment.InstanceID);
  Rebuild();
}

// The item is taken by value, because the task goes on after the cell's data may have been
// replaced.
Task<> MergeEquipmentLayer::Pick(OwnedEquipmentData item) {
  const CancelToken untilHidden = UntilHidden();
  const int slot = selection_.GetTargetSelectedSlotIndex(detailPanelView->SelectedSlotCount());
  const Ref<RectTransform> from = inventoryGridScroll->TryGetVisibleItemRect(item.InstanceID),
                           to = detailPanelView->SlotRect(slot);
  // Noted before Add raises the count. After the first pick the list goes back to its top.
  const bool isFirst = selection_.SelectedCount() == 0;
  // An item out of sight, or one without a slot to fly to, is picked without the flight.
  if (from && to) {
    const auto copy = mergeSelectionPreviewItem->Get<FlyingCopy>();
    copy->Owner().SetActive(true);
    mergeSelectionPreviewItem->SetData({.OwnedEquipment = item, .OnClick = {}});
    copy->LayOver(*from);
    co_await copy->FlyTo(*to);
    // The layer was hidden during the flight. HideLayer has put the copy away already, and a
    // selection made now would turn up in a screen the player has left.
    if (untilHidden.IsCancelled()) co_return;
    StopPick();
  }
  if (!selection_.CanInteractWith(item)) co_return;  // others were given back, or merged, in the meantime
  selection_.Add(item);
  Rebuild();
  if (isFirst) inventoryGridScroll->JumpTo(0);
}

void MergeEquipmentLayer::StopPick() { mergeSelectionPreviewItem->Owner().SetActive(false); }

// ---- merging ----

void MergeEquipmentLayer::OnMergeAllClicked() {
  // Groups come from everything owned, the rarest first, whatever filter or order the list shows.
  Start(MergeIfSure(
      MergeList::CompleteGroups(EquipmentSortHelper::SortByRarityDescending(DataManager::GetOwnedEquipments())), true));
}

// The groups are held by value, as the answer may come long after the caller has returned.
Task<> MergeEquipmentLayer::MergeIfSure(std::vector<InstanceIds> groups, bool isAutoMerge) {
  // A tutorial silences the question only for merging all; items picked by hand are still asked
  // about.
  const std::string warning = isAutoMerge && IsInTutorial() ? "" : WarningAbout(groups);
  if (!warning.empty()) {
    const bool yes = co_await Ask(warning);
    if (!yes) co_return;
  }
  Merge(groups, isAutoMerge);
}

void MergeEquipmentLayer::Merge(const std::vector<InstanceIds>& groups, bool isAutoMerge) {
  // Copied before the merge uses the items up, because the census and the result screen need them
  // afterwards.
  std::vector<std::vector<OwnedEquipmentData>> inputs(groups.size());
  for (size_t i = 0; i < groups.size(); ++i)
    for (const std::string& id : groups[i])
      if (const OwnedItem item = DataManager::GetOwnedEquipment(id)) inputs[i].push_back(*item);
  std::vector<OwnedItem> results;
  {
    // Lives only in this block: while it is set, Rebuild returns at once, and the call further
    // down has to work.
    const FlagGuard merging(isMerging_);
    results = DataManager::MergeGroups(groups, Needed);
  }
  std::vector<OwnedItem> made;
  MergeEquipmentResultLayerData last;
  MergeCensus census;
  for (size_t i = 0; i < groups.size(); ++i) {
    // Results stand in the order of the groups. An empty one means that its group was not merged,
    // so it is neither counted nor shown.
    if (!results[i]) continue;
    census.AddUsed(inputs[i]);
    census.AddMade(*results[i]);
    made.push_back(results[i]);
    // Overwritten by each merged group. ShowResult uses it only when a single item was made, and
    // then it belongs to that one.
    last = {.MergedEquipment = *results[i],
            .SourceEquipmentType = inputs[i][0].EquipmentType,
            .SourceEquipmentId = inputs[i][0].EquipmentId,
            .DisplaySlotLevel = 1,
            .SelectedEquipments = inputs[i]};
  }
  // Nothing was merged, so there is no sound and no report, and the selection stays as it was.
  if (made.empty()) return;
  SoundManager::Play(AudioClipName::MergeItem);
  census.Send(isAutoMerge);
  // The picked items may just have been used up, so the selection is emptied before the list is
  // drawn from the new save and the result opens on top.
  selection_.Reset();
  Rebuild();
  ShowResult(made, last);
}

void MergeEquipmentLayer::ShowResult(const std::vector<OwnedItem>& made,
                                     const MergeEquipmentResultLayerData& last) const {
  // A single item gets its own screen with what went into it; several are shown as rewards, alike
  // ones joined into one with a number.
  if (made.size() == 1) return LayerManager::Instance()->ShowMergeEquipmentResultLayer(last);
  LayerManager::Instance()->ShowRewardLayer(AsRewards(made));
}

// ---- for tutorials ----

Ref<RectTransform> MergeEquipmentLayer::TryGetItemRectByIndex(int dataIndex) const {
  return inventoryGridScroll->TryGetItemRectByIndex(dataIndex);
}
bool MergeEquipmentLayer::IsIndexSelected(int dataIndex) const {
  const MergeEquipmentViewData* const data = inventoryGridScroll->GetDataByIndex(dataIndex);
  // An index without data counts as not selected.
  return data && selection_.Contains(data->OwnedEquipment.InstanceID);
}

// ---- how it opens ----

void LayerManager::ShowMergeEquipmentLayer() { OpenForTutorial<MergeEquipmentLayer>(LayerType::MergeEquipment); }

}  // namespace game
