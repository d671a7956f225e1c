/*
 * Puts the choice between two saves to the player and waits as a coroutine until there is an
 * answer. Questions take turns through one lock. The buttons write into a shared cell that the
 * loop looks at, and the save not chosen is set aside before the caller hears of it.
 */
#include "server/which_save.h"

#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "save/kept_saves.h"
#include "save/records/player_data.h"
#include "server/records/session_conflict_layer_data.h"
#include "ui/layer_manager.h"
#include "world/loading/ui_loading_layer.h"

namespace game {
namespace {

PerRun<AsyncLock> questions;

bool IsAsking() {
  const auto screens = LayerManager::Instance();
  return screens && screens->IsLayerActive(LayerType::SessionConflict);
}

}  // namespace

Task<> ScreensAreSeen() {
  const auto areSeen = [] { return LayerManager::Instance() && !FindFirst<UILoadingLayer>(); };
  co_await Until(areSeen);
}

Task<WhichSave> AskWhichSave(Saved<PlayerData> local, Saved<PlayerData> onServer, std::string text) {
  // Held until the coroutine ends, so the next question waits for KeepAside too.
  const AsyncLock::Turn turn = co_await questions->Take();
  // Shared with the callbacks: one that is called after this coroutine has ended still writes to
  // living memory.
  const auto answer = std::make_shared<std::optional<WhichSave>>();
  const auto answers = [answer](WhichSave choice) { return [=] { *answer = choice; }; };
  const SessionConflictLayerData question{.Content = std::move(text),
                                          .OnCancel = answers(WhichSave::Neither),
                                          .OnOverwriteLocal = answers(WhichSave::Local),
                                          .OnLoadFromServer = answers(WhichSave::Server),
                                          .LocalPlayerData = local,
                                          .ServerPlayerData = onServer};
  while (!*answer) {  // another screen may take its place before there is an answer
    co_await ScreensAreSeen();
    LayerManager::Instance()->ShowSessionConflictLayer(question);
    co_await NextFrame();
    // Without an answer, a vanished layer sends the loop round to show the same question again.
    const auto isOver = [&answer] { return answer->has_value() || !IsAsking(); };
    co_await Until(isOver);
  }
  // Local sets onServer aside, Server sets local aside, and Neither leaves both alone.
  if (**answer != WhichSave::Neither) KeepAside(**answer == WhichSave::Local ? onServer : local);
  co_return **answer;
}

}  // namespace game
