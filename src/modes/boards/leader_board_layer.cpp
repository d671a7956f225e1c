/*
 * Loads one board and shows it in two steps: first the entries, as soon as they arrive, then the
 * figures on the podium, whose players are asked for separately. Opening blanks the podium, the
 * places and the list before it starts to load. The players brought for the podium are kept, since
 * the profile buttons of the top places read them on a click.
 */
#include "modes/boards/leader_board_layer.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/base/waiting.h"
#include "modes/boards/standings.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"
#include "world/loading/ui_loading_manager.h"

COMPONENT(game::LeaderBoardLayer)

namespace game {

void LeaderBoardLayer::OnCreated() {
  LayerBase::OnCreated();
  for (size_t place = 0; place < _topRankElements.size(); ++place)
    _topRankElements[place].ShowProfileButton->onClick.Add(this, [this, place] { ShowProfile(place); });
}

void LeaderBoardLayer::InitLayer(LeaderboardType type) {
  type_ = type;
  _recyclerScroll->Initialize({});
  ShowPodium({});  // else its picture keeps those of the last board
  // An empty board puts "---" in the top places and the player's local score in his own row until
  // the answer comes.
  ShowBoard({});
  Start(Load(type, UntilHidden()));
}

void LeaderBoardLayer::HideLayer() {
  LayerBase::HideLayer();
  GameEvents::OnTogglePreviewEnemy(true);  // the lobby below had its figures rest
  ClearPodium();
}

// ---- what it shows ----

Task<> LeaderBoardLayer::Load(LeaderboardType type, CancelToken shown) {
  // Each load takes a number: opening again during load 1 makes loads_ 2, and load 1 then drops
  // what it brings.
  const int number = ++loads_;
  Saved<LeaderboardResponse> board;
  {
    // The overlay ends with this block, so it covers neither the failure message nor the wait for
    // the podium's players.
    const WaitingOverlay waiting;
    Task<Saved<LeaderboardResponse>> answer = LeaderBoards::GetLeaderboardDataAsync(type, false, _timeResetLeaderboard);
    const std::optional<Saved<LeaderboardResponse>> inTime = co_await Within(std::move(answer), LeaderBoards::Patience);
    // No answer in time and an answer without a board both end as null here.
    board = inTime.value_or(nullptr);
  }
  const auto isOver = [&] { return !IsLive() || shown.IsCancelled() || number != loads_; };
  if (isOver()) co_return;
  if (!board) {
    Close();
    co_return LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_loading_failed"));
  }
  ShowBoard(*board);
  const auto players = co_await LeaderBoards::GetTopPlayersAsync(type);
  if (!isOver()) ShowPodium(players);
}

void LeaderBoardLayer::ShowBoard(const LeaderboardResponse& board) {
  for (size_t i = 0; i < _topRankElements.size(); ++i)
    ShowPlace(_topRankElements[i], i < board.Entries.size() ? board.Entries[i].get() : nullptr);

  std::vector<RecyclerRow> rows;
  // The list goes on where the top places end: with three of them, index 3 is its first row, and a
  // board of three or fewer leaves it empty.
  for (size_t i = _topRankElements.size(); i < board.Entries.size(); ++i) {
    const auto row = std::make_shared<RankChildData>(_recyclerScroll->GetHeightData(CellType::RankChild));
    row->Rank = static_cast<int>(i), row->Entry = board.Entries[i], row->LeaderboardType = type_;
    rows.push_back(row);
  }
  _recyclerScroll->Initialize(std::move(rows));
  _recyclerScroll->JumpToIndex(0);
  ShowOwnPlace(board);
}

void LeaderBoardLayer::ShowPlace(const TopRankElement& place, const LeaderboardEntry* entry) const {
  const Ref<Sprite> sign = entry ? RankElement::SignOf(type_) : nullptr;
  place.NameText->SetText(entry ? std::string_view(entry->DisplayName) : "---");
  place.ValueText->SetText(entry ? RankElement::ScoreText(entry->Score, type_) : "---");
  place.RankIcon->Owner().SetActive(sign != nullptr);
  if (sign) place.RankIcon->SetSprite(sign);
  place.ShowProfileButton->Owner().SetActive(entry != nullptr);
}

void LeaderBoardLayer::ShowOwnPlace(const LeaderboardResponse& board) const {
  if (!DataManager::PlayerData) return;
  // If he is on the board, the player's row takes the entry's place and score; otherwise it is
  // built from local data, without a place.
  if (const auto own = Find(board.Entries, &LeaderboardEntry::DeviceId, DataManager::PlayerData->DeviceId))
    _playerRankElement->SetupUI(*own, own->Rank, type_);
  else
    _playerRankElement->SetupPlayerUI(GetLocalScore(type_), type_);
}

// ---- the podium ----

void LeaderBoardLayer::ShowPodium(const LeaderBoards::TopPlayers& players) {
  topPlayers_ = players;
  // Made once and then only switched on and off, so opening again reuses it.
  if (!podium_ && _topRankPreview) podium_ = Instantiate(_topRankPreview)->Get<LeaderBoardCharacterPreview>();
  if (!podium_) return;
  podium_->Owner().SetActive(true);
  podium_->ShowPreview({players.begin(), players.end()});
}

void LeaderBoardLayer::ClearPodium() {
  topPlayers_ = {};
  if (!podium_) return;
  podium_->Owner().SetActive(false);
}

void LeaderBoardLayer::ShowProfile(size_t place) const {
  // Before the players have arrived, or where one couldn't be had, a click does nothing.
  if (place < topPlayers_.size() && topPlayers_[place])
    LayerManager::Instance()->ShowProfileLayer(topPlayers_[place].get());
}

void LayerManager::ShowLeaderBoardLayer(LeaderboardType leaderboardType) {
  Open<LeaderBoardLayer>(LayerType::LeaderBoardLayer, leaderboardType);
}

}  // namespace game
