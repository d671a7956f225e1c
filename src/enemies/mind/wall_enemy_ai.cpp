/*
 * Registers no states but idle and dead, so the state machine ignores a request for patrol, chase
 * or combat.
 */
#include "enemies/mind/wall_enemy_ai.h"

#include "enemies/mind/enemy_states.h"
#include "engine/base/register.h"

COMPONENT(game::WallEnemyAI)

namespace game {

void WallEnemyAI::RegisterStates(EnemyStateMachine& machine) {
  machine.RegisterState(std::make_unique<EnemyIdleState>(*this));
  machine.RegisterState(std::make_unique<EnemyDeadState>(*this));
}

}  // namespace game
