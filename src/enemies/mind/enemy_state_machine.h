// What an enemy does now. Its mind registers what it can do; a change to anything else is ignored, so that a state may
// ask for one that another kind of enemy lacks.
#pragma once
#include <array>
#include <memory>

#include "core/prelude.h"
#include "enemies/mind/enemy_state.h"
#include "engine/base/event.h"
#include "engine/base/reference.h"

namespace game {

class EnemyBase;

class EnemyStateBehaviour {
 public:
  virtual ~EnemyStateBehaviour() = default;
  virtual EnemyState StateType() const = 0;
  virtual void Enter() {}
  virtual void Tick() {}
  virtual void Exit() {}
};

class EnemyStateMachine final : public Object {
 public:
  explicit EnemyStateMachine(Ref<EnemyBase> enemy);  // which knows it from then on

  void RegisterState(std::unique_ptr<EnemyStateBehaviour> state);  // a later one of the same kind replaces it
  void ChangeState(EnemyState next);                               // to the present one: nothing happens
  void ForceState(EnemyState next);                                // enters also the present one anew
  void Tick();
  EnemyState Current() const { return current_ ? current_->StateType() : EnemyState::Idle; }

  Event<EnemyState> OnStateChanged;

 private:
  using State = std::shared_ptr<EnemyStateBehaviour>;  // one that is replaced while it runs lives to its end
  State& Place(EnemyState state) { return states_.at(static_cast<size_t>(state)); }

  Ref<EnemyBase> enemy_;
  std::array<State, 8> states_;
  State current_;
};

}  // namespace game
