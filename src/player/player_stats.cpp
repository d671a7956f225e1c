/*
 * Registers the stats record as a component; its fields are in the header.
 */
#include "player/player_stats.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerStats)
