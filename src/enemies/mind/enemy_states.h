// What ordinary enemies do: stand, hunt the player, fight, go home, and lie dead. (They also walk about:
// enemy_patrol_state.h.) Each state belongs to one mind and serves for all its life; entering begins anew.
#pragma once
#include "enemies/mind/enemy_state_machine.h"
#include "engine/base/math.h"

namespace game {

class EnemyAI;

class EnemyMindState : public EnemyStateBehaviour {
 public:
  explicit EnemyMindState(EnemyAI& mind) : mind_(mind) {}

 protected:
  void ChangeState(EnemyState next);
  void Stop();
  bool IsPlayerAway() const;               // dead, asleep or in a cut-scene
  void BeginIdleSounds(float latest = 9);  // seconds until the first
  void CheckPlayIdleAudio();

  EnemyAI& mind_;

 private:
  float untilIdleSound_ = 0;
};

class EnemyIdleState : public EnemyMindState {
 public:
  using EnemyMindState::EnemyMindState;
  EnemyState StateType() const override { return EnemyState::Idle; }
  void Enter() override;
  void Tick() override;
};

class EnemyChaseState : public EnemyMindState {
 public:
  using EnemyMindState::EnemyMindState;
  EnemyState StateType() const override { return EnemyState::Chase; }
  void Enter() override;
  void Tick() override;

 private:
  void Approach();
  void WatchTheCrowd(float distance);

  float side_ = 1;         // to which it goes around
  bool isHeldUp_ = false;  // by others
  float untilLook_ = 0, lastDistance_ = 0;
};

// Its attacks do the rest.
class EnemyCombatState : public EnemyMindState {
 public:
  using EnemyMindState::EnemyMindState;
  EnemyState StateType() const override { return EnemyState::Combat; }
  void Enter() override;
  void Tick() override;
  void Exit() override;

 private:
  float untilTimeOut_ = 0;
};

class EnemyReturnState : public EnemyMindState {
 public:
  using EnemyMindState::EnemyMindState;
  EnemyState StateType() const override { return EnemyState::Return; }
  void Enter() override;
  void Tick() override;

 private:
  bool isWaiting_ = false;
  float waitTime_ = 0;
};

class EnemyDeadState : public EnemyMindState {
 public:
  using EnemyMindState::EnemyMindState;
  EnemyState StateType() const override { return EnemyState::Dead; }
  void Enter() override;
};

}  // namespace game
