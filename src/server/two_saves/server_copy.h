// What the game's server holds of this player, and whether it may be replaced. It may once it is settled that the live
// record goes on from it; until then a save is only owed. Every way to the server asks here.
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"

namespace game {

struct PlayerData;

namespace ServerCopy {

// ---- how a run begins ----
void Forget(const Saved<PlayerData>& loaded);  // nothing is known yet; this is the newest that the device had
void Settle();                                 // the live record goes on in its place
Task<> SettleHere();                           // the same; a backup may have brought the game to this device
void AskBeforeWriting();                       // unless it is settled: the server gave no answer, and is asked again

bool IsSettled();
// Asks the server when nobody could yet. When it turns out to hold another save, the player is asked, and the answer
// is false for as long as that takes.
Task<bool> MayBeReplaced();

// ---- telling saves apart ----
void Remember(int64_t updatedAt);           // of the save that the server has just stored for this device
bool IsAsLeft(const PlayerData& onServer);  // nobody has replaced it since: what is here goes on from it
bool AreOfOneAccount(const PlayerData& a, const PlayerData& b);
// Two copies of one save: whichever was stored later is the better one.
bool AreCopies(const PlayerData& a, const PlayerData& b);

}  // namespace ServerCopy
}  // namespace game
