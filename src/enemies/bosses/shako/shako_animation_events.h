// Shako throws a hook on a chain. Whoever hangs on it stands before his teeth a moment later.
#pragma once
#include "enemies/bosses/boss_animation_events.h"
#include "engine/base/wired_event.h"

namespace game {

class ShakoHook;

class ShakoAnimationEvents final : public BossAnimationEvents {
 public:
  // ---- events of his clips ----
  void OnHookRelease();  // along the lane that he has warned of
  void OnHookReceive();

  void OnHookReturn();  // told by the hook
  void OnDestroyed() override;

 private:
  void Leave() override;
  bool IsHookOut() const;

  Ref<SceneObject> hookRenderer;  // the one in his hand
  Ref<ShakoHook> hookProjectileInstance;
  float hookSpeed = 20, hookLifetime = 5;
  bool hookIsHoming = false;
  float homingTurnRate = 360;
  WiredEvent<> OnHookReturnedEvent;
  DESCRIBE_MORE(ShakoAnimationEvents, BossAnimationEvents, hookRenderer, hookProjectileInstance, hookSpeed,
                hookLifetime, hookIsHoming, homingTurnRate, OnHookReturnedEvent)
  CALLABLE_MORE(ShakoAnimationEvents, BossAnimationEvents, OnHookRelease, OnHookReceive)
};

}  // namespace game
