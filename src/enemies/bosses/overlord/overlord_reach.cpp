/*
 * Slides the piece flat between home and a chosen place by an eased share, which grows after
 * ReachOut and shrinks after Withdraw.
 */
#include "enemies/bosses/overlord/overlord_reach.h"

#include <algorithm>

#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::OverlordReach)

namespace game {

void OverlordReach::OnCreated() { home_ = Owner().LocalPosition(); }

void OverlordReach::ReachOut(Vector3 place, float seconds) {
  constexpr float Shortest = 0.1f;
  place_ = place;
  speed_ = 1 / std::max(seconds, Shortest);
  isOut_ = true;
}

void OverlordReach::OnUpdate() {
  constexpr float HomeSpeed = 1.6f;
  if (!isOut_ && share_ == 0) return;
  // The full way home takes 1 / 1.6 = 0.625 seconds. The clamp ends at exactly 0, which lets the
  // check above rest.
  share_ = std::clamp(share_ + (isOut_ ? speed_ : -HomeSpeed) * Time::Delta(), 0.0f, 1.0f);
  const SceneObject& hanger = *Owner().Parent();
  const Vector3 out = (hanger.ToLocal(place_) - hangs).Flat();
  Owner().SetLocalPosition(home_ + out * Apply(Ease::InOutQuad, share_));
}

}  // namespace game
