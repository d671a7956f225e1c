#include "tests/player/hero_fixture.h"

#include "engine/base/register.h"

COMPONENT(game::Dummy)
COMPONENT(game::DummyMovement)
