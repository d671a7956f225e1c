// Hears the events of an enemy's clips, on the animated figure, and tells the enemy's parts. Bosses have events of
// their own besides.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class AudioSource;
class SoundClip;
}  // namespace engine

namespace game {

class EnemyAnimationHandler;
class EnemyBase;
class EnemyCombat;
class EnemyMovement;

class EnemyAnimationEventBridge : public Component {
 public:
  virtual void OnAttackStartEvent();
  virtual void OnAttackHitEvent();
  void OnAttackShootEvent();                       // only its shot
  virtual void OnCheckCurrentAttackHitBoxEvent();  // another blow of the same attack
  virtual void OnStopCheckHitBoxEvent();
  virtual void OnAttackEndEvent();
  virtual void OnAllowToMove();
  virtual void OnDisallowToMove();
  virtual void OnDisappearEvent();

  void OnCreated() override;

 protected:
  // What is empty is found above.
  Ref<EnemyBase> enemyBase;
  Ref<EnemyMovement> enemyMovement;
  Ref<EnemyCombat> enemyCombatController;
  Ref<EnemyAnimationHandler> enemyAnimator;
  Ref<AudioSource> enemyAudioSource;
  Ref<SoundClip> startAttackAudioClip, hitAttackAudioClip;
  DESCRIBE(EnemyAnimationEventBridge, enemyBase, enemyMovement, enemyCombatController, enemyAnimator, enemyAudioSource,
           startAttackAudioClip, hitAttackAudioClip)
  CALLABLE(EnemyAnimationEventBridge, OnAttackStartEvent, OnAttackHitEvent, OnAttackShootEvent,
           OnCheckCurrentAttackHitBoxEvent, OnStopCheckHitBoxEvent, OnAttackEndEvent, OnAllowToMove, OnDisallowToMove,
           OnDisappearEvent)
};

}  // namespace game
