#include "modes/boss_raid/boss_raid_mode.h"

#include "engine/base/register.h"

COMPONENT(game::BossRaidMode)
