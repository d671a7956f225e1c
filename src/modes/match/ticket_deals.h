// What a lobby gives for a ticket: the way into its mode, and sweeps. Without one, the purchase of tickets opens.
#pragma once
#include <any>
#include <functional>
#include <string>

#include "config/records/reward_item.h"
#include "kinds/game_mode_type.h"

namespace game {

// The ticket is taken as the mode begins: who doesn't get in keeps it. False when he can't get in now. `onEntered` comes
// right after, before the mode itself does anything.
bool EnterForTicket(GameModeType mode, RewardType ticket, bool (*consume)(int), std::any context = {},
                    std::function<void()> onEntered = {});

// What was beaten before pays again, without being played, some times a day.
bool SweepForTicket(RewardType ticket, int sweepsPerDay, const RewardItems& rewards, const std::string& source);
std::string SweepsLeft(RewardType ticket, int sweepsPerDay);  // "Left: 1/2"

}  // namespace game
