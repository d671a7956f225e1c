// All about one pet: alive, what it gives now and at its next level, what later levels add, and what the player can do
// with it.
#pragma once
#include <vector>

#include "collection/growth.h"
#include "collection/pets/pet_equip_preview.h"
#include "collection/pets/screens/pet_cells.h"
#include "engine/picture/particle_effect.h"
#include "ui/items/bonus_ui.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

struct PetConfig;

class PetInfoLayer : public LayerBase {
 public:
  void InitLayer(int petId);
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void ShowPet();
  void RefreshPetBonuses(const PetConfig& pet);
  void ShowGrowth();
  void LoadData(const PetConfig& pet, int level);
  void Refresh();

  void OnPetClicked() { preview_->Play(); }
  void OnClickEquip();
  void OnClickUnEquip();
  void OnClickUpgrade();

  Ref<Text> _namePetText, _rarityText;
  Ref<Image> _rarityTopImage, _rarityIconImage;  // the name of its rarity, and the ground on which it stands
  std::vector<Ref<Sprite>> _rarityTopSprites;    // of that ground, by Rarity
  Ref<SceneObject> preview;                      // the template of its stage
  Ref<Button> petButton;
  Ref<ParticleEffect> upgradeStars;
  std::vector<Ref<BonusUI>> _petBonuses;
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  // ---- only of a pet that the player has ----
  std::vector<Ref<SceneObject>> _ownObjects, notOwnObjects;
  Ref<Image> _iconFragment, _levelProgressImage;
  Ref<Text> _levelText, _levelProgressText, _stoneUpgradeText;
  Color _sufficientColor{0, 1, 0, 1}, _insufficientColor{1, 0, 0, 1};
  Ref<Button> _btnEquip, _btnUnEquip;
  Ref<PriceButton> _btnUpgrade;
  DESCRIBE_MORE(PetInfoLayer, LayerBase, _namePetText, _rarityText, _rarityTopImage, _rarityIconImage,
                _rarityTopSprites, preview, petButton, upgradeStars, _petBonuses, _recyclerScroll, _ownObjects,
                notOwnObjects, _iconFragment, _levelProgressImage, _levelText, _levelProgressText, _stoneUpgradeText,
                _sufficientColor, _insufficientColor, _btnEquip, _btnUnEquip, _btnUpgrade)
  int petId_ = 0;
  Growth growth_;  // as it is shown, with what the next level takes
  Ref<PetEquipPreview> preview_;
};

}  // namespace game
