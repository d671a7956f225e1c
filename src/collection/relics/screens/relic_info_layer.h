// All about one relic: what it gives now and at its next level, what later levels add, and what the next one takes.
#pragma once
#include <vector>

#include "collection/growth.h"
#include "collection/relics/screens/relic_cells.h"
#include "engine/picture/particle_effect.h"
#include "ui/items/bonus_ui.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

struct RelicConfig;

class RelicInfoLayer : public LayerBase {
 public:
  void InitLayer(int relicId);
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void ShowRelic(const RelicConfig& relic);
  void PutOnStage();
  void Refresh();
  void RefreshRelicBonuses(const RelicConfig& relic);
  void ShowGrowth();
  void OnClickUpgrade();

  Ref<Text> _nameRelicText, _rarityText;
  Ref<Image> _rarityTopImage, _rarityIconImage;  // the name of its rarity, and the ground before which it turns
  std::vector<Ref<Sprite>> _rarityTopSprites;    // of that ground, by Rarity
  Ref<SceneObject> preview;                      // the template of its stage
  Ref<ParticleEffect> upgradeStars;
  std::vector<Ref<BonusUI>> _relicBonuses;
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  // ---- only of a relic that the player has ----
  std::vector<Ref<SceneObject>> _ownObjects, notOwnObjects;
  Ref<Image> _iconFragment, _levelProgressImage;
  Ref<Text> _levelText, _levelProgressText, _dustUpgradeText;
  Color _sufficientColor{0, 1, 0, 1}, _insufficientColor{1, 0, 0, 1};
  Ref<PriceButton> _btnUpgrade;
  DESCRIBE_MORE(RelicInfoLayer, LayerBase, _nameRelicText, _rarityText, _rarityTopImage, _rarityIconImage,
                _rarityTopSprites, preview, upgradeStars, _relicBonuses, _recyclerScroll, _ownObjects, notOwnObjects,
                _iconFragment, _levelProgressImage, _levelText, _levelProgressText, _dustUpgradeText, _sufficientColor,
                _insufficientColor, _btnUpgrade)
  int relicId_ = 0;
  Growth growth_;  // as it is shown, with what the next level takes
  Ref<SceneObject> stage_, onStage_;
};

}  // namespace game
