#include "collection/pets/screens/pet_cells.h"

#include "collection/growth.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/collection/data_manager_pets.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"

COMPONENT(game::PetInfo)
COMPONENT(game::PetElementsScroll)
COMPONENT(game::SimpleCell)
COMPONENT(game::LevelStatBonusUI)

namespace game {

// ---- PetInfo ----

void PetInfo::OnCreated() {
  if (_btnOpenInfo) _btnOpenInfo->onClick.Add(this, &PetInfo::OnClickOpenInfo);
}
void PetInfo::OnEnabled() { heard_.Add(GameEvents::OnPetUpgraded, this, &PetInfo::OnPetUpgraded); }

void PetInfo::SetData(int petId) {
  petId_ = petId;
  UpdateUI();
}

void PetInfo::UpdateUI() {
  const ConfigHolder& config = Config();
  const PetConfig* const pet = config.GetPetConfig(petId_);
  if (!pet) return;
  const Growth growth = Growth::OfPet(petId_);
  if (const auto icon = config.RewardItemSO ? config.RewardItemSO->GetIcon(RewardType::Pet, petId_) : nullptr)
    _petIcon->SetSprite(icon);
  _petIcon->SetColor(growth.IsOwned ? Color() : unknownColor);
  _rarityIcon->SetSprite(config.GetRaritySprite(pet->Rarity));
  _level->SetText(Format("Lv.{0}", growth.Level));
  _progressText->SetText(growth.IsAtTop ? "MAX" : Format("{0}/{1}", growth.Fragments, growth.FragmentCost));
  _progressBar->SetFillAmount(growth.Progress());
  _level->Owner().SetActive(growth.IsOwned);
  _progressBarContainer->SetActive(growth.IsOwned);
  _upgradeIcon->SetActive(growth.IsOwned && !growth.IsAtTop && growth.HasFragments());
  _equipIcon->SetActive(DataManager::IsPetEquipped(petId_));
}

void PetInfo::OnClickOpenInfo() {
  if (petId_ > 0) LayerManager::Instance()->ShowPetInfoLayer(petId_);
}

// ---- PetElementsScroll ----

void PetElementsScroll::SetData(const IRecyclerData& row) {
  const auto& pets = static_cast<const FourRowData&>(row);
  for (size_t i = 0; i < _petInfos.size(); ++i) {
    const bool isFilled = static_cast<int>(i) < pets.ValidCount;
    _petInfos[i]->Owner().SetActive(isFilled);
    if (isFilled) _petInfos[i]->SetData(pets.RowIds[i]);
  }
}

// ---- LevelStatBonusUI ----

void LevelStatBonusUI::SetData(const IRecyclerData& row) {
  const auto& bonus = static_cast<const PetLevelBonusRow&>(row);
  SetData(bonus.LevelStatBonus, bonus.IsUnlocked);
}

void LevelStatBonusUI::SetData(const LevelStatBonus& levelStatBonus, bool isUnlocked) {
  const EquipmentStatBonus& bonus = levelStatBonus.StatBonus;
  const bool isPercent = bonus.ModifierType == StatModifierType::PercentAdd;
  _levelText->SetText(Format("{0}", levelStatBonus.Level));
  _statBonusText->SetText(FormatLocal(isPercent ? "{0:0.##}% {1}" : "{0:0.##} {1}", bonus.Value * (isPercent ? 100 : 1),
                                      TextUtility::GetI2(EquipmentStatBonusFormatter::GetStatName(bonus.StatType))));
  _lockImage->SetActive(!isUnlocked);
}

}  // namespace game
