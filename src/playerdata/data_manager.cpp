/*
 * Holds the live records and settles which one is played. A run starts from the device's files or
 * a new account; a save from the server may then take its place, and once that is decided the
 * systems that depend on the record are started. Each player record that comes in passes through
 * ValidatePlayerData, which fills in what it lacks and drops what was remembered about the one
 * before. Questions to the server go to the linked account first, then to the copy kept under the
 * device.
 */
#include "playerdata/data_manager.h"

#include "core/game_config.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/save_preferences.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "save/game_setting_data.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"
#include "save/records/fake_leaderboard_save_data.h"
#include "save/records/map_state_data.h"
#include "save/records/player_data.h"
#include "server/account_link_manager.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"

namespace game {

constinit Saved<PlayerData> DataManager::PlayerData;
constinit Saved<MapStateData> DataManager::MapStateData;
constinit Saved<OneTimeEnemySaveData> DataManager::OneTimeEnemySaveData;
constinit Saved<FakeLeaderboardSaveData> DataManager::FakeLeaderboardData;

namespace {

// Drops all four records when the run's state is reset, so that the next run can't start on those
// of the last.
const struct : RunState {
  void Reset() override {
    DataManager::PlayerData = nullptr;
    DataManager::MapStateData = nullptr;
    DataManager::OneTimeEnemySaveData = nullptr;
    DataManager::FakeLeaderboardData = nullptr;
  }
} forgetRecords;

// ---- what older records lack ----

template <class... Lists>
void MakePresent(Lists&... lists) {
  (lists.MakePresent(), ...);
}

void Complete(QuestSaveData& quests) {
  MakePresent(quests.Progresses, quests.VipUnlockedGroupIds, quests.ClaimedGroupBonusIds);
}

// Daily and weekly quests also have milestones to claim; the main quest goes through Complete
// alone.
void CompleteRenewed(QuestSaveData& quests) {
  Complete(quests);
  quests.ClaimedMilestoneIndexes.MakePresent();
}

// An outer record has to be made before the lists and records inside it are reached, so new
// entries go parent first.
void CompleteModes(PlayerData& player) {
  Present(player.TowerModeData).ClaimedMilestoneFloors.MakePresent();
  Present(player.EssenceHuntSaveData).GameDifficultiesCompleted.MakePresent();

  BossRaidData& raid = Present(player.BossRaidData);
  MakePresent(raid.RewardMilestoneIdClaimed, raid.AccumulatedDamageTypes);
  Present(raid.BossRaidShopData).ShopItems.MakePresent();

  ArenaSaveData& arena = Present(player.ArenaSaveData);
  Present(arena.ArenaShopData).ShopItems.MakePresent();
  Present(arena.ArenaBattleData).ArenaBattlePlayerInfos.MakePresent();
}

void CompleteCollections(PlayerData& player) {
  PetSaveData& pets = Present(player.PetSaveData);
  MakePresent(pets.OwnPets, pets.PetSlots);
  RelicSaveData& relics = Present(player.RelicSaveData);
  relics.RelicDatas.MakePresent();
  Present(relics.MinigameData).ShapeDatas.MakePresent();
}

// Runs more than once on the same record, at load and again in InitializeResolvedPlayerData, so a
// step added here must leave alone what is already there.
void Complete(PlayerData& player) {
  MakePresent(player.OwnedWeapons, player.OwnedArmors, player.SlotEquipments, player.PlayerStats,
              player.TimedOfferStates, player.TutorialProgresses, player.KilledBosses, player.EnemyOneTimeOnlyKillIds,
              player.TeleportActivedBiomes, player.OwnedChests, player.BossRespawnCooldowns);
  Complete(Present(player.MainQuestData));
  CompleteRenewed(Present(player.DailyQuestData));
  CompleteRenewed(Present(player.WeeklyQuestData));
  Present(player.AutoPlayData);
  CompleteModes(player);
  CompleteCollections(player);
  Present(player.AdsData).InterstitialAdsCheckpointEvaluations.MakePresent();
}

void Complete(MapStateData& map) {
  MakePresent(map.RegionEnemyCooldowns, map.RegionDailySpawnCounts, map.RegionActiveRewardIndices,
              map.RegionRespawnTicks);
}

// ---- the server's record ----

constexpr int64_t NoSave = 404, Unreadable = 500;

using OnRecord = std::function<void(Saved<PlayerData>)>;
using OnStatus = std::function<void(int64_t)>;

// Tells Load whether to go on to the device's copy, which it does for None and Silent.
// FindServerSave keeps those two apart, since only None proves that the account is empty.
enum class AccountAnswer {
  Clear,   // one of the two callbacks got it
  None,    // it has no save
  Silent,  // a good status without a word: nobody knows
};
// Dereferences the linked provider, so Load calls it only while a session is active.
Task<AccountAnswer> LoadFromAccount(OnRecord onDone, OnStatus onFail) {
  const RequestResponseHandler::ExternalAnswer answer = co_await RequestResponseHandler::ExternalGetAsync(
      *SessionManager::LinkedProvider(), SessionManager::LinkedExternalId());
  if (answer.Status == NoSave) co_return AccountAnswer::None;
  // A 204 carries no content, so it normally ends as Silent below. A 503 goes to onFail as 503,
  // and the device's copy isn't asked for.
  if (answer.Status != 200 && answer.Status != 204) {
    if (onFail) onFail(answer.Status);
    co_return AccountAnswer::Clear;
  }
  Saved<PlayerData> record;
  // A save that can't be parsed is reported as 500, not as 404: taken for "no save", it could be
  // replaced by the next one sent.
  try {
    if (answer.Text) record = PlayerFromJson(*answer.Text);
  } catch (const JsonError&) {
    if (onFail) onFail(Unreadable);
    co_return AccountAnswer::Clear;
  }
  if (!record) co_return AccountAnswer::Silent;
  if (onDone) onDone(record);
  co_return AccountAnswer::Clear;
}

// Where the account has nothing to say, the device's own copy is asked for.
Task<AccountAnswer> Load(OnRecord onDone, OnStatus onFail) {
  // The one case of Clear in which neither callback was called; FindServerSave then answers its
  // untouched default, where nothing is known.
  if (GameConfig::NoInternet()) co_return AccountAnswer::Clear;
  AccountAnswer answer = AccountAnswer::None;
  // The callbacks are copied here, since the request below may still need them, and moved only
  // there.
  if (SessionManager::IsActive()) answer = co_await LoadFromAccount(onDone, onFail);
  if (answer != AccountAnswer::Clear)
    co_await RequestResponseHandler::MakeApiRequest<PlayerData>("api/player/get", GameConfig::DeviceId(), {},
                                                                std::move(onDone), std::move(onFail));
  co_return answer;
}

// Whenever the network is back, the server gets what it missed and tells its time.
Task<> CatchUpWithServer() {
  constexpr double Interval = 2;
  for (bool wasOffline = GameConfig::NoInternet();;) {
    co_await RealSeconds(Interval);
    const bool isOffline = GameConfig::NoInternet();
    // Acts only on the change from offline to online. A run that begins online sends nothing from
    // here, as InitializeResolvedPlayerData has already started a flush.
    if (wasOffline && !isOffline) {
      Start(DataManager::FlushPendingServerSaveAsync());
      Start(DataManager::RefreshServerTimeAsync(false));
    }
    wasOffline = isOffline;
  }
}
PerRun<Task<>> catchingUp;

}  // namespace

bool DataManager::InitData() { return InitPlayerDataLocal(); }

bool DataManager::InitPlayerDataLocal() {
  PlayerData = LocalDatabaseManager::LoadPlayerData();
  // Taken before a new account fills the gap, since the caller wants to know whether the device
  // had a save.
  const bool hasSave = PlayerData != nullptr;
  ServerCopy::Forget(LocalDatabaseManager::IsPlayerDataNewest() ? PlayerData : nullptr);
  if (hasSave) SavePreferences::GiveTo(*PlayerData);
  // Without a save, these two still find PlayerData null; the new account comes after them.
  FitPendingBossRaidSessionToRecord();
  FitChestRollsToRecord();
  if (!hasSave) PlayerData = LocalDatabaseManager::CreateNewAcc();
  MapStateData = LocalDatabaseManager::LoadMapStateData();
  Present(MapStateData);
  OneTimeEnemySaveData = LocalDatabaseManager::LoadOneTimeEnemyData();
  Present(OneTimeEnemySaveData);
  // Comes after all three loads, because it completes the map's record as well as the player's.
  ValidatePlayerData();
  return hasSave;
}

void DataManager::ValidatePlayerData() {
  if (!PlayerData) return;
  Complete(*PlayerData);
  if (MapStateData) Complete(*MapStateData);
  // What is remembered about equipment may belong to a record that was just replaced, so it is
  // dropped and read anew each time.
  InvalidateOwnedEquipmentCache();
  LoadNewOwnedEquipmentStateFromPrefs();
  GameSettingData::InitData();
}

// Whoever awaits it may end before the answer comes: the callbacks keep what they write to.
Task<DataManager::ServerSave> DataManager::FindServerSave() {
  const auto found = std::make_shared<ServerSave>();
  // Braces are evaluated from left to right, so the null check is done before the record is moved
  // away. A null record leaves IsKnown false.
  const auto onDone = [found](Saved<game::PlayerData> record) { *found = {record != nullptr, std::move(record)}; };
  // Only 404 proves that nothing is there. After a 503 it stays unknown whether a save would be
  // replaced.
  const auto onFail = [found](int64_t status) { found->IsKnown = status == NoSave; };
  Task<AccountAnswer> asking = Load(onDone, onFail);
  const AccountAnswer answer = co_await asking;
  if (answer == AccountAnswer::Clear) co_return *found;
  // The account gave nothing. Who has its save goes on with it; for everybody else its silence may hide one.
  if (AccountLinkManager::IsLinkedToSession()) co_return ServerSave{.IsKnown = true};
  // A record found under the device is still handed over, but as one to play from: the account
  // gave no clear answer, so what it holds stays unknown.
  if (answer == AccountAnswer::Silent) found->IsKnown = false;
  co_return *found;
}

Task<> DataManager::GetPlayerData(std::function<void(Saved<game::PlayerData>)> onDone,
                                  std::function<void(int64_t status)> onFail) {
  co_await Load(std::move(onDone), std::move(onFail));
}

// The player went back to another state of the same account. A boss raid's ticket was paid from the one given up.
static bool IsGivenUpFor(const PlayerData& chosen, const PlayerData& before) {
  // Both must hold: a record of another account isn't an earlier state of this one, and a mere
  // copy gives nothing up.
  return ServerCopy::AreOfOneAccount(chosen, before) && !ServerCopy::AreCopies(chosen, before);
}

void DataManager::SetPlayerDataOverride(Saved<game::PlayerData> playerData, bool saveLocalData) {
  OnBeforeSave();  // what is owed to the player of before is his
  // Keeps the former record alive past the replacement, so that the two can be compared below.
  const Saved<game::PlayerData> before = PlayerData;
  PlayerData = playerData ? std::move(playerData) : LocalDatabaseManager::CreateNewAcc();
  if (PlayerData) SavePreferences::GiveTo(*PlayerData);
  if (before && PlayerData && IsGivenUpFor(*PlayerData, *before)) ClearPendingBossRaidSession();
  ValidatePlayerData();
  // Writes the file directly instead of calling SaveData, so this neither stamps UpdatedAt through
  // NoteChange nor sends anything to the server.
  if (saveLocalData) Start(LocalDatabaseManager::SavePlayerData(PlayerData));
}

void DataManager::InitializeResolvedPlayerData() {
  // The steps below work on the live record, so it is completed before them.
  ValidatePlayerData();
  ServerCopy::AskBeforeWriting();
  RecordUserLogin();
  InitChestRollSystem();
  TryRefreshFreeStatStateAfterInit();
  CheckAndMigrateBossRaidSeason();
  LoadoutPrefsManager::EnsureInitialized();
  Start(FlushPendingServerSaveAsync());
  // The loop never returns, so once it is running, a second call in the same run, such as after a
  // change of account, doesn't start another beside it.
  if (catchingUp->IsDone()) *catchingUp = CatchUpWithServer();
}

// What is remembered about the quests and loadouts goes together with the records it was taken
// from. Functions that check PlayerData do nothing from here on.
void DataManager::ClearDataForRemoveAccount() {
  PlayerData = nullptr;
  MapStateData = nullptr;
  OneTimeEnemySaveData = nullptr;
  InvalidateMainQuestProgressCache();
  LoadoutPrefsManager::ResetRuntimeState();
}

// ---- counters and marks ----

void DataManager::RecordUserLogin() {
  if (!PlayerData) return;
  PlayerData->LastLoginUnixTime = Clock::UtcSeconds();
  SavePlayerDataByCooldown();
}

void DataManager::SetSelectedCharacterId(int id) {
  if (!PlayerData) return;
  PlayerData->SelectedCharacterId = id;
  SavePlayerDataByCooldown();
}

int DataManager::IncrementLifetimeAdImpressionCount() {
  if (!PlayerData) return 0;
  // Asking before the change is fine: the write comes seconds later and stores the record as it is
  // then. A count of 4 becomes 5, is answered as 5 and saved as 5.
  SavePlayerDataByCooldown();
  return ++PlayerData->LifetimeAdImpressionCount;
}

int DataManager::IncrementLifetimeRewardedAdCount() {
  if (!PlayerData || !PlayerData->AdsData) return 0;
  SavePlayerDataByCooldown();
  return ++PlayerData->AdsData->LifetimeRewardedAdCount;
}

// The total is chosen by a pointer to member, so both playtimes share one rule: 0 or less changes
// nothing, requests no save and just reads the sum. Frequent calls are cheap, as the cooldown save
// gathers them for up to 30 seconds.
static float AddSeconds(float PlayerData::*total, float seconds) {
  if (!DataManager::PlayerData) return 0;
  float& sum = (*DataManager::PlayerData).*total;
  if (seconds > 0) {
    sum += seconds;
    DataManager::SavePlayerDataByCooldown();
  }
  return sum;
}

float DataManager::AddLifetimePlaytime(float deltaTime) {
  return AddSeconds(&game::PlayerData::LifetimePlaytimeSeconds, deltaTime);
}

float DataManager::AddLifetimeGameplayTime(float deltaTime) {
  return AddSeconds(&game::PlayerData::LifetimeGameplayTimeSeconds, deltaTime);
}

std::string DataManager::GetLifetimeEventTrackedKey(const std::string& eventName) {
  return "lifetime_event_tracked_" + eventName;
}

bool DataManager::TryMarkLifetimeEventTracked(const std::string& eventName) {
  if (eventName.empty()) return false;
  const std::string key = GetLifetimeEventTrackedKey(eventName);
  if (Preferences::GetInt(key) == 1) return false;
  Preferences::SetInt(key, 1);
  // The mark is flushed before true is answered, so if the app ends right after, the event may be
  // lost but isn't counted twice.
  Preferences::Flush();
  return true;
}

}  // namespace game
