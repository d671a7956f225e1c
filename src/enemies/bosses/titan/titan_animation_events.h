// The Titan takes cover behind a shield, and drives pillars of earth out of the ground, one after another, wherever his
// target goes.
#pragma once
#include "enemies/bosses/boss_animation_events.h"

namespace game {

class ActiveDefenseBoostPassive;

class TitanAnimationEvents final : public BossAnimationEvents {
 public:
  void OnCreateShield();      // as long as the ground bursts around him
  void OnStartPillarSkill();  // the first one comes where his target is now
  void OnPillarSkillHit();

  void OnCreated() override;

 private:
  void Leave() override;
  Task<> PlayPillarIndicators();
  void MarkNextPillar(float seconds);

  int passiveShieldAttackIndex = 0, dirtPillarAttackIndex = 1;  // among his areas
  float defenseBuff = 0.5f;
  Effects shieldVFX;
  Ref<ActiveDefenseBoostPassive> defenseBoost;  // none: that of the Titan
  DESCRIBE_MORE(TitanAnimationEvents, BossAnimationEvents, passiveShieldAttackIndex, dirtPillarAttackIndex, defenseBuff,
                shieldVFX, defenseBoost)
  CALLABLE_MORE(TitanAnimationEvents, BossAnimationEvents, OnCreateShield, OnStartPillarSkill, OnPillarSkillHit)

  Routine pillars_;
};

}  // namespace game
