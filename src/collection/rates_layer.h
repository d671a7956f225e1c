// How likely each rarity is, at the player's level and at all others: of pets that hatch, and of relics in new ground.
#pragma once
#include <vector>

#include "config/records/equipment_kinds.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"

namespace game {

class RatesLayer : public LayerBase {
 public:
  void OnCreated() override;

 protected:
  struct Level {
    int Number;
    std::vector<RarityRate> Rates;
  };
  void Show(std::vector<Level> levels, int number);

 private:
  void UpdateUI();
  void Step(int levels);
  void OnPrevClicked() { Step(-1); }
  void OnNextClicked() { Step(1); }

  Ref<Text> levelText;
  Ref<Button> prevLevelButton, nextLevelButton;
  std::vector<Ref<Text>> rarityRateTexts;  // by Rarity, each in a row of its own
  DESCRIBE_MORE(RatesLayer, LayerBase, levelText, prevLevelButton, nextLevelButton, rarityRateTexts)
  std::vector<Level> levels_;
  int number_ = 1;
};

class PetSummonRateLayer : public RatesLayer {
 public:
  void InitLayer();
  DESCRIBE_MORE(PetSummonRateLayer, RatesLayer)
};

class RelicDiggingRateLayer : public RatesLayer {
 public:
  void InitLayer();
  DESCRIBE_MORE(RelicDiggingRateLayer, RatesLayer)
};

}  // namespace game
