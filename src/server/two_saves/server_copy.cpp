#include "server/two_saves/server_copy.h"

#include <cstdlib>
#include <string>

#include "core/game_config.h"
#include "engine/base/per_run.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "save/records/player_data.h"
#include "server/account_link_manager.h"
#include "server/two_saves/which_save.h"
#include "services/purchases.h"
#include "ui/text_utility.h"

namespace game {
namespace {

constexpr int64_t CopiesMostApart = 60'000;  // milliseconds
constexpr const char* LastStored = "ServerSave_UpdatedAt";

enum class State {
  Undecided,  // the run is still finding out which save is played
  Unread,     // the server didn't say what it has
  Disputed,   // it has another save, and the player is asked
  Settled,
};
struct Copy {
  State state = State::Undecided;
  int64_t loadedAt = 0;  // how new the record was with which this run began
};
PerRun<Copy> copy;

// Nobody else writes to the copy of a device, and an account's only who has its session. So an older one is where this
// device came from. It may be a little ahead when the app ended while it was saving.
bool ComesFromHere(const PlayerData& onServer) {
  const Saved<PlayerData>& live = DataManager::PlayerData;
  return live && ServerCopy::AreOfOneAccount(onServer, *live) && onServer.UpdatedAt <= copy->loadedAt + CopiesMostApart;
}

Task<> AskPlayer(Saved<PlayerData> onServer) {
  const SessionManager::Session account = SessionManager::Current();
  const WhichSave choice =
      co_await AskWhichSave(TextUtility::GetI2("ui_external_session_load_content"), account, onServer);
  if (choice == WhichSave::Neither) co_return;  // the next start asks again
  const Saved<PlayerData> now = co_await AccountLinkManager::TakeSession();
  if (choice == WhichSave::Server) co_return AccountLinkManager::PlayServersRecord(now ? now : onServer);
  ServerCopy::Settle();
  Purchases::TakeAlong(now ? *now : *onServer);
  DataManager::SaveData();
}

Task<> Read() {
  const DataManager::ServerSave found = co_await DataManager::FindServerSave();
  if (copy->state != State::Unread || !found.IsKnown) co_return;
  if (!DataManager::HasServerTimeSnapshot()) Start(DataManager::RefreshServerTimeAsync(false));
  if (!found.Record || ComesFromHere(*found.Record)) co_return co_await ServerCopy::SettleHere();
  copy->state = State::Disputed;
  Start(AskPlayer(found.Record));
}

}  // namespace

void ServerCopy::Forget(const Saved<PlayerData>& loaded) {
  *copy = {.loadedAt = loaded ? loaded->UpdatedAt : 0};
  const int64_t stored = std::atoll(Preferences::GetText(LastStored).c_str());
  if (stored > copy->loadedAt + CopiesMostApart) Preferences::Remove(LastStored);  // he goes on from an older one
}
void ServerCopy::Settle() { copy->state = State::Settled; }
Task<> ServerCopy::SettleHere() {
  if (GameConfig::TakeOwnDeviceId()) co_await AccountLinkManager::TakeSession();
  Settle();
}
void ServerCopy::AskBeforeWriting() {
  if (copy->state == State::Undecided) copy->state = State::Unread;
}

bool ServerCopy::IsSettled() { return copy->state == State::Settled; }

Task<bool> ServerCopy::MayBeReplaced() {
  if (copy->state == State::Unread) co_await Read();
  co_return IsSettled();
}

void ServerCopy::Remember(int64_t updatedAt) { Preferences::SetText(LastStored, std::to_string(updatedAt)); }
bool ServerCopy::IsAsLeft(const PlayerData& onServer) {
  return Preferences::GetText(LastStored, "") == std::to_string(onServer.UpdatedAt);
}

// A new account may be made within a minute of the server's save: what tells them apart is when they began.
bool ServerCopy::AreOfOneAccount(const PlayerData& a, const PlayerData& b) {
  return a.CreateTimeString == b.CreateTimeString;
}

bool ServerCopy::AreCopies(const PlayerData& a, const PlayerData& b) {
  return AreOfOneAccount(a, b) && std::abs(a.UpdatedAt - b.UpdatedAt) <= CopiesMostApart;
}

}  // namespace game
