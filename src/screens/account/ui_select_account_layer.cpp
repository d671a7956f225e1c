/*
 * Shows the live save and the server's as two cards and holds the caller until one is picked. Ask
 * notes which record is live, fills the cards through InitData and waits; what is live afterwards
 * tells which save was given up, and that one is put aside.
 */
#include "screens/account/ui_select_account_layer.h"

#include "engine/base/register.h"
#include "engine/base/waiting.h"
#include "playerdata/data_manager.h"
#include "save/kept_saves.h"

COMPONENT(game::UISelectAccountLayer)

namespace game {

void UISelectAccountLayer::OnCreated() {
  LayerBase::OnCreated();
  cards_ = MonoPool<SelectAccountItem>(selectAccountItem, Ref<SceneObject>(panelTransform->Owner()));
}

void UISelectAccountLayer::InitData(Saved<PlayerData> serverPlayerData, std::function<void()> onSelected) {
  cards_.BeginSetup();
  const auto choose = [self = Ref<UISelectAccountLayer>(this), onSelected = std::move(onSelected)] {
    onSelected();
    // The layer may be gone once onSelected has run, so the Ref is checked again.
    if (self) self->HideThis();
  };
  cards_.Get(true)->InitItem(DataManager::PlayerData, choose, false);
  cards_.Get(true)->InitItem(serverPlayerData, choose, false);
}

Task<> UISelectAccountLayer::Ask(Saved<PlayerData> serverPlayerData) {
  const Saved<PlayerData> local = DataManager::PlayerData;
  const auto chosen = std::make_shared<Signal>();
  Owner().SetActive(true);
  InitData(serverPlayerData, [chosen] { chosen->Complete(); });
  co_await chosen->Happened();
  KeepAside(DataManager::PlayerData == local ? serverPlayerData : local);
}

}  // namespace game
