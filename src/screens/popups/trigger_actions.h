// What opens by itself.
#pragma once
#include "config/records/reward_item.h"
#include "screens/popups/ui_auto_trigger_manager.h"

namespace game {

// An offer that is open for a while: once a day.
class StarterPackTriggerAction : public ITriggerAction {
 public:
  explicit StarterPackTriggerAction(int packId) : packId_(packId) {}
  std::string Name() const override { return "Starter Pack Popup"; }
  int Priority() const override { return 10; }
  bool CanTrigger() override;
  void Execute() override;

 private:
  std::string LastDayKey() const;
  int packId_;
};

// What was bought and came while the player looked elsewhere.
class PurchaseNewsTriggerAction : public ITriggerAction {
 public:
  std::string Name() const override { return "Purchase Popup"; }
  int Priority() const override { return 5; }
  bool CanTrigger() override;
  void Execute() override;

 private:
  RewardItems rewards_;
};

// "Rate the game": after the first victory over a boss, once a run, until the player has been to the store. It waits until
// he has taken what the boss left and stands about.
class RatingTriggerAction : public Object, public ITriggerAction {
 public:
  RatingTriggerAction();
  std::string Name() const override { return "Rating Popup"; }
  int Priority() const override { return 20; }
  bool CanTrigger() override { return isDue_; }
  void Execute() override;

 private:
  void OnBossFirstKill(int boss);
  static Task<> AskAtRest(Ref<RatingTriggerAction> self);
  bool isWaiting_ = false, isDue_ = false, wasShown_ = false;
};

}  // namespace game
