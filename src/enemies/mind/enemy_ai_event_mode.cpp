/*
 * A mind that begins in pursuit and registers no patrol or return state, so a request for either
 * is ignored. Think passes on to the ordinary thinking while it has a target and the player lives;
 * otherwise it asks for its target again, or ends its attack and goes idle.
 */
#include "enemies/mind/enemy_ai_event_mode.h"

#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_states.h"
#include "engine/base/register.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyAIEventMode)

namespace game {

using enum EnemyState;

void EnemyAIEventMode::OnChecked() {
  EnemyAI::OnChecked();
  initialState = Chase;
}

void EnemyAIEventMode::OnCreated() {
  EnemyAI::OnCreated();
  detection = nullptr;
}

void EnemyAIEventMode::RegisterStates(EnemyStateMachine& machine) {
  machine.RegisterState(std::make_unique<EnemyIdleState>(*this));
  machine.RegisterState(std::make_unique<EnemyChaseState>(*this));
  machine.RegisterState(std::make_unique<EnemyCombatState>(*this));
  machine.RegisterState(std::make_unique<EnemyDeadState>(*this));
}

bool EnemyAIEventMode::CanAttackAtThisRange() const {
  return Base().playerTransform && combat && combat->HasValidAttackInRange();
}

// While the player is dead it rests, and so does a figure that only shows what will come: nobody has given it its data.
void EnemyAIEventMode::Think() {
  if (!Base().EnemyData()) return;
  const auto player = PlayerInstance::Instance();
  const bool isPlayerDead = !player || player->IsDead();
  // Without a target it does no other thinking, and it asks for one again only while the player is
  // active.
  if (!Base().playerTransform) {
    if (player && player->IsActive()) Base().RestoreTarget();
  } else if (!isPlayerDead) {
    EnemyAI::Think();
  } else if (StateMachine().Current() != Idle) {
    // The attack ends before the change, so that no blow goes on into the idle state.
    if (combat) combat->CancelCurrentAttack();
    StateMachine().ChangeState(Idle);
  }
}

}  // namespace game
