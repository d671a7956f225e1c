// A letter in the mailbox: sealed while it waits for the player, open and pale once it is done with.
#pragma once
#include <optional>

#include "config/records/mail.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

class MailItemUI : public Component, public IGridItem<MailData> {
 public:
  void SetData(const MailData& mail) override;
  void OnCreated() override;

 private:
  void RefreshState() const;
  void OnClick();

  Ref<Button> button;
  Ref<Text> titleText, contentText, startTimeText, endTimeText;
  Ref<SceneObject> newStateParent, doneStateParent, unreadDot;
  Ref<RewardGroupUI> rewardGroupUI;
  DESCRIBE(MailItemUI, button, titleText, contentText, startTimeText, endTimeText, newStateParent, doneStateParent,
           unreadDot, rewardGroupUI)
  std::optional<MailData> mail_;
};

}  // namespace game
