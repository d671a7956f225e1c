/*
 * Plays the show for a new item as a chain of waits: pop up, settle, glow, then a jump into the
 * bag if there is one. The tweens are started and not awaited; the waits beside them carry the
 * same durations, so the two must be changed together. Up to the jump it takes 2.05 s.
 */
#include "screens/prompts/item_reward_animator.h"

#include <cmath>
#include <numbers>

#include "config/assets/economy_assets.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"

COMPONENT(game::ItemRewardAnimator)

namespace game {

namespace {
constexpr Vector3 Scaled(float size) { return Vector3{size, size, size}; }
}  // namespace

Task<> ItemRewardAnimator::PlayRewardAnimationAsync(CancelToken cancellation) {
  if (!item) co_return;
  if (pos1) item->SetPosition(pos1->WorldCenter());
  // Shrunk to nothing before it is switched on, so it doesn't flash at its old size.
  item->SetLocalScale({});
  if (fxGlow) fxGlow->SetActive(false);
  item->SetActive(true);
  SoundManager::Play(AudioClipName::LevelUp);

  // Moves and grows at the same time; the single wait of 0.4 s covers both.
  if (pos2) MoveTo(item, pos2->WorldCenter(), 0.4f);
  ScaleTo(item, Scaled(1.2f), 0.4f, Ease::OutBack);
  co_await Seconds(0.4, cancellation);
  ScaleTo(item, Scaled(1), 0.15f, Ease::InOutQuad);
  co_await Seconds(0.15, cancellation);
  if (fxGlow) fxGlow->SetActive(true);
  co_await Seconds(1.5, cancellation);
  if (fxGlow) fxGlow->SetActive(false);

  if (inventoryIcon) co_await JumpIntoBag(cancellation);
  item->SetActive(false);
}

Task<> ItemRewardAnimator::JumpIntoBag(CancelToken cancellation) const {
  // Both ends are read once, so the arc doesn't follow an icon that moves meanwhile.
  const Vector3 from = item->Position(), to = inventoryIcon->WorldCenter();
  Tween(0.0f, 1.0f, 0.5f).With(Ease::InQuad).EndsWith(item).Run([this, from, to](float way) {
    // Half a sine wave on top of the straight line: 0 at both ends and the full arcHeight at way
    // 0.5, which is 100 by default.
    const float height = std::sin(way * std::numbers::pi_v<float>) * arcHeight;
    item->SetPosition(Lerp(from, to, way) + Vector3{0, height, 0});
  });
  ScaleTo(item, {}, 0.5f, Ease::InBack);
  co_await Seconds(0.5, cancellation);
  // Gone before the bag gives its start, as if it had dropped in.
  item->SetActive(false);
  // There and back at once: whatever ends this in between leaves the bag as it was.
  Tween(Scaled(1), Scaled(1.3f), 0.15f)
      .With(Ease::OutQuad)
      .InLegs(2, Legs::BackAndForth)
      .EndsWith(inventoryIcon)
      .Run([bag = inventoryIcon](Vector3 size) { bag->Owner().SetLocalScale(size); });
  co_await Seconds(0.15, cancellation);
}

}  // namespace game
