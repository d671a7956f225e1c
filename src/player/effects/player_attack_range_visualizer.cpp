/*
 * Draws a ring with the radius of the attack range and fades it out when attacks stop.
 * NotifyAttackActivity shows it and restarts the wait; OnLateUpdate ends the wait and lays the
 * ring anew once the object has moved. A range of zero hides the ring and makes attacks leave it
 * hidden.
 */
#include "player/effects/player_attack_range_visualizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "combat/launched/ground_alignment.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/tween.h"
#include "engine/picture/line.h"

COMPONENT(game::PlayerAttackRangeVisualizer)

namespace game {

void PlayerAttackRangeVisualizer::OnCreated() {
  if (!AttackRangeCircle) AttackRangeCircle = GetInChildren<Line>(Search::WithInactive);
  SetAlpha(HiddenAlpha);
}

void PlayerAttackRangeVisualizer::SetRange(float range) {
  currentRange_ = std::max(range, 0.0f);
  // Makes the next OnLateUpdate that finds the ring visible lay it with the new radius, even if
  // the character stands still.
  laidAround_ = std::nullopt;
  if (currentRange_ == 0) Hide();
}

void PlayerAttackRangeVisualizer::NotifyAttackActivity() {
  if (currentRange_ == 0) return;
  lastAttackTime_ = Time::Now();
  isShown_ = true;
  SetAlpha(ShowUpAlpha);
}

void PlayerAttackRangeVisualizer::OnLateUpdate() {
  if (isShown_ && Time::Now() >= lastAttackTime_ + hideDelayAfterAttack) Hide();
  constexpr float Noticed = 0.02f;
  // Asks for alpha_ and not isShown_, so that the ring still follows the character while it fades.
  if (alpha_ == 0 || (laidAround_ && Distance(*laidAround_, Position()) < Noticed)) return;
  laidAround_ = Position();
  LayOnGround();
}

void PlayerAttackRangeVisualizer::Hide() {
  // The flag falls with the first call, so that later frames do not start the fade again.
  if (!std::exchange(isShown_, false)) return;
  Tween(ShowUpAlpha, HiddenAlpha, FadeDuration).EndsWith(this).Run([this](float alpha) { SetAlpha(alpha); });
}

void PlayerAttackRangeVisualizer::SetAlpha(float alpha) {
  alpha_ = alpha;
  if (!AttackRangeCircle) return;
  AttackRangeCircle->SetEnabled(alpha > 0);
  AttackRangeCircle->SetOverride(looks::Tint, {1, 1, 1, alpha});
}

void PlayerAttackRangeVisualizer::LayOnGround() {
  constexpr float Above = 0.06f;
  std::array<Vector3, 65> ring;
  for (size_t i = 0; i < ring.size(); ++i) {
    // 65 points make 64 steps: the last one has the full angle and closes the ring at the first.
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(ring.size() - 1);
    const Vector3 place = Position() + Vector3{std::sin(angle), 0, std::cos(angle)} * currentRange_;
    // Each point finds its own ground, so the ring follows slopes and steps.
    ring[i] = GroundAlignment{.above = 2, .below = 3}.Under(place) + Vector3::Up() * Above;
  }
  AttackRangeCircle->SetPoints(ring);
}

}  // namespace game
