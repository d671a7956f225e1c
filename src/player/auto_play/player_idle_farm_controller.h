// Plays the player's own character while auto play runs: it goes from enemy to enemy, and roams to where enemies live
// when none is near. A fight that it is losing it breaks off, and heals at a fire or where it last had peace: its death
// would end the session. So does the first touch of the joystick.
#pragma once
#include "player/auto_play/character_driver.h"

namespace game {

class PlayerIdleFarmController final : public CharacterDriver {
 public:
  PlayerIdleFarmController() : CharacterDriver(30, 3) {}

  bool IsResting() const { return IsFarming() && refuge_.has_value(); }  // or on its way there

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
  bool NeedsRest() const;
  std::optional<Vector3> FindRefuge();
  void BreakOff();
  void CheckTarget();
  void CheckRoamingPoint();
  bool FightsFromHere(Vector3 enemy) const;
  void GoTowards(Vector3 goal);

  float restHealth = 0.35f;  // the part of its health below which it looks for peace
  DESCRIBE_MORE(PlayerIdleFarmController, CharacterDriver, restHealth)

  Ref<EnemyBase> lockedTarget;
  std::optional<Vector3> refuge_, lastPeace_;
  Ref<SceneObject> roamingPoint_;  // while there is no target
  double roamsSince_ = 0;
};

}  // namespace game
