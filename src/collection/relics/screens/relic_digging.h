// The page on which relics are dug: by hand, a touch and a shovel a cell, or by itself until the player stops it.
#pragma once
#include <vector>

#include "collection/relics/digging/digging.h"
#include "collection/relics/screens/digging_field.h"
#include "core/subscriptions.h"
#include "engine/screen/canvas.h"
#include "engine/sound/sound.h"
#include "ui/widgets/price_button.h"

namespace game {

class RelicDigging : public Component {
 public:
  void StopAutoDig();  // and shows what it found
  void Leave();        // the player looks elsewhere: nothing goes on without him

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // ---- digging ----
  void OnCellClicked(int cellIndex);
  Task<> DigByHand(int cellIndex);
  Task<> ExecuteDigAsync(int cellIndex, bool isAutoDig);
  Task<> ShowFinds(Dug dug);
  void NoteHit(bool isRelic, bool isAutoDig);

  // ---- by itself ----
  void OnAutoDigClicked();
  void StartAutoDig();
  Task<> AutoDigLoopAsync();
  Task<> AutoDigTextLoopAsync();
  void AddAccumulatedRewards(const RewardItems& rewards);
  void FlushAccumulatedRewards();

  // ---- the next board ----
  void CheckFullBoardCompletion();
  Task<> AutoGenerateNewBoardAfterDelayAsync(float delaySeconds);
  void OnRefreshBoardClicked(const Price& price);
  void BeginNewGround();
  Task<> ShowNewBoard();

  // ---- what it shows ----
  void RefreshUI();
  void RefreshTopBar();
  void RefreshStatusHeader();
  void UpdateAutoDigVisual();
  void SetTableRaycastBlocked(bool blocked);
  void OnInfoButtonClicked();
  void OnLevelClicked();
  void OnForgeButtonClicked();

  Ref<DiggingField> field;
  Ref<CanvasGroup> _canvasGroup;  // of the board
  Ref<Text> _gachaLevelText, _gachaExpText, _relicRemainingText;
  Ref<Image> _gachaExpImage;
  Ref<Button> _infoButton, _forgeButton;
  Ref<Button> levelButton;  // tells what more digging will bring
  Ref<PriceButton> _refreshBoardButton;
  Ref<Button> _autoDigButton;
  Ref<Text> _autoDigStatusText;
  Ref<SceneObject> _autoDigStopIndicator,
      _blockTargetCanvasGroup;             // while it digs by itself; the latter keeps touches off
  std::vector<Ref<SoundClip>> partSounds;  // the more of a relic shows, the later one
  Ref<SoundClip> findSound;
  float _autoDigInterval = 0.35f, _newBoardDelay = 0.8f;  // seconds
  float _baseRelicHitRate = 0.2f, _relicHitRateIncrement = 0.1f;
  DESCRIBE(RelicDigging, field, _canvasGroup, _gachaLevelText, _gachaExpText, _relicRemainingText, _gachaExpImage,
           _infoButton, _forgeButton, levelButton, _refreshBoardButton, _autoDigButton, _autoDigStatusText,
           _autoDigStopIndicator, _blockTargetCanvasGroup, partSounds, findSound, _autoDigInterval, _newBoardDelay,
           _baseRelicHitRate, _relicHitRateIncrement)

  float currentRelicHitRate_ = 0;
  int ground_ = 0;  // how many boards were laid while he looked on
  bool isDigging_ = false, isAutoDigging_ = false, isGeneratingNewBoard_ = false, isShowingFinds_ = false;
  Routine autoDig_, autoDigText_;
  std::vector<RewardItem> finds_;  // granted, and not shown yet
  Subscriptions heard_;
};

}  // namespace game
