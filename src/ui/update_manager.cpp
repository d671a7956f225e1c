/*
 * Registers the component; the ticking itself is in the header's templates.
 */
#include "ui/update_manager.h"

#include "engine/base/register.h"

COMPONENT(game::UpdateManager)
