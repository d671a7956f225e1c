// How likely each rarity is in a chest: a row for each of them, from common upwards. The rest are upgrade stones.
#pragma once
#include <vector>

#include "engine/screen/text.h"
#include "ui/layer_base.h"

namespace game {

struct ChestData;

class InfoChestLayer : public LayerBase {
 public:
  void InitLayer(const ChestData& chestData);

 private:
  std::vector<Ref<Text>> rarityRateTexts;
  std::vector<Ref<SceneObject>> rarityRateObjects;  // the rows in which they stand
  Ref<Text> stoneRateText;
  Ref<SceneObject> stoneRateObject;
  DESCRIBE_MORE(InfoChestLayer, LayerBase, rarityRateTexts, rarityRateObjects, stoneRateText, stoneRateObject)
};

}  // namespace game
