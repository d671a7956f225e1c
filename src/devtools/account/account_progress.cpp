// How the account tool takes a player farther: maps, bosses, tutorials and modes. And how it removes him.
#include <algorithm>

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "devtools/account/runtime_account_tool.h"
#include "devtools/account/typed_number.h"
#include "enemies/spawning/enemy_kill.h"
#include "engine/base/loop.h"
#include "engine/base/numbers.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/local_database_manager.h"
#include "save/records/battle_pass_save_data.h"
#include "save/records/player_data.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "ui/layer_manager.h"
#include "world/biomes/biome_manager.h"
#include "world/teleports/teleport_manager.h"

namespace game {

// ---- maps ----

void RuntimeAccountTool::SetBiomeLevel(std::string text) {
  // Text that is not a whole number leaves biomeLevel as it was, so the last good number stays in
  // force.
  if (const std::optional<int> map = Typed::Whole(text)) biomeLevel = *map;
}
void RuntimeAccountTool::ReadBiomeLevel(const Ref<InputField>& field) {
  biomeLevel = Typed::Whole(field).value_or(biomeLevel);
}

// The typed number goes into biomeLevel, which teleporting shares. After an unlock with 5, a
// teleport whose own field cannot be read goes to map 5 as well.
void RuntimeAccountTool::UnlockBiome() {
  ReadBiomeLevel(_biomeLevelInputField);
  UnlockBiome(biomeLevel);
}
void RuntimeAccountTool::UnlockBiome(int map) {
  if (!ValidateRuntime()) return;
  const auto biomes = BiomeManager::Instance();
  if (!biomes) return Fail("BiomeManager chua duoc khoi tao.");
  biomes->UnlockMap(map);
  // MapStage is read after UnlockMap, so the tester sees what the save holds now beside the number
  // that was asked for.
  Tell("Da unlock biome den map {0}. PlayerData.MapStage = {1}", map, DataManager::PlayerData->MapStage);
}

void RuntimeAccountTool::TeleportToBiome() {
  ReadBiomeLevel(_biomeTeleportInputField);
  TeleportToBiome(biomeLevel);
}
void RuntimeAccountTool::TeleportToBiome(int map) {
  if (!ValidateRuntime()) return;
  const auto teleports = TeleportManager::Instance();
  if (!teleports) return Fail("TeleportManager chua duoc khoi tao.");
  teleports->TeleportFree(map);
  Tell("Da teleport den map {0}.", map);
}

// ---- bosses and tutorials ----

void RuntimeAccountTool::AddBossKill() {
  WithNumber(_bossIdInputField, "Boss ID", [this](int id) { AddBossKill(id); });
}
void RuntimeAccountTool::AddBossKill(int id) {
  if (!ValidateRuntime()) return;
  if (id < 1) return Fail("Boss ID must be greater than 0.");
  // A boss that is already in the list ends here and is not counted a second time. This is told as
  // a plain message, not as a failure.
  if (DataManager::IsBossKilled(id)) return Tell("Boss ID {0} da ton tai trong KilledBosses.", id);
  EnemyKill::CountBoss(id);
  EnemyKill::OpenMapOfBoss(id);
  // The save is asked for after both steps, so that it covers the kill as well as the map the kill
  // opens.
  DataManager::SavePlayerDataByCooldown();
  // The config serves only the message. An ID without a config, or with an empty name, is told by
  // its number alone.
  const EnemyData* const boss = Config().GetConfig(id);
  const std::string name = boss && !boss->EnemyName.empty() ? " (" + boss->EnemyName + ")" : "";
  Tell("Da them Boss ID {0}{1} vao KilledBosses.", id, name);
}

void RuntimeAccountTool::CompleteAllTutorials() {
  if (!ValidateRuntime()) return;
  int completed = 0;
  for (const auto& [name, type] : EnumNames(TutorialType{})) {
    // None is no tutorial, and those already done are passed over, so the number told counts only
    // what changed: of 10 tutorials with 4 done, it says 6.
    if (type == TutorialType::None || DataManager::IsTutorialCompleted(type)) continue;
    DataManager::SetTutorialCompleted(type);
    ++completed;
  }
  // The marks are set before the manager looks at its triggers again, so that it finds every
  // tutorial completed. Manager and screen may both be absent; the marks are made without them.
  if (const auto tutorials = TutorialManager::Instance()) {
    tutorials->NotifyTutorialClosed();
    tutorials->CheckTutorialTriggerState();
  }
  if (const auto screens = LayerManager::Instance()) screens->HideLayer(LayerType::Tutorial);
  Tell("Da complete {0} tutorial. Dang thoat game...", completed);
  Loop::Quit();
}

// ---- modes ----

void RuntimeAccountTool::SetTowerCurrentFloor() {
  if (!ValidateRuntime()) return;
  WithNumber(_towerFloorInputField, "Tower Floor", [this](int floor) {
    DataManager::SetTowerCurrentFloor(floor);
    Tell("Da set Tower Floor thanh {0}", floor);
    // The highest floor played is the one below the current floor, but no higher than the last
    // floor in the config. With 100 floors, 21 gives 20 and 150 gives 100. The saturating sum
    // keeps the smallest int from overflowing.
    DataManager::SetTowerMaxRealFloorPlayed(std::min(SaturatingAdd(floor, -1), Config().GetMaxFloorId()));
  });
}

void RuntimeAccountTool::SetArenaPoint() {
  // The player is checked before the field is read, so a missing player is what gets reported
  // first. The overload with a number checks again, because it can be called without this one.
  if (ValidateRuntime())
    WithNumber(_arenaPointInputField, "Arena Point", [this](int points) { SetArenaPoint(points); });
}
void RuntimeAccountTool::SetArenaPoint(int points) {
  if (!ValidateRuntime()) return;
  DataManager::SetArenaPoints(points);
  Tell("Da set Arena Point thanh {0}", points);
}

void RuntimeAccountTool::SetArenaToken() {
  if (ValidateRuntime())
    WithNumber(_arenaTokenInputField, "Arena Token", [this](int tokens) { SetArenaToken(tokens); });
}
void RuntimeAccountTool::SetArenaToken(int tokens) {
  if (!ValidateRuntime()) return;
  DataManager::SetArenaTokens(tokens);
  Tell("Da set Arena Token thanh {0}", tokens);
}

// Both ends belong to the range, 1 and 8 by the messages below. The test relies on the ranks
// between them having consecutive values.
static bool IsRank(RankType rank) { return rank >= RankType::Novice && rank <= RankType::Ascendant; }

void RuntimeAccountTool::SetArenaRank() {
  if (!ValidateRuntime()) return;
  // Only text that is no whole number falls through to the message below, which therefore has no
  // number to show. A number out of range, such as 9, is refused by the overload that takes an
  // int.
  if (const std::optional<int> number = Typed::Whole(_arenaRankInputField)) return SetArenaRank(*number);
  Fail("Invalid Arena Rank value. Must be an integer between 1 (Novice) and 8 (Ascendant).");
}
void RuntimeAccountTool::SetArenaRank(int number) {
  if (!ValidateRuntime()) return;
  // RankType is declared without an underlying type, so it is an int and any number can be cast
  // before it is tested: 0 becomes a value without a rank, and IsRank turns it down.
  if (IsRank(static_cast<RankType>(number))) return GiveRank(static_cast<RankType>(number));
  Fail("Invalid Arena Rank value: {0}. Must be between 1 ({1}) and 8 ({2}).", number, NameOf(RankType::Novice),
       NameOf(RankType::Ascendant));
}
void RuntimeAccountTool::SetArenaRank(RankType rank) {
  if (!ValidateRuntime()) return;
  if (IsRank(rank)) return GiveRank(rank);
  Fail("Invalid Arena Rank type: {0}. Must be between {1} (1) and {2} (8).", NameOf(rank), NameOf(RankType::Novice),
       NameOf(RankType::Ascendant));
}
// The common end of both overloads. It does not test the rank itself, so callers must have passed
// it through IsRank.
void RuntimeAccountTool::GiveRank(RankType rank) {
  DataManager::SetArenaRank(rank);
  DataManager::SavePlayerDataByCooldown();
  Tell("Da set Arena Rank thanh {0} ({1}).", NameOf(rank), static_cast<int>(rank));
}

void RuntimeAccountTool::ResetArenaClaimReward() {
  if (!ValidateRuntime()) return;
  // A reference, so that the writes below land in the player's own record and not in a copy.
  Saved<ArenaSaveData>& arena = DataManager::PlayerData->ArenaSaveData;
  // A player without an arena record gets a fresh one first, since the lines below write through
  // it.
  if (!arena) arena = ArenaSaveData{};
  DataManager::ResetLastDailyRewardClaimDayIndex();
  arena->StartDayPlayArena = 1;
  // Zero lies below the season set next, so season 1 does not count as claimed.
  arena->LastSeasonRewardClaimedSeasonNumber = 0;
  arena->CurrentSeason = 1;
  DataManager::SavePlayerDataByCooldown();
  Tell("Da reset claim arena reward daily/season, currentSeason = 1");
}

void RuntimeAccountTool::DebugResetBattlePass() {
  if (!ValidateRuntime()) return;
  // With the old record dropped, the next call has to create a new one, and the season told to the
  // tester comes from that.
  DataManager::PlayerData->BattlePassData = nullptr;
  const int season = DataManager::GetOrCreateBattlePassData()->SeasonID;
  DataManager::SavePlayerDataByCooldown();
  // Listeners are told last, when the new record is already in place for them to read.
  GameEvents::OnBattlePassSeasonChanged();
  Tell("Battle pass season {0} begins anew", season);
}

// ---- removal ----

void RuntimeAccountTool::RemoveAccount() {
  RequestConfirmation("Remove Account", "Are you sure you want to remove this account?\nThis action cannot be undone.",
                      [this](bool yes) {
                        // The answer comes when the tester gives it, perhaps many frames later, so
                        // the removal hangs on this callback. A no changes nothing.
                        if (yes) Start(ExecuteRemoveAccount());
                      });
}

// What the device's account holds, and what is kept under the device itself.
static Task<bool> RemoveFromServer() {
  // Looked up before the first request, so that whatever the request does to the session cannot
  // change which path is taken.
  const bool isLinked = SessionManager::IsActive();
  const bool isRemoved = co_await RequestResponseHandler::RemovePlayerOnServer(GameConfig::DeviceId());
  if (!isLinked) co_return isRemoved;
  // With an active session both records have to go. The second request is sent even if the first
  // failed, because the results are joined only afterwards: false and true give false.
  const bool isGuestRemoved = co_await RequestResponseHandler::RemoveGuestPlayerOnServer(GameConfig::DeviceId());
  co_return isRemoved&& isGuestRemoved;
}

Task<> RuntimeAccountTool::ExecuteRemoveAccount() {
  co_await DataManager::SavePlayerData();    // a save that is still on its way would bring the account back
  DataManager::ClearDataForRemoveAccount();  // from now on there is none to send
  const bool isRemoved = co_await RemoveFromServer();
  // The local data goes whatever the server answered; isRemoved only chooses the message at the
  // end.
  co_await LocalDatabaseManager::ResetAllData();
  Preferences::RemoveAll();
  // Written out before the game quits, so that the clearing does not stay pending.
  Preferences::Flush();
  if (isRemoved) {
    Tell("Da xoa account va local data. Dang thoat...");
  } else {
    Fail("Server chua xoa account, chi xoa local data. Dang thoat...");
  }
  Loop::Quit();
}

}  // namespace game
