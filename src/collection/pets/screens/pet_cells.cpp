/*
 * Fills the cells of the pet collection. A PetInfo draws itself from the config and the player's
 * progress, both when it is enabled and when its own pet is upgraded, and leads to that pet's
 * page.
 */
#include "collection/pets/screens/pet_cells.h"

#include "config/config_holder.h"
#include "config/records/pets.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/collection/data_manager_pets.h"
#include "ui/layer_manager.h"

COMPONENT(game::PetInfo)
COMPONENT(game::PetElementsScroll)
COMPONENT(game::SimpleCell)

namespace game {

void PetInfo::OnEnabled() {
  heard_.Add(GameEvents::OnPetUpgraded, this, &PetInfo::OnPetUpgraded);
  UpdateUI();  // it may have risen while another page was open
}

void PetInfo::UpdateUI() {
  const PetConfig* const pet = Config().GetPetConfig(Id());
  // Without a config for its number, the cell keeps what it showed before.
  if (!pet) return;
  const Growth growth = Growth::OfPet(Id());
  ShowGrowth(growth, _petIcon, RewardType::Pet, true);
  _rarityIcon->SetSprite(Config().GetRaritySprite(pet->Rarity));
  _progressText->SetText(growth.ProgressText());
  _progressBar->SetFillAmount(growth.Progress());
  // The bar is filled in either case but seen only for a pet the player has.
  _progressBarContainer->SetActive(growth.IsOwned);
  _equipIcon->SetActive(DataManager::IsPetEquipped(Id()));
}

void PetInfo::OnClickOpenInfo() { LayerManager::Instance()->ShowPetInfoLayer(Id()); }

void PetElementsScroll::SetData(const IRecyclerData& row) { ShowRowOfFour(_petInfos, row); }

}  // namespace game
