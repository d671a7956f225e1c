/*
 * Fills the minimap widget of a boss with its picture, its reward and the time until it returns.
 * Each part of the widget is optional: a reference that isn't set is passed over.
 */
#include "enemies/spawning/ui_minimap_item_display.h"

#include "config/config_holder.h"
#include "enemies/spawning/countdown_text.h"
#include "engine/base/register.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

COMPONENT(game::UI_MinimapItemDisplay)

namespace game {

void UI_MinimapItemDisplay::SetBossSprite(Ref<Sprite> picture) {
  if (_mainImage) _mainImage->SetSprite(picture);
}

void UI_MinimapItemDisplay::SetRewardItem(const RewardItem& reward) {
  const bool isWeapon = reward.RewardType == RewardType::Weapon;
  const bool isShown = isWeapon || reward.RewardType == RewardType::Armor;
  if (_rewardContainer) _rewardContainer->SetActive(isShown);
  // The pictures of a reward that isn't shown stay as they were, inside the hidden container.
  if (!isShown) return;
  if (_rarityImage) _rarityImage->SetSprite(Config().GetRaritySprite(reward.Rarity));
  const EquipmentType type = isWeapon ? EquipmentType::Weapon : EquipmentType::Armor;
  if (_typeImage) _typeImage->SetSprite(Config().GetEquipmentIcon(type, reward.ItemId));
}

void UI_MinimapItemDisplay::SetActiveItem(bool alive) {
  for (const Ref<Image>& image : {_mainImage, _rarityImage, _typeImage})
    if (image) image->SetStateTint(Color{1, 1, 1, 1}, !alive);
}

void UI_MinimapItemDisplay::UpdateCountdownText(int64_t seconds) {
  // The same number of seconds can come many times in a row and ends here. The initial -1 lets a
  // first 0 through, which hides the container.
  if (std::exchange(lastShownSeconds_, seconds) == seconds) return;
  if (_cooldownContainer) _cooldownContainer->SetActive(seconds > 0);
  if (_respawnCountdownText && seconds > 0) _respawnCountdownText->SetText(CountdownText(seconds));
}

}  // namespace game
