// What is seen and heard of an enemy beside its moves: a flash and sparks when it is hit, its coming, its end, and now and
// then its voice.
#pragma once
#include <vector>

#include "core/pooled_effect_helper.h"
#include "enemies/mind/enemy_state.h"
#include "engine/picture/figure_look.h"

namespace engine {
class AudioSource;
class MeshRenderer;
class SoundClip;
}  // namespace engine

namespace game {

class EnemyBase;
class PlayerInstance;

// A copy from a pool, placed on the enemy as it is then.
struct PooledEnemyEffect {
  Ref<PooledEffectHelper> original;
  Vector3 localPosition, localEulerAngles, localScale = Vector3::One();
  DESCRIBE(PooledEnemyEffect, original, localPosition, localEulerAngles, localScale)
};

class EnemyEffectsHandler : public Component {
 public:
  void PlayHitEffect(Vector3 position, Vector3 hitDirection);  // where it was struck; blows call it
  void PlayHitFlash();
  void PlayFlashing(float duration, float frequency, bool smooth);  // on and off, so many times a second
  void StopHitFlash();
  void ShowFury();  // for the rest of its life it is red with rage
  void PlayPreSpawnVFX();
  void SetEnemyRenderersVisiblity(bool visible);
  void CheckPlayIdleAudio();  // its mind is idle, and lets itself be heard now and then

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 protected:
  virtual void OnChangeState(EnemyState) {}
  void Say(const Ref<SoundClip>& clip);  // unless it is heard already

 private:
  void HandleEnemyDeath(Ref<PlayerInstance>);
  bool IsDeathEffectAway() const;
  void RestoreDeathEffectParent();
  void Play(const PooledEnemyEffect& effect, Quaternion rotation) const;
  void ShowFlash(float strength);
  void ShowFury(float part);

  // What is empty is found on the enemy.
  Ref<EnemyBase> enemyBase;
  std::vector<Ref<MeshRenderer>> enemyRenderers;
  Ref<AudioSource> EnemyAudioSource;
  std::vector<Ref<SoundClip>> IdleAudioClips;

  Ref<ParticleEffect> hitEffect;  // on the enemy
  Ref<ParticleEffect> furyEffect;
  bool moveHitEffectToImpactPoint = true;
  PooledEnemyEffect pooledHitEffect;  // instead
  PooledEnemyEffect deathEffect, spawnEffect;
  Ref<ParticleEffect> ownDeathEffect, ownSpawnEffect;  // on the enemy: for those without an original
  bool detachDeathEffectOnPlay = true;                 // it stays behind until the enemy comes back

  bool enableHitFlash = true;
  float hitFlashMaxAlpha = 1.25f;
  float hitFlashDuration = 0.2f;

 protected:
  DESCRIBE(EnemyEffectsHandler, enemyBase, enemyRenderers, EnemyAudioSource, IdleAudioClips, hitEffect, furyEffect,
           moveHitEffectToImpactPoint, pooledHitEffect, deathEffect, spawnEffect, ownDeathEffect, ownSpawnEffect,
           detachDeathEffectOnPlay, enableHitFlash, hitFlashMaxAlpha, hitFlashDuration)

 private:
  struct Flash {
    float duration = 0;   // 0: none
    float frequency = 0;  // 0: it fades once
    bool smooth = false;
    float elapsed = 0;
    float Strength() const;  // 1 at its peak
  };
  void Begin(const Flash& flash);
  Flash flash_;
  double nextHitFlash_ = 0;
  struct Home {  // of its own death effect
    Ref<SceneObject> parent;
    size_t siblingIndex = 0;
    Vector3 position, scale;
    Quaternion rotation;
  };
  Home deathEffectHome_;
  FigureLook fury_;
  bool isFurious_ = false;
};

// A thief is heard as it gets away.
class TreasureGoblinEffectHandler final : public EnemyEffectsHandler {
 private:
  void OnChangeState(EnemyState state) override;

  Ref<SoundClip> OnFleeAudioClip;
  DESCRIBE_MORE(TreasureGoblinEffectHandler, EnemyEffectsHandler, OnFleeAudioClip)
};

}  // namespace game
