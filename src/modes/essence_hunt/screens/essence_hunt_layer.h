// The lobby of the essence hunt: how hard it shall be, who waits there, and which chests. What was once finished can be swept.
#pragma once
#include <array>

#include "kinds/game_difficulty.h"
#include "modes/match/assembly.h"
#include "modes/match/milestone_strip.h"
#include "modes/match/preview_stage.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class EssenceHuntLayer : public LayerBase {
 public:
  void InitLayer();
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void SetupUI();
  void ShowStage();
  void ShowStrength(float factor);
  void UpdateSweepButtonVisibility();
  void OnDifficultyLeftButtonClicked() { ChangeDifficulty(-1); }
  void OnDifficultyRightButtonClicked() { ChangeDifficulty(1); }
  void ChangeDifficulty(int by);
  void PlayEntrance();
  void OnPlayButtonClicked();
  void OnSweepButtonClicked();

  Ref<PriceButton> _playButton, _sweepButton;
  Ref<Text> _remainingSweepText;
  Ref<Image> _difficultyImage;
  std::vector<Ref<Sprite>> _difficultySprites;
  Ref<Text> _difficultyText;
  Ref<Button> _difficultyLeftButton, _difficultyRightButton;
  std::vector<Ref<Text>> _notiTexts;  // how hard its enemies hit, and how much they bear
  Ref<SceneObject> _textNotiContainer;
  Ref<MilestoneStrip> milestones;
  Ref<SceneObject> enemyPreview;  // the template of the stage
  DESCRIBE_MORE(EssenceHuntLayer, LayerBase, _playButton, _sweepButton, _remainingSweepText, _difficultyImage,
                _difficultySprites, _difficultyText, _difficultyLeftButton, _difficultyRightButton, _notiTexts,
                _textNotiContainer, milestones, enemyPreview)

  GameDifficulty difficulty_ = GameDifficulty::Normal;  // as he chose last
  Ref<PreviewStage> preview_;
  std::array<Assembly, 3> entrances_;  // of the sign and the lines, each a little after the last
};

}  // namespace game
