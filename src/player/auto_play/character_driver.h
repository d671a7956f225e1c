// Plays a character without a hand: it chooses whom to go for, leads the character there and lets it look at its target.
// The blows are up to the character's auto attack. It never moves the character itself, but tells its movement
// controller where to.
//
// Whoever builds on it chooses a target now and then (RefreshTarget), and leads the character every frame (Drive).
#pragma once
#include <optional>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"
#include "engine/space/character_mover.h"
#include "engine/space/navigation.h"
#include "player/auto_play/pursuit.h"

namespace engine {
class NavAgent;
}

namespace game {

class EnemyBase;
class PlayerCharacterPureMovementController;
class PlayerInstance;

class CharacterDriver : public Component {
 public:
  static constexpr int CreationOrder = -10;  // it leads before the character moves

  bool IsFarming() const { return isFarming; }
  void StartFarming();
  void StopFarming();  // the character is handed back in the next frame
  void OnAutoFarmModeToggled(bool isOn, bool targetsBosses);

  void OnChecked() override;
  void OnCreated() override;
  void OnStarted() override;
  void OnUpdate() override;
  void OnDisabled() override;

 protected:
  CharacterDriver(float radius, float distance) : searchRadius(radius), stopDistance(distance) {}

  // ---- what differs ----
  virtual void RefreshTarget() = 0;
  virtual void Drive() = 0;
  virtual void Forget() = 0;                            // all that it was after
  virtual bool GivesWay() { return false; }             // somebody else leads the character now
  virtual bool UsesWays() const { return true; }        // else it goes straight ahead
  virtual float Reach() const { return stopDistance; }  // from where the character fights
  virtual bool Avoids(const EnemyBase&) const { return false; }

  // ---- choosing: candidates are gathered, and the one with the shortest way is taken ----
  static bool CanBeFought(const Ref<EnemyBase>& enemy);
  void ConsiderEnemies();  // of the biome in which the character stands
  void Consider(const Ref<SceneObject>& target, float farthest);
  Ref<SceneObject> TakeNearest();
  int CurrentBiome() const;

  // ---- ways: all places can be reached while it goes straight ahead ----
  bool FollowsWays() const;
  bool CanReach(Vector3 place) { return LengthOfWay(place).has_value(); }
  std::optional<float> LengthOfWay(Vector3 place);  // none: there is no way
  void RenewDestination(Vector3 goal);              // now and then

  // ---- leading ----
  bool IsWithin(Vector3 place, float distance) const;
  void Go(Vector3 direction, float pace = 1);  // pace: a part of its speed
  void Stand();
  void Face(Vector3 place);

  float searchRadius;
  float stopDistance;
  float targetCheckInterval = 0.5f, destinationRefreshInterval = 0.15f;  // seconds, as all times
  int pathfindingCandidatesCount = 10;                                   // the nearest, whose ways are compared
  float maxTravelTime = 10;                                              // then a target is given up,
  float targetExcludeCooldown = 5;                                       // and left alone for so long
  bool targetBosses = false;
  Ref<CharacterMover> thisCharacterController;
  LayerMask normalLayermask, autoFarmLayermask;  // what the character walks through
  float normalSlopeLimit = 45, autoFarmSlopeLimit = 90;
  DESCRIBE(CharacterDriver, searchRadius, stopDistance, targetCheckInterval, destinationRefreshInterval,
           pathfindingCandidatesCount, maxTravelTime, targetExcludeCooldown, targetBosses, thisCharacterController,
           normalLayermask, autoFarmLayermask, normalSlopeLimit, autoFarmSlopeLimit)

  Ref<PlayerInstance> player_;
  Ref<PlayerCharacterPureMovementController> movement_;
  Ref<NavAgent> agent_;
  Pursuit pursuit_;

 private:
  struct DistanceCandidate {
    Ref<SceneObject> target;
    float sqrDistance;
  };
  void HandleDeath(Ref<PlayerInstance> player);
  void HandleRevival(Ref<PlayerInstance> player);
  bool CanPlay() const;
  void TakeOver();
  void HandBack();
  void SwitchAgent(bool on);
  bool IsHeld();
  void WalkThrough(LayerMask layers, float slopeLimit);

  bool isFarming = false;
  bool isDriving_ = false;  // it has the character, and must hand it back
  bool resumesAfterRevival_ = false;
  bool resumesWhenActive_ = false;  // a cut-scene or a journey has the character meanwhile
  double nextTargetCheckTime_ = 0, nextDestinationTime_ = 0;
  Vector3 lastStep_;  // since then it has not got ahead
  double lastStepTime_ = 0;
  std::vector<DistanceCandidate> candidates_;
  NavPath path_;
};

}  // namespace game
