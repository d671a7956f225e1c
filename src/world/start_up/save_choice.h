// Which save is played, when this device and the server may each have one.
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

class UISelectAccountLayer;
struct PlayerData;

enum class SaveChoice { Local, Server, AskPlayer };

// `local` is a new account when this device had no save. `server`: none when the server has none, or gave no answer.
SaveChoice ChooseSave(bool hasLocalFile, const PlayerData& local, const PlayerData* server);

// Asks the server and, when two saves disagree, the player on that screen. The chosen one is live then. Without an
// answer of the server the local one is played, and replaces nothing there before it is known. True when a new account
// begins.
Task<bool> FindSaveToPlay(bool hasLocalFile, Ref<UISelectAccountLayer> question);

}  // namespace game
