/*
 * Lists the kinds of state; their numbers serve EnemyStateMachine as indices into its array of
 * eight.
 */
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class EnemyState { Idle = 0, Patrol = 1, Chase = 2, Combat = 3, Flee = 4, Return = 5, Disappear = 6, Dead = 7 };
DESCRIBE_ENUM(EnemyState, Idle, Patrol, Chase, Combat, Flee, Return, Disappear, Dead)

}  // namespace game
