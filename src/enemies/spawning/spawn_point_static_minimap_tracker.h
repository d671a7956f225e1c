// The sign of a region on the minimap: red while one of its enemies is there, grey when all are away. A boss has a
// widget that tells more, and the sign goes where it goes.
#pragma once
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/sprite.h"

namespace game {

class StaticMinimapItem;
class UI_MinimapItemDisplay;
struct SpawnRegion;

class SpawnPointStaticMinimapTracker : public Component {
 public:
  void SetData(const SpawnRegion& region);       // which outlives it
  void SetRewardItem(const RewardItem& reward);  // that the boss carries now
  void Tick();                                   // every frame; mostly it does nothing

 private:
  void ShowBoss(int64_t secondsAway);
  void SetAlive(bool alive);

  Color aliveColor{1, 0, 0, 1}, specialColor{1, 0.92156863f, 0.015686275f, 1}, deadColor{0.5f, 0.5f, 0.5f, 1};
  float iconScale = 1;  // of a boss
  Ref<SceneObject> _minimapItemDisplay;
  std::vector<Ref<Sprite>> enemyTypeIcons;  // by rank
  DESCRIBE(SpawnPointStaticMinimapTracker, aliveColor, specialColor, deadColor, iconScale, _minimapItemDisplay,
           enemyTypeIcons)

  const SpawnRegion* region_ = nullptr;
  Ref<StaticMinimapItem> minimapItem_;
  Ref<UI_MinimapItemDisplay> display_;
  RewardItem reward_;
  int tickInterval_ = 1;  // frames
  bool isBoss_ = false, lastAlive_ = true;
};

}  // namespace game
