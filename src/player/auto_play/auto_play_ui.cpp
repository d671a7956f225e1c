/*
 * Shows the container while auto play runs, and the button from level 2 on. It subscribes to both
 * changes first and then sets both states once itself, so that a session or level that began
 * earlier is shown too. Without a manager the container starts hidden.
 */
#include "player/auto_play/auto_play_ui.h"

#include "config/config_holder.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/data_manager_progress.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::AutoPlayUI)

namespace game {

void AutoPlayUI::OnCreated() {
  const auto autoPlay = AutoPlayManager::Instance();
  if (autoPlay) autoPlay->OnAutoPlayChanged.Add(this, &AutoPlayUI::ShowPlaying);
  GameEvents::OnMapDataChanged.Add(this, &AutoPlayUI::ShowFor);
  if (_autoPlayButton) _autoPlayButton->onClick.Add(this, [] { OpenScreen(); });
  ShowPlaying(autoPlay && autoPlay->IsAutoPlaying(), false);
  ShowFor(DataManager::GetCurrentLevel());
}

void AutoPlayUI::ShowPlaying(bool isAutoPlaying, bool) {
  if (_autoPlayContainer) _autoPlayContainer->SetActive(isAutoPlaying);
}

void AutoPlayUI::ShowFor(int level) {
  // At level 1 the button is hidden unless the store check is on; at level 2 it shows either way.
  if (_autoPlayButton) _autoPlayButton->Owner().SetActive(level > 1 || Config().IsStoreChecking());
}

void AutoPlayUI::OpenScreen() {
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  if (GameConfig::NoInternet())
    layers->ShowFeedbackLayer(TextUtility::GetI2("ui_no_internet"));
  else
    layers->ShowAutoPlayLayer();
}

}  // namespace game
