/*
 * Lays out one buried reward on its cell. The first Setup looks up the icon and the quantity of a
 * saved reward and passes them to the second, which does the placing and drawing.
 */
#include "collection/relics/screens/reward_item_digging.h"

#include "collection/relics/digging/buried.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/register.h"

COMPONENT(game::RewardItemDigging)

namespace game {

void RewardItemDigging::OnCreated() {
  if (!_rewardIcon) _rewardIcon = Get<Image>();
}

void RewardItemDigging::Setup(const RewardSaveData& reward, Vector2 cellSize, Vector2 centerAnchoredPosition) {
  const ConfigHolder& config = Config();
  const Ref<Sprite> icon =
      config.RewardItemSO ? config.RewardItemSO->GetIcon(reward.RewardType, reward.ItemId) : nullptr;
  Setup(cellSize, centerAnchoredPosition, icon, QuantityOf(reward));
}

void RewardItemDigging::Setup(Vector2 cellSize, Vector2 centerAnchoredPosition, const Ref<Sprite>& rewardSprite,
                              int quantity) {
  Owner().SetActive(true);
  RectTransform()->SetPivot({0.5f, 0.5f});
  // At the default scale a cell 100 wide gets a picture 92 wide.
  RectTransform()->SetSizeDelta(cellSize * _sizeScale);
  RectTransform()->SetAnchoredPosition(centerAnchoredPosition);
  // Turn, scale and colour are set back, so nothing done to the item earlier carries over.
  Owner().SetLocalRotation({});
  Owner().SetLocalScale({1, 1, 1});
  if (_rewardIcon) {
    _rewardIcon->Owner().SetActive(true);
    _rewardIcon->SetColor(Color());
    // Without a sprite the picture it had stays.
    if (rewardSprite) _rewardIcon->SetSprite(rewardSprite);
  }
  if (!_quantityText) return;
  // Zero or less hides the text, 1 reads "1", and 5 reads "x5".
  _quantityText->Owner().SetActive(quantity >= 1);
  _quantityText->SetText(quantity == 1 ? "1" : Format("x{0}", quantity));
}

}  // namespace game
