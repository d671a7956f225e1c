// The Paladin cuts three times, and the last one throws. His light comes down on all around him.
#pragma once
#include "enemies/bosses/boss_animation_events.h"

namespace game {

class OneShotHitbox;

class PaladinAnimationEvents final : public BossAnimationEvents {
 public:
  // ---- events of his clips ----
  void OnFirstSlashStart() { ApplyKnockbackToNormalAttack(false); }
  void OnSecondSlashStart() { ApplyKnockbackToNormalAttack(false); }
  void OnThirdSlashStart() { ApplyKnockbackToNormalAttack(true); }
  void OnSmashDown();  // twice as far as his attack says

 private:
  void ApplyKnockbackToNormalAttack(bool knockback);

  int normalAttackIndex = 0;  // among his melee attacks
  int skillAttackIndex = 0;   // among his areas
  Ref<OneShotHitbox> RamDownHitbox;
  DESCRIBE_MORE(PaladinAnimationEvents, BossAnimationEvents, normalAttackIndex, skillAttackIndex, RamDownHitbox)
  CALLABLE_MORE(PaladinAnimationEvents, BossAnimationEvents, OnFirstSlashStart, OnSecondSlashStart, OnThirdSlashStart,
                OnSmashDown)
};

}  // namespace game
