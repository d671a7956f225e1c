/*
 * Puts the local player into a board at the score he has by now, tops up an arena board with
 * made-up players, cuts it and numbers the ranks. SyncLocalPlayerDataToLeaderboard leads: it asks
 * GetLocalScore for his score, finds or inserts his entry, and lets FillFakeBotsForArena do its
 * part before the cut. The order is best first, but nothing here sorts: the two insert functions
 * only find a place in a list that is already in order, so a changed score has to go through Move.
 */
#include "modes/boards/standings.h"

#include <algorithm>
#include <cmath>

#include "config/assets/picture_assets.h"
#include "config/characters.h"
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "core/game_config.h"
#include "engine/base/blanks.h"
#include "engine/base/random.h"
#include "kinds/leaderboard_type.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"

namespace game {
namespace {

// Only the letters A to Z change; other bytes, such as those of accented letters in UTF-8, stay as
// they are.
char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter; }

// Nobody is called nothing.
bool IsSame(std::string_view one, std::string_view other) {
  // Case and outer blanks don't count, so " Abc" equals "abc". Two blank names are not the same,
  // which keeps an absent account id from matching another absent one.
  return !IsBlank(one) && std::ranges::equal(Trimmed(one), Trimmed(other), {}, Lower, Lower);
}

bool IsAnyOf(std::string_view name, std::initializer_list<std::string_view> others) {
  return std::ranges::any_of(others, [name](std::string_view other) { return IsSame(name, other); });
}

// Points of the arena also fall; in all else only the best counts.
bool HasMoved(LeaderboardType type, float known, float now) {
  // Arena scores are compared as floats, so a difference up to this much counts as no change and
  // the entry keeps its place.
  constexpr float AsGoodAsEqual = 0.001f;
  return type == LeaderboardType::ArenaRank ? std::abs(known - now) > AsGoodAsEqual : now > known;
}

// The entry leaves the list before its score changes and is then placed anew, since the place is
// searched by score. Inserting it without erasing would list the player twice.
void Move(Standings& entries, const Saved<LeaderboardEntry>& own, float score) {
  std::erase(entries, own);
  own->Score = score;
  InsertPlayerIntoSortedList(entries, own);
}

}  // namespace

// ---- the player among others ----

float GetLocalScore(LeaderboardType type) {
  if (!DataManager::PlayerData) return 0;
  switch (type) {
    case LeaderboardType::FloorTower: return static_cast<float>(DataManager::GetTowerCurrentFloor());
    case LeaderboardType::DamageBossRaid: return DataManager::GetBossRaidBestSingleMatchDamage();
    case LeaderboardType::ArenaRank: return static_cast<float>(DataManager::GetArenaPoints());
  }
  // A board without a case above gives 0, the same as when no player data is loaded.
  return 0;
}

void SyncLocalPlayerDataToLeaderboard(LeaderboardResponse& board, LeaderboardType type) {
  const Saved<PlayerData>& player = DataManager::PlayerData;
  if (!player || board.Entries.IsAbsent()) return;
  Standings& entries = board.Entries;
  const float score = GetLocalScore(type);
  // Only the device id decides which entry is his; the wider test of IsLocalPlayer isn't used
  // here.
  if (const auto own = Find(entries, &LeaderboardEntry::DeviceId, player->DeviceId)) {
    // Without a nickname of his own, the name that the board already has remains.
    if (!player->NickName.empty()) own->DisplayName = player->NickName;
    own->SelectedCharacterId = player->SelectedCharacterId;
    if (HasMoved(type, own->Score, score)) Move(entries, own, score);
  } else if (entries.size() < PlacesOnABoard || score >= entries.back()->Score) {
    // A board with free places takes any score; a full one takes him from the score of its last
    // entry upwards. The size is asked first, so back() is not reached on an empty board.
    InsertPlayerIntoSortedList(
        entries, LeaderboardEntry{.DeviceId = player->DeviceId,
                                  .AccountId = Empty,
                                  .DisplayName = player->NickName.empty() ? SavedText("Player") : player->NickName,
                                  .Score = score,
                                  .SelectedCharacterId = player->SelectedCharacterId});
  }
  // Comes after his own entry is in, and before the cut: the bots bring the others to 100, which
  // makes 101 with him, and then the lowest falls off.
  if (type == LeaderboardType::ArenaRank && player->IsNative) FillFakeBotsForArena(entries, player->DeviceId);
  if (entries.size() > PlacesOnABoard) entries.resize(PlacesOnABoard);
  // Ranks start at 1 and are given last, because each insertion and the cut above would shift
  // them.
  for (size_t i = 0; i < entries.size(); ++i) entries[i]->Rank = static_cast<int>(i) + 1;
}

// The ids are compared crosswise, since either field may hold the device's or the account's id,
// and an equal nickname alone is enough. Blank values match nothing, thanks to IsSame.
bool IsLocalPlayer(std::string_view deviceId, std::string_view accountId, std::string_view displayName,
                   const PlayerData* localPlayer) {
  const PlayerData* const player = localPlayer ? localPlayer : DataManager::PlayerData.get();
  const std::string device = GameConfig::DeviceId();
  // Before player data is loaded, the device's own id is all there is to go by, and the display
  // name is not looked at.
  if (!player) return IsAnyOf(device, {deviceId, accountId});
  return IsAnyOf(deviceId, {player->DeviceId, device, player->AccountId}) ||
         IsAnyOf(accountId, {player->AccountId, player->DeviceId, device}) || IsSame(displayName, player->NickName);
}

// ---- places ----

void InsertPlayerIntoSortedList(Standings& list, const Saved<LeaderboardEntry>& entry) {
  // With a real 50, a made-up 50 and a 40 in the list, a new 50 goes between the first two. If
  // nobody has to stand behind, the place is the end.
  const auto place = std::ranges::find_if(list, [&](const Saved<LeaderboardEntry>& other) {
    return other->Score < entry->Score || (other->Score == entry->Score && IsMadeUp(other->DeviceId));
  });
  list.insert(place, entry);
}

void InsertIntoSortedList(Standings& list, const Saved<LeaderboardEntry>& entry) {
  const auto isLower = [&](const Saved<LeaderboardEntry>& other) { return other->Score < entry->Score; };
  list.insert(std::ranges::find_if(list, isLower), entry);
}

// ---- made-up players ----

bool IgnoringCase::operator()(std::string_view one, std::string_view other) const {
  // Unlike IsSame, this doesn't trim, so names that differ in outer blanks are two names to the
  // set.
  return std::ranges::lexicographical_compare(one, other, {}, Lower, Lower);
}

// IsMadeUp recognizes bots by this prefix alone, so both have to change together.
std::string MakeUpIdentity() { return "bot_" + Random::Identifier(); }

std::string GetRandomFakeUserName(UsedNames& usedNames) {
  constexpr std::string_view Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  constexpr int MostDraws = 100;
  std::string name;
  for (int draw = 0; draw < MostDraws; ++draw) {
    name = "RPG_";
    for (int i = 0; i < 5; ++i) name += Random::Pick(Letters);
    // Inserting is the test and the reservation in one: it fails when the name is taken in any
    // case, such as "RPG_aB3xY" after "RPG_Ab3Xy". The limit of draws ends the search even if all
    // of them fail, and the last name is then returned as it is.
    if (usedNames.insert(name).second) break;
  }
  return name;
}

void FillFakeBotsForArena(Standings& entries, const std::string& playerDeviceId) {
  constexpr float PointsBetween = 5;
  UsedNames names;
  size_t others = 0;
  for (const Saved<LeaderboardEntry>& entry : entries) {
    // Names already on the board are reserved first, so that a bot draws around them.
    names.insert(entry->DisplayName);
    const bool isThePlayer =
        IsSame(entry->DeviceId, playerDeviceId) || IsLocalPlayer(entry->DeviceId, entry->AccountId, entry->DisplayName);
    // The player is left out of the count, while bots that are already on the board are in it and
    // aren't added again.
    if (!isThePlayer) ++others;
  }
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  // Without the arena's config the bots begin at 1000 points.
  float score = arena && arena->GeneralConfig ? static_cast<float>(arena->GeneralConfig->StartScore) : 1000;
  // Each further bot has 5 points more: with 98 others and a start of 1000, two come, at 1000 and
  // 1005. They are inserted by score, so they may land above real players.
  for (; others < PlacesOnABoard; ++others, score += PointsBetween)
    InsertIntoSortedList(entries, LeaderboardEntry{.DeviceId = MakeUpIdentity(),
                                                   .AccountId = Empty,
                                                   .DisplayName = GetRandomFakeUserName(names),
                                                   .Score = score,
                                                   .SelectedCharacterId = Random::Below(CountCharacters())});
}

}  // namespace game
