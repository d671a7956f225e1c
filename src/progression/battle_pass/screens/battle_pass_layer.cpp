/*
 * Shows the season's levels, rewards and tasks, and turns clicks into calls on BattlePassManager.
 * Changes come back as game events, whose handlers redraw the part concerned from the manager's
 * current state. Two flags hold redraws back: isClaimingAll_ while many rewards are claimed at
 * once, and isGainingExp_ while a task's experience flies to the bar. When the claiming or the
 * animation ends, what was skipped is redrawn. A timer counts down each second and swaps tasks
 * whose wait is over.
 */
#include "progression/battle_pass/screens/battle_pass_layer.h"

#include <algorithm>

#include "config/assets/battle_pass_config_so.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/battle_pass.h"
#include "core/date_time_helper.h"
#include "core/flag_guard.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/data_manager_time.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/quests/quest_chest_chain_handler.h"
#include "progression/quests/quest_texts.h"
#include "save/records/battle_pass_save_data.h"
#include "ui/items/reward_effect_manager.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::BattlePassLayer)

namespace game {
namespace {

// Needs the instance to exist, so InitLayer and ShowTimeLeft check HasInstance before they call
// it.
BattlePassManager& Pass() { return *BattlePassManager::Instance(); }

// ---- rewards ----

BattlePassRewardState StateOf(int level, const RewardItems& rewards, bool isClaimed) {
  // An empty reward is Closed even at a reached level, since it holds nothing to claim.
  if (level > Pass().GetCurrentLevel() || rewards.empty()) return BattlePassRewardState::Closed;
  return isClaimed ? BattlePassRewardState::Claimed : BattlePassRewardState::Claimable;
}

std::vector<RewardRowData> Rows() {
  std::vector<RewardRowData> rows;
  const BattlePassData* const season = Config().GetBattlePassData();
  if (!season) return rows;
  for (const BattlePassLevelConfig& level : season->Levels) {
    // Taken before the push, so the first row is level 1. The claim calls use the same numbers.
    const int number = static_cast<int>(rows.size()) + 1;
    rows.push_back({.Level = number,
                    .FreeState = StateOf(number, level.FreeRewards, Pass().IsFreeLevelClaimed(number)),
                    .EliteState = StateOf(number, level.EliteRewards, Pass().IsEliteLevelClaimed(number)),
                    .FreeRewards = level.FreeRewards,
                    .EliteRewards = level.EliteRewards});
  }
  return rows;
}

// ---- tasks ----

// Quests have texts and pictures for the same deeds.
QuestData AsQuest(const BattlePassTaskConfig& task) {
  const bool isForOneKind = task.QuestType == QuestType::KillEnemy && !task.TargetRegionIDs.empty();
  return {.ID = task.TaskID,
          .Des = isForOneKind                               ? "ui_kill_enemy"
                 : task.QuestType == QuestType::KillAnyBoss ? "quest_kill_boss"
                                                            : "quest_kill_any",
          .TargetIDs = task.TargetRegionIDs,
          .MapID = task.TargetBiomeID,
          .QuestType = task.QuestType};
}

BattlePassQuestCardData CardOf(const BattlePassTaskSaveData& task, const BattlePassTaskConfig& config) {
  const QuestData quest = AsQuest(config);
  // IsClaimed is tested before IsCompleted, so a claimed task that is still marked completed
  // doesn't offer its reward again.
  return {.TaskID = task.TaskID,
          .SlotIndex = task.SlotIndex,
          .Type = Pass().GetTaskCategory(task.TaskID),
          .State = task.IsClaimed     ? BattlePassQuestState::Claimed
                   : task.IsCompleted ? BattlePassQuestState::Claimable
                                      : BattlePassQuestState::InProgress,
          .Description = DescriptionOf(quest),
          .CurrentProgress = task.CurrentCount,
          .TargetProgress = config.TargetCount,
          .ExpReward = Pass().GetTaskExp(task.TaskID),
          .ResetTimeRemaining = Pass().GetTaskRenewCooldownRemaining(task.TaskID),
          .MonsterImage = PictureOf(quest),
          .IsFreeRenewAvailable = Pass().CanRenewTaskFree(task.TaskID)};
}

}  // namespace

void BattlePassLayer::OnCreated() {
  LayerBase::OnCreated();
  // The cost comes from a function and isn't fixed here. A click hands on the price it was made
  // at, which BuyLevel compares with the current one.
  buyLevelButton->Sells([] { return Price::Gems(Pass().GetBuyLevelGemCost()); },
                        [this](const Price& price) { Start(BuyLevel(price.Amount)); });
  OnClick(claimAllButton, &BattlePassLayer::OnClaimAllClicked);
  for (const auto& card : questCards) {
    card->OnClaimRequested.Add(this, &BattlePassLayer::OnClaimRequested);
    card->OnRenewRequested.Add(this, &BattlePassLayer::OnRenewRequested);
  }
}

void BattlePassLayer::RegisterEvents() {
  // Everything shown belongs to the season that was, so the layer closes and doesn't redraw.
  Listen(GameEvents::OnBattlePassSeasonChanged, &BattlePassLayer::Close);
  Listen(GameEvents::OnBattlePassExpChanged, &BattlePassLayer::RefreshProgress);
  Listen(GameEvents::OnBattlePassLevelUp, &BattlePassLayer::OnLevelUp);
  Listen(GameEvents::OnBattlePassRewardClaimed, &BattlePassLayer::RefreshTrack);
  Listen(GameEvents::OnBattlePassTaskProgressUpdated, &BattlePassLayer::RefreshCardOf);
  Listen(GameEvents::OnBattlePassTaskCompleted, &BattlePassLayer::RefreshCardOf);
  Listen(GameEvents::OnLanguageChanged, &BattlePassLayer::RefreshCards);
  Listen(GameEvents::OnServerTimeSynced, &BattlePassLayer::RefreshCards);  // each day brings a free exchange
  EverySecond(&BattlePassLayer::ShowTimeLeft);
}

void BattlePassLayer::InitLayer() {
  if (!BattlePassManager::HasInstance() || Pass().IsSeasonExpired()) return;
  // Comes before the drawing, so slots that were empty or due for renewal show their new task at
  // once.
  Pass().FillSlots();
  RefreshCards();
  RefreshTrack();
  RefreshProgress();
  // Rows count from 0 and levels from 1: level 4 is row 3.
  rewardTrack->JumpTo(Pass().GetCurrentLevel() - 1);
}

void BattlePassLayer::ShowTimeLeft() {
  if (!BattlePassManager::HasInstance()) return;
  const std::chrono::seconds left(Pass().GetSeasonRemainingSeconds());
  seasonTimerText->SetText(TextUtility::InOwnUnits(DateTimeHelper::FormatTime(left, TimeDisplayFormat::DayHourMinute)));
  bool isOver = false;  // the wait for another task
  for (const auto& card : questCards) {
    // Read before ShowTimeLeft overwrites it. Only the step from above 0 to 0 counts, so a card
    // that stays at 0 doesn't ask for a renewal every second.
    const int before = card->GetData().ResetTimeRemaining;
    card->ShowTimeLeft(Pass().GetTaskRenewCooldownRemaining(card->GetData().TaskID));
    isOver |= before > 0 && card->GetData().ResetTimeRemaining == 0;
  }
  if (!isOver) return;
  // Stands after the loop, so waits that end in the same second share one renewal.
  Pass().CheckAndAutoRenewExpiredTasks();
  TurnCards();
}

// ---- levels ----

void BattlePassLayer::RefreshProgress() {
  // A redraw now would show the result before the stars arrive. ShowGain calls this again once the
  // bar has filled.
  if (isGainingExp_) return;
  progress->Show(BattlePassProgress::Present());
  ShowBuyLevelButton();
}

// It rides on the line, below the level that was reached last.
void BattlePassLayer::ShowBuyLevelButton() {
  const int level = Pass().GetCurrentLevel();
  const bool isForSale = level > 0 && !Pass().IsAtTheTop();
  buyLevelButton->Owner().SetActive(isForSale);
  if (!isForSale) return;
  constexpr float Above = 15;
  // With a padding of 20, rows of 100 and level 3, this is 320 and y becomes 15 - 320 = -305.
  const float below = rewardTrack->PaddingTop() + rewardTrack->RowHeight() * static_cast<float>(level);
  buyLevelButtonRect->SetAnchoredPosition({buyLevelButtonRect->AnchoredPosition().x, Above - below});
  buyLevelButton->Owner().MoveToFront();
  buyLevelButton->Refresh();
}

Task<> BattlePassLayer::BuyLevel(int price) {
  const int missing = Pass().GetMissingExpForNextLevel();
  if (missing < 1 || price < 1) co_return;
  const bool yes = co_await Ask(TextUtility::GetI2Format("ui_buy_battle_pass_exp", price, missing));
  // Experience can arrive while the question is open. If that changes the price, the purchase is
  // dropped, so nobody pays a sum they didn't agree to.
  if (!yes || price != Pass().GetBuyLevelGemCost()) co_return;
  buyLevelButton->Forget();  // next it sells another level
  Pass().TryBuyNextLevelWithGem();
  RefreshProgress();
}

// ---- rewards ----

void BattlePassLayer::RefreshTrack() {
  // Claims made by OnClaimAllClicked raise events that lead here; the track is rebuilt once, after
  // the last of them.
  if (isClaimingAll_) return;
  Start(rewardTrack->Initialize(Rows()));
  claimAllButton->SetInteractable(DataManager::HasClaimableBattlePassLevel());
}

// Of a task's experience the bar tells when it has filled.
void BattlePassLayer::OnLevelUp() {
  if (isGainingExp_) return;
  RefreshTrack();
  progress->Celebrate();
}

void BattlePassLayer::OnClaimAllClicked() {
  RewardItems rewards;
  {
    // The guard must end with this block: were the flag still set, RefreshTrack below would return
    // at once.
    const FlagGuard claiming(isClaimingAll_);
    for (const RewardRowData& row : Rows()) {
      // The row's state isn't tested: a claim that fails returns false and adds nothing to the
      // list.
      if (Pass().ClaimFreeReward(row.Level))
        rewards.insert(rewards.end(), row.FreeRewards.begin(), row.FreeRewards.end());
      if (Pass().ClaimEliteReward(row.Level))
        rewards.insert(rewards.end(), row.EliteRewards.begin(), row.EliteRewards.end());
    }
  }
  if (rewards.empty()) return;
  RefreshTrack();
  QuestChestChainHandler::ShowRewards(CombineRewards(rewards), GameConstant::FEATURE_BATTLE_PASS);
}

// ---- tasks ----

void BattlePassLayer::RefreshCards() {
  for (int slot = 0; slot < std::ssize(questCards); ++slot) RefreshCard(slot);
}

void BattlePassLayer::RefreshCard(int slot) {
  const auto task = Pass().GetActiveTask(slot);
  const BattlePassTaskConfig* const config = task ? Pass().GetTaskConfig(task->TaskID) : nullptr;
  const auto& card = questCards[static_cast<size_t>(slot)];
  // A slot without a task, or with one that has no configuration, hides its card.
  card->Owner().SetActive(config != nullptr);
  if (config) card->SetData(CardOf(*task, *config));
}

void BattlePassLayer::RefreshCardOf(int taskId) {
  if (const auto task = DataManager::GetBattlePassTaskByTaskId(taskId)) RefreshCard(task->SlotIndex);
}

void BattlePassLayer::TurnCards() {
  for (int slot = 0; slot < std::ssize(questCards); ++slot) {
    const auto& card = questCards[static_cast<size_t>(slot)];
    const auto task = Pass().GetActiveTask(slot);
    // A changed task is drawn by the flip's callback, so the card keeps its old data until then.
    // The callback copies slot because it may run after the loop has moved on.
    if (task && task->TaskID != card->GetData().TaskID)
      card->PlayRenewFlipAnimation([this, slot] { RefreshCard(slot); });
    else
      RefreshCard(slot);
  }
}

void BattlePassLayer::OnRenewRequested(int slot) {
  const BattlePassQuestCardData& shown = questCards[static_cast<size_t>(slot)]->GetData();
  // Whether gems are used follows what the card showed, not a new look at the manager. A refusal
  // redraws the card from the current state.
  if (Pass().RenewTask(shown.TaskID, !shown.IsFreeRenewAvailable))
    TurnCards();
  else
    RefreshCard(slot);
}

void BattlePassLayer::OnClaimRequested(int slot) {
  const auto task = Pass().GetActiveTask(slot);
  if (isGainingExp_ || !task) return;
  const Ref<BattlePassQuestCard> card = questCards[static_cast<size_t>(slot)];
  // Taken before the claim adds its experience, since the bar must start filling from here.
  const Standing before = BattlePassProgress::Present();
  // Set before the claim, because the events it raises would otherwise redraw the bar and the
  // track at once.
  SetGainingExp(true);
  if (!Pass().ClaimTaskReward(task->TaskID)) return SetGainingExp(false);
  RefreshCard(slot);
  Start(ShowGain(RectTransform::Of(card->Owner())->WorldCenter(), card->GetData().ExpReward, before));
}

// Meanwhile the other tasks wait, and look so.
void BattlePassLayer::SetGainingExp(bool gaining) {
  // UnRegisterEvents also comes here with false, so a layer hidden in mid-flight doesn't stay
  // locked.
  isGainingExp_ = gaining;
  for (const auto& card : questCards) card->AllowClaim(!gaining);
}

Task<> BattlePassLayer::ShowGain(Vector3 from, int exp, Standing before) {
  const CancelToken shown = UntilHidden();
  // One star for each 5 experience, rounded up and held between 5 and 10: 12 gives 5, 32 gives 7,
  // 100 gives 10.
  if (const auto effects = RewardEffectManager::Instance())
    co_await effects->PlayExplosionAnimAsync(starTemplate, from, progress->StarTarget(), Ref<SceneObject>(Owner()),
                                             std::clamp((exp + 4) / 5, 5, 10));
  if (shown.IsCancelled()) co_return;
  // The goal is read only now, so experience gained during the flight is included.
  co_await progress->Fill(before, BattlePassProgress::Present(), shown);
  // Cleared before RefreshProgress, which does nothing while it is set. The track follows because
  // OnLevelUp skipped it.
  SetGainingExp(false);
  RefreshProgress();
  RefreshTrack();
}

// ---- how it opens ----

void LayerManager::ShowBattlePassLayer() {
  int64_t now;
  if (Config().GetActiveSeasonInfo()) {
    Open<BattlePassLayer>(LayerType::BattlePass);
    ShowTopbarLayer();                                       // levels and other tasks cost gems
  } else if (!DataManager::TryGetCurrentServerEpoch(now)) {  // nobody knows whether a season runs
    ShowConfirmationLayer({.Content = "ui_no_internet", .Mode = ConfirmationLayerMode::OK});
  } else {
    const std::optional<int64_t> next = Config().GetNextSeasonStartEpoch();
    // The condition above has succeeded in reading the time, so now is set here. Without a known
    // next season the wait is 0.
    ShowSeasonWaiting(next ? *next - now : 0);
  }
}

}  // namespace game
