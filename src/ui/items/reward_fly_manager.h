// Rewards on their way to where they are kept: gems into their counter, what is worn or used into the bag. It is only
// seen, nothing is granted here. Whoever lists rewards lets them go when they leave the player's eyes:
//
//   rewards->FlyToTheirPlaces();                                        // all of a RewardGroupUI
//   RewardFlyManager::Instance()->FlyRewardsAsync({{reward, place}});   // or from anywhere
//
// Where a kind is kept is told by the screen that shows it. When none is in sight, as in a shop or a game mode, a bag
// comes up from below, takes them and goes.
#pragma once
#include <span>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/tween.h"
#include "engine/sound/audio_source.h"
#include "ui/items/reward_item_ui.h"

namespace game {

struct RewardFlight {
  RewardItem Reward;
  Vector3 From;
};

class RewardFlyIcon : public RewardItemUI {
 public:
  Task<> FlyAsync(Vector3 from, Ref<RectTransform> target);  // also while the game stands still

 private:
  float _flyDuration = 0.5f, _arcHeight = 120;
  Ease _easeX = Ease::InOutCubic, _easeY = Ease::OutQuad;
  float _spawnScale = 0.3f, _scaleUpDuration = 0.12f;
  Ease _scaleUpEase = Ease::OutBack;
  DESCRIBE_MORE(RewardFlyIcon, RewardItemUI, _flyDuration, _arcHeight, _easeX, _easeY, _spawnScale, _scaleUpDuration,
                _scaleUpEase)
};

class RewardFlyManager : public MonoSingleton<RewardFlyManager> {
 public:
  Task<> FlyRewardsAsync(std::vector<RewardFlight> flights);  // one after the other; ends when the last has left
  Task<> FlySingleAsync(RewardFlight flight);                 // ends when it has arrived
  Ref<RectTransform> GetTarget(RewardType rewardType) const;

  // For what gets there in another way: the bag comes up when it is needed, and whoever is hit gives a start.
  Ref<RectTransform> Expect(RewardType rewardType);
  void Receive(const Ref<RectTransform>& target);

 private:
  struct Bump {
    Ref<SceneObject> target;
    Vector3 rest;  // its size when nothing hits it
    TweenHandle motion;
  };
  void BumpTarget(const Ref<SceneObject>& target);
  void ShowBag(bool shown);

  Ref<RewardFlyIcon> _iconTemplate;
  Ref<RectTransform> bag;
  Ref<SoundClip> landing;
  float _staggerDelay = 0.08f;
  DESCRIBE(RewardFlyManager, _iconTemplate, bag, landing, _staggerDelay)
  std::vector<Bump> bumps_;
  int flightsToBag_ = 0;
  TweenHandle bagMotion_;
};

}  // namespace game
