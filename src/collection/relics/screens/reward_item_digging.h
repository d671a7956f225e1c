// A reward buried on the digging board, beside the relics: its picture and how much it is.
#pragma once
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "save/records/relic_save_data.h"

namespace game {

class RewardItemDigging : public Component {
 public:
  // Shows it in a cell of the board.
  void Setup(const RewardSaveData& reward, Vector2 cellSize, Vector2 centerAnchoredPosition);
  void Setup(Vector2 cellSize, Vector2 centerAnchoredPosition, const Ref<Sprite>& rewardSprite, int quantity);

  engine::RectTransform* RectTransform() const { return engine::RectTransform::Of(Owner()); }
  void OnCreated() override;

 private:
  Ref<Image> _rewardIcon;  // the one beside it by default
  Ref<Text> _quantityText;
  float _sizeScale = 0.92f;  // what the picture takes of its cell
  DESCRIBE(RewardItemDigging, _rewardIcon, _quantityText, _sizeScale)
};

}  // namespace game
