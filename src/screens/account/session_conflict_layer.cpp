/*
 * Shows two saves as cards and lets the player take one or cancel. A tapped card leads to a
 * confirmation, and only a yes there runs the action that came with the data and hides the layer.
 * The cards are told to skip the override, so replacing the live record is left to that action.
 */
#include "screens/account/session_conflict_layer.h"

#include "engine/base/blanks.h"
#include "engine/base/register.h"
#include "save/records/player_data.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"

COMPONENT(game::SessionConflictLayer)

namespace game {

static void HideConflict() {
  if (const auto layers = LayerManager::Instance()) layers->HideLayer(LayerType::SessionConflict);
}

void SessionConflictLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(cancelButton, &SessionConflictLayer::OnCancelClicked);
}

void SessionConflictLayer::InitLayer(const SessionConflictLayerData& data) {
  onCancel_ = data.OnCancel;
  // Blank content leaves the text that is already there.
  if (contentText && !IsBlank(data.Content)) contentText->SetText(data.Content);
  const Ref<SessionConflictLayer> self = this;
  const auto chooses = [self](const std::function<void()>& action) {
    // The action is captured by copy, since `data` may be gone when a card is tapped.
    return [self, action] { self->ConfirmSelect(action); };
  };
  if (localItem) localItem->InitItem(data.LocalPlayerData, chooses(data.OnOverwriteLocal), true);
  if (serverItem) serverItem->InitItem(data.ServerPlayerData, chooses(data.OnLoadFromServer), true);
}

void SessionConflictLayer::HideLayer() {
  LayerBase::HideLayer();
  onCancel_ = {};
}

void SessionConflictLayer::ConfirmSelect(const std::function<void()>& onConfirmed) {
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  const auto confirm = [onConfirmed] {
    // An empty action is allowed: the yes then only hides the layer.
    if (onConfirmed) onConfirmed();
    HideConflict();
  };
  layers->ShowConfirmationLayer({.Content = "ui_select_save_confirm", .OnYes = confirm});
}

void SessionConflictLayer::OnCancelClicked() {
  // Copied first, since HideLayer empties onCancel_ and closing may lead there.
  const std::function<void()> onCancel = onCancel_;
  Close();
  if (onCancel) onCancel();
}

void LayerManager::ShowSessionConflictLayer(const SessionConflictLayerData& data) {
  Open<SessionConflictLayer>(LayerType::SessionConflict, data);
}

}  // namespace game
