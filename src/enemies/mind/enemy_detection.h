// An enemy's eyes. They look for the player from time to time, keep looking at one that they found, and tell the mind
// when that changes. How far they see is up to the mind's numbers.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyAI;
class EnemyBase;
class PlayerInstance;
enum class PlayerCharacterState;

class EnemyDetection final : public Component {
 public:
  static constexpr int CreationOrder = -25;  // before the mind

  void ProcessScheduledUpdate(double now);                 // the mind's
  void ForceDetectPlayer(const Ref<SceneObject>& player);  // who strikes it is noticed, as far as it can see there
  void ResetDetection();                                   // forgets the player without a word, and looks anew
  void CheckSoon() { nextCheckTime_ = 0; }
  void SetPauseChecks(bool pause) { isPaused_ = pause; }
  bool IsPlayerDetected() const { return detectedPlayer_ != nullptr; }

  void OnCreated() override;

 private:
  void CheckForPlayer();
  bool CanSee(const PlayerInstance& player);
  bool CatchesEye(const PlayerInstance& player);
  bool CanStillSee(const PlayerInstance& player) const;
  bool IsOnSameHeight(const PlayerInstance& player) const;
  bool HasLineOfSightTo(const PlayerInstance& player) const;
  void Accept(const Ref<SceneObject>& player);
  void LosePlayer();
  void OnPlayerStateChanged(PlayerCharacterState state);
  void ScheduleNextCheck(bool atRandom);

  float maxVerticalOffset = 1;
  DESCRIBE(EnemyDetection, maxVerticalOffset)

  Ref<EnemyBase> enemy_;
  Ref<EnemyAI> mind_;
  Ref<SceneObject> detectedPlayer_;
  double nextCheckTime_ = 0;
  bool isPaused_ = false;
  std::vector<Ref<Collider>> inSight_;
};

}  // namespace game
