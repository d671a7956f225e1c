// While the character attacks, a ring on the ground shows how far its weapon reaches.
#pragma once
#include <limits>
#include <optional>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Line;
}

namespace game {

class PlayerAttackRangeVisualizer : public Component {
 public:
  void SetRange(float range);
  void NotifyAttackActivity();

  void OnCreated() override;
  void OnLateUpdate() override;

 private:
  void Hide();
  void SetAlpha(float alpha);
  void LayOnGround();

  Ref<Line> AttackRangeCircle;        // none: that below it
  float hideDelayAfterAttack = 1.5f;  // seconds
  float ShowUpAlpha = 0.25f, HiddenAlpha = 0, FadeDuration = 0.5f;
  DESCRIBE(PlayerAttackRangeVisualizer, AttackRangeCircle, hideDelayAfterAttack, ShowUpAlpha, HiddenAlpha, FadeDuration)

  float currentRange_ = 0, alpha_ = 0;
  double lastAttackTime_ = -std::numeric_limits<double>::infinity();
  bool isShown_ = false;
  std::optional<Vector3> laidAround_;  // whoever stands still has no need of another ring
};

}  // namespace game
