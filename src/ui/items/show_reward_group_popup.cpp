/*
 * Registers the popup as a component; its methods are inline.
 */
#include "ui/items/show_reward_group_popup.h"

#include "engine/base/register.h"

COMPONENT(game::ShowRewardGroupPopup)
