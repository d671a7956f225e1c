// The server that the game brings along when the deployment names none, so that time, saving, accounts and boards work
// on a machine without a network, and a few letters lie in the mailbox. What it holds lies in the folder "server" beside
// the player's files, and survives what they survive; "server/events.txt" has what the latest run reported. Builds for
// phones leave it out.
#pragma once
#include "devserver/analytics_desk.h"
#include "devserver/dev_server.h"
#include "devserver/http_loopback.h"
#include "devserver/letters.h"
#include "engine/base/task.h"
#include "save/save_file.h"

namespace game {

class OwnServer {
 public:
  OwnServer();  // from here on the game's settings point to it

 private:
  static Task<> InviteRivals(DevServer& server);
  void Store();
  void NoteEvents();

  DevServer server_;
  LetterServer letters_;
  AnalyticsDesk analytics_;
  SaveFile file_{"server/players.dat", "server/players.dat.tmp", "server/players.dat.bak"};
  HttpLoopback http_;  // last: ends first
};

}  // namespace game
