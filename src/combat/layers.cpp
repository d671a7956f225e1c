/*
 * Registers the layer for choosing a buff as a component.
 */
#include "combat/layers.h"

#include "engine/base/register.h"

COMPONENT(game::ChooseBuffLayer)
