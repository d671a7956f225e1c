#include "server/two_saves/which_save.h"

#include "core/game_config.h"
#include "core/game_mode.h"
#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "playerdata/data_manager.h"
#include "save/kept_saves.h"
#include "save/player_json.h"
#include "screens/account/session_conflict_layer_data.h"
#include "server/request_response_handler.h"
#include "ui/layer_manager.h"
#include "world/loading/ui_loading_layer.h"
#include "world/loading/ui_loading_manager.h"

namespace game {
namespace {

PerRun<AsyncLock> questions;

bool IsAsking() {
  const auto screens = LayerManager::Instance();
  return screens && screens->IsLayerActive(LayerType::SessionConflict);
}

// There are any, the loading picture no longer covers them, and the player answers nothing else: the next confirmation
// would take the place of an open one, as of that which asks for a restart. Nor is he in a mode: nobody would steer
// his hero.
Task<> ScreensAreFree() {
  const auto areFree = [] {
    const auto screens = LayerManager::Instance();
    return screens && !GameMode::IsAway() && !screens->IsLayerActive(LayerType::Confirmation) &&
           !FindFirst<UILoadingLayer>();
  };
  co_await Until(areFree);
}

// Absent when it cannot be had.
Task<Saved<PlayerData>> SaveOf(SessionManager::Session account) {
  if (GameConfig::NoInternet() || !account.provider || account.externalId.empty()) co_return Saved<PlayerData>();
  const WaitingOverlay waiting;
  const auto answer = co_await RequestResponseHandler::ExternalGetAsync(*account.provider, account.externalId);
  co_return answer.Status == 200 ? TryPlayerFromJson(answer.Text.value_or("")) : Saved<PlayerData>();
}

Task<WhichSave> Show(std::string text, Saved<PlayerData> local, Saved<PlayerData> onServer) {
  const auto answer = std::make_shared<std::optional<WhichSave>>();
  const auto answers = [answer](WhichSave choice) { return [=] { *answer = choice; }; };
  const SessionConflictLayerData question{.Content = std::move(text),
                                          .OnCancel = answers(WhichSave::Neither),
                                          .OnOverwriteLocal = answers(WhichSave::Local),
                                          .OnLoadFromServer = answers(WhichSave::Server),
                                          .LocalPlayerData = local,
                                          .ServerPlayerData = onServer};
  while (true) {  // another screen may take its place before there is an answer
    co_await ScreensAreFree();
    if (*answer) co_return **answer;
    LayerManager::Instance()->ShowSessionConflictLayer(question);
    co_await NextFrame();
    const auto isOver = [&answer] { return answer->has_value() || !IsAsking(); };
    co_await Until(isOver);
  }
}

}  // namespace

Task<WhichSave> AskWhichSave(std::string text, SessionManager::Session account, Saved<PlayerData> onServer) {
  const AsyncLock::Turn turn = co_await questions->Take();
  co_await ScreensAreFree();
  if (!onServer) onServer = co_await SaveOf(account);
  while (true) {
    const Saved<PlayerData> local = DataManager::PlayerData;
    const WhichSave choice = co_await Show(text, local, onServer);
    if (choice == WhichSave::Local) {
      const Saved<PlayerData> now = co_await SaveOf(account);
      if (now && (!onServer || now->UpdatedAt != onServer->UpdatedAt)) {
        if (onServer)
          *onServer = *now;  // for the caller, too: what was bought there meanwhile comes along
        else
          onServer = now;
        continue;
      }
    }
    if (choice != WhichSave::Neither) KeepAside(choice == WhichSave::Local ? onServer : local);
    co_return choice;
  }
}

}  // namespace game
