// A reward that springs out of a fallen enemy, lies beside it for a moment and flies to the player's character. It
// belongs to the player from the start: whatever ends its way early grants it all the same, and once.
#pragma once
#include <string>
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/sprite_renderer.h"

namespace game {

class RewardDrop : public Component {
 public:
  void SetRewardData(const RewardItem& rewardItem, Vector3 position);
  void MarkAsVisualOnly() { isOwed_ = false; }  // it was granted elsewhere
  void Grant();                                 // now, while it goes on its way

  void OnUpdate() override;
  void OnDisabled() override { Grant(); }

 protected:
  virtual void Show(const RewardItem& rewardItem) = 0;
  virtual void OnArrived() {}
  virtual float SecondsAfterArrival() const { return 0; }  // that it stays with the character

  float _waitBeforeClaim = 1;  // on the ground, seconds
  DESCRIBE(RewardDrop, _waitBeforeClaim)

 private:
  Vector3 PlaceAt(float age) const;

  RewardItem reward_;
  std::string newItem_;  // the instance that the player got
  Vector3 start_, landing_;
  float bend_ = 0, age_ = 0;
  bool isOwed_ = false, hasArrived_ = false;
};

// A weapon, as it will be held.
class RewardEquipmentDrop : public RewardDrop {
 protected:
  void Show(const RewardItem& rewardItem) override;
  void OnArrived() override;

 private:
  Ref<SceneObject> _modelRoot;
  float _modelScale = 1;
  DESCRIBE_MORE(RewardEquipmentDrop, RewardDrop, _modelRoot, _modelScale)
  Ref<SceneObject> modelInstance_;
};

// What has a picture.
class RewardGemScrollDrop : public RewardDrop {
 protected:
  void Show(const RewardItem& rewardItem) override;

 private:
  Ref<SpriteRenderer> _rewardRenderer;
  DESCRIBE_MORE(RewardGemScrollDrop, RewardDrop, _rewardRenderer)
};

// What floats in the light of some rewards: a heart, a sword, a shield.
struct RewardSign {
  std::vector<RewardType> RewardTypes;
  Ref<SceneObject> Sign;
  DESCRIBE(RewardSign, RewardTypes, Sign)
};

// Strength and all else that can't be held: a light whose trail goes on for a moment when it has reached the player.
class RewardItemDrop : public RewardDrop {
 protected:
  void Show(const RewardItem& rewardItem) override;
  void OnArrived() override;
  float SecondsAfterArrival() const override { return _waitBeforeClaim; }

 private:
  Ref<SceneObject> _fireballGO;
  std::vector<RewardSign> _signs;
  Ref<SceneObject> _plainLight;  // for all that has no sign
  DESCRIBE_MORE(RewardItemDrop, RewardDrop, _fireballGO, _signs, _plainLight)
};

}  // namespace game
