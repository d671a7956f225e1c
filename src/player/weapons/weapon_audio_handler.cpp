/*
 * Plays a weapon's sounds by listening to three of its attack events. Each handler chooses a
 * switch, a list of clips and a volume, and PlayOne picks a random clip from the list if the
 * switch is on and the component is running. Ordinary attacks look up their start and execute
 * clips by attack index; skills, hits and deaths have one list each.
 */
#include "player/weapons/weapon_audio_handler.h"

#include <algorithm>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/launched/effects.h"
#include "core/missing_parts.h"
#include "engine/base/register.h"
#include "engine/sound/audio_source.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::WeaponAudioHandler)

namespace game {

// An attack without an entry is silent, while an entry without clips borrows the first list that
// has some. With entries 0 {a} and 1 {}, attack 1 plays a and attack 2 nothing. The span points
// into the collections and must not outlive them.
static std::span<const Ref<SoundClip>> ClipsFor(int attack, const std::vector<AudioClipBasedOnAttackIndex>& all) {
  using Entry = AudioClipBasedOnAttackIndex;
  const auto own = std::ranges::find(all, attack, &Entry::index);
  if (own == all.end()) return {};
  if (!own->Clips.empty()) return own->Clips;
  const auto other = std::ranges::find_if(all, [](const Entry& entry) { return !entry.Clips.empty(); });
  return other != all.end() ? std::span(other->Clips) : std::span<const Ref<SoundClip>>();
}

void WeaponAudioHandler::OnCreated() {
  FindMissing(*this, weaponInstance, audioSource);
  if (!weaponInstance) return;
  weaponInstance->AttackStarted.Add(this, &WeaponAudioHandler::OnAttackStarted);
  weaponInstance->AttackExecuted.Add(this, &WeaponAudioHandler::OnAttackExecuted);
  weaponInstance->AttackHitEnemy.Add(this, &WeaponAudioHandler::OnAttackHitEnemy);
}

void WeaponAudioHandler::PlayOne(bool isWanted, std::span<const Ref<SoundClip>> clips, float volume) const {
  if (isWanted && IsRunning()) PlaySound(audioSource, CombatSharedAttributes::GetRandom(clips), volume);
}

void WeaponAudioHandler::OnAttackStarted(const WeaponAttackEventData& attack) {
  if (attack.IsSkill) return PlayOne(playStartSkillSFX, skillStartClips, skillStartVolume);
  PlayOne(playStartAttackSFX, ClipsFor(attack.AttackIndex, attackStartClipCollections), attackStartVolume);
}
void WeaponAudioHandler::OnAttackExecuted(const WeaponAttackEventData& attack) {
  if (attack.IsSkill) return PlayOne(playExecuteSkillSFX, skillExecuteClips, skillExecuteVolume);
  PlayOne(playExecuteAttackSFX, ClipsFor(attack.AttackIndex, attackExecuteClipCollections), attackExecuteVolume);
}

void WeaponAudioHandler::OnAttackHitEnemy(const WeaponHitEventData& hit) {
  // Death goes first: a killing blow makes no hit sound, not even when playEnemyDeadSFX is off.
  if (hit.Enemy && hit.Enemy->IsDead()) return PlayOne(playEnemyDeadSFX, enemyDeathClips, deathEnemyVolume);
  if (hit.IsSkill) return PlayOne(playHitSkillSFX, hitEnemySkillClips, hitEnemySkillVolume);
  PlayOne(playHitAttackSFX, hitEnemyClips, hitEnemyVolume);
}

}  // namespace game
