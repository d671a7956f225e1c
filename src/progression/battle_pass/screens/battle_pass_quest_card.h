// A task of the battle pass on its card: its enemy, how far it has come, and what it brings. Complete, it can be
// claimed; until then, and while the next task is awaited, it can be exchanged. The card turns over for a new one.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/slider.h"
#include "progression/records/battle_pass_quest_type.h"
#include "ui/widgets/price_button.h"

namespace game {

enum class BattlePassQuestState { InProgress, Claimable, Claimed };

struct BattlePassQuestCardData {
  int TaskID = 0;
  int SlotIndex = 0;
  BattlePassQuestType Type{};
  BattlePassQuestState State{};
  std::string Description;
  int CurrentProgress = 0, TargetProgress = 0;
  int ExpReward = 0;
  int ResetTimeRemaining = 0;  // seconds until another task follows a claimed one
  Ref<Sprite> MonsterImage;
  bool IsFreeRenewAvailable = false;
};

class BattlePassQuestCard : public Component {
 public:
  void SetData(BattlePassQuestCardData data);
  const BattlePassQuestCardData& GetData() const { return data_; }
  void ShowTimeLeft(int seconds);
  void AllowClaim(bool allowed) { claimButton->SetInteractable(allowed); }
  // In the middle, when the card can't be seen, the call gives it its new task. Nothing while it turns already.
  void PlayRenewFlipAnimation(std::function<void()> onMidpoint);

  Event<int> OnClaimRequested, OnRenewRequested;  // with the slot

  void OnCreated() override;

 private:
  void ShowState();
  void ShowRenewButton();
  Price PriceOfRenewal() const;
  void OnClaimClicked();
  Task<> Flip(std::function<void()> onMidpoint);

  Ref<Image> monsterImage, bgImage, maskImage;
  Ref<Text> questTypeText, descriptionText, progressText, expRewardText, resetTimerText;
  Ref<Slider> progressBar;
  Ref<Button> claimButton;
  Ref<PriceButton> renewButton;
  Ref<SceneObject> inProgressObject, claimableObject, claimedObject;  // what only one state has
  std::vector<Ref<Sprite>> bgSprites, maskSprites;                    // by BattlePassQuestType
  float renewFlipHalfDuration = 0.18f, claimableScale = 1.05f;
  DESCRIBE(BattlePassQuestCard, monsterImage, bgImage, maskImage, questTypeText, descriptionText, progressText,
           expRewardText, resetTimerText, progressBar, claimButton, renewButton, inProgressObject, claimableObject,
           claimedObject, bgSprites, maskSprites, renewFlipHalfDuration, claimableScale)
  BattlePassQuestCardData data_;
  bool isFlipping_ = false;
};

}  // namespace game
