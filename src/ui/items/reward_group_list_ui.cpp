/*
 * Deals lists of rewards out to the template's rows by index: rows without a list are cleared and
 * switched off, and lists beyond the last row are not shown, as with five lists for three rows.
 */
#include "ui/items/reward_group_list_ui.h"

#include "engine/base/register.h"

COMPONENT(game::RewardGroupListUI)

namespace game {

void RewardGroupListUI::SetRewardGroups(const std::vector<std::vector<RewardItem>>& groups) {
  Owner().SetActive(!hideRootWhenEmpty || !groups.empty());
  for (size_t i = 0; i < rewardGroups.size(); ++i) {
    const Ref<RewardGroupUI>& row = rewardGroups[i];
    if (!row) continue;
    if (i < groups.size()) {
      row->Owner().SetActive(true);  // first: only what can be seen pops in
      row->SetRewards(groups[i]);
    } else {
      row->Clear();
      row->Owner().SetActive(false);
    }
  }
}

}  // namespace game
