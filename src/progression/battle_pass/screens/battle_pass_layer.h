// The battle pass: how far the player has come, the tasks that lead on, and what each level brings. Experience from a
// task flies to the bar as stars, and the bar then fills level by level.
#pragma once
#include <vector>

#include "progression/battle_pass/screens/battle_pass_progress.h"
#include "progression/battle_pass/screens/battle_pass_quest_card.h"
#include "progression/battle_pass/screens/reward_row_ui.h"
#include "ui/layer_base.h"

namespace game {

class BattlePassLayer : public LayerBase {
 public:
  void InitLayer();  // begins at the level that was reached last
  void RegisterEvents() override;
  void UnRegisterEvents() override { SetGainingExp(false); }
  void OnCreated() override;

 private:
  using Standing = BattlePassProgress::Standing;

  // ---- levels ----
  void RefreshProgress();
  void ShowBuyLevelButton();
  Task<> BuyLevel(int price);

  // ---- rewards ----
  void RefreshTrack();
  void OnLevelUp();
  void OnClaimAllClicked();

  // ---- tasks ----
  void RefreshCards();
  void RefreshCard(int slot);
  void RefreshCardOf(int taskId);
  void TurnCards();  // those whose task has changed
  void OnRenewRequested(int slot);
  void OnClaimRequested(int slot);
  void SetGainingExp(bool gaining);
  Task<> ShowGain(Vector3 from, int exp, Standing before);

  void ShowTimeLeft();

  Ref<BattlePassProgress> progress;
  Ref<BattlePassVirtualGridScroll> rewardTrack;
  std::vector<Ref<BattlePassQuestCard>> questCards;  // by slot
  Ref<Text> seasonTimerText;
  Ref<RectTransform> starTemplate, buyLevelButtonRect;
  Ref<PriceButton> buyLevelButton;
  Ref<Button> claimAllButton;
  DESCRIBE_MORE(BattlePassLayer, LayerBase, progress, rewardTrack, questCards, seasonTimerText, starTemplate,
                buyLevelButtonRect, buyLevelButton, claimAllButton)
  bool isGainingExp_ = false;  // the bar shows it on its way
  bool isClaimingAll_ = false;
};

}  // namespace game
