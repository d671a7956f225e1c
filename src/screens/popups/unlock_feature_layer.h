// "New feature": its sign flies to the button behind which it now lives.
#pragma once
#include <vector>

#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "screens/popups/resource_source_definition.h"
#include "ui/layer_base.h"

namespace game {

class UnlockFeatureLayer : public LayerBase {
 public:
  void InitLayer(game::LayerType unlockedLayerType);
  void HideLayer() override;

 private:
  void FlyToItsButton() const;

  Ref<Text> featureNameText;
  Ref<Image> featureIcon;
  std::vector<ResourceSourceDefinition> sourceDefinitions;
  float animDuration = 1;
  Vector3 targetAnimScale;
  DESCRIBE_MORE(UnlockFeatureLayer, LayerBase, featureNameText, featureIcon, sourceDefinitions, animDuration,
                targetAnimScale)
  game::LayerType unlocked_ = game::LayerType::None;
};

}  // namespace game
