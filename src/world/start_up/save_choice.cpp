#include "world/start_up/save_choice.h"

#include <cstdlib>

#include "save/records/player_data.h"

namespace game {

static constexpr int64_t SameSaveMilliseconds = 60'000;  // saves closer than that are two copies of one

SaveChoice ChooseSave(const FoundSaves& found) {
  if (!found.serverAnswered) return found.hasLocalFile ? SaveChoice::Keep : SaveChoice::Local;
  if (!found.hasLocalFile) return found.server ? SaveChoice::Server : SaveChoice::NewAccount;
  if (!found.server) return found.local ? SaveChoice::Local : SaveChoice::NewAccount;
  if (!found.local) return found.canAsk ? SaveChoice::AskPlayer : SaveChoice::Server;
  const int64_t serverIsAhead = found.server->UpdatedAt - found.local->UpdatedAt;
  if (std::abs(serverIsAhead) <= SameSaveMilliseconds)
    return serverIsAhead > 0 ? SaveChoice::Server : SaveChoice::Local;
  return found.canAsk ? SaveChoice::AskPlayer : SaveChoice::Local;
}

}  // namespace game
