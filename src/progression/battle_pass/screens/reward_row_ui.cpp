/*
 * Fills one row of the battle pass reward track and claims its free or elite rewards. SetData
 * keeps a copy of the row, from which Claim later takes the level and the rewards. Each reward
 * group follows its own state, while the node on the line follows the free one alone.
 */
#include "progression/battle_pass/screens/reward_row_ui.h"

#include "config/game_constant.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/quests/quest_chest_chain_handler.h"

COMPONENT(game::BattlePassRewardItem)
COMPONENT(game::RewardRowUI)
COMPONENT(game::BattlePassVirtualGridScroll)

namespace game {

using enum BattlePassRewardState;

// Closed and Claimable show neither sign.
void BattlePassRewardItem::SetState(BattlePassRewardState state) {
  lockObject->SetActive(state == Locked);
  claimedObject->SetActive(state == Claimed);
}

void RewardRowUI::OnCreated() {
  freeClaimButton->onClick.Add(this, &RewardRowUI::OnFreeClaimClicked);
  eliteClaimButton->onClick.Add(this, &RewardRowUI::OnEliteClaimClicked);
}

// Switches each sign explicitly on or off, so nothing remains of a row shown earlier by the same
// object.
void RewardRowUI::SetData(const RewardRowData& row) {
  row_ = row;
  levelText->SetText(FormatLocal("{0}", row.Level));
  nodeClaimable->SetActive(row.FreeState == Claimable);
  nodeClaimed->SetActive(row.FreeState == Claimed);
  // Locked and Closed share this node, so exactly one of the three is active.
  nodeClosed->SetActive(row.FreeState != Claimable && row.FreeState != Claimed);

  const auto show = [](RewardGroupUI& group, const RewardItems& rewards, BattlePassRewardState state,
                       SceneObject& ground, const Button& claim) {
    group.SetRewards(rewards);
    // Looked up after SetRewards, so that the state reaches whatever cells the group has by then.
    for (const auto& cell : group.Owner().GetAllInChildren<BattlePassRewardItem>()) cell->SetState(state);
    ground.SetActive(state == Claimable);
    claim.Owner().SetActive(state == Claimable);
  };
  show(*freeGroup, row.FreeRewards, row.FreeState, *freeClaimableBG, *freeClaimButton);
  show(*eliteGroup, row.EliteRewards, row.EliteState, *eliteClaimableBG, *eliteClaimButton);
}

void RewardRowUI::Claim(bool isElite) {
  const auto pass = BattlePassManager::Instance();
  const RewardItems rewards = isElite ? row_.EliteRewards : row_.FreeRewards;  // the claim shows the row anew
  // Rewards are shown only after a claim that succeeded; without a manager nothing happens.
  if (pass && (isElite ? pass->ClaimEliteReward(row_.Level) : pass->ClaimFreeReward(row_.Level)))
    QuestChestChainHandler::ShowRewards(rewards, GameConstant::FEATURE_BATTLE_PASS);
}

}  // namespace game
