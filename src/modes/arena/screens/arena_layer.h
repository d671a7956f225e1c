// The arena's lobby: the board of the player's rank, what he needs to keep it or to rise, and the ways to a fight, to
// the shop and to what the places pay. Whatever is due for his place is paid when he comes in, and when a day begins. It
// goes on with the next season, and the pages that it led to close: they tell of the last one.
#pragma once
#include <string>
#include <vector>

#include "modes/boards/leader_board_layer.h"

namespace game {

class ArenaLayer : public LeaderBoardLayer {
 public:
  void InitLayer();
  void RegisterEvents() override;

  void OnCreated() override;

 private:
  void ShowRank();
  void ShowTimeLeft();
  void BeginDay();
  Task<> SettleRewards(CancelToken shown);
  static void ShowNews();

  void OnShopClicked();
  void OnRewardsClicked();
  void OnInventoryClicked();
  void OnHistoryClicked();
  void OnChallengeClicked();
  void FindOpponents();
  Task<> LoadChallengeLayer(CancelToken shown);
  void ShowChallenge();

  Ref<Button> _arenaShopButton, _arenaRewardButton, _inventoryButton, _challengeButton, _arenaHistoryButton;
  Ref<Text> _currentRankTypeText, _seasonRemainingTimeText, _rankConditionText;
  Ref<Image> _imageRank;
  bool _enableRefreshCooldown = true;  // off: each challenge brings other opponents
  WiredEvent<> _onArenaShopClicked, _onArenaRewardClicked, _onChallengeClicked, _onArenaHistoryClicked;
  DESCRIBE_MORE(ArenaLayer, LeaderBoardLayer, _arenaShopButton, _arenaRewardButton, _inventoryButton, _challengeButton,
                _arenaHistoryButton, _currentRankTypeText, _seasonRemainingTimeText, _rankConditionText, _imageRank,
                _enableRefreshCooldown, _onArenaShopClicked, _onArenaRewardClicked, _onChallengeClicked,
                _onArenaHistoryClicked)
  bool isLoading_ = false;  // opponents
  int season_ = 0;          // that it shows
};

}  // namespace game
