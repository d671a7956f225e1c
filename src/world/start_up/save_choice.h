// Which save is played, when this device and the server may each have one.
#pragma once

namespace game {

struct PlayerData;

enum class SaveChoice { Keep, Local, Server, NewAccount, AskPlayer };
struct FoundSaves {
  bool serverAnswered = false;
  bool hasLocalFile = false;
  const PlayerData* local = nullptr;
  const PlayerData* server = nullptr;  // none: the server has none
  bool canAsk = true;
};
SaveChoice ChooseSave(const FoundSaves& found);

}  // namespace game
