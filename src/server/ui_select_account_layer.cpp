/*
 * Offers the device's save and the server's as two cards with one shared callback, which reports
 * the choice and then hides the screen.
 */
#include "server/ui_select_account_layer.h"

#include "engine/base/register.h"
#include "playerdata/data_manager.h"

COMPONENT(game::UISelectAccountLayer)

namespace game {

void UISelectAccountLayer::InitData(Saved<PlayerData> serverPlayerData, std::function<void()> onSelected) {
  cards_ = MonoPool<SelectAccountItem>(selectAccountItem, Ref<SceneObject>(panelTransform->Owner()));
  // The screen may be gone after onSelected, so self is tested only then.
  const auto choose = [self = Ref<UISelectAccountLayer>(this), onSelected = std::move(onSelected)] {
    onSelected();
    if (self) self->HideThis();
  };
  cards_.Get(true)->InitItem(DataManager::PlayerData, choose, false);
  cards_.Get(true)->InitItem(serverPlayerData, choose, false);
}

}  // namespace game
