// Two saves of the player disagree: the player says which of them goes on.
//
//   const WhichSave choice = co_await AskWhichSave(TextUtility::GetI2("ui_external_session_..."), account, onServer);
//
// It waits until the game's screens are there and seen, until the player is back from a game mode, and until an
// earlier question of this kind is answered. The caller carries the choice out; the other save is kept aside.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"
#include "server/session_manager.h"

namespace game {

struct PlayerData;

enum class WhichSave { Local, Server, Neither };

// `account` holds the server's save, if it's not the device's own copy. Other devices may go on with it while the
// player thinks: nobody replaces what they haven't seen, but is asked anew. What can't be had is shown as a new
// account.
Task<WhichSave> AskWhichSave(std::string text, SessionManager::Session account, Saved<PlayerData> onServer);

}  // namespace game
