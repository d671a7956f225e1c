// Plays the player's own character while auto play runs: it goes from enemy to enemy, and roams to where enemies live
// when none is near. A fight that it is losing it breaks off, and heals at a fire or where it last had peace: its death
// would end the session. For some minutes it then looks for weaker enemies. Every few minutes it moves on to hunt
// somewhere else: who goes round all regions raises everything alike. The first touch of the joystick ends it all.
#pragma once
#include "combat/hits/damageable.h"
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
  bool Avoids(const EnemyBase& enemy) const override;

 private:
  void HandleAutoPlay(bool isAutoPlaying, bool targetsBosses);
  Ref<PlayerInstance> FindRival() const;
  void LockNearest();
  bool IsTooStrong(float enemyHealth) const;
  bool IsWorthwhile(const Ref<EnemyBase>& enemy) const;
  Ref<SceneObject> FindRoamingPoint(bool farthest);
  bool NeedsRest() const;
  std::optional<Vector3> FindRefuge();
  void AvoidSuchEnemies();
  void BreakOff();
  void CheckTarget();
  void CheckRoamingPoint();
  bool MovesOn();
  void Fight(Vector3 goal);
  bool FightsFromHere(Vector3 enemy) const;
  float WeaponRange() const;
  Ref<IDamageable> FindStruck() const;
  void GoTowards(Vector3 goal);

  float restHealth = 0.35f;  // the part of its health below which it looks for peace
  float huntDuration = 600;  // seconds in one place
  DESCRIBE_MORE(PlayerIdleFarmController, CharacterDriver, restHealth, huntDuration)

  Ref<EnemyBase> lockedTarget;
  float foeHealth_ = 0;      // of its last target, when that was whole
  float tooMuchHealth_ = 0;  // enemies of so much or more it avoids,
  double avoidsUntil_ = 0;   // until then
  std::optional<Vector3> refuge_, lastPeace_;
  Ref<SceneObject> roamingPoint_;  // while there is no target
  double roamsSince_ = 0;
  double movesOnAt_ = 0;
  bool movesOn_ = false;  // to the roaming point, past all enemies
};

}  // namespace game
