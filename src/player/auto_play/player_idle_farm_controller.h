// Plays the player's own character while auto play runs: it goes from enemy to enemy, warms itself at a fire when it is
// badly wounded, and roams to where enemies live when none is near. The first touch of the joystick ends it.
#pragma once
#include "player/auto_play/character_driver.h"

namespace game {

class BonfireRegenZone;

class PlayerIdleFarmController final : public CharacterDriver {
 public:
  PlayerIdleFarmController() : CharacterDriver(30, 3) {}

  void OnCreated() override;

 protected:
  bool GivesWay() override;
  void RefreshTarget() override;
  void Drive() override;
  void Forget() override;

 private:
  void HandleAutoPlay(bool isAutoPlaying, bool targetsBosses);
  bool IsWorthwhile(const Ref<EnemyBase>& enemy) const;
  Ref<SceneObject> FindFarthestRoamingPoint();
  Ref<BonfireRegenZone> FindFire();
  void CheckTarget();
  void CheckRoamingPoint();
  bool FightsFromHere(Vector3 enemy) const;
  void GoTowards(Vector3 goal);

  float restHealth = 0;  // the part of its health below which it looks for a fire
  DESCRIBE_MORE(PlayerIdleFarmController, CharacterDriver, restHealth)

  Ref<EnemyBase> lockedTarget;
  Ref<BonfireRegenZone> fire_;
  Ref<SceneObject> roamingPoint_;  // while there is no target
  double roamsSince_ = 0;
};

}  // namespace game
