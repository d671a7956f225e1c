// Two saves of the player disagree: the player says which of them goes on.
//
//   const WhichSave choice = co_await AskWhichSave(local, onServer, TextUtility::GetI2("ui_external_session_..."));
//
// It waits until the game's screens are there and seen, and until an earlier question of this kind is answered. An
// absent save is shown as a new account. The caller carries the choice out; the other save is kept aside.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"

namespace game {

struct PlayerData;

enum class WhichSave { Local, Server, Neither };

Task<> ScreensAreSeen();  // ends once there are any, and the loading picture no longer covers them
Task<WhichSave> AskWhichSave(Saved<PlayerData> local, Saved<PlayerData> onServer, std::string text);

}  // namespace game
