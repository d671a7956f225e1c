// One of the game server's boards: the first three on a podium, all others in a list, and the player's own place below.
#pragma once
#include <vector>

#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "kinds/leaderboard_type.h"
#include "modes/boards/leader_board_character_preview.h"
#include "modes/boards/leader_boards.h"
#include "modes/boards/rank_element.h"
#include "ui/layer_base.h"

namespace game {

class LeaderBoardLayer : public LayerBase {
 public:
  void InitLayer(LeaderboardType type);
  void HideLayer() override;

  void OnCreated() override;

 private:
  struct TopRankElement {
    Ref<Text> NameText, ValueText;
    Ref<Button> ShowProfileButton;
    Ref<Image> RankIcon;
    DESCRIBE(TopRankElement, NameText, ValueText, ShowProfileButton, RankIcon)
  };
  Task<> Load(LeaderboardType type, CancelToken shown);
  void ShowBoard(const LeaderboardResponse& board);
  void ShowPlace(const TopRankElement& place, const LeaderboardEntry* entry) const;
  void ShowOwnPlace(const LeaderboardResponse& board) const;
  void ShowPodium(const LeaderBoards::TopPlayers& players);
  void ClearPodium();
  void ShowProfile(size_t place) const;

  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  Ref<RankElement> _playerRankElement;
  std::vector<TopRankElement> _topRankElements;  // the best first
  Ref<SceneObject> _topRankPreview;              // the template of the podium
  int _timeResetLeaderboard = 60;                // seconds until a board is asked for anew
  DESCRIBE_MORE(LeaderBoardLayer, LayerBase, _recyclerScroll, _playerRankElement, _topRankElements, _topRankPreview,
                _timeResetLeaderboard)

  LeaderboardType type_{};
  int loads_ = 0;  // what the last one brings is shown
  Ref<LeaderBoardCharacterPreview> podium_;
  LeaderBoards::TopPlayers topPlayers_;
};

}  // namespace game
