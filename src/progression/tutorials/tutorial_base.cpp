/*
 * Gives tutorials their common ways to speak, finish and clean up, by way of the layer above them
 * in the scene and the manager. CompleteTutorial saves first, then tells the manager, then
 * everybody else. CloseTutorial drops the subscriptions and renews the cancel source, so the
 * object can be started again later.
 */
#include "progression/tutorials/tutorial_base.h"

#include "analytics/tracking_service.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/features.h"
#include "progression/tutorials/tutorial_layer.h"
#include "progression/tutorials/tutorial_manager.h"
#include "ui/layer_manager.h"

COMPONENT(game::TutorialBase)

namespace game {

void TutorialBase::Say(const std::string& term) const {
  if (const auto layer = GetInParents<TutorialLayer>()) layer->Say(term);
}

void TutorialBase::CompleteTutorial() {
  const game::TutorialType type = tutorialType;
  // From here on only the local copy is used: telling the manager hides the screen, which closes
  // and switches off this object before the event goes out.
  DataManager::SetTutorialCompleted(type);
  if (const auto tutorials = TutorialManager::Instance()) tutorials->NotifyTutorialCompleted(type);
  GameEvents::OnTutorialCompleted(type);
}

void TutorialBase::HideTutorial() {
  if (const auto layer = GetInParents<TutorialLayer>()) layer->HideCurrentTutorial();
}

void TutorialBase::CloseTutorial() {
  heard_.Clear();
  open_.Renew();
}

Task<> TutorialBase::CheckAndShowUnlockFeatureAsync(LayerType unlockedLayerType) {
  constexpr float Patience = 5;
  const auto layers = LayerManager::Instance();
  // Unlock is asked last, so it is not called when no layer manager could show the news.
  if (!layers || unlockedLayerType == LayerType::None || !Features::Unlock(unlockedLayerType)) co_return;
  if (unlockedLayerType == LayerType::ArenaLayer) TrackingService::TrackModePvpOpen("PvP");
  GameEvents::OnFeatureUnlocked(unlockedLayerType);
  layers->ShowUnlockFeatureLayer(unlockedLayerType);
  const auto isOpen = [&] { return layers && layers->IsLayerActive(LayerType::UnlockFeature); };
  co_await NextFrame();
  // Waits at most five seconds, less if the player closes the screen; what is still open then is
  // hidden below.
  for (float left = Patience; left > 0 && isOpen(); left -= Time::Delta()) co_await NextFrame();
  if (isOpen()) layers->HideLayer(LayerType::UnlockFeature);
}

}  // namespace game
