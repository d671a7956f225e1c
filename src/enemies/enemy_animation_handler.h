// Lets an enemy's figure do what happens to the enemy. Without an animator nothing is seen of it.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
}

namespace game {

class EnemyAnimationHandler : public Component {
 public:
  void ResetAnimatorState();  // as it stood at first
  void TriggerDeath();
  void TriggerDisappear();
  void TriggerTakeDamage();
  void TriggerNotice();                                     // of somebody; it goes on with what it does
  void TriggerAttack(const std::string& triggerName = {});  // none: the usual one
  void SetTrigger(const std::string& trigger);              // what ends a state that would go on; none: nothing
  void SetCastSkillSpeed(float speed);                      // of its attacks; 1: as they are

  void OnCreated() override;

  Ref<Animator> animator;  // none: that of the figure
  DESCRIBE(EnemyAnimationHandler, animator)
};

}  // namespace game
