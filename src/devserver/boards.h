// The leaderboards of the server, and the standings that the arena's rewards go by. For this folder.
#pragma once
#include <map>
#include <string>

#include "devserver/dev_server.h"

namespace game {

struct PlayerData;

// By device, as JSON. Nobody is there twice: who plays the save of an account is there with what the account holds.
std::map<std::string, std::string> Everybody(const DevServer& server);
int RankOf(const PlayerData& player);  // in the arena

std::string TowerBoard(DevServer& server, const DevServer::Request& request, int& status);
std::string BossRaidBoard(DevServer& server, const DevServer::Request& request, int& status);
std::string ArenaBoard(DevServer& server, const DevServer::Request& request, int& status);
std::string ArenaStanding(DevServer& server, const DevServer::Request& request, int& status);  // of one player

}  // namespace game
