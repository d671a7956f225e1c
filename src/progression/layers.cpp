#include "progression/layers.h"

#include "engine/base/register.h"

COMPONENT(game::MainQuestLayer)
COMPONENT(game::QuestLayer)
COMPONENT(game::BattlePassLayer)
