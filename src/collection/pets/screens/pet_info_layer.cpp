#include "collection/pets/screens/pet_info_layer.h"

#include "collection/rows.h"
#include "config/assets/economy_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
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
  if (preview_) preview_->Owner().SetActive(false);
}

// ---- what it shows ----

void PetInfoLayer::ShowPet() {
  const ConfigHolder& config = Config();
  const PetConfig* const pet = config.GetPetConfig(petId_);
  if (!pet) return;
  _namePetText->SetText(TextUtility::GetI2(pet->Name));
  _rarityText->SetText(TextUtility::GetI2(NameOf(pet->Rarity)));
  _rarityTopImage->SetSprite(config.GetRarityTitleSprite(pet->Rarity));
  if (const auto rarity = static_cast<size_t>(pet->Rarity); rarity < _rarityTopSprites.size())
    _rarityIconImage->SetSprite(_rarityTopSprites[rarity]);
  if (const auto icon = config.RewardItemSO ? config.RewardItemSO->GetIcon(RewardType::Pet, petId_) : nullptr)
    _iconFragment->SetSprite(icon);
  if (!preview_) preview_ = Instantiate(preview)->Get<PetEquipPreview>();
  preview_->Owner().SetActive(true);
  preview_->ShowPet(petId_);
}

void PetInfoLayer::Refresh() {
  const PetConfig* const pet = Config().GetPetConfig(petId_);
  if (!pet) return;
  growth_ = Growth::OfPet(petId_);
  const bool isEquipped = DataManager::IsPetEquipped(petId_);
  for (const Ref<SceneObject>& part : _ownObjects) part->SetActive(growth_.IsOwned);
  for (const Ref<SceneObject>& part : notOwnObjects) part->SetActive(!growth_.IsOwned);
  _btnEquip->Owner().SetActive(growth_.IsOwned && !isEquipped);
  _btnUnEquip->Owner().SetActive(isEquipped);
  RefreshPetBonuses(*pet);
  ShowGrowth();
  LoadData(*pet, growth_.Level);
}

void PetInfoLayer::RefreshPetBonuses(const PetConfig& pet) {
  for (size_t i = 0; i < _petBonuses.size(); ++i) {
    if (i >= pet.StatBonuses.size()) {
      _petBonuses[i]->Hide();
      continue;
    }
    const EquipmentStatBonus& bonus = pet.StatBonuses[i];
    std::string value = BonusText(BonusAt(growth_.Level, bonus, pet));
    if (growth_.IsOwned && !growth_.IsAtTop)
      value += Format("  <sprite name=\"more\" color=#7be04e> <color=#3c9a2c>{0}</color>",
                      BonusText(BonusAt(growth_.Level + 1, bonus, pet)));
    _petBonuses[i]->Show(bonus.StatType, value);
  }
}

void PetInfoLayer::ShowGrowth() {
  _levelText->SetText(Format("Lv.{0}", growth_.Level));
  _levelProgressText->SetText(growth_.IsAtTop ? "MAX" : Format("{0}/{1}", growth_.Fragments, growth_.FragmentCost));
  _levelProgressText->SetColor(growth_.IsAtTop || growth_.HasFragments() ? _sufficientColor : _insufficientColor);
  _levelProgressImage->SetFillAmount(growth_.Progress());
  _btnUpgrade->Refresh();
  if (growth_.IsAtTop) _stoneUpgradeText->SetText("MAX");
}

void PetInfoLayer::LoadData(const PetConfig& pet, int level) {
  const float height = _recyclerScroll->GetHeightData(CellType::SimpleRow);
  _recyclerScroll->Initialize(RowsOfLevels(pet.LevelStatBonuses, level, height));
}

// ---- touches ----

void PetInfoLayer::OnClickEquip() {
  Close();
  GameEvents::OnEnterPetEquipMode(petId_);
}

void PetInfoLayer::OnClickUnEquip() {
  Close();
  const auto layers = LayerManager::Instance();
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::UnEquipPetByPetID(petId_);
  layers->ShowPlayerStatChangeLayer(before);
}

void PetInfoLayer::OnClickUpgrade() {
  const auto layers = LayerManager::Instance();
  growth_.Fragments = Growth::OfPet(petId_).Fragments;  // some may have come meanwhile
  if (!growth_.HasFragments()) return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_not_enough_upgrade_fragments"));
  if (DataManager::GetPetStoneCount() < growth_.StoneCost)
    return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_not_enough_upgrade_stones"));
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::UpgradePet(petId_, growth_.FragmentCost, growth_.StoneCost);
  if (const auto sounds = SoundManager::Instance()) sounds->PlayOneShot(AudioClipName::LevelUp);
  upgradeStars->Restart();
  preview_->Play();
  layers->ShowPlayerStatChangeLayer(before);
}

// ---- how it opens ----

void LayerManager::ShowPetInfoLayer(int petId) { Open<PetInfoLayer>(LayerType::PetInfoLayer, petId); }

}  // namespace game
