/*
 * Runs the page on which the player digs for relics. A dig by hand and the automatic loop both go
 * through ExecuteDigAsync, which swings the pick, lets DigUp change the save, and then shows the
 * result on the field. Finds are granted by then; they gather in finds_ only to be shown together,
 * after a dig by hand or when automatic digging stops. Once each relic is found, or gems are paid,
 * a new board is drawn and covered. Flags keep these coroutines out of each other's way, so
 * whatever stops a coroutine must also reset the flags it would have cleared.
 */
#include "collection/relics/screens/relic_digging.h"

#include <algorithm>

#include "collection/relics/digging/auto_dig.h"
#include "collection/relics/digging/buried.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "economy/odds/drop_rate_data_builder.h"
#include "engine/base/register.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::RelicDigging)

namespace game {

namespace {

constexpr float MomentToSee = 0.45f;  // what lay there

void TellThereIsNoShovel() { LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_not_enough_pickaxe")); }

// Answers the first relic among the finds, or an empty item when there is none.
RewardItem RelicAmong(const RewardItems& finds) {
  const auto relic = std::ranges::find(finds, RewardType::Relic, &RewardItem::RewardType);
  return relic == finds.end() ? RewardItem() : *relic;
}

// Looks at the saved board and not at the field, so a board must exist.
bool IsDug(int cell) { return Contains(DataManager::GetRelicMinigameData()->UnlockedIndexs, cell); }

size_t CountOpenParts(const ShapeData& relic) {
  const std::vector<int> cells = CellsOf(relic);
  return static_cast<size_t>(std::ranges::count_if(cells, &IsDug));
}

}  // namespace

// ---- coming and going ----

void RelicDigging::OnCreated() {
  currentRelicHitRate_ = _baseRelicHitRate;
  field->OnCellClicked.Add(this, &RelicDigging::OnCellClicked);
  _infoButton->onClick.Add(this, &RelicDigging::OnInfoButtonClicked);
  levelButton->onClick.Add(this, &RelicDigging::OnLevelClicked);
  _forgeButton->onClick.Add(this, &RelicDigging::OnForgeButtonClicked);
  _autoDigButton->onClick.Add(this, &RelicDigging::OnAutoDigClicked);
  // A function and not a fixed price, since the answer changes while new ground is coming; each
  // Refresh of the button has to ask again. Without rules it can't be bought.
  const auto price = [this] {
    const RelicMinigameConfig* const rules = Config().GetRelicMinigameConfig();
    Price cost = Price::Gems(rules ? rules->ResetCost : 0);
    cost.CanBeHad = rules && !isGeneratingNewBoard_;  // nobody pays for what comes anyway
    return cost;
  };
  _refreshBoardButton->Sells(price, [this](const Price& cost) { OnRefreshBoardClicked(cost); });
}

void RelicDigging::OnEnabled() {
  heard_.Add(GameEvents::OnDiggingShovelCountChanged, this, &RelicDigging::RefreshTopBar);
  // Leaving in the middle of a new board stops the routine that would have let touches through
  // again.
  SetTableRaycastBlocked(false);
  // Comes before RefreshUI, which needs a board to draw. What it answers is shown last, over the
  // finished page.
  AddAccumulatedRewards(InitializeBoardDataIfNeeded());
  RefreshUI();
  UpdateAutoDigVisual();
  FlushAccumulatedRewards();
}

void RelicDigging::OnDisabled() {
  Leave();
  heard_.Clear();
}

void RelicDigging::Leave() {
  StopRoutines();
  // The stopped routines can't clear these themselves; a flag left on would block digging or the
  // next board for good.
  isDigging_ = isGeneratingNewBoard_ = isShowingFinds_ = false;
  field->Rest();
  // Shows what has gathered, even if nothing was digging by itself.
  StopAutoDig();
}

// ---- digging ----

void RelicDigging::OnCellClicked(int cellIndex) {
  if (!isDigging_) StartRoutine(DigByHand(cellIndex));
}

Task<> RelicDigging::DigByHand(int cellIndex) {
  isDigging_ = true;
  co_await ExecuteDigAsync(cellIndex, false);
  isDigging_ = false;
}

Task<> RelicDigging::ExecuteDigAsync(int cellIndex, bool isAutoDig) {
  if (DataManager::GetDiggingShovelCount() < 1) {
    TellThereIsNoShovel();
    co_return;
  }
  if (IsDug(cellIndex)) co_return;
  SoundManager::Play(AudioClipName::Digging);
  // ShowNewBoard raises this number. If the swing starts on ground 4 and ends on ground 5, the dig
  // is dropped before DigUp, so it takes no shovel and opens no cell of the new board.
  const int ground = ground_;
  co_await field->Strike(cellIndex);
  if (ground != ground_) co_return;  // he bought new ground while the pick fell

  // The shovel goes only here, when the swing is over; a dig that is stopped earlier costs
  // nothing.
  const Dug dug = DigUp(cellIndex);
  if (!dug.IsDone) co_return;
  NoteHit(dug.Relic != nullptr, isAutoDig);
  AddAccumulatedRewards(dug.Finds);
  field->Break(cellIndex, dug.Relic.get());
  RefreshTopBar();
  RefreshStatusHeader();
  // Asked before the finds are shown, so that the table is blocked from the last relic on. The new
  // board itself waits until isShowingFinds_ is off.
  CheckFullBoardCompletion();
  isShowingFinds_ = true;
  co_await ShowFinds(dug);
  isShowingFinds_ = false;
}

// Small things lie there for a moment before they are his. By itself it digs on, and lists all at the end.
Task<> RelicDigging::ShowFinds(Dug dug) {
  const Saved<ShapeData> relic = dug.Relic;
  if (relic && relic->IsClaimed) {
    SoundManager::Play(findSound);
    co_await field->Lift(*relic, RelicAmong(dug.Finds));
  } else if (relic && !partSounds.empty()) {
    // The more parts lie open, the later the sound: with three sounds one part plays the first,
    // two the second, and three or more the last. The cell just dug is a part itself, so the count
    // is at least 1 and the index never falls below 0.
    SoundManager::Play(partSounds[std::min(CountOpenParts(*relic), partSounds.size()) - 1]);
  }
  if (isAutoDigging_ || finds_.empty()) co_return;
  // A relic had its own moment in the light; small finds alone need this pause before the layer
  // covers them.
  if (!relic) co_await Seconds(MomentToSee);
  FlushAccumulatedRewards();
}

// A part of a relic puts the chance back to its base, however it was dug. Misses raise it only in
// automatic digging: from 0.2 with steps of 0.1, three of them make 0.5, and it never passes 1.
// The loop hands it to the choice of the next cell.
void RelicDigging::NoteHit(bool isRelic, bool isAutoDig) {
  if (isRelic)
    currentRelicHitRate_ = _baseRelicHitRate;
  else if (isAutoDig)
    currentRelicHitRate_ = std::clamp(currentRelicHitRate_ + _relicHitRateIncrement, 0.0f, 1.0f);
}

// ---- by itself ----

void RelicDigging::OnAutoDigClicked() {
  if (isAutoDigging_) return StopAutoDig();
  if (DataManager::GetDiggingShovelCount() < 1) return TellThereIsNoShovel();
  StartAutoDig();
}

void RelicDigging::StartAutoDig() {
  // Must be on before the loop starts, which runs only as long as it is.
  isAutoDigging_ = true;
  UpdateAutoDigVisual();
  autoDig_ = StartRoutine(AutoDigLoopAsync());
  autoDigText_ = StartRoutine(AutoDigTextLoopAsync());
}

void RelicDigging::StopAutoDig() {
  // The exchange lets the visible part of stopping happen once; a further call only shows what is
  // still waiting.
  if (!std::exchange(isAutoDigging_, false)) return FlushAccumulatedRewards();
  autoDig_.Stop();
  autoDigText_.Stop();
  // The loop may have been stopped inside ShowFinds, and then nobody else clears this; the next
  // board would wait for it forever.
  isShowingFinds_ = false;
  field->Rest();
  UpdateAutoDigVisual();
  FlushAccumulatedRewards();
}

Task<> RelicDigging::AutoDigLoopAsync() {
  constexpr float NothingToDo = 0.2f;
  const auto isHandDone = [this] { return !isDigging_; };
  const auto isInView = [screen = Owner().GetInParents<LayerBase>()] { return screen && screen->IsUp(); };
  // A dig by hand that is still under way ends first, so that two never use the one pick.
  co_await Until(isHandDone);
  while (isAutoDigging_) {
    co_await Until(isInView);
    if (DataManager::GetDiggingShovelCount() < 1) {
      TellThereIsNoShovel();
      StopAutoDig();
      co_return;
    }
    CheckFullBoardCompletion();  // where nothing is left to find no pickaxe is lost
    // No cell is chosen while a new board is coming, as the old one is about to be replaced.
    const int target = isGeneratingNewBoard_
                           ? -1
                           : GetAutoDigTargetCellIndex(*DataManager::GetRelicMinigameData(), currentRelicHitRate_);
    if (target >= 0) co_await ExecuteDigAsync(target, true);
    // Waits even without a target, so that the loop doesn't spin while the new board is on its
    // way.
    co_await Seconds(target >= 0 ? _autoDigInterval : NothingToDo);
  }
}

Task<> RelicDigging::AutoDigTextLoopAsync() {
  constexpr const char* Dots[] = {" .", " . .", " . . ."};
  // Goes round the three texts without end, one a second, until its routine is stopped.
  for (size_t i = 0;; i = (i + 1) % std::size(Dots)) {
    _autoDigStatusText->SetText(TextUtility::GetI2("ui_auto_mining") + Dots[i]);
    co_await Seconds(1);
  }
}

void RelicDigging::AddAccumulatedRewards(const RewardItems& rewards) {
  finds_.insert(finds_.end(), rewards.begin(), rewards.end());
}

void RelicDigging::FlushAccumulatedRewards() {
  const auto layers = LayerManager::Instance();
  // Empties the list before the layer opens, so that nothing is shown twice. The rewards are
  // already in the save; this only tells of them.
  if (const auto finds = CombineRewards(std::exchange(finds_, {})); layers && !finds.empty())
    layers->ShowRewardLayer(finds);
}

// ---- the next board ----

void RelicDigging::CheckFullBoardCompletion() {
  constexpr float TimeToLook = 1.2f;
  // Both a dig and the automatic loop ask this, and the flag keeps a second routine from starting
  // for the same board.
  if (!isGeneratingNewBoard_ && IsEachRelicFound(*DataManager::GetRelicMinigameData()))
    StartRoutine(AutoGenerateNewBoardAfterDelayAsync(TimeToLook));
}

Task<> RelicDigging::AutoGenerateNewBoardAfterDelayAsync(float delaySeconds) {
  BeginNewGround();
  co_await Seconds(delaySeconds);
  const auto canBeSeen = [this] {
    return !isShowingFinds_ && !LayerManager::Instance()->IsLayerActive(LayerType::Reward);
  };
  // The old board stays until its last find has been seen and the reward layer is closed. If the
  // page is left before that, InitializeBoardDataIfNeeded provides the new board at the next
  // visit.
  co_await Until(canBeSeen);
  DataManager::GenerateAndSaveNewMinigameBoard();
  co_await ShowNewBoard();
}

void RelicDigging::OnRefreshBoardClicked(const Price& price) {
  // When the payment fails, the board and the page stay as they are.
  if (!DataManager::ResetBoardWithGem(price.Amount)) return;
  BeginNewGround();
  StartRoutine(ShowNewBoard());
}

// Nobody digs before it has fallen, or pays for the next before he has seen it.
void RelicDigging::BeginNewGround() {
  isGeneratingNewBoard_ = true;
  SetTableRaycastBlocked(true);
  // Makes the button ask its price again, which can't be had from now on.
  _refreshBoardButton->Refresh();
}

Task<> RelicDigging::ShowNewBoard() {
  // Tells a dig that is still swinging that its cell belongs to the old ground.
  ++ground_;
  currentRelicHitRate_ = _baseRelicHitRate;
  RefreshUI();
  // Cover comes after RefreshUI, since it animates the cells just drawn and hides the container
  // that RenderBoard shows. The longer of the two times counts.
  co_await Seconds(std::max(field->Cover(), _newBoardDelay));
  SetTableRaycastBlocked(false);
  co_await Seconds(MomentToSee);
  isGeneratingNewBoard_ = false;
  _refreshBoardButton->Refresh();
}

// ---- what it shows ----

void RelicDigging::RefreshUI() {
  RefreshTopBar();
  RefreshStatusHeader();
  if (const auto board = DataManager::GetRelicMinigameData()) field->RenderBoard(*board);
}

void RelicDigging::RefreshTopBar() {
  if (!DataManager::PlayerData || !DataManager::PlayerData->RelicSaveData) return;
  // Brings the level up to date before it is read below.
  DataManager::CheckAndUpdateGachaLevel();
  const int level = DataManager::GetRelicGachaLevel(), count = DataManager::PlayerData->RelicSaveData->DiggedCount;
  const RelicGachaConfig* const next = Config().GetRelicGachaConfig(level + 1);
  _gachaLevelText->SetText(Format("Lv.{0}", level));
  _gachaExpText->SetText(next ? Format("{0}/{1}", count, next->DigCount) : TextUtility::InCapitals("ui_max"));
  // On the highest level there is no next one, so the bar is measured against the level reached.
  // With 30 digs of 50 it is filled to 0.6; the lower bound of 1 avoids a division by zero.
  const RelicGachaConfig* const counted = next ? next : Config().GetRelicGachaConfig(level);
  const int needed = counted ? std::max(counted->DigCount, 1) : std::max(count, 1);
  _gachaExpImage->SetFillAmount(static_cast<float>(count) / static_cast<float>(needed));
  _refreshBoardButton->Refresh();
}

void RelicDigging::RefreshStatusHeader() {
  const auto board = DataManager::GetRelicMinigameData();
  if (!board) return;
  // Counts the relics still to be found, so 2/5 means that three are out.
  const auto hidden = std::ranges::count_if(board->ShapeDatas,
                                            [](const Saved<ShapeData>& relic) { return relic && !relic->IsClaimed; });
  _relicRemainingText->SetText(Format("{0}/{1}", hidden, board->ShapeDatas.size()));
}

void RelicDigging::UpdateAutoDigVisual() {
  _autoDigStopIndicator->SetActive(isAutoDigging_);
  _autoDigStatusText->Owner().SetActive(isAutoDigging_);
  _blockTargetCanvasGroup->SetActive(isAutoDigging_);
}

void RelicDigging::SetTableRaycastBlocked(bool blocked) {
  _canvasGroup->SetBlocksTouches(!blocked);
  _canvasGroup->SetInteractable(!blocked);
}

void RelicDigging::OnInfoButtonClicked() {
  const int level = DataManager::GetRelicGachaLevel();
  // Without odds for this level no layer opens.
  if (const RelicGachaConfig* const odds = Config().GetRelicGachaConfig(level))
    LayerManager::Instance()->ShowDropRateLayer(DropRateDataBuilder::BuildRelicDropRateData(level, odds->RarityRates));
}
void RelicDigging::OnLevelClicked() { LayerManager::Instance()->ShowRelicDiggingRateLayer(); }
void RelicDigging::OnForgeButtonClicked() { LayerManager::Instance()->ShowForgeLayer(); }

}  // namespace game
