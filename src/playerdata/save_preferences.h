// Preferences that belong to the player's save and not to the device: marks on new items, a run that isn't paid out, what
// he has discovered. When another player's save is played here, they stay behind with theirs, and come back with it. The
// counts of the day belong to the device: a second account doubles none.
// Themes write them as they write all others; the source file tells which they are.
#pragma once

namespace game {

struct PlayerData;

namespace SavePreferences {

void GiveTo(const PlayerData& player);  // whose save is played now

}  // namespace SavePreferences
}  // namespace game
