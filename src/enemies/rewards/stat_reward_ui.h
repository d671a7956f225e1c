// Shows what the player was just granted, each in a place of its own below the other; what finds none waits.
#pragma once
#include <deque>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

enum class RewardType;
class UIStatReward;

class StatRewardUI : public Component {
 public:
  enum class DisplayMode { StackAll = 0, QueueWithLimit = 1 };  // as many as come, or `_maxVisible` at a time
  DESCRIBE_ENUM(DisplayMode, StackAll, QueueWithLimit)

  void OnCreated() override;
  void OnUpdate() override;

 private:
  struct Grant {
    RewardType type;
    float value;
  };
  struct Slot {
    Ref<UIStatReward> shown;
    float rest = 0;  // seconds until one that waits may take it; who comes meanwhile takes it at once
  };

  void ShowStatReward(RewardType rewardType, float value);
  Slot* FindFreeSlot();
  void SpawnReward(Grant grant, Slot& slot);

  Ref<UIStatReward> _uiStatRewardTemplate;
  Ref<SceneObject> _rewardContainer;
  float _spacing = 50;
  DisplayMode _displayMode = DisplayMode::QueueWithLimit;
  int _maxVisible = 4;
  float _slotCooldown = 0.3f;
  DESCRIBE(StatRewardUI, _uiStatRewardTemplate, _rewardContainer, _spacing, _displayMode, _maxVisible, _slotCooldown)

  std::vector<Slot> slots_;
  std::deque<Grant> waitingRewards_;
};

}  // namespace game
