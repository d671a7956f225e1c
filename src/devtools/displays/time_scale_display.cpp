/*
 * Registers the component, which has no behaviour of its own.
 */
#include "devtools/displays/time_scale_display.h"

#include "engine/base/register.h"

COMPONENT(game::TimeScaleDisplay)
