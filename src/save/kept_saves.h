// Saves that are put aside rather than erased: nothing goes that no server has. They lie below "kept" in the game's
// folder. Players don't see them; developers bring one back with ./play --restore FILE.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct PlayerData;

// Moves all that this device holds to a folder of its own there. False, and everything stays, when that can't be done.
bool KeepSaveAside();

// A copy of one that the player gave up for another. An absent one is nothing to keep.
void KeepAside(const Saved<PlayerData>& save);

// Before the game begins: makes the player's file at `path` the save of this device, with the files of the world that
// lie beside a kept one. The save that was played until now is kept aside in turn. Throws what is wrong with the file.
void RestoreSave(const std::string& path);

}  // namespace game
