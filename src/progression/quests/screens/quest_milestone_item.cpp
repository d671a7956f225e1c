/*
 * Draws one chest of the daily or weekly bar, shows its contents while it is selected and claims
 * it on a click. Setup comes first, for it binds the chest to a milestone by index; until then the
 * index is -1 and RefreshState does nothing. After that RefreshState follows the points that the
 * bar shows, and chooses picture, glow and shaking from them.
 */
#include "progression/quests/screens/quest_milestone_item.h"

#include <cmath>

#include "config/assets/quest_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/text/local_format.h"
#include "progression/quests/repeated_quests.h"

COMPONENT(game::QuestMilestoneItemUI)

namespace game {

void QuestMilestoneItemUI::OnCreated() {
  _claimBtn->onClick.Add(this, &QuestMilestoneItemUI::OnClaimClicked);
  _claimBtn->selected.Add(this, &QuestMilestoneItemUI::OnButtonSelected);
  _claimBtn->deselected.Add(this, &QuestMilestoneItemUI::OnButtonDeselected);
}

// Who touched it while its page was leaving comes back to a chest that is at rest.
void QuestMilestoneItemUI::OnEnabled() {
  // Were the flag left on, the next Shake(true) would take the chest for one that shakes already
  // and start nothing.
  isShaking_ = false;
  _rewardPopup->Hide();
}

void QuestMilestoneItemUI::Setup(int index, bool isDaily) {
  milestoneIndex_ = index;
  isDaily_ = isDaily;
  // The milestone is used untested, so the quests must be there and the index must be within their
  // list.
  _pointsText->SetText(FormatLocal("{0}", Milestone()->RequiredPoints));
}

const MilestoneRewardData* QuestMilestoneItemUI::Milestone() const {
  const auto quests = RepeatedQuests::Of(isDaily_);
  if (!quests || milestoneIndex_ < 0 || milestoneIndex_ >= std::ssize(quests->Milestones())) return nullptr;
  return &quests->Milestones()[static_cast<size_t>(milestoneIndex_)];
}

void QuestMilestoneItemUI::RefreshState(float visualPoints) {
  const MilestoneRewardData* const milestone = Milestone();
  if (!milestone) return;
  const bool isClaimed = RepeatedQuests::Of(isDaily_)->IsMilestoneClaimed(milestoneIndex_);
  // Claimed goes before reached. With 100 points required, an unclaimed chest is locked at 99.5
  // and claimable at 100.
  const bool isReached = !isClaimed && visualPoints >= static_cast<float>(milestone->RequiredPoints);
  ShowChest(isClaimed ? State::Claimed : isReached ? State::Claimable : State::Locked);
  // A locked chest can still be touched, because that is how one sees what it holds.
  _claimBtn->SetInteractable(!isClaimed);
  _glowVFX->SetActive(isReached);
  Shake(isReached && IsRunning());  // the bar may still be filling while its page is left
}

void QuestMilestoneItemUI::ShowChest(State state) const {
  const auto& chests = Config().MilestoneConfigSO;
  const MilestoneChestVisual* const visual = chests ? chests->GetVisual(Milestone()->ChestType) : nullptr;
  if (!visual) return;
  const Address<Sprite>& sprite = state == State::Claimed     ? visual->ClaimedSprite
                                  : state == State::Claimable ? visual->ClaimableSprite
                                                              : visual->LockedSprite;
  // Without a sprite for this state the icon keeps the picture it had.
  if (sprite) _chestIcon->SetSprite(sprite.Load());
}

void QuestMilestoneItemUI::Shake(bool shakes) {
  // Only a change goes further; a repeated refresh while the bar fills would otherwise start the
  // shaking over each time.
  if (std::exchange(isShaking_, shakes) == shakes) return;
  shake_.Stop();
  // The routine may be stopped in the middle of a swing, so the chest is set upright by hand.
  _chestIcon->Owner().SetLocalRotation({});
  if (shakes) shake_ = StartRoutine(ShakeTask());
}

Task<> QuestMilestoneItemUI::ShakeTask() {
  constexpr float Length = 0.45f, Pause = 2;
  const Ref<SceneObject> chest(_chestIcon->Owner());
  while (true) {
    // The tween's value is the time itself, and the chest swings up to 5 degrees to each side,
    // nearly three times in 0.45. The last step is set to 0, since the sine would leave it tilted
    // by almost 4 degrees for the whole pause.
    const TweenHandle shake = Tween(0.0f, Length, Length).EndsWith(chest).Run([chest](float time) {
      chest->SetLocalRotation(Quaternion::Euler({0, 0, time < Length ? 5 * std::sin(time * 40) : 0}));
    });
    co_await shake.Ended();
    co_await Seconds(Pause);
  }
}

void QuestMilestoneItemUI::OnClaimClicked() {
  const auto quests = RepeatedQuests::Of(isDaily_);
  // When the claim is refused, the popup stays open.
  if (quests && quests->ClaimMilestoneReward(milestoneIndex_)) _rewardPopup->Hide();
}

void QuestMilestoneItemUI::OnButtonSelected() {
  if (const MilestoneRewardData* const milestone = Milestone()) _rewardPopup->Show(milestone->Rewards);
}

}  // namespace game
