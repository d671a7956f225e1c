#include "modes/game_mode_manager.h"

#include <algorithm>
#include <ranges>

#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"
#include "ui/text_utility.h"
#include "world/loading/outing.h"
#include "world/loading/scene_loader.h"

COMPONENT(game::GameModeManager)

namespace game {

// Auto play outlasts a mode, and whoever plays by himself never sleeps: nobody would wake him.
static void LetPlayerSleep(bool mayHe) {
  const auto player = PlayerInstance::Instance();
  const auto autoPlay = AutoPlayManager::Instance();
  const bool isPlaying = autoPlay && autoPlay->IsAutoPlaying();
  if (player && player->AnimationHandler) player->AnimationHandler->EnableSleep(mayHe && !isPlaying);
}

// Who lies dead in the world gets up first: else he would be fetched from the hall later. And nobody kills him while the
// hall is being opened.
static void PrepareToLeave() {
  const auto player = PlayerInstance::Instance();
  if (!player || !player->Health) return;
  if (player->IsDead()) GameplayEventManager::RespawnPlayer();
  player->Health->BeginInvincibility();
}

static void EndProtection() {
  const auto player = PlayerInstance::Instance();
  if (player && player->Health) player->Health->EndInvincibility();
}

// Keeps fingers off while a hall is being opened: the screens that they reach would cover the fight.
class HandsOff {
 public:
  HandsOff() {
    if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Lock(Key);
  }
  ~HandsOff() {
    if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Unlock(Key);
  }
  HandsOff(const HandsOff&) = delete;

 private:
  static constexpr int Key = 98;
};

// What he came by would lie over the fight: his lobby, the list of modes, and the page that sent him there.
static void ClosePages() {
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  const std::vector<LayerType> open = layers->GetActiveLayers();
  for (const LayerType page : open | std::views::reverse)
    if (page != LayerType::HUD) layers->HideLayer(page);
}

static void SwitchHall(const std::string& sceneName, bool isOn) {
  const Ref<Scene> hall = Scene::Find(sceneName);
  if (!hall) return;
  const std::vector<SceneObject*> roots(hall->Roots().begin(), hall->Roots().end());
  for (SceneObject* const root : roots) root->SetActive(isOn);
}

// A mode that fails keeps nobody in its hall, nor out of the next one.
template <class Step>
static bool Manages(Step step) {
  try {
    return step(), true;
  } catch (...) {
    Log::Exception("[GameModeManager] a step of the mode");
    return false;
  }
}

GameModeManager::GameModeManager() = default;
GameModeManager::~GameModeManager() = default;

// ---- in ----

bool GameModeManager::EnterMode(GameModeType modeType, std::any context, Callback onEntered) {
  const auto row = std::ranges::find(modeSceneMapping, modeType, &GameModeSceneEntry::ModeType);
  return row != modeSceneMapping.end() && EnterMode(row->SceneName, std::move(context), std::move(onEntered));
}

bool GameModeManager::EnterMode(const std::string& sceneName, std::any context, Callback onEntered) {
  if (sceneName.empty() || IsBusy() || activeMode_) return false;
  const auto known = modes_.find(sceneName);
  const bool isKnown = known != modes_.end() && known->second;
  if (!isKnown && SceneLoader::IsSceneLoading(sceneName)) return false;

  SetBusy(true);
  LetPlayerSleep(false);
  ClosePages();
  pendingContext_ = std::move(context);
  onEntered_ = std::move(onEntered);
  PrepareToLeave();
  outing_ = std::make_unique<Outing>();
  if (isKnown)
    Begin(sceneName, false);
  else
    Start(OpenHall(sceneName));
  return true;
}

Task<> GameModeManager::OpenHall(std::string sceneName) {
  if (!Scene::Find(sceneName)) pendingMode_ = nullptr;  // it came with another scene
  SceneLoadConfig config(sceneName);
  config.LoadInBackGround = config.DontUnloadCurrentScene = config.DontActiveNewScene = true;
  Task<> load = SceneLoader::LoadSceneAsync(std::move(config));
  try {
    const HandsOff handsOff;
    co_await load;
  } catch (...) {  // the loader has told of it
  }
  if (!IsLive()) co_return;
  if (pendingMode_) {
    modes_[sceneName] = pendingMode_;
    co_return Begin(sceneName, true);
  }
  RestorePlayer();
  if (const auto layers = LayerManager::Instance()) {
    layers->ShowTopbarLayer();  // it went with the pages
    layers->ShowFeedbackLayer(TextUtility::GetI2("ui_loading_failed"));
  }
  if (Scene::Find(sceneName)) co_await SceneLoader::UnloadSceneAsync(sceneName);
}

// Whoever shows the mode hears of it before its first run begins, and while a later one is under way already.
void GameModeManager::Begin(const std::string& sceneName, bool isFirstTime) {
  const Ref<IGameMode> mode = modes_[sceneName];
  pendingMode_ = nullptr;
  if (!isFirstTime) SwitchHall(sceneName, true);
  if (pendingContext_.has_value()) Manages([&] { mode->TakeContext(std::exchange(pendingContext_, {})); });
  SetActiveMode(mode);
  mode->OnModeFinished.Add(this, &GameModeManager::ExitCurrentMode);
  SetBusy(false);
  EndProtection();
  if (const Callback onEntered = std::exchange(onEntered_, nullptr)) onEntered();
  if (isFirstTime && activeMode_ == mode) OnGameModeReady(mode->ModeType());
  if (activeMode_ == mode && !Manages([&] { mode->OnModeEnter(); })) ExitCurrentMode();
  if (!isFirstTime && activeMode_ == mode) OnGameModeReady(mode->ModeType());
}

// ---- out ----

void GameModeManager::ExitCurrentMode() {
  LetPlayerSleep(true);
  if (!activeMode_ || IsBusy()) return;
  SetBusy(true);
  const Ref<IGameMode> mode = activeMode_;
  mode->OnModeFinished.Remove(this, &GameModeManager::ExitCurrentMode);
  Manages([&] { mode->OnModeExit(); });
  GameModeType left = GameModeType::Survival;  // of one that ended itself
  if (activeMode_) {
    left = activeMode_->ModeType();
    const auto hall = std::ranges::find(modes_, activeMode_, [](const auto& entry) { return entry.second; });
    if (hall != modes_.end()) SwitchHall(hall->first, false);
  }
  SetActiveMode({});
  OnGameModeExited(left);
  RestorePlayer();
}

// He is put where players come back to life first, and then to where he was.
void GameModeManager::RestorePlayer() {
  const std::unique_ptr<Outing> outing = std::move(outing_);
  pendingContext_.reset();
  onEntered_ = nullptr;
  SetBusy(false);
  const auto player = PlayerInstance::Instance();
  if (!player) return;
  GameplayEventManager::RespawnPlayer();
  if (outing) outing->BringBack();
  if (player->AutoAttackController) {
    player->AutoAttackController->SetEnabled(true);
    player->AutoAttackController->SetAutoCombatState(true);
  }
  if (player->Health) {
    player->Health->EndInvincibility();
    player->Health->IsImmortal = false;
  }
  LetPlayerSleep(true);
}

// ---- meanwhile ----

void GameModeManager::OnUpdate() {
  if (IsBusy() || !activeMode_) return;
  const auto player = PlayerInstance::Instance();
  if (player && player->IsDead()) activeMode_->OnPlayerDied();
  if (activeMode_) activeMode_->OnModeUpdate();
}

void GameModeManager::RegisterMode(Ref<IGameMode> mode) {
  if (mode) pendingMode_ = mode;
}

void GameModeManager::UnregisterMode(const Ref<IGameMode>& mode) {
  if (pendingMode_ == mode) pendingMode_ = nullptr;
  if (activeMode_ == mode) SetActiveMode({});
}

void GameModeManager::SetActiveMode(const Ref<IGameMode>& mode) {
  activeMode_ = mode;
  SetActive(mode ? mode->ModeType() : GameModeType::None);
}

void GameModeManager::OnDestroyed() {
  if (!IsInstance()) return;
  SetActive({});
  SetBusy(false);
}

}  // namespace game
