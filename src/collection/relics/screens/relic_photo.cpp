/*
 * Cuts the path of a relic's photo template out of the icon text in its reward row.
 */
#include "collection/relics/screens/relic_photo.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"

namespace game {

std::string PhotoOfRelic(int relicId) {
  const auto& icons = Config().RewardItemSO;
  const RewardItemSOData* const row = icons ? icons->GetRewardItem(RewardType::Relic, relicId) : nullptr;
  if (!row || !row->Icon.text.starts_with("photos/")) return {};
  // Without a space find gives npos, and substr takes the whole text.
  return row->Icon.text.substr(0, row->Icon.text.find(' '));
}

}  // namespace game
