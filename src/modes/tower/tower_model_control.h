// The tower in the world: buried to its top until its guardian has fallen, then it rises before the player's eyes.
// Whoever stays at its door for some seconds gets to its lobby.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/task.h"
#include "engine/base/wired_event.h"

namespace engine {
class Image;
class SoundClip;
class SphereCollider;
}  // namespace engine

namespace game {

class TowerModelControl : public Component {
 public:
  void OnCreated() override;
  void OnContactEntered(Ref<Collider> other) override;
  void OnContactLeft(Ref<Collider> other) override;
  void OnUpdate() override;

 private:
  void Stand();  // as it does from now on
  void DisplayTowerClimbing();
  Task<> StartDisplayTowerClimbing();
  Task<> StartDisplay();
  void Wait(bool isThere);  // at the door
  void SetVisualIndicatorFill(float part) const;
  void ActiveTowerClimbing() const;

  Ref<SceneObject> _towerModel;            // below the ground at first
  Ref<SceneObject> _towerTargetTransform;  // where it stands then
  Ref<SceneObject> ruin;                   // what can be seen of it before
  Ref<SceneObject> lookout;                // where the camera looks while it rises
  Ref<SphereCollider> _sphereCollider;     // the door
  float _towerActiveDuration = 5, _towerDisplayDuration = 2.5f;
  Ref<Image> _visualIndicator;
  Ref<SoundClip> risingSound;
  WiredEvent<> onRising;  // dust, light
  DESCRIBE(TowerModelControl, _towerModel, _towerTargetTransform, ruin, lookout, _sphereCollider, _towerActiveDuration,
           _towerDisplayDuration, _visualIndicator, risingSound, onRising)

  bool isShown_ = false, isAtDoor_ = false;
  float waited_ = 0;
};

}  // namespace game
