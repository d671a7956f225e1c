// The moment in which a merge pays off: three items come together, and the new one steps out of the light.
#pragma once
#include "screens/inventory/equipment_card.h"
#include "screens/merge/merge_stat_changes.h"
#include "ui/layer_base.h"
#include "ui/layer_data.h"

namespace game {

class MergeEquipmentResultLayer : public LayerBase {
 public:
  void InitLayer(const MergeEquipmentResultLayerData& data);
  void HideLayer() override;

 private:
  Task<> PlaySounds() const;
  Ref<SceneObject> panel;  // its clip plays each time it is switched on
  Ref<Image> light;        // behind the item
  std::vector<Ref<EquipmentPicture>> selectedEquipmentItems;
  Ref<EquipmentCard> card;
  Ref<MergeEquipmentStatChangeRows> statChanges;
  Ref<EquipmentRarityStatBonusRows> unlockedBonuses;
  std::vector<Ref<Sprite>> lights;  // by rarity
  float revealDelay = 1.3f;
  DESCRIBE_MORE(MergeEquipmentResultLayer, LayerBase, panel, light, selectedEquipmentItems, card, statChanges,
                unlockedBonuses, lights, revealDelay)
};

}  // namespace game
