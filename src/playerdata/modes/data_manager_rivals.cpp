/*
 * Keeps a board of invented rivals in FakeLeaderboardData and ranks the player among them on
 * request. InitFakeLeaderboard loads or generates the board and lets it climb when a later day has
 * come; both changes are stored at once. GetLeaderboardList works on its own list, to which it
 * adds an entry for the player made anew with each call, so the player never becomes part of the
 * stored board. While there is no board, that list is empty, even with a player loaded.
 */
#include "playerdata/modes/data_manager_rivals.h"

#include <algorithm>
#include <string_view>

#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_tower.h"
#include "save/local_database_manager.h"
#include "save/records/fake_leaderboard_save_data.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// A name joins one word from each table and a number, as in ShadowWolf_4821. The draws are
// independent, so NinjaNinja can come out too.
constexpr std::string_view FirstWords[] = {
    "Shadow",  "Dragon",  "Pro",     "Noob",   "Dark",   "Iron",    "Super",   "Mega",      "Ultra",  "Hyper",
    "Crazy",   "Mad",     "Angry",   "Sad",    "Happy",  "Funny",   "Epic",    "Legendary", "Mystic", "Magic",
    "Gamer",   "Player",  "User",    "Bot",    "AI",     "Cyborg",  "Ninja",   "Samurai",   "Knight", "Mage",
    "Warrior", "Archer",  "Hunter",  "Killer", "Slayer", "Paragon", "Villain", "King",      "Queen",  "Lord",
    "Alpha",   "Beta",    "Gamma",   "Omega",  "Prime",  "Elite",   "Master",  "Grand",     "Titan",  "Giant",
    "Ghost",   "Phantom", "Specter", "Demon",  "Devil",  "Angel",   "God",     "Godless",   "Divine", "Holy"};
constexpr std::string_view SecondWords[] = {
    "Slayer", "Gamer", "Master", "Killer", "King",    "Queen", "Lord",   "Knight", "Ninja",   "Pro",
    "Noob",   "Bot",   "AI",     "Cyborg", "Warrior", "Mage",  "Archer", "Hunter", "Paragon", "Villain",
    "Boy",    "Girl",  "Man",    "Woman",  "Dude",    "Guy",   "Bro",    "Sis",    "God",     "Demon",
    "Angel",  "Beast", "Dragon", "Wolf",   "Bear",    "Lion",  "Tiger",  "Snake",  "Eagle",   "Hawk",
    "Star",   "Moon",  "Sun",    "Sky",    "Sea",     "Ocean", "Fire",   "Ice",    "Wind",    "Storm",
    "Strike", "Blade", "Sword",  "Shield", "Spear",   "Bow",   "Arrow",  "Gun",    "Cannon",  "Bomb"};

// Of six: the higher a rival stands, the more of his weapons are the best there are.
int CountBestWeapons(int floor) { return floor > 60 ? 6 : floor > 50 ? 5 : floor > 40 ? 4 : floor > 30 ? 3 : 0; }

// Splits the weapon ids once when it is made, so that one instance can serve all rivals of a new
// board.
struct Armoury {
  std::vector<int> best, others;
  Armoury() { Config().GetWeaponIdsSplitByRarity(Rarity::Prismatic, best, others); }

  SavedList<int> WeaponsFor(int floor) const {
    SavedList<int> weapons = Empty;
    for (int slot = 0; slot < 6; ++slot) {
      // At floor 45 the count is 4: slots 0 to 3 draw from the best, 4 and 5 from the others.
      // Without any best weapons all slots use the others.
      const std::vector<int>& shelf = slot < CountBestWeapons(floor) && !best.empty() ? best : others;
      // A slot whose shelf is empty is left out, so the list may be shorter than six. Each slot
      // draws for itself, and the same weapon can appear twice.
      if (!shelf.empty()) weapons.push_back(Random::Pick(shelf));
    }
    return weapons;
  }
};

void SaveBoard() { Start(LocalDatabaseManager::SaveFakeLeaderboardData(DataManager::FakeLeaderboardData)); }

// Needs TowerModeData to be present, which GetLeaderboardList checks first. The id -1 lies outside
// the 0 to 99 of generated rivals. With the present as its time, the entry ranks behind rivals on
// the same floor whose time has passed.
FakeBotData PlayerEntry(const PlayerData& player) {
  return {.BotId = -1,
          .Name = player.NickName.empty() ? SavedText("You") : player.NickName,
          .CurrentFloor = player.TowerModeData->CurrentFloor,
          .CharacterId = player.SelectedCharacterId,
          .WeaponIds = Empty,
          .ReachedFloorTime = Clock::UtcSeconds()};
}

}  // namespace

void DataManager::InitFakeLeaderboard() {
  const int64_t today = GetDayIndex(Clock::UtcSeconds());
  FakeLeaderboardData = LocalDatabaseManager::LoadFakeLeaderboardData();
  if (!FakeLeaderboardData || FakeLeaderboardData->Bots.empty()) {
    FakeLeaderboardData = FakeLeaderboardSaveData{.Bots = GenerateInitialBots(), .LastUpdateDayIndex = today};
    SaveBoard();
  } else if (FakeLeaderboardData->LastUpdateDayIndex < today) {
    // Missed days aren't made up for: from day 100 to day 103 the rivals climb once, and the stamp
    // becomes 103. A clock that was set back changes nothing.
    CheckAndUpdateDailyBots(today);
  }
}

// Doesn't compare dayIndex with the stored day, so each call is another climb; the check for a new
// day is the caller's.
void DataManager::CheckAndUpdateDailyBots(int64_t dayIndex) {
  if (!FakeLeaderboardData || FakeLeaderboardData->Bots.empty()) return;
  for (const Saved<FakeBotData>& bot : FakeLeaderboardData->Bots) {
    if (!bot) continue;
    bot->CurrentFloor += Random::Between(1, 10);
    // May lie up to 999 seconds ahead, which spreads rivals who land on the same floor.
    bot->ReachedFloorTime = Clock::UtcSeconds() + Random::Between(1, 999);
  }
  FakeLeaderboardData->LastUpdateDayIndex = dayIndex;
  SaveBoard();
}

SavedList<Saved<FakeBotData>> DataManager::GenerateInitialBots() {
  const Armoury armoury;
  SavedList<Saved<FakeBotData>> bots;
  for (int id = 0; id < 100; ++id) {
    // One draw a line: processors differ in the order in which a call's arguments are made.
    const auto first = Random::Pick(FirstWords);
    const auto second = Random::Pick(SecondWords);
    const int number = Random::Between(1000, 9998);
    const int floor = Random::Between(1, 99);
    bots.push_back(FakeBotData{.BotId = id,
                               .Name = Format("{0}{1}_{2}", first, second, number),
                               .CurrentFloor = floor,
                               .CharacterId = Random::Between(0, 5),
                               .WeaponIds = armoury.WeaponsFor(floor),
                               .ReachedFloorTime = Clock::UtcSeconds() - Random::Between(1000, 99999)});
  }
  return bots;
}

std::vector<Saved<FakeBotData>> DataManager::GetLeaderboardList() {
  if (!FakeLeaderboardData || FakeLeaderboardData->Bots.IsAbsent()) return {};
  std::vector<Saved<FakeBotData>> list = FakeLeaderboardData->Bots;
  if (PlayerData && PlayerData->TowerModeData) list.push_back(PlayerEntry(*PlayerData));
  // Has to come before the sort, whose key reads through every entry.
  std::erase(list, nullptr);
  // The negated floor puts the highest first, and on equal floors the earlier time wins: 50 at
  // time 900, 50 at 700 and 60 at 999 come out as 60, 50 at 700, 50 at 900. Widening before the
  // negation keeps even the lowest int from overflowing.
  std::ranges::sort(list, {}, [](const Saved<FakeBotData>& entry) {
    return std::pair(-int64_t{entry->CurrentFloor}, entry->ReachedFloorTime);
  });
  return list;
}

}  // namespace game
