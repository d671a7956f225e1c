// The save on this device and the one on the server disagree: the player chooses.
#pragma once
#include "screens/account/select_account_item.h"
#include "screens/account/session_conflict_layer_data.h"
#include "ui/layer_base.h"

namespace game {

class SessionConflictLayer : public LayerBase {
 public:
  void InitLayer(const SessionConflictLayerData& data);
  void HideLayer() override;
  void OnCancelClicked();
  void OnCreated() override;

 private:
  void ConfirmSelect(const std::function<void()>& onConfirmed);

  Ref<Button> cancelButton;
  Ref<Text> contentText;
  Ref<SelectAccountItem> localItem, serverItem;
  DESCRIBE_MORE(SessionConflictLayer, LayerBase, cancelButton, contentText, localItem, serverItem)

  std::function<void()> onCancel_;
};

}  // namespace game
