/*
 * Registers ForgeLayer as a component and holds no other code.
 */
#include "screens/layers.h"

#include "engine/base/register.h"

COMPONENT(game::ForgeLayer)
