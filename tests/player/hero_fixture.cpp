/*
 * Registers the noted mind and movement components that tests use.
 */
#include "tests/player/hero_fixture.h"

#include "engine/base/register.h"

COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)
