// Equipment that nobody needs any more becomes tools for digging. What the character wears stays out of it.
// Nothing in the game calls TotalSelectedPoints and CalculatedShovels yet.
#pragma once
#include <set>
#include <string>

#include "engine/picture/particle_effect.h"
#include "engine/sound/sound.h"
#include "screens/forge/forge_item.h"
#include "ui/layer_base.h"
#include "ui/widgets/flying_copy.h"
#include "ui/widgets/price_button.h"
#include "ui/widgets/progress_bars.h"

namespace game {

class ForgeLayer : public LayerBase {
 public:
  void InitLayer();
  void HideLayer() override;
  int TotalSelectedPoints() const { return points_; }
  int CalculatedShovels() const { return shovels_; }

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void SetupEquipmentGrid();
  void UpdateSelectedDisplay(bool animate);
  void OnItemClicked(const ForgeItemViewData& data) { Start(PickIfSure(data)); }
  Task<> PickIfSure(ForgeItemViewData data);
  Task<> ExchangeIfSure();
  void ExecuteExchange();
  void ToggleSelection(const ForgeItemViewData& data);
  Task<> FlyIntoFire(ForgeItemViewData data);
  bool IsLastWeapon(const OwnedEquipmentData& item) const;

  Ref<ForgeVirtualGridScroll> virtualGridScroll;
  Ref<SceneObject> emptyObj;  // instead of an empty grid
  Ref<PriceButton> exchangeButton;
  Ref<Text> totalPointsText, resultQuantityText;
  Ref<SliderValidator> pointsProgressSlider;
  Ref<ForgeItem> selectionPreviewItem;  // flies into the fire
  Ref<RectTransform> flyTargetRect;
  Ref<SceneObject> resultObj;  // jumps when it has been made
  Ref<ParticleEffect> sparks;
  float flyDuration = 0.25f;
  Ref<SoundClip> _forgeSound;
  DESCRIBE_MORE(ForgeLayer, LayerBase, virtualGridScroll, emptyObj, exchangeButton, totalPointsText, resultQuantityText,
                pointsProgressSlider, selectionPreviewItem, flyTargetRect, resultObj, sparks, flyDuration, _forgeSound)

  std::set<std::string> picked_;  // instances
  int points_ = 0, shovels_ = 0;
};

}  // namespace game
