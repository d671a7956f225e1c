// The mailbox: letters that wait for the player first, then those that are done with.
#pragma once
#include <vector>

#include "config/records/mail.h"
#include "screens/mail/mail_item_ui.h"
#include "ui/layer_base.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

class MailBoxVirtualGridScroll : public VirtualGridScroll<MailData, MailItemUI> {};

class MailBoxLayer : public LayerBase {
 public:
  void InitLayer();
  void RegisterEvents() override;
  void OnCreated() override;

 private:
  // While it is open, letters keep their places: what was read or claimed moves down at the next opening.
  void OnMailUpdatedHandler();
  void ShowList();
  void OnClaimAllClicked();
  void OnDeleteAllClicked() { Start(DeleteAll()); }
  Task<> DeleteAll();

  Ref<Button> claimAllButton, deleteAllButton;
  Ref<MailBoxVirtualGridScroll> gridScroll;
  Ref<SceneObject> whileEmpty;
  DESCRIBE_MORE(MailBoxLayer, LayerBase, claimAllButton, deleteAllButton, gridScroll, whileEmpty)
  std::vector<MailData> shown_;
};

}  // namespace game
