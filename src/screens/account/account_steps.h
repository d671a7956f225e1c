// Steps that the account flows have in common. For this folder.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/task.h"
#include "server/records/payloads.h"
#include "world/loading/ui_loading_manager.h"

namespace game {

void TellPlayer(std::string_view term);

// Whether the account really holds the live record now.
Task<bool> SaveUnderAccount(ExternalAuthProvider provider, std::string externalId);

// Erases what this device holds and begins anew, with a new world too. What no account has is kept aside first; when
// that can't be done, the player hears of it and everything stays.
Task<> StartNewAccount(bool isSavedElsewhere);

}  // namespace game
