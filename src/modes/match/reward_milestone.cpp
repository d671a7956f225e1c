/*
 * Shows one chest with its points, opens and closes the list of its rewards, and shakes the chest
 * while it is ready. SetData stores the state and restarts the shaking; being enabled or disabled
 * starts and stops the same routine, held in shake_.
 */
#include "modes/match/reward_milestone.h"

#include <cmath>
#include <numbers>

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::RewardMilestone)

namespace game {

void RewardMilestone::OnCreated() {
  _milestoneButton->onClick.Add(this, &RewardMilestone::OnMilestoneButtonClicked);
  _milestoneButton->deselected.Add(this, &RewardMilestone::HideReward);  // something else was touched
}

void RewardMilestone::SetData(const MilestoneChest& chest) {
  HideReward();
  rewards_ = chest.Rewards;
  if (chest.Picture) _chestImage->SetSprite(chest.Picture);
  _pointText->SetText(chest.Points);
  _glowImage->Owner().SetActive(chest.IsReady);
  isReady_ = chest.IsReady;
  // Stopping first keeps two shakes from running on one chest when data comes again. isReady_ must
  // be set by now, as OnEnabled reads it; a chest that is not active in the scene starts once it
  // is enabled.
  OnDisabled();
  if (Owner().IsActiveInScene()) OnEnabled();
}

void RewardMilestone::OnMilestoneButtonClicked() {
  if (_rewardContainer->Owner().IsActive())
    HideReward();
  else
    _rewardContainer->Show(rewards_);
}
void RewardMilestone::HideReward() { _rewardContainer->Hide(); }

// ---- it shakes while it is ready ----

void RewardMilestone::OnEnabled() {
  if (isReady_) shake_ = StartRoutine(ShakeRoutine());
}
void RewardMilestone::OnDisabled() {
  shake_.Stop();
  // The routine may be stopped in mid-swing, which would leave the chest tilted.
  _chestImage->Owner().SetLocalRotation({});
}

constexpr float ShakeSeconds = 0.45f;

static float Tilt(float time) {
  constexpr float Widest = 12, Swings = 4;
  const float part = time / ShakeSeconds;
  // Four full swings that die away: a sixteenth of the way through, the sine is 1 and the tilt 12
  // * 0.9375 = 11.25 degrees.
  return Widest * std::sin(part * Swings * 2 * std::numbers::pi_v<float>) * (1 - part);
}

Task<> RewardMilestone::ShakeRoutine() {
  constexpr float Pause = 1.2f;
  SceneObject& chest = _chestImage->Owner();
  while (true) {
    for (float time = 0; time < ShakeSeconds; time += Time::Delta()) {
      chest.SetLocalRotation(Quaternion::Euler(0, 0, Tilt(time)));
      co_await NextFrame();
    }
    // The last frame drawn falls short of the end, so some tilt is left to clear before the pause.
    chest.SetLocalRotation({});
    co_await Seconds(Pause);
  }
}

}  // namespace game
