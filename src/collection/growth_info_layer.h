// What the screens about one pet and about one relic have in common: its rarity, its bonuses, and how far it has come.
#pragma once
#include <functional>
#include <vector>

#include "collection/growth.h"
#include "config/records/stat_bonus.h"
#include "engine/picture/particle_effect.h"
#include "ui/items/bonus_ui.h"
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"
#include "ui/widgets/price_button.h"

namespace game {

class GrowthInfoLayer : public LayerBase {
 protected:
  void ShowRarity(Rarity rarity);
  static void ShowBonuses(const std::vector<Ref<BonusUI>>& cells, const std::vector<EquipmentStatBonus>& bonuses);
  void ShowGrowth(const Ref<Text>& price);
  // To the next level, when the player has what it takes; else he is told what is missing. `tooFew`: of the stones.
  void Upgrade(int stones, const char* tooFew, const std::function<void()>& pay);

  Ref<Text> _rarityText;
  Ref<Image> _rarityTopImage, _rarityIconImage;  // the name of its rarity, and the ground on which it stands
  std::vector<Ref<Sprite>> _rarityTopSprites;    // of that ground, by Rarity
  Ref<SceneObject> preview;                      // the template of its stage
  Ref<ParticleEffect> upgradeStars;
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  // ---- only of one that the player has ----
  std::vector<Ref<SceneObject>> _ownObjects, notOwnObjects;
  Ref<Image> _iconFragment, _levelProgressImage;
  Ref<Text> _levelText, _levelProgressText;
  Color _sufficientColor{0, 1, 0, 1}, _insufficientColor{1, 0, 0, 1};
  Ref<PriceButton> _btnUpgrade;
  DESCRIBE_MORE(GrowthInfoLayer, LayerBase, _rarityText, _rarityTopImage, _rarityIconImage, _rarityTopSprites, preview,
                upgradeStars, _recyclerScroll, _ownObjects, notOwnObjects, _iconFragment, _levelProgressImage,
                _levelText, _levelProgressText, _sufficientColor, _insufficientColor, _btnUpgrade)
  Growth growth_;  // as it is shown, with what the next level takes
};

}  // namespace game
