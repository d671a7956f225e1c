// What is heard of a weapon: its blows, what they meet, and its skills. What flies out of it has sounds of its own.
#pragma once
#include <span>
#include <vector>

#include "combat/records/combat_runtime.h"
#include "engine/base/component.h"

namespace engine {
class AudioSource;
class SoundClip;
}  // namespace engine

namespace game {

// For one attack of the weapon; without clips it sounds like the first one that has some.
struct AudioClipBasedOnAttackIndex {
  int index = 0;
  std::vector<Ref<SoundClip>> Clips;
  DESCRIBE(AudioClipBasedOnAttackIndex, index, Clips)
};

class WeaponAudioHandler : public Component {
 public:
  void OnCreated() override;

 private:
  using Clips = std::vector<Ref<SoundClip>>;
  using ClipsOfAttacks = std::vector<AudioClipBasedOnAttackIndex>;
  void OnAttackStarted(const WeaponAttackEventData& attack);
  void OnAttackExecuted(const WeaponAttackEventData& attack);
  void OnAttackHitEnemy(const WeaponHitEventData& hit);
  void PlayOne(bool isWanted, std::span<const Ref<SoundClip>> clips, float volume) const;

  // Any of a list is played; none: silence. A template that builds on another may switch a kind off.
  Ref<PlayerWeaponInstance> weaponInstance;
  Ref<AudioSource> audioSource;
  ClipsOfAttacks attackStartClipCollections, attackExecuteClipCollections;
  float attackStartVolume = 0.7f, attackExecuteVolume = 0.7f;
  bool playStartAttackSFX = true, playExecuteAttackSFX = true, playHitAttackSFX = true, playStartSkillSFX = true,
       playExecuteSkillSFX = true, playHitSkillSFX = true, playEnemyDeadSFX = true;
  Clips hitEnemyClips, skillStartClips, skillExecuteClips, hitEnemySkillClips, enemyDeathClips;
  float hitEnemyVolume = 0.4f, skillStartVolume = 0.7f, skillExecuteVolume = 0.7f, hitEnemySkillVolume = 0.4f,
        deathEnemyVolume = 0.4f;
  DESCRIBE(WeaponAudioHandler, weaponInstance, audioSource, attackStartClipCollections, attackStartVolume,
           attackExecuteClipCollections, attackExecuteVolume, hitEnemyClips, hitEnemyVolume, skillStartClips,
           skillStartVolume, skillExecuteClips, skillExecuteVolume, hitEnemySkillClips, hitEnemySkillVolume,
           enemyDeathClips, deathEnemyVolume, playStartAttackSFX, playExecuteAttackSFX, playHitAttackSFX,
           playStartSkillSFX, playExecuteSkillSFX, playHitSkillSFX, playEnemyDeadSFX)
};

}  // namespace game
