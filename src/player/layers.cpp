/*
 * Registers AutoPlayLayer as a component and does nothing else.
 */
#include "player/layers.h"

#include "engine/base/register.h"

COMPONENT(game::AutoPlayLayer)
