// A plain panel with what places in the arena pay, for any screen that wants it. Nothing in the game uses it yet: the
// lobby opens the RankingRewardsLayer.
#pragma once
#include <functional>
#include <vector>

#include "config/records/reward_item.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"

namespace game {

struct ArenaLeaderboardRewardConfig;
struct RankConfig;

// Picks which rewards the layer lists: the two public Show methods each hand one of these to
// ShowTab.
enum class ArenaRewardTab { Today = 0, Season = 1 };

class ArenaRankRewardRankItem : public Component {
 public:
  // The callback gets the RankConfig, not the item, so a listener needn't know which copy was
  // pressed.
  void SetData(const game::RankConfig& rank, bool isSelected, std::function<void(const game::RankConfig&)> onSelected);
  // Moves the mark alone and doesn't call onSelected_, so the layer can switch marks without
  // setting off another selection.
  void SetSelected(bool isSelected) { _selectedState->SetActive(isSelected); }
  // Null until a rank is set. The method hides the type of the same name inside this class, so the
  // type has to be written as game::RankConfig here.
  const game::RankConfig* RankConfig() const { return rank_; }

  void OnCreated() override;

 private:
  Ref<Button> _button;
  Ref<Text> _rankNameText;
  Ref<SceneObject> _selectedState;
  DESCRIBE(ArenaRankRewardRankItem, _button, _rankNameText, _selectedState)
  const game::RankConfig* rank_ = nullptr;
  std::function<void(const game::RankConfig&)> onSelected_;
};

class ArenaRankRewardRow : public Component {
 public:
  // The rewards come beside the bracket, so the row needn't know which tab is open.
  void SetData(const ArenaLeaderboardRewardConfig& bracket, const RewardItems& rewards);

 private:
  Ref<Text> _rankRangeText;
  Ref<RewardGroupUI> _rewardGroup;
  DESCRIBE(ArenaRankRewardRow, _rankRangeText, _rewardGroup)
};

class ArenaRankRewardLayer : public Component {
 public:
  void Refresh();  // also each time it is switched on
  void ShowTodayRewards() { ShowTab(ArenaRewardTab::Today); }
  void ShowSeasonRewards() { ShowTab(ArenaRewardTab::Season); }

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }

 private:
  void ShowTab(ArenaRewardTab tab);
  void ShowTabs();
  void Select(const RankConfig& rank);
  void ShowRows();

  Ref<Button> _todayRewardTabButton, _seasonRewardTabButton;
  Ref<SceneObject> _todayRewardTabSelected, _seasonRewardTabSelected;
  Ref<SceneObject> _rankContent, _rewardContent;  // for the copies of these templates
  Ref<ArenaRankRewardRankItem> rankItem;
  Ref<ArenaRankRewardRow> rewardRow;
  DESCRIBE(ArenaRankRewardLayer, _todayRewardTabButton, _seasonRewardTabButton, _todayRewardTabSelected,
           _seasonRewardTabSelected, _rankContent, _rewardContent, rankItem, rewardRow)
  std::vector<Ref<ArenaRankRewardRankItem>> items_;
  std::vector<Ref<ArenaRankRewardRow>> rows_;
  // Points at a rank without owning it, so the config must outlive the layer's use of it. Null
  // means no rank is chosen yet.
  const RankConfig* selected_ = nullptr;
  ArenaRewardTab tab_ = ArenaRewardTab::Today;
};

}  // namespace game
