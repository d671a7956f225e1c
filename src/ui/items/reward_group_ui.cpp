/*
 * Shows a list of rewards in cells, copying the first cell when there are too few, and lets them
 * pop in by turns. SetRewards stops what still moves, fills the cells and gives them their final
 * look before it starts the routine, so a row that cannot animate is already complete. The routine
 * starts one tween per cell, and StopMotions ends both. FlyToTheirPlaces hands what is in view to
 * the RewardFlyManager.
 */
#include "ui/items/reward_group_ui.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/screen/canvas.h"
#include "ui/items/reward_fly_manager.h"

COMPONENT(game::RewardGroupUI)

namespace game {

// Falls from large to a little too small, and settles.
static float PopInScale(float t) {
  // Goes from 1.3 at t = 0 through 0.95 at 0.25 to 0.9 at 0.5. The second half starts from the
  // same 0.9, so there is no jump, and ends at 1.
  if (t < 0.5f) return 1.3f - 0.4f * (1 - std::pow(1 - 2 * t, 3.0f));
  const float rest = 2 - 2 * t;
  return 0.9f + 0.1f * (1 - rest * rest);
}

static void SetLook(const RewardItemUI& cell, float scale, float alpha) {
  cell.Owner().SetLocalScale(Vector3::One() * scale);
  cell.Owner().GetOrAdd<CanvasGroup>()->SetAlpha(alpha);
}

void RewardGroupUI::SetRewards(const std::vector<RewardItem>& rewards) {
  // First of all, because the routine and its tweens work on the cells and the count that change
  // below.
  StopMotions();
  MakeCells(rewards.size());
  // Without a single cell to copy MakeCells adds none, so the count is held to the cells there
  // are.
  count_ = std::min(rewards.size(), rewardItems.size());
  for (size_t i = 0; i < rewardItems.size(); ++i) {
    if (!rewardItems[i]) continue;
    if (i < count_)
      rewardItems[i]->SetReward(rewards[i]);
    else
      rewardItems[i]->Clear();
  }
  Owner().SetActive(!hideGroupWhenEmpty || !rewards.empty());
  ShowAtOnce();
  if (!useAnimation || count_ == 0 || !Owner().IsActiveInScene()) return;
  // Set after ShowAtOnce, which clears it. OnEnabled reads it to tell whether the row was
  // interrupted.
  isAppearing_ = true;
  appearing_ = StartRoutine(AppearInTurn());
}

void RewardGroupUI::MakeCells(size_t count) {
  const auto original = std::ranges::find_if(rewardItems, [](const auto& cell) { return static_cast<bool>(cell); });
  if (original == rewardItems.end()) return;
  // A copy of the reference, since adding to the vector may move its elements and leave the
  // iterator dangling.
  const Ref<RewardItemUI> first = *original;
  while (rewardItems.size() < count) {
    const Ref<RewardItemUI> cell = Instantiate(first, first->Owner().Parent());
    // The number is the index of the new cell: a lone "Cell" is followed by "Cell_1" and "Cell_2".
    cell->Owner().SetName(Format("{0}_{1}", first->Owner().Name(), rewardItems.size()));
    rewardItems.push_back(cell);
  }
}

void RewardGroupUI::ShowAtOnce() {
  isAppearing_ = false;
  for (size_t i = 0; i < count_; ++i) {
    if (!rewardItems[i]) continue;
    SetLook(*rewardItems[i], 1, 1);
    if (const Ref<Image> flash = rewardItems[i]->FlashImage()) flash->SetEnabled(false);
  }
}

void RewardGroupUI::FlyToTheirPlaces() const {
  const auto manager = RewardFlyManager::Instance();
  if (!manager) return;
  const Ref<Mask> room = Owner().GetInParents<Mask>();  // through which they are scrolled
  std::vector<RewardFlight> flights;
  for (size_t i = 0; i < count_; ++i) {
    if (!rewardItems[i] || !rewardItems[i]->Shown()) continue;
    const Vector3 place = RectTransform::Of(rewardItems[i]->Owner())->WorldCenter();
    // The centre decides: a cell half scrolled out still flies if its middle is inside the mask.
    // Without a mask every shown reward counts as in view.
    const bool isInView = !room || room->Get<RectTransform>()->ContainsScreenPoint(RectTransform::WorldToScreen(place));
    if (isInView) flights.push_back({*rewardItems[i]->Shown(), place});
  }
  Start(manager->FlyRewardsAsync(std::move(flights)));
}

// It was switched off in the middle.
void RewardGroupUI::OnEnabled() {
  if (!isAppearing_) return;
  StopMotions();
  ShowAtOnce();
}

void RewardGroupUI::StopMotions() {
  appearing_.Stop();
  // The list is emptied before the first tween is cancelled. It also holds tweens that have ended,
  // as they are dropped only here.
  for (const TweenHandle& popIn : std::exchange(popIns_, {})) popIn.Cancel();
}

// ---- one after another ----

Task<> RewardGroupUI::AppearInTurn() {
  for (size_t i = 0; i < count_; ++i)  // clear, but in their places
    if (rewardItems[i]) SetLook(*rewardItems[i], 1, 0);
  if (initialDelay > 0) co_await Seconds(initialDelay);
  for (size_t i = 0; i < count_; ++i) {
    if (!rewardItems[i]) continue;
    PopIn(rewardItems[i]);
    if (i + 1 < count_) co_await Seconds(delayBetweenRewards);
  }
  // The last cell has only begun to pop in. Four rewards with the default times and no initial
  // delay take 3 * 0.1 + 0.5 = 0.8 seconds.
  co_await Seconds(popInDuration);
  isAppearing_ = false;
}

void RewardGroupUI::PopIn(const Ref<RewardItemUI>& cell) {
  const Ref<Image> flash = cell->FlashImage();
  if (flash) flash->SetEnabled(true);
  popIns_.push_back(Tween(0.0f, 1.0f, popInDuration)
                        .EndsWith(cell)
                        .OnEnd([flash] {
                          if (flash) flash->SetEnabled(false);
                        })
                        .Run([this, cell, flash](float t) {
                          // The cell is opaque from t = 2/3 on, before it has settled.
                          SetLook(*cell, PopInScale(t), std::min(1.5f * t, 1.0f));
                          // Turns the tween's part into the flash's own time: a flash of 0.25
                          // seconds in a pop-in of 0.5 is gone at t = 0.5. A longer flash is cut
                          // off when the pop-in ends.
                          const float faded = std::min(t * popInDuration / flashDuration, 1.0f);
                          if (flash) flash->SetAlpha(flashMaxAlpha * (1 - faded * faded));
                        }));
}

}  // namespace game
