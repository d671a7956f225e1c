// Something is missing: what it is, and the screens where the player gets it.
#pragma once
#include <vector>

#include "screens/popups/resource_source_definition.h"
#include "screens/popups/resource_source_entry_view.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_base.h"

namespace game {

// All three InitLayer forms end in the one with a reward and a list, so a change to the setup
// belongs there. The reward part and the rows are filled independently: without a reward the rows
// still appear.
class ResourceSourceLayer : public LayerBase {
 public:
  void InitLayer(const RewardItem& rewardItem, const std::vector<game::LayerType>& layerTypes);
  void InitLayer(const RewardItem& rewardItem, game::LayerType layerType) {
    InitLayer(rewardItem, std::vector{layerType});
  }
  // The default RewardItem stands for "nothing particular"; SetupRewardInfo hides the reward part
  // when its type is None.
  void InitLayer(const std::vector<game::LayerType>& layerTypes) { InitLayer(RewardItem(), layerTypes); }

 private:
  void SetupRewardInfo(const RewardItem& reward);
  void GoToShop() const;
  void SetupSourceEntries(const std::vector<game::LayerType>& layerTypes);
  void OpenSourceLayer(game::LayerType layerType);

  Ref<SceneObject> rewardInfo;
  Ref<RewardItemUI> item;
  Ref<Text> itemNameText, itemDescriptionText, requiredQuantityText;
  Ref<ResourceSourceEntryView> sourceEntryTemplate;  // stands among the rows, as the first
  // Find takes the first entry with a matching type, so a second one for the same screen has no
  // effect.
  std::vector<ResourceSourceDefinition> sourceDefinitions;
  DESCRIBE_MORE(ResourceSourceLayer, LayerBase, rewardInfo, item, itemNameText, itemDescriptionText,
                requiredQuantityText, sourceEntryTemplate, sourceDefinitions)
  RewardType wanted_ = RewardType::None;
  // Entry 0 is the template, the rest are its copies. The list grows to the longest set of sources
  // so far and never shrinks.
  std::vector<Ref<ResourceSourceEntryView>> sourceEntryViews_;
};

}  // namespace game
