/*
 * Collects actions that want to open a screen and runs them by priority while the view is free.
 * CheckAndTriggerAll asks the registered actions and queues the willing ones; TryProcessNext takes
 * them out until one opens a blocking layer. When a layer is hidden, GoOn resumes the queue a
 * frame later without asking anyone again. The main scene becoming ready and certain finished
 * tutorials start a new round of questions.
 */
#include "screens/popups/ui_auto_trigger_manager.h"

#include <algorithm>

#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/base/waiting.h"
#include "kinds/tutorial_type.h"
#include "ui/layer_manager.h"
#include "world/loading/scene_loader.h"

COMPONENT(game::UIAutoTriggerManager)

namespace game {

void UIAutoTriggerManager::OnInstanceCreated() {
  GameEvents::OnMainSceneReady.Add(this, &UIAutoTriggerManager::CheckAndTriggerAll);
  GameEvents::OnHideLayer.Add(this, &UIAutoTriggerManager::OnLayerHidden);
  GameEvents::OnTutorialCompleted.Add(this, &UIAutoTriggerManager::OnTutorialCompleted);
}

void UIAutoTriggerManager::RegisterTrigger(const Action& action) {
  if (action && std::ranges::find(actions_, action) == actions_.end()) actions_.push_back(action);
}

void UIAutoTriggerManager::CheckAndTriggerAll() {
  // Walks over a copy, so an action registered from within CanTrigger can't invalidate the loop.
  for (const Action& action : std::vector(actions_))
    if (action->CanTrigger()) EnqueueAction(action);
  TryProcessNext();
}

void UIAutoTriggerManager::EnqueueAction(const Action& action) {
  // An action that is asked again while it still waits keeps its single place.
  if (!queue_.Contains(action)) queue_.Enqueue(action, action->Priority());
}

// Who opens nothing lets the next one in.
void UIAutoTriggerManager::TryProcessNext() {
  // The view is checked anew before each action, so the loop stops as soon as one has opened its
  // screen.
  while (queue_.Count() > 0 && !IsAnyBlockingLayerActive()) {
    const Action action = queue_.Dequeue();
    // One failing action must not hold up those behind it. It has already left the queue, so it
    // returns only if a later check finds it willing.
    try {
      action->Execute();
    } catch (...) {
      Log::Exception("[UIAutoTriggerManager] " + action->Name());
    }
  }
}

bool UIAutoTriggerManager::IsAnyBlockingLayerActive() {
  const auto layers = LayerManager::Instance();
  if (!layers || GameMode::IsAway()) return true;               // nothing comes between him and his fight
  if (Scene::Find(NameOf(SCENE_NAME::S_Loading))) return true;  // which covers them all
  return std::ranges::any_of(layers->GetActiveLayers(), [](LayerType type) {
    // The HUD and top bar belong to the normal view of the world and don't count.
    return type != LayerType::None && type != LayerType::HUD && type != LayerType::Topbar;
  });
}

// ---- when to ask again ----

// Those that the player closed may be followed by another one in the same turn.
Task<> UIAutoTriggerManager::GoOn() {
  const CancelToken end = EndOf(*this);
  co_await NextFrame(end);
  TryProcessNext();
}

void UIAutoTriggerManager::OnTutorialCompleted(TutorialType type) {
  if (ShouldRecheckTriggers(type)) Start(CheckSoon());
}

bool UIAutoTriggerManager::ShouldRecheckTriggers(TutorialType type) {
  // The same lessons that StarterPackTriggerAction waits for: finishing one can make its offer
  // due.
  return type == TutorialType::TutMerge || type == TutorialType::TutUpgradeSlot || type == TutorialType::TutEquipWeapon;
}

Task<> UIAutoTriggerManager::CheckSoon() {
  const CancelToken end = EndOf(*this);
  // Asks a frame later, outside the event that reported the lesson.
  co_await NextFrame(end);
  CheckAndTriggerAll();
}

}  // namespace game
