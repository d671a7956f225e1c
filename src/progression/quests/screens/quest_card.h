// A quest in a list: what to do, how far it has come, and what it brings. A touch on its button claims.
#pragma once
#include <vector>

#include "config/records/quests.h"
#include "core/prelude.h"
#include "engine/screen/image.h"
#include "engine/screen/slider.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"

namespace game {

class QuestCard : public Component {
 public:
  enum class Look { Locked, Open, Claimable, Claimed };
  void Show(const QuestData& quest, int progress, Look look);
  Event<> OnClaim;

  void OnCreated() override;

 private:
  Ref<Image> questImage, _backgroundImage;
  Ref<Text> descriptionText, progressText, pointsText;
  Ref<Slider> _progressSlider;
  Ref<RewardGroupUI> rewards;
  Ref<Button> claimButton;
  std::vector<Ref<Sprite>> grounds;     // by look
  std::vector<Ref<SceneObject>> signs;  // the same: what only one look has
  DESCRIBE(QuestCard, questImage, _backgroundImage, descriptionText, progressText, pointsText, _progressSlider, rewards,
           claimButton, grounds, signs)
};

}  // namespace game
