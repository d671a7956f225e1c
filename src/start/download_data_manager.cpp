/*
 * Takes the game from the loading screen into play as a chain of steps: find the save, load the
 * scenes and the start map, let the player choose a character if he has none, begin play. A step
 * ends by handing the next one to Try, and Run turns a failure into an error on the loading layer
 * from which the same step can be tried again. The progress of the scenes and the map is kept in
 * members and merged into one bar. The last step unloads the scene that this component lives in.
 */
#include "start/download_data_manager.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "analytics/user_behavior_tracker.h"
#include "config/characters.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/base/binary.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "engine/screen/canvas.h"
#include "playerdata/data_manager.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "screens/account/ui_select_account_layer.h"
#include "server/account_link_manager.h"
#include "server/session_manager.h"
#include "server/two_saves/save_choice.h"
#include "services/adverts/ad_manager.h"
#include "services/platform/attribution_manager.h"
#include "services/platform/cloud_services_manager.h"
#include "start/selection/ui_select_character_layer.h"
#include "ui/layer_manager.h"
#include "ui/ui_utility.h"
#include "world/gameplay_manager.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/loading/scene_loader.h"
#include "world/loading/ui_loading_layer.h"

COMPONENT(game::DownloadDataManager)

namespace game {
namespace {

// Together these make 1, so the bar is full just when each part is done.
constexpr float BaseProgress = 0.1f, MainSceneWeight = 0.1f, GameplaySceneWeight = 0.1f, StartMapWeight = 0.7f;

// The game's own screens come with the main scene, before there is a game.
void ShowScreens(bool shown) {
  if (const auto layers = LayerManager::Instance())
    UI_Utility::SetActive(layers->Owner().GetOrAdd<CanvasGroup>(), shown);
}

}  // namespace

Task<> DownloadDataManager::Run(Step step) {
  std::string failure, told = "ui_start_failed";
  try {
    co_await (this->*step)();
    co_return;
  } catch (const Cancelled&) {
    // A cancelled task isn't a failed start: it goes on to the caller and no error is shown.
    throw;
  } catch (const NewerRecordError& error) {  // the save waits for the version that wrote it
    failure = error.what(), told = "ui_forceupdate";
  } catch (const std::exception& error) {
    failure = error.what();
  }
  Log::Error("[DownloadDataManager] the start failed: {0}", failure);
  // The player may answer the error after this component is gone, so the callback checks the
  // reference before it tries again.
  const Ref<DownloadDataManager> self(this);
  UILoadingLayer::ShowError(told, [self, step] {
    if (self) self->Try(step);
  });
}

// ---- which save ----

Task<> DownloadDataManager::FindSave() {
  SetProgress(0);
  const bool hasLocalFile = DataManager::InitData();
  SessionManager::Restore();
  AccountLinkManager::Register(AuthProviderOfDevice(ExternalAuthProvider::Google), nullptr);
  if (const auto cloud = CloudServicesManager::Instance()) cloud->StartInitCloudApp();
  SetProgress(BaseProgress);
  if (!GameConfig::NoInternet()) AdmobManager::Instance();
  // Kept in a member because BeginPlay, steps later, picks the tutorial by it.
  isNewAccount_ = co_await FindSaveToPlay(hasLocalFile, selectAccountLayer);
  EnterGame();
}

void DownloadDataManager::EnterGame() {
  DataManager::InitializeResolvedPlayerData();
  if (DataManager::PlayerData) {
    Preferences::SetInt(LastSelectedCharacterKey, DataManager::PlayerData->SelectedCharacterId);
    Preferences::Flush();
  }
  UILoadingLayer::RefreshLoadingImage();
  Try(&DownloadDataManager::LoadGameScenes);
  UserBehaviorTracker::ResetSessionTracking();
  if (const auto cloud = CloudServicesManager::Instance()) cloud->TrackingFirstLogin();
}

// ---- scenes ----

Task<> DownloadDataManager::LoadGameScenes() {
  // `part` is one of the progress members, so the callback that refers to it is good only as long
  // as this component.
  const auto sceneWith = [this](SCENE_NAME name, float& part) {
    SceneLoadConfig config(name);
    // The loading scene stays the active one while the others load; BeginPlay makes the gameplay
    // scene active.
    config.LoadInBackGround = config.DontUnloadCurrentScene = config.DontActiveNewScene = true;
    config.OnLoadingProgress = [this, &part](float progress) { return Report(part, progress), Task<>(); };
    return config;
  };
  mainSceneProgress_ = gameplaySceneProgress_ = 0;
  // Without a start map its share counts as done from the beginning, so the bar isn't held back by
  // 0.7.
  startMapProgress_ = startMapName.empty() ? 1 : 0;
  SceneLoadConfig mainScene = sceneWith(SCENE_NAME::S_Main, mainSceneProgress_);
  // The main scene's screens are hidden as soon as it is loaded, and BeginPlay shows them again.
  mainScene.OnSceneLoaded = [](const std::string&) -> Task<> { return ShowScreens(false), Task<>(); };
  Task<> main = SceneLoader::LoadSceneAsync(std::move(mainScene));
  Task<> gameplay = SceneLoader::LoadSceneAsync(sceneWith(SCENE_NAME::S_Gameplay, gameplaySceneProgress_));
  // The map needs only the gameplay scene to be finished; the main scene is awaited after it.
  co_await gameplay;
  co_await LoadStartMap();
  // LoadStartMap may return without any report, for instance when there is no map loader; the bar
  // still gets the map's share.
  Report(startMapProgress_, 1);
  GameEvents::OnLoadSceneComplete();
  co_await main;
  co_await Seconds(1);

  // An id of -1 means that no character was chosen yet. Without player data, or without a layer to
  // choose in, play begins directly.
  const bool hasCharacter = !DataManager::PlayerData || DataManager::PlayerData->SelectedCharacterId != -1;
  Try(hasCharacter || !selectCharacterLayer ? &DownloadDataManager::BeginPlay
                                            : &DownloadDataManager::LetPlayerChooseCharacter);
}

Task<> DownloadDataManager::LoadStartMap() {
  if (!mapSceneLoadManager) mapSceneLoadManager = MapSceneLoadManager::Instance();
  if (startMapName.empty() || !mapSceneLoadManager) co_return;
  const auto report = [this](float progress) { Report(startMapProgress_, progress); };
  Task<> map = mapSceneLoadManager->LoadMapAsync(startMapName, report);
  co_await map;
}

// The advertisement that brought the player may show one of the characters: that one comes first.
Task<> DownloadDataManager::LetPlayerChooseCharacter() {
  constexpr float Interval = 0.1f;
  const float patience = AttributionManager::HasService() ? 5 : 0;  // nobody else would tell
  // Asks about 50 times at most, every 0.1 seconds, and stops as soon as the ad group is known.
  for (float waited = 0;
       waited < patience && TrackingService::AttributionAdGroup() == TrackingService::UnknownAttribution;
       waited += Interval)
    co_await Seconds(Interval);
  const Ref<DownloadDataManager> self(this);
  selectCharacterLayer->Owner().SetActive(true);
  // The step is over once the layer is open; the layer's callback leads on to BeginPlay.
  selectCharacterLayer->InitLayer([self] {
    if (self) self->Try(&DownloadDataManager::BeginPlay);
  });
}

Task<> DownloadDataManager::BeginPlay() {
  if (const auto gameplay = GameplayManager::Instance()) gameplay->LoadGamePlay();
  // A local copy, because the member goes with the loading scene that is unloaded below. Nothing
  // after that unload may use a member.
  const bool isNewAccount = isNewAccount_;
  SetProgress(1);
  SceneLoader::ActiveScene(std::string(NameOf(SCENE_NAME::S_Gameplay)));
  // Shown again before the loading layer fades, so that they are there when it is gone.
  ShowScreens(true);
  co_await UILoadingLayer::FadeAway();
  co_await SceneLoader::UnloadSceneAsync(std::string(NameOf(SCENE_NAME::S_Loading)));  // this component with it
  // Listeners such as AppVersionManager hold their popups back until this event.
  GameEvents::OnMainSceneReady();
  if (const auto sounds = SoundManager::Instance()) sounds->RestoreSoundFromSettings();
  if (const auto tutorials = TutorialManager::Instance()) {
    if (isNewAccount)
      tutorials->NotifyTutorialTrigger(TutorialType::TutMove);
    else
      tutorials->CheckTutorialTriggerState();
  }
}

// ---- the bar ----

void DownloadDataManager::Report(float& part, float progress) {
  part = progress;
  // With both scenes loaded and half of the map: 0.1 + 0.1 + 0.1 + 0.7 * 0.5 = 0.65.
  SetProgress(BaseProgress + MainSceneWeight * mainSceneProgress_ + GameplaySceneWeight * gameplaySceneProgress_ +
              StartMapWeight * startMapProgress_);
}

void DownloadDataManager::SetProgress(float value) {
  constexpr float SmallestStep = 0.001f;
  value = std::clamp(value, 0.0f, 1.0f);
  // The bar doesn't go back: when a step is tried again and its parts restart at 0, it stands
  // still until they pass what was shown. Steps below 0.001 are dropped, but 1 gets through
  // however small the last step is.
  if (value < shownProgress_ || (value < 1 && value - shownProgress_ < SmallestStep)) return;
  shownProgress_ = value;
  UILoadingLayer::SetProgress(value);
}

}  // namespace game
