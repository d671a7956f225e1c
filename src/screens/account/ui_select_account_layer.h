// Asked at the start when this device and the server hold two saves that went different ways. It stands in the first
// scene, outside the stack of screens and above the loading picture.
#pragma once
#include "core/mono_pool.h"
#include "screens/account/select_account_item.h"
#include "ui/layer_base.h"

namespace game {

class UISelectAccountLayer : public LayerBase {
 public:
  // The live record and the server's, side by side. The chosen one is live when `onSelected` runs.
  void InitData(Saved<PlayerData> serverPlayerData, std::function<void()> onSelected);
  // Shows itself and ends, once the player has chosen.
  Task<> Ask(Saved<PlayerData> serverPlayerData);
  void OnCreated() override;
  void HideThis() { Owner().SetActive(false); }

 private:
  Ref<RectTransform> panelTransform;
  Ref<SelectAccountItem> selectAccountItem;
  DESCRIBE_MORE(UISelectAccountLayer, LayerBase, panelTransform, selectAccountItem)

  MonoPool<SelectAccountItem> cards_;
};

}  // namespace game
