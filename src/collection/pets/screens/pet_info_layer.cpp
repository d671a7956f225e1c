/*
 * Shows the page of one pet and lets the player equip, unequip or upgrade it. InitLayer stores the
 * number first, for everything else reads it; then ShowPet draws what stays the same for a pet,
 * and Refresh what changes with its growth. Refresh also runs when stones change or a pet is
 * upgraded, and leaves its result in growth_, from which the price and the upgrade take their
 * costs.
 */
#include "collection/pets/screens/pet_info_layer.h"

#include "collection/rows.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::PetInfoLayer)

namespace game {

void PetInfoLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(petButton, &PetInfoLayer::OnPetClicked);
  OnClick(_btnEquip, &PetInfoLayer::OnClickEquip);
  OnClick(_btnUnEquip, &PetInfoLayer::OnClickUnEquip);
  // The price is a function and not a value, so each time it is asked it reads the present growth_
  // and the present count of stones.
  const auto price = [this] {
    return Price{.Kind = RewardType::PetStone,
                 .Amount = growth_.StoneCost,
                 .Owned = DataManager::GetPetStoneCount(),
                 .CanBeHad = !growth_.IsAtTop};
  };
  _btnUpgrade->Sells(price, [this](const Price&) { OnClickUpgrade(); });
}

void PetInfoLayer::RegisterEvents() {
  Listen(GameEvents::OnPetStoneChange, &PetInfoLayer::Refresh);
  Listen(GameEvents::OnPetUpgraded, &PetInfoLayer::Refresh);
}

void PetInfoLayer::InitLayer(int petId) {
  petId_ = petId;
  ShowPet();
  Refresh();
  _recyclerScroll->JumpToIndex(0);
}

void PetInfoLayer::HideLayer() {
  LayerBase::HideLayer();
  // The preview is hidden, not destroyed, so that ShowPet can use the same one for the next pet.
  if (preview_) preview_->Owner().SetActive(false);
}

// ---- what it shows ----

void PetInfoLayer::ShowPet() {
  const ConfigHolder& config = Config();
  const PetConfig* const pet = config.GetPetConfig(petId_);
  if (!pet) return;
  _namePetText->SetText(TextUtility::GetI2(pet->Name));
  ShowRarity(pet->Rarity);
  // If there are no reward assets, or they have no icon for this pet, the former picture stays.
  if (const auto icon = config.RewardItemSO ? config.RewardItemSO->GetIcon(RewardType::Pet, petId_) : nullptr)
    _iconFragment->SetSprite(icon);
  // Made when a pet is first shown, and kept from then on.
  if (!preview_) preview_ = Instantiate(preview)->Get<PetEquipPreview>();
  preview_->Owner().SetActive(true);
  preview_->ShowPet(petId_);
}

void PetInfoLayer::Refresh() {
  const PetConfig* const pet = Config().GetPetConfig(petId_);
  if (!pet) return;
  growth_ = Growth::OfPet(petId_);
  const bool isEquipped = DataManager::IsPetEquipped(petId_);
  // A pet that the player neither owns nor has equipped gets neither of the two buttons.
  _btnEquip->Owner().SetActive(growth_.IsOwned && !isEquipped);
  _btnUnEquip->Owner().SetActive(isEquipped);
  RefreshPetBonuses(*pet);
  ShowGrowth(_stoneUpgradeText);
  LoadData(*pet, growth_.Level);
}

void PetInfoLayer::RefreshPetBonuses(const PetConfig& pet) {
  std::vector<EquipmentStatBonus> bonuses;
  for (const EquipmentStatBonus& bonus : pet.StatBonuses) bonuses.push_back(BonusAt(growth_.Level, bonus, pet));
  ShowBonuses(_petBonuses, bonuses);
}

void PetInfoLayer::LoadData(const PetConfig& pet, int level) {
  const float height = _recyclerScroll->GetHeightData(CellType::SimpleRow);
  _recyclerScroll->Initialize(RowsOfLevels(pet.LevelStatBonuses, level, height));
}

// ---- touches ----

void PetInfoLayer::OnClickEquip() {
  Close();
  // Nothing is equipped yet: PetLayer hears this and waits until the player has chosen a slot.
  GameEvents::OnEnterPetEquipMode(petId_);
}

void PetInfoLayer::OnClickUnEquip() {
  Close();
  const auto layers = LayerManager::Instance();
  // The stats must be captured before the pet is taken off, or there would be no difference left
  // to show.
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::UnEquipPetByPetID(petId_);
  layers->ShowPlayerStatChangeLayer(before);
}

void PetInfoLayer::OnClickUpgrade() {
  // RegisterEvents listens for stones and upgrades but not for fragments, so this count can be
  // older than the rest of growth_.
  growth_.Fragments = Growth::OfPet(petId_).Fragments;  // some may have come meanwhile
  Upgrade(DataManager::GetPetStoneCount(), "ui_not_enough_upgrade_stones", [this] {
    DataManager::UpgradePet(petId_, growth_.FragmentCost, growth_.StoneCost);
    preview_->Play();
  });
}

// ---- how it opens ----

void LayerManager::ShowPetInfoLayer(int petId) { Open<PetInfoLayer>(LayerType::PetInfoLayer, petId); }

}  // namespace game
