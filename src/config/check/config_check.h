// Whether the game can be played with a configuration: what it names exists, rates add up, and no number asks for more
// than the game has room for. The built-in tables and what is exported for the content server are held to all rules
// (config_rules.h); what comes from there may be odd.
#pragma once
#include <span>
#include <string>
#include <vector>

namespace game {

class ConfigHolder;
struct RewardItem;

// The first few, each with its place: "MapConfigData.Maps[2].SpawnRegions[3]: there is no enemy 77".
// Oddities are what no designer can have meant, though the game copes with it.
std::vector<std::string> FindFaults(const ConfigHolder& config, bool withOddities = true);
// Whether the game knows what these are, and can give them.
bool CanBeGiven(const ConfigHolder& config, std::span<const RewardItem> rewards);

}  // namespace game
