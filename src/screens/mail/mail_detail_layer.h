// A letter: its text on ruled paper, and its gifts.
#pragma once
#include <vector>

#include "config/records/mail.h"
#include "engine/screen/scroll_view.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"

namespace game {

class MailDetailLayer : public LayerBase {
 public:
  void InitLayer(const MailData& mail);
  void OnCreated() override;

 private:
  // Asks for the claim mark anew; the claim button and the claimed sign exclude each other, and a
  // letter without gifts shows neither.
  void RefreshClaimState();
  void RefreshContentLines();
  void OnClaimClicked();
  void OnDeleteClicked() { Start(Delete()); }
  // A task, because it may wait for an answer; a letter that is done goes without one.
  Task<> Delete();

  Ref<Text> titleText, contentText;
  Ref<RewardGroupUI> rewardGroupUI;
  Ref<Button> claimButton, deleteButton;
  Ref<SceneObject> claimedIndicator;
  Ref<ScrollView> scrollRect;
  // Copied under its own parent for the lines; it is not in lines_ itself, so a refresh neither
  // moves nor hides it.
  Ref<RectTransform> lineTemplate;
  DESCRIBE_MORE(MailDetailLayer, LayerBase, titleText, contentText, rewardGroupUI, claimButton, deleteButton,
                claimedIndicator, scrollRect, lineTemplate)
  MailData mail_;
  std::vector<Ref<RectTransform>> lines_;  // copies, kept for every letter
};

}  // namespace game
