// The leaderboards of the server, and the standings that the arena's rewards go by. For this folder.
#pragma once
#include <string>

#include "devserver/dev_server.h"

namespace game {

std::string TowerBoard(DevServer& server, const DevServer::Request& request, int& status);
std::string BossRaidBoard(DevServer& server, const DevServer::Request& request, int& status);
std::string ArenaBoard(DevServer& server, const DevServer::Request& request, int& status);
std::string ArenaStanding(DevServer& server, const DevServer::Request& request, int& status);  // of one player

}  // namespace game
