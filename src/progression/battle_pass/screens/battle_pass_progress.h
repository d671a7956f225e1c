// How far the player has come in the season: the bar towards the next level, and the line along the rewards.
//
//   co_await progress->Fill({2, 15}, {4, 5}, UntilHidden());    // level by level
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/slider.h"
#include "engine/screen/text.h"
#include "progression/battle_pass/screens/reward_row_ui.h"

namespace game {

class BattlePassProgress : public Component {
 public:
  struct Standing {
    int level, exp;  // towards the next level
  };
  static Standing Present();

  void Show(Standing at);
  Task<> Fill(Standing from, Standing to, CancelToken end);
  void Celebrate();  // a level was reached
  Vector3 StarTarget() const { return starTargetIcon->WorldCenter(); }

 private:
  Task<> FillLevel(int level, int from, int to, CancelToken end);

  Ref<Slider> expProgressBar;
  Ref<Text> expText, nextLevelText;
  Ref<RectTransform> starTargetIcon;
  Ref<BattlePassVirtualGridScroll> rewardTrack;
  Ref<RectTransform> trackLineFill;
  float progressAnimationDuration = 0.35f;  // of each level
  DESCRIBE(BattlePassProgress, expProgressBar, expText, nextLevelText, starTargetIcon, rewardTrack, trackLineFill,
           progressAnimationDuration)
};

}  // namespace game
