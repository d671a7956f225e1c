// Which save is played, when this device and the server may each have one.
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

class UISelectAccountLayer;
struct PlayerData;

enum class LocalSave {
  None,    // there is a new account now
  Sent,    // the server got all of it
  Unsent,  // it has something that the server never got
  Older,   // what came after it is damaged; the server got that
};
enum class SaveChoice { Local, Server, AskPlayer };

// `server`: none when the server has none, or gave no answer.
SaveChoice ChooseSave(LocalSave kind, const PlayerData& local, const PlayerData* server);

// Asks the server and, when two saves disagree, the player on that screen. The chosen one is live then. Without an
// answer of the server the local one is played, and replaces nothing there before it is known. True when a new account
// begins.
Task<bool> FindSaveToPlay(bool hasLocalFile, Ref<UISelectAccountLayer> question);

}  // namespace game
