// Questions that a flow waits for:
//
//   Task<> LoadoutLayer::Delete(int slot) {
//     if (const bool yes = co_await Ask("ui_delete_loadout"))    // a term, or ready text
//       DataManager::DeleteLoadout(slot);
//   }
//
// It is asked as soon as there are screens and no other question is open. Whatever takes it away without an answer (a
// question that can't wait, all screens being closed) means no.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

// When the asker ends, the question closes: pass EndOf(*this) unless it is asked by a routine. A screen's own Ask does
// so by itself.
Task<bool> Ask(std::string question, CancelToken asker = {});

// The player has too few gems: tells him where he gets some.
void OfferGems(int missing);

// The game can only be left: what it still holds in memory belongs to another save. Without screens it ends at once.
void AskForRestart();

}  // namespace game
