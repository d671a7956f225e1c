// How likely pets of each rarity are, at the player's level and at all others.
#pragma once
#include <vector>

#include "engine/screen/text.h"
#include "ui/layer_base.h"

namespace game {

class PetSummonRateLayer : public LayerBase {
 public:
  void InitLayer();
  void OnCreated() override;

 private:
  void UpdateUI();
  void Step(int levels);
  void OnPrevClicked() { Step(-1); }
  void OnNextClicked() { Step(1); }

  Ref<Text> levelText;
  Ref<Button> prevLevelButton, nextLevelButton;
  std::vector<Ref<Text>> rarityRateTexts;  // by Rarity
  DESCRIBE_MORE(PetSummonRateLayer, LayerBase, levelText, prevLevelButton, nextLevelButton, rarityRateTexts)
  int level_ = 1;
};

}  // namespace game
