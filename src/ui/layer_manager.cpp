/*
 * Keeps the stack of open screens and the instances behind it. A screen is made from its template
 * at first use and then reused, so closing only parks it and takes it off the stack. Each change
 * of the stack gives out the sorting orders anew, works out which screen the player has before him
 * and tells whether the world camera is needed. The back key comes in at the end and acts on that
 * uppermost screen.
 */
#include "ui/layer_manager.h"

#include "core/date_time_helper.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/device/device.h"
#include "engine/picture/window.h"
#include "ui/layer_data.h"
#include "ui/text_utility.h"

COMPONENT(game::LayerManager)

namespace game {

constexpr int BaseSortingOrder = 10, SortingOrderStep = 10;

// The screen of a type is made from the template of its name: LayerType::Shop from content/templates/screens/Shop.json.
static Ref<LayerBase> TemplateOf(LayerType layerType) {
  const std::string address = Format("screens/{0}", NameOf(layerType));
  return Templates::Exists(address) ? Templates::Get<LayerBase>(address) : Ref<LayerBase>();
}

Ref<LayerBase> LayerManager::FindOrMake(LayerType layerType) {
  const auto known = layerInstances_.find(layerType);
  if (known != layerInstances_.end()) return known->second;
  const Ref<LayerBase> original = TemplateOf(layerType);
  if (!original) {
    Log::Error("[LayerManager] there is no screen {0} \"{1}\": it needs a name in DESCRIBE_ENUM, and a template",
               static_cast<int>(layerType), NameOf(layerType));
    return {};
  }
  const Ref<LayerBase> layer = Instantiate(original, Ref<SceneObject>(Owner()));
  layer->LayerType = layerType;
  // Entered only once it is made, so a failed attempt leaves nothing behind and the next call
  // tries again.
  layerInstances_[layerType] = layer;
  return layer;
}

Ref<LayerBase> LayerManager::ShowLayer(LayerType layerType, bool isPreload) {
  Ref<LayerBase> layer;
  try {
    layer = FindOrMake(layerType);
    if (!layer) return {};
    if (isPreload) {
      layer->PreloadSetup();
    } else {
      layer->ShowLayer();
      // A screen that is open already moves to the top instead of standing in the stack twice.
      std::erase(activeLayers_, layer);
      activeLayers_.push_back(layer);
      ReorderLayers();
      // When the top has just changed, ReorderLayers has called this too; the second call does no
      // harm, as ComeUp banks the time seen so far.
      if (layer == topScreen_) layer->ComeUp();  // it may have been there already, with other content
      RefreshGameplayCameraState();
    }
  } catch (...) {
    Log::Exception(Format("[LayerManager] {0} could not be shown", NameOf(layerType)));
    const auto made = layerInstances_.find(layerType);  // `layer` is half written when the call that makes it throws
    if (made != layerInstances_.end()) Deactivate(made->second);  // half shown it would catch touches for good
    return {};
  }
  // A preload gets here as well, so this event alone does not prove that the screen can be seen.
  GameEvents::OnShowLayer(layerType);
  return layer;
}

void LayerManager::HideLayer(LayerType layerType) {
  const auto known = layerInstances_.find(layerType);
  if (known == layerInstances_.end()) return;
  // Goes out while the screen is still on the stack; OnHideLayer follows when it has left.
  GameEvents::OnPreHideLayer(layerType);
  const Ref<LayerBase> layer = known->second;
  try {
    layer->HideLayer();
  } catch (...) {
    Log::Exception(Format("[LayerManager] {0} failed while it was hidden", NameOf(layerType)));
  }
  // Needed after a failure too: it parks the screen and takes it off the stack even if its own
  // hiding stopped halfway.
  Deactivate(layer);
  GameEvents::OnHideLayer(layerType);
  // Comes last, so that an opener which shows another screen finds the stack settled.
  if (layer) layer->TellOpener();
}

void LayerManager::Deactivate(const Ref<LayerBase>& layer) {
  layer->PreloadSetup();
  std::erase(activeLayers_, layer);
  ReorderLayers();
  RefreshGameplayCameraState();
}

void LayerManager::HideLastLayer() {
  if (!activeLayers_.empty()) HideLayer(activeLayers_.back());
}

void LayerManager::HideAllLayer() {
  const auto layers = activeLayers_;  // listeners may open and close screens meanwhile
  // From the top down, so each screen closes before those beneath it. One that a listener has
  // closed meanwhile is still in the copy and is hidden once more.
  for (size_t i = layers.size(); i-- > 0;)
    if (layers[i]) HideLayer(layers[i]);
}

void LayerManager::ReorderLayers() {
  // The lowest screen gets 10, the next 20, then 30, which leaves numbers free between two
  // screens.
  int order = BaseSortingOrder;
  for (const Ref<LayerBase>& layer : activeLayers_) {
    if (layer) layer->SetSortingOrder(order);
    order += SortingOrderStep;
  }
  TellWhoIsUp();
}

// What lies above a screen without covering it.
static bool IsInPassing(LayerType layerType) {
  return layerType == LayerType::Topbar || layerType == LayerType::StatChange || layerType == LayerType::Tutorial;
}

void LayerManager::TellWhoIsUp() {
  // Searches from the top and skips screens that lie there in passing: with Shop below Topbar,
  // Shop is still the one before the player.
  const auto top = std::find_if(activeLayers_.rbegin(), activeLayers_.rend(),
                                [](const Ref<LayerBase>& layer) { return layer && !IsInPassing(layer->LayerType); });
  const Ref<LayerBase> before = std::exchange(topScreen_, top == activeLayers_.rend() ? nullptr : *top);
  // Without a change nobody is told; otherwise opening the top bar would count as the screen
  // coming up again.
  if (before == topScreen_) return;
  if (before) before->BeCovered();
  if (topScreen_) topScreen_->ComeUp();
}

void LayerManager::RefreshGameplayCameraState() const {
  // One blocking screen anywhere in the stack is enough, even when others lie above it.
  const bool isWorldSeen = std::ranges::none_of(
      activeLayers_, [](const Ref<LayerBase>& layer) { return layer && layer->BlocksGameplayCamera(); });
  GameEvents::ActiveGameplayCamera(isWorldSeen);
}

std::vector<LayerType> LayerManager::GetActiveLayers() const {
  std::vector<LayerType> types;
  for (const Ref<LayerBase>& layer : activeLayers_)
    if (layer) types.push_back(layer->LayerType);
  return types;
}

Ref<LayerBase> LayerManager::GetLayer(LayerType layerType) const {
  for (const Ref<LayerBase>& layer : activeLayers_)
    if (layer && layer->LayerType == layerType) return layer;
  return {};
}

Ref<LayerBase> LayerManager::GetLastLayer() const {
  return activeLayers_.empty() ? Ref<LayerBase>() : activeLayers_.back();
}

static bool IsForTopbar(LayerType layerType) {
  // A type not listed here counts as one for the top bar, so a new popup has to be added.
  switch (layerType) {
    case LayerType::HUD:
    case LayerType::Confirmation:
    case LayerType::Feedback:
    case LayerType::Topbar:
    case LayerType::BuyTicket:
    case LayerType::ResourceSource:
    case LayerType::Reward:
    case LayerType::StatChange:
    case LayerType::Tutorial:
    case LayerType::TowerRepeatSweep: return false;
    default: return true;
  }
}

Ref<LayerBase> LayerManager::GetLastLayerForTopbar() const {
  for (size_t i = activeLayers_.size(); i-- > 0;)
    if (activeLayers_[i] && IsForTopbar(activeLayers_[i]->LayerType)) return activeLayers_[i];
  return {};
}

// ---- what several openers need ----

void LayerManager::TellTutorials(LayerType layerType) { GameEvents::OnTutorialLayerReady(layerType); }

void LayerManager::ShowSeasonWaiting(int64_t secondsLeft) {
  std::string content(TextUtility::GetI2("ui_battlepass_next_season_in"));
  // With no time left the message stands without a duration.
  if (secondsLeft > 0)
    content += " " + TextUtility::InOwnUnits(
                         DateTimeHelper::FormatTime(std::chrono::seconds(secondsLeft), TimeDisplayFormat::Standard));
  ShowConfirmationLayer({.Content = content, .Mode = ConfirmationLayerMode::OK});
}

// ---- the back key ----

bool LayerManager::IsWorldCovered() const { return topScreen_ && topScreen_->LayerType != LayerType::HUD; }

void LayerManager::GoBack() {
  // The screen gets the first chance, the HUD included. The app is left only if nothing was
  // clicked, no other screen lies over the world and no game mode is running.
  const bool hasClosed = topScreen_ && topScreen_->PressBack();
  if (!hasClosed && !IsWorldCovered() && !GameMode::IsAway()) Device::LeaveApp();
}

// Who writes only wants to be done with it, which is the field's business. Before there are screens the phone does as
// it always does.
static void OnKey(const KeyEvent& key) {
  // Only the first press counts; holding the key down must not close one screen after another.
  if (key.key != "Escape" || !key.pressed || key.repeated || Window::IsTyping()) return;
  if (const auto layers = LayerManager::Instance())
    layers->GoBack();
  else
    Device::LeaveApp();
}
// The variable exists for its initializer, which hooks up the key handler at program start, before
// there is a LayerManager.
static const bool listens = (Window::KeyChanged().Add(&OnKey), true);

}  // namespace game
