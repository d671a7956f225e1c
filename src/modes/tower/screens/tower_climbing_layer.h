// The tower's lobby: who waits on the next floor, what they fear, and what it pays.
#pragma once
#include <functional>

#include "modes/tower/screens/mile_stone_tower_climbing.h"
#include "modes/tower/tower_enemy_preview.h"
#include "ui/items/damage_kinds.h"
#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

struct FloorData;

class TowerClimbingLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onEnterMode);  // called when the player goes in
  void HideLayer() override;

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void EnterMode();
  void ShowLeaderBoard();
  void OnInventoryButtonClicked();
  void ShowRepeatSweepLayer();
  void TogglePreviewEnemy(bool show);
  void SetupResistanceByFloorData(const FloorData* floor) const;

  Ref<Text> _floorText;
  Ref<RewardGroupUI> _rewardGroupUI;
  Ref<SceneObject> _enemyPreview;  // the template of the stage
  Ref<MileStoneTowerClimbing> _mileStoneTowerClimbing;
  Ref<PriceButton> _enterButton;
  Ref<Button> _leaderboardButton, _inventoryButton;
  Ref<Button> _repeatSweepButton;                      // there from the eleventh floor on
  Ref<DamageKinds> _boostTypeIcons, _weakenTypeIcons;  // what hurts them more, and less
  DESCRIBE_MORE(TowerClimbingLayer, LayerBase, _floorText, _rewardGroupUI, _enemyPreview, _mileStoneTowerClimbing,
                _enterButton, _leaderboardButton, _inventoryButton, _repeatSweepButton, _boostTypeIcons,
                _weakenTypeIcons)

  std::function<void()> onEnterMode_;
  Ref<TowerEnemyPreview> preview_;
  int floor_ = 1;  // the configured one that comes next
};

}  // namespace game
