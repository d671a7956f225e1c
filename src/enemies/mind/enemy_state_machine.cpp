/*
 * Keeps one behaviour for each registered kind and runs the current one. A change exits the old
 * state, tells the enemy, enters the new state and then raises the event.
 */
#include "enemies/mind/enemy_state_machine.h"

#include "enemies/enemy_base.h"

namespace game {

EnemyStateMachine::EnemyStateMachine(Ref<EnemyBase> enemy) : enemy_(enemy) {
  if (enemy_) enemy_->stateMachine = Ref<EnemyStateMachine>(this);
}

void EnemyStateMachine::RegisterState(std::unique_ptr<EnemyStateBehaviour> state) {
  const EnemyState kind = state->StateType();
  Place(kind) = std::move(state);
}

void EnemyStateMachine::ChangeState(EnemyState next) {
  if (!current_ || Current() != next) ForceState(next);
}

void EnemyStateMachine::ForceState(EnemyState next) {
  const State state = Place(next);
  if (!state) return;
  if (const State before = current_) before->Exit();
  // Set before the enemy is told and before Enter, so that Current already names the new state and
  // a further change made inside Enter exits this one.
  current_ = state;
  if (enemy_) enemy_->ApplyStateChange(next);
  state->Enter();
  if (current_ == state) OnStateChanged(next);  // else it went on to another at once, which is told already
}

void EnemyStateMachine::Tick() {
  if (const State state = current_) state->Tick();
}

}  // namespace game
