// Keeps the way into a map closed until its guard has fallen, and says who that is to whoever comes near. It sits below
// the thing in the way. That sinks into the ground in a cut-scene of the CutsceneCameraManager, or is simply gone when
// nobody could watch it.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/wired_event.h"

namespace engine {
class SoundClip;
class SphereCollider;
class Text;
}  // namespace engine

namespace game {

class GateTrigger : public Component {
 public:
  // Reserved for a cut-scene: it stays until it is opened there, or released.
  void SetUnlocking() { isUnlocking_ = true; }
  void Release() { isUnlocking_ = false; }
  void StartUnlock() { Start(Unlocking()); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnContactEntered(Ref<Collider> other) override;
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  void OnBiomeUnlocked(int progress);
  void SetGateText(const std::string& language);
  void ShowText(float alpha);
  Task<> Unlocking();
  Task<> Sink(Vector3 start, Vector3 end);

  int _gateID = 0;  // the map behind it
  Ref<Text> _gateText;
  float _fadeDuration = 0.5f, _showDuration = 2;
  Ref<SoundClip> _gateUnlockSound;
  Ref<SphereCollider> _collider;
  float _moveDownDistance = 5;
  WiredEvent<> onSinking;  // dust, light
  DESCRIBE(GateTrigger, _gateID, _gateText, _fadeDuration, _showDuration, _gateUnlockSound, _collider,
           _moveDownDistance, onSinking)

  Ref<SceneObject> gateRoot_;  // what is in the way
  CancelSource sequence_;
  bool isUnlocking_ = false;
};

}  // namespace game
