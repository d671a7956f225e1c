/*
 * Shows the first rewards of a list in a fixed set of rows, each with a picture and a quantity,
 * and hides the rows left over.
 */
#include "enemies/rewards/enemy_reward.h"

#include <algorithm>

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "engine/text/local_format.h"

COMPONENT(game::EnemyReward)

namespace game {

void EnemyReward::SetReward(const RewardItems& rewardItems) {
  Owner().SetActive(!rewardItems.empty());
  // A negative limit counts as 0. With five rewards and a limit of 3, rows 0 to 2 are filled and
  // the later ones hidden; the loop runs over rows, so rewards beyond them are not shown.
  const size_t shown = std::min(rewardItems.size(), static_cast<size_t>(std::max(_maxRewardDisplay, 0)));
  for (size_t i = 0; i < _rewardDisplays.size(); ++i) {
    const RewardDisplay& row = _rewardDisplays[i];
    if (row.Root) row.Root->SetActive(i < shown);
    if (i < shown) Fill(row, rewardItems[i]);
  }
}

void EnemyReward::Fill(const RewardDisplay& row, const RewardItem& reward) const {
  const bool isEquipment = reward.RewardType == RewardType::Weapon || reward.RewardType == RewardType::Armor;
  if (row.RewardText) {
    row.RewardText->Owner().SetActive(!isEquipment);  // there is one of it
    row.RewardText->SetText(FormatLocal("{0:G}", reward.Quantity));
  }
  const auto& icons = Config().RewardItemSO;
  // Without the icon table the sprite is set to none, so that a row used again doesn't keep an
  // earlier picture.
  if (row.RewardSprite) row.RewardSprite->SetSprite(icons ? icons->GetIcon(reward.RewardType, reward.ItemId) : nullptr);
}

}  // namespace game
