/*
 * Runs the pet page: the slots with their totals, the list of the collection, and the search for a
 * slot. Refresh draws slots and totals at once, but builds the list only while its tab is shown;
 * otherwise it marks it as old, and OnTabChosen builds it later. A search lasts as long as
 * seeking_ is above zero: SeekSlotFor begins it, and a click on a slot hands the pet to
 * FlyAndEquip, which equips it after the copy has flown there.
 */
#include "collection/pets/screens/pet_layer.h"

#include <algorithm>

#include "collection/rows.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/widgets/flying_copy.h"

COMPONENT(game::PetLayer)

namespace game {

namespace {

// The order matters: these are the numbers 0 and 1 by which the tabs are shown and reported.
enum Tab { Collection, Summoning };

using Pets = std::vector<const PetConfig*>;

std::vector<int> IdsOf(const Pets& pets) {
  std::vector<int> ids;
  for (const PetConfig* const pet : pets) ids.push_back(pet->Id);
  return ids;
}

}  // namespace

// ---- coming and going ----

void PetLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(_btnCancelEquipMode, &PetLayer::CancelEquipMode);
  tabs->OnChosen.Add(this, &PetLayer::OnTabChosen);
  // Slots count from 1, and every handler keeps its own copy of the number: the first gets 1, the
  // second 2.
  for (int slotId = 1; const Ref<PetSlot>& slot : stage->Slots())
    slot->GetButton()->onClick.Add(
        this, [this, id = slotId++] { OnSlotClicked(id); }, 0);
}

void PetLayer::RegisterEvents() {
  Listen(GameEvents::OnPetAdded, &PetLayer::Refresh);
  Listen(GameEvents::OnPetFragmentAdded, &PetLayer::Refresh);
  // An upgrade needs no new list, because each PetInfo hears of it and redraws itself; only the
  // totals are left to do.
  Listen(GameEvents::OnPetUpgraded, &PetLayer::RefreshEquippedPetBonuses);
  Listen(GameEvents::OnPetEquiped, &PetLayer::Refresh);
  Listen(GameEvents::OnPetUnEquiped, &PetLayer::Refresh);
  Listen(GameEvents::OnEnterPetEquipMode, &PetLayer::SeekSlotFor);
}

void PetLayer::InitLayer() {
  CancelEquipMode();
  // The tab has to be chosen before Refresh, which would otherwise find another one shown and only
  // mark the list as old.
  tabs->Show(Collection);
  Refresh();
  _recyclerScroll->JumpToIndex(0);
}

void PetLayer::HideLayer() {
  CancelEquipMode();
  LayerBase::HideLayer();
  stage->Hide();
}

void PetLayer::GoToEggs() { tabs->Show(Summoning); }

void PetLayer::OnTabChosen(int tab) {
  CancelEquipMode();
  // A list that is still current is left alone, and so is the place to which it was scrolled.
  if (tab != Collection || !collectionIsOld_) return;
  LoadData();
  _recyclerScroll->JumpToIndex(0);
}

// ---- what it shows ----

void PetLayer::Refresh() {
  stage->Show(*DataManager::PlayerData);
  RefreshEquippedPetBonuses();
  collectionIsOld_ = tabs->Shown() != Collection;
  if (!collectionIsOld_) LoadData();
}

void PetLayer::LoadData() {
  collectionIsOld_ = false;
  Pets owned, others;
  for (const PetConfig& pet : Config().GetAllPetConfigs())
    (DataManager::HasPet(pet.Id) ? owned : others).push_back(&pet);
  // Equipped pets come first, whatever their rarity; within both groups the rarer ones lead. The
  // sort is stable, so equals keep the order of the config.
  std::ranges::stable_sort(owned, std::ranges::greater(), [](const PetConfig* pet) {
    return std::pair(DataManager::IsPetEquipped(pet->Id), pet->Rarity);
  });
  std::ranges::stable_sort(others, std::ranges::greater(), &PetConfig::Rarity);

  std::vector<RecyclerRow> rows;
  constexpr float WithoutBars = 0.82f;
  const float height = _recyclerScroll->GetHeightData(CellType::FourRow);
  AddRowsOfFour(rows, IdsOf(owned), height);
  rows.push_back(std::make_shared<SimpleRecyclerData>(_recyclerScroll->GetHeightData(CellType::SimpleRow)));
  // Cells of pets not owned hide their progress bar, so their rows are lower: a height of 200
  // becomes 164.
  AddRowsOfFour(rows, IdsOf(others), height * WithoutBars);
  _recyclerScroll->Initialize(std::move(rows));
}

void PetLayer::RefreshEquippedPetBonuses() { totals->Show(*DataManager::PlayerData); }

// ---- seeking a slot ----

void PetLayer::SeekSlotFor(int petId) {
  seeking_ = petId;
  ShowSelection();
}

void PetLayer::ShowSelection() {
  const bool isSeeking = seeking_ > 0;
  for (const Ref<PetSlot>& slot : stage->Slots()) slot->Call(isSeeking);
  const auto copy = chosen->Get<FlyingCopy>();
  if (!isSeeking && copy->IsFlying()) return;  // it goes when it has arrived
  const Ref<PetInfo> original = isSeeking ? FindVisible(seeking_) : nullptr;
  _btnCancelEquipMode->Owner().SetActive(isSeeking);
  // If the list has no cell for the pet at the moment, there is nothing to lay the copy over, and
  // it stays hidden.
  chosen->Owner().SetActive(static_cast<bool>(original));
  if (!original) return;
  chosen->SetData(seeking_);
  copy->LayOver(*original->Get<RectTransform>());
}

Ref<PetInfo> PetLayer::FindVisible(int petId) const {
  for (const Ref<PetInfo>& cell : _recyclerScroll->Content->Owner().GetAllInChildren<PetInfo>())
    if (cell->Id() == petId) return cell;
  return {};
}

void PetLayer::OnSlotClicked(int slotId) {
  // While a copy is flying its pet is not equipped yet, so further clicks are ignored.
  if (chosen->Get<FlyingCopy>()->IsFlying()) return;
  // The search is ended by the exchange before FlyAndEquip runs, so ShowSelection already finds no
  // pet seeking when it is called from there.
  if (seeking_ > 0)
    Start(FlyAndEquip(std::exchange(seeking_, 0), slotId));
  else if (const int pet = PetIn(slotId, *DataManager::PlayerData))
    LayerManager::Instance()->ShowPetInfoLayer(pet);
}

Task<> PetLayer::FlyAndEquip(int petId, int slotId) {
  const auto copy = chosen->Get<FlyingCopy>();
  // Without a visible copy there is no flight, and the pet is equipped straight away.
  if (chosen->Owner().IsActiveInScene()) {
    Task<> flight = copy->FlyTo(*stage->Slots()[static_cast<size_t>(slotId - 1)]->Get<RectTransform>());
    // This stops the slots from calling. The copy must already count as flying here, or it would
    // be hidden before its flight.
    ShowSelection();
    co_await flight;
  }
  // Now that the copy has arrived, this call hides it together with the cancel button.
  ShowSelection();
  const auto layers = LayerManager::Instance();
  // Taken before the pet is equipped, so that the layer can compare the stats with those after it.
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::EquipPet(petId, slotId);
  layers->ShowPlayerStatChangeLayer(before);
}

// ---- how it opens ----

void LayerManager::ShowPetLayer() {
  Open<PetLayer>(LayerType::PetLayer);
  ShowTopbarLayer();
}

}  // namespace game
