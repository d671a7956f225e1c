// All about one pet: alive, what it gives, what later levels add, and what the player can do with it.
#pragma once
#include <vector>

#include "collection/growth_info_layer.h"
#include "collection/pets/pet_equip_preview.h"

namespace game {

struct PetConfig;

class PetInfoLayer : public GrowthInfoLayer {
 public:
  void InitLayer(int petId);
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void ShowPet();
  void RefreshPetBonuses(const PetConfig& pet);
  void LoadData(const PetConfig& pet, int level);
  void Refresh();

  void OnPetClicked() { preview_->Play(); }
  void OnClickEquip();
  void OnClickUnEquip();
  void OnClickUpgrade();

  Ref<Text> _namePetText, _stoneUpgradeText;
  Ref<Button> petButton, _btnEquip, _btnUnEquip;
  std::vector<Ref<BonusUI>> _petBonuses;
  DESCRIBE_MORE(PetInfoLayer, GrowthInfoLayer, _namePetText, _stoneUpgradeText, petButton, _btnEquip, _btnUnEquip,
                _petBonuses)
  int petId_ = 0;
  Ref<PetEquipPreview> preview_;
};

}  // namespace game
