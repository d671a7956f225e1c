// What is seen and heard of a player character beside its moves: the blows that it takes, its sleep, how it heals and
// grows, and its steps, which tell the ground below.
#pragma once
#include <vector>

#include "config/records/equipment_kinds.h"
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/ease.h"
#include "engine/content/layers.h"
#include "kinds/game_mode_type.h"
#include "kinds/ground_type.h"

namespace engine {
class AudioSource;
class MeshRenderer;
class ParticleEffect;
class SoundClip;
class ValueName;
}  // namespace engine

namespace game {

class PlayerFootstepTest;
class PlayerInstance;
class PooledEffectHelper;
enum class StatType;

// What its feet stir up on one kind of ground.
struct GroundTrailEffect {
  GroundType groundType = GroundType::None;
  bool allowFootstep = false;  // they leave prints
  Ref<ParticleEffect> particleSystem;
  DESCRIBE(GroundTrailEffect, groundType, allowFootstep, particleSystem)
};

// Seen while it holds a weapon of that type.
struct WeaponEffectGroup {
  game::WeaponType WeaponType = game::WeaponType::None;
  Ref<SceneObject> Group;
  DESCRIBE(WeaponEffectGroup, WeaponType, Group)
};

class PlayerEffectHandler : public Component {
 public:
  int currentBiomeID = -1;  // of the ground that it stands on; -1: unknown

  void PlayHitEffect();
  void PlaySleepEffect();
  void StopSleepEffect();
  void SetMovementAudioActive(bool active);  // its steps are heard
  void PlayConsumeEffect(StatType, float);   // it has become stronger for ever
  void RestartRimLight();

  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  // ---- what happens to it ----
  void OnPlayerTakeDamage();
  void OnHit(Vector3) { PlayHitEffect(); }
  void OnHitFrom(Vector3, Vector3) { PlayHitEffect(); }
  void OnPlayerActiveRegen(bool active);
  void OnEnterBonfire(bool entered);
  void OnPlayerRespawn(Ref<PlayerInstance> player);
  void OnPlayerSleepChanged(bool sleeping);
  void OnLoadoutChange();
  void ShowHallLight(GameModeType);
  void HideHallLight(GameModeType);
  void ShowFlash();
  void ShowRimLight();
  void FindBody();
  void Light(ValueName name, float amount);

  // ---- its steps ----
  bool IsMoving() const;
  void SoundSteps();
  void RefreshGround();
  void Trail(const Ref<ParticleEffect>& effect);

  Ref<PlayerInstance> ThisPlayer;  // none: the one around it
  Ref<ParticleEffect> hitEffect, sleepEffect;
  Ref<AudioSource> mainAudioSource;  // its voice
  Ref<SoundClip> sleepAudioClip, hitClip;
  std::vector<Ref<SoundClip>> otherHitClips;  // in turn with it
  bool playSleepingSFX = false;

  Ref<AudioSource> movementAudioSource;
  Ref<SoundClip> defaultFootstepClip, waterFootstepClip;
  Ref<PlayerFootstepTest> footstepHandler;
  LayerMask mapLayerMask;  // none: the ground of maps
  float groundCheckStartHeight = 0.5f, groundCheckDistance = 2, groundCheckInterval = 0.1f;
  bool requireMovementToPlayGroundTrail = true;
  float moveAmountThreshold = 0.05f;
  Ref<ParticleEffect> defaultGroundTrailEffect;
  std::vector<GroundTrailEffect> groundTrailEffects;

  bool onlyPlayHealingInBonfire = false;
  Ref<ParticleEffect> healingEffect, spawnEffect;
  Ref<SceneObject> hallLight;  // around the player's own, where a crowd waits for it
  std::vector<WeaponEffectGroup> weaponGroups;

  Ref<PooledEffectHelper> _consumeEffect;
  int _maxConcurrentConsumeEffects = 3;
  float _consumeEffectDuration = 2;
  Ref<SceneObject> _characterRenderer;  // the body that lights up
  Curve _rimAmountCurve = Curve::Line(0, 0, 1, 1);
  DESCRIBE(PlayerEffectHandler, ThisPlayer, hitEffect, sleepEffect, mainAudioSource, sleepAudioClip, hitClip,
           otherHitClips, playSleepingSFX, movementAudioSource, defaultFootstepClip, waterFootstepClip, footstepHandler,
           mapLayerMask, groundCheckStartHeight, groundCheckDistance, groundCheckInterval,
           requireMovementToPlayGroundTrail, moveAmountThreshold, defaultGroundTrailEffect, groundTrailEffects,
           onlyPlayHealingInBonfire, healingEffect, spawnEffect, hallLight, weaponGroups, _consumeEffect,
           _maxConcurrentConsumeEffects, _consumeEffectDuration, _characterRenderer, _rimAmountCurve)

  GroundType currentGroundType_ = GroundType::None;
  bool groundKnown_ = false;
  double nextGroundCheckTime_ = 0;
  Ref<ParticleEffect> currentTrail_;
  std::vector<double> consumeEffects_;   // when each of those in the air ends
  std::vector<Ref<MeshRenderer>> body_;  // with what it holds
  size_t cries_ = 0;
  float flash_ = 0;  // 1 at the moment of a blow
  double nextFlash_ = 0;
  float rimTime_ = -1;  // since its edges lit up; below 0: they don't
};

}  // namespace game
