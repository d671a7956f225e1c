/*
 * Registers BattlePassLayer as a component; the class is defined entirely in its header.
 */
#include "progression/layers.h"

#include "engine/base/register.h"

COMPONENT(game::BattlePassLayer)
