/*
 * Fills one line of a board, from a server entry or from the player's own save, and opens the
 * profile behind it. Both ways in turn their source into the same small record and leave the
 * drawing to one method, so the look is decided in one place. The device id kept on the way is
 * what a click later asks for.
 */
#include "modes/boards/rank_element.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/number_texts.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/base/waiting.h"
#include "kinds/leaderboard_type.h"
#include "modes/boards/leader_boards.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"
#include "ui/items/portrait.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"
#include "world/loading/ui_loading_manager.h"

COMPONENT(game::RankElement)

namespace game {

std::string RankElement::ScoreText(float score, LeaderboardType type) {
  return type == LeaderboardType::DamageBossRaid ? InfinityHelper::FormatValue(score) : Format("{0}", score);
}
Ref<Sprite> RankElement::SignOf(LeaderboardType type) {
  return PictureAt(Config().LeaderboardSprites, static_cast<size_t>(type));
}

void RankElement::OnCreated() { _showProfileButton->onClick.Add(this, &RankElement::OnProfileClicked); }

// ---- what it shows ----

void RankElement::SetData(const IRecyclerData& row) {
  // The cast is unchecked: rows given to this element must be RankChildData. One without an entry
  // leaves the element as it was.
  const auto& place = static_cast<const RankChildData&>(row);
  if (place.Entry) SetupUI(*place.Entry, place.Entry->Rank, place.LeaderboardType);
}

void RankElement::SetupUI(const LeaderboardEntry& entry, int rank, LeaderboardType type) {
  const Saved<PlayerData>& player = DataManager::PlayerData;
  const bool isThePlayer = player && entry.DeviceId == player->DeviceId;
  deviceId_ = entry.DeviceId;
  // The player's name comes from his own save, so a new name shows even while the board still has
  // the old one.
  Show({.rank = Format("{0}", rank),
        .name = isThePlayer ? player->NickName : entry.DisplayName,
        .score = entry.Score,
        .character = entry.SelectedCharacterId,
        .isThePlayer = isThePlayer},
       type);
}

void RankElement::SetupPlayerUI(float score, LeaderboardType type) {
  // Needs a loaded player save; LeaderBoardLayer checks for it before it calls.
  const PlayerData& player = *DataManager::PlayerData;
  deviceId_ = player.DeviceId;
  Show({.rank = TextUtility::GetI2("???"),
        .name = player.NickName,
        .score = score,
        .character = player.SelectedCharacterId,
        .isThePlayer = true},
       type);
}

void RankElement::Show(const Line& line, LeaderboardType type) {
  constexpr Color Gold{1, 0.8f, 0.2f, 1}, Grey{0.8f, 0.8f, 0.8f, 1};
  _rankText->SetText(line.rank);
  _nameText->SetText(line.name);
  _scoreText->SetText(ScoreText(line.score, type));
  for (const Ref<Text>& text : {_rankText, _nameText, _scoreText}) text->SetColor(line.isThePlayer ? Gold : Grey);
  // Picture 0 is for the player, 1 for others; with too few pictures the background stays
  // unchanged.
  if (const size_t look = line.isThePlayer ? 0 : 1; look < _bgAvtSprites.size())
    _bgAvatar->SetSprite(_bgAvtSprites[look]);
  _avatar->SetSprite(PortraitOf(line.character));
  const Ref<Sprite> sign = SignOf(type);
  _rankIcon->Owner().SetActive(sign != nullptr);
  if (sign) _rankIcon->SetSprite(sign);
}

// ---- who it is ----

void RankElement::OnProfileClicked() { Start(ShowProfile(deviceId_)); }

// Works on its own copy of the id and touches no member, so the element may be given another line
// while the answer is on its way.
Task<> RankElement::ShowProfile(std::string deviceId) {
  Saved<PlayerData> player;
  {
    const WaitingOverlay waiting;
    Task<Saved<PlayerData>> answer = LeaderBoards::GetPlayerAsync(std::move(deviceId));
    const std::optional<Saved<PlayerData>> inTime = co_await Within(std::move(answer), LeaderBoards::Patience);
    player = inTime.value_or(nullptr);
  }
  const auto layers = LayerManager::Instance();
  // Looked up after the wait, by which time there may be no layer manager any more.
  if (!layers) co_return;
  if (player)
    layers->ShowProfileLayer(player.get());
  else
    layers->ShowFeedbackLayer(TextUtility::GetI2("ui_loading_failed"));
}

}  // namespace game
