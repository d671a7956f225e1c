// The lobby of the boss raid: this season's boss, the player's best match and the chests that it opened; and the ways to
// a match, the missions, the shop for tokens and the ranks. A match that the app didn't survive is paid here. It
// goes on with the next season, and the pages that it led to close: they tell of the last one.
#pragma once
#include "config/records/reward_item.h"
#include "modes/match/milestone_strip.h"
#include "modes/match/preview_stage.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class BossRaidLayer : public LayerBase {
 public:
  void InitLayer();
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void ShowSeason();  // the present one
  void SetupUI();
  void UpdateSeasonTime();
  void UpdateMissionNotify();
  void TogglePreviewBoss(bool show);

  void OnPlayButtonClicked();
  void OnShowBossRaidMission();
  void OnShowBossRaidShop();
  void OnShowBossRaidLeaderboard();

  Ref<PriceButton> _playButton;
  Ref<Button> _missionButton, _shopButton, _leaderboardButton;
  Ref<SceneObject> _missionNotify;
  Ref<SceneObject> _bossPreview;  // the template of the stage
  Ref<Text> _bossName, _totalDamageText, _durationText, _seasonTimeText;
  Ref<MilestoneStrip> milestones;
  DESCRIBE_MORE(BossRaidLayer, LayerBase, _playButton, _missionButton, _shopButton, _leaderboardButton, _missionNotify,
                _bossPreview, _bossName, _totalDamageText, _durationText, _seasonTimeText, milestones)
  Ref<PreviewStage> preview_;
  int season_ = 0;  // that it shows
};

}  // namespace game
