/*
 * Answers what happens to an enemy with light, particles and sound. OnCreated subscribes to death
 * and to changes of state, while the other effects are asked for from outside. One flash at a time
 * lives in flash_: Begin sets it, OnUpdate ages it and ShowFlash writes it to the renderers. Where
 * an effect has a pooled original, that one plays and the effect attached to the enemy is left
 * alone. OnEnabled clears flash and fury and fetches back a death effect left behind, for which
 * OnCreated must have noted its home first.
 */
#include "enemies/enemy_effects_handler.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_state_machine.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "engine/sound/audio_source.h"
#include "engine/space/collider.h"

COMPONENT(game::EnemyEffectsHandler)
COMPONENT(game::TreasureGoblinEffectHandler)

namespace game {

void EnemyEffectsHandler::OnChecked() {
  // A list filled by hand is kept as it is; only an empty one is gathered, with inactive children
  // too.
  if (enemyRenderers.empty()) enemyRenderers = Owner().GetAllInChildren<MeshRenderer>(Search::WithInactive);
}

void EnemyEffectsHandler::OnCreated() {
  if (!enemyBase) enemyBase = Get<EnemyBase>();
  if (!EnemyAudioSource) EnemyAudioSource = GetInChildren<AudioSource>(Search::WithInactive);
  // Noted before a death can detach the effect, since afterwards its parent and local place are
  // gone.
  if (ownDeathEffect) {
    const SceneObject& effect = ownDeathEffect->Owner();
    deathEffectHome_ = {effect.Parent(), effect.SiblingIndex(), effect.LocalPosition(), effect.LocalScale(),
                        effect.LocalRotation()};
  }
  if (!enemyBase) return;
  enemyBase->OnDeath.Add(this, &EnemyEffectsHandler::HandleEnemyDeath);
  // The state machine is looked up once, here; without one OnChangeState is not called from this
  // subscription.
  if (enemyBase->stateMachine) enemyBase->stateMachine->OnStateChanged.Add(this, &EnemyEffectsHandler::OnChangeState);
}

void EnemyEffectsHandler::SetEnemyRenderersVisiblity(bool visible) {
  for (const Ref<MeshRenderer>& renderer : enemyRenderers)
    if (renderer) renderer->SetEnabled(visible);
}

// ---- its flash ----

float EnemyEffectsHandler::Flash::Strength() const {
  // Falls in a straight line: with a duration of 0.2, an elapsed 0.05 gives 0.75. Begin refuses
  // durations of 0 or less, so the division holds.
  if (frequency <= 0) return 1 - elapsed / duration;
  // Counts half periods, even ones bright and odd ones dark. At frequency 2 and elapsed 0.25 it is
  // 1: the cosine is -1 there and gives 0, and the hard switch gives 0 as well.
  const float halves = elapsed * frequency * 2;
  if (smooth) return (std::cos(std::numbers::pi_v<float> * halves) + 1) / 2;
  return std::fmod(std::floor(halves), 2.0f) == 0 ? 1 : 0;
}

// Whoever is struck all the time keeps his colours: several weapons and pets would leave him pale for the whole fight.
void EnemyEffectsHandler::PlayHitFlash() {
  constexpr double Rest = 0.25;
  if (Time::Now() < nextHitFlash_) return;
  // With the default 0.2 the next hit flash can start 0.45 seconds after this one, which leaves
  // 0.25 in plain colours.
  nextHitFlash_ = Time::Now() + hitFlashDuration + Rest;
  Begin({.duration = hitFlashDuration});
}

void EnemyEffectsHandler::PlayFlashing(float duration, float frequency, bool smooth) {
  // Not held back by the rest between hit flashes. A frequency of 0 is refused, as Strength would
  // take it for a single fade.
  if (frequency > 0) Begin({.duration = duration, .frequency = frequency, .smooth = smooth});
}

// Replaces a flash that is still running and shows its peak at once, without waiting for the next
// update. With enableHitFlash off neither kind of flash starts.
void EnemyEffectsHandler::Begin(const Flash& flash) {
  if (!enableHitFlash || flash.duration <= 0) return;
  flash_ = flash;
  ShowFlash(flash_.Strength());
}

void EnemyEffectsHandler::StopHitFlash() {
  // Empties flash_ while asking whether one was running, so a repeated call leaves the renderers
  // alone.
  if (std::exchange(flash_, {}).duration > 0) ShowFlash(0);
}

void EnemyEffectsHandler::OnUpdate() {
  if (flash_.duration <= 0) return;
  flash_.elapsed += Time::Delta();
  // Checked before the strength is used: past its duration a fade would turn negative.
  if (flash_.elapsed >= flash_.duration) return StopHitFlash();
  ShowFlash(flash_.Strength());
}

// From what its material shows by itself up to the peak.
void EnemyEffectsHandler::ShowFlash(float strength) {
  for (const Ref<MeshRenderer>& renderer : enemyRenderers) {
    const auto material = renderer ? renderer->GetMaterial() : nullptr;
    // Strength 0 gives the material's own value, 1 gives hitFlashMaxAlpha. From 0 to 1.25, a
    // strength of 0.5 shows 0.625. Materials without this property are passed over.
    if (material && material->Has(looks::Flash))
      renderer->SetOverride(looks::Flash, Lerp(material->Number(looks::Flash), hitFlashMaxAlpha, strength));
  }
}

// ---- its fury ----

void EnemyEffectsHandler::OnEnabled() {
  RestoreDeathEffectParent();
  StopHitFlash();
  // Only a fury that was shown is taken back, so fury_ is not dyed before ShowFury has let it take
  // the enemy.
  if (std::exchange(isFurious_, false)) ShowFury(0);
}

void EnemyEffectsHandler::ShowFury() {
  // Later calls do nothing until OnEnabled clears the mark, so the look is taken once.
  if (std::exchange(isFurious_, true)) return;
  fury_.Take(Owner());
  ShowFury(1);
}

// As large as its body.
void EnemyEffectsHandler::ShowFury(float part) {
  constexpr Color Red{1, 0.16f, 0.08f, 1};
  constexpr float Redness = 0.6f;
  // Part 1 dyes with strength 0.6, part 0 with none.
  fury_.Dye(Red, part * Redness);
  if (!furyEffect) return;
  if (part <= 0) return furyEffect->Stop();
  // A radius of 0.5 gives a scale of 1.3 on each axis; without a capsule the effect keeps its
  // scale.
  if (const auto body = Get<CapsuleCollider>())
    furyEffect->Owner().SetLocalScale(Vector3::One() * body->Radius() * 2.6f);
  furyEffect->Play();
}

// ---- its effects ----

void EnemyEffectsHandler::Play(const PooledEnemyEffect& effect, Quaternion rotation) const {
  const auto copy = effect.original ? PoolExtensions::GetFromPool(effect.original, true) : nullptr;
  if (!copy) return;
  // The place is worked out once, now. The effect's own angles count from the given rotation, so
  // it turns along with the enemy or the blow.
  copy->Owner().SetPlace(Owner().ToWorld(effect.localPosition), rotation * Quaternion::Euler(effect.localEulerAngles));
  copy->Owner().SetLocalScale(effect.localScale);
  copy->Play();
}

void EnemyEffectsHandler::PlayPreSpawnVFX() {
  if (spawnEffect.original) return Play(spawnEffect, Owner().Rotation());
  if (ownSpawnEffect) ownSpawnEffect->Restart();
}

void EnemyEffectsHandler::HandleEnemyDeath(Ref<PlayerInstance>) {
  if (deathEffect.original) return Play(deathEffect, Owner().Rotation());
  if (!ownDeathEffect) return;
  // Let go before it plays, so that it no longer depends on the enemy's object staying active.
  if (detachDeathEffectOnPlay) ownDeathEffect->Owner().SetParent(nullptr);
  ownDeathEffect->Restart();
}

bool EnemyEffectsHandler::IsDeathEffectAway() const {
  return ownDeathEffect && ownDeathEffect->Owner().Parent() != deathEffectHome_.parent;
}

void EnemyEffectsHandler::RestoreDeathEffectParent() {
  if (!IsDeathEffectAway()) return;
  SceneObject& effect = ownDeathEffect->Owner();
  const Home& home = deathEffectHome_;
  // The parent comes first, because the local values and the sibling index count from it.
  effect.SetParent(home.parent);
  effect.SetLocalPosition(home.position), effect.SetLocalRotation(home.rotation), effect.SetLocalScale(home.scale);
  effect.SetSiblingIndex(home.siblingIndex);
}

void EnemyEffectsHandler::OnDestroyed() {
  // A detached effect is no longer below the enemy and would outlive it.
  if (IsDeathEffectAway()) Destroy(Ref<SceneObject>(ownDeathEffect->Owner()));
}

void EnemyEffectsHandler::PlayHitEffect(Vector3 position, Vector3 hitDirection) {
  // A zero vector has no direction to look in, so the enemy's own rotation stands in.
  const Quaternion way = hitDirection == Vector3{} ? Owner().Rotation() : Quaternion::Look(hitDirection);
  if (pooledHitEffect.original) return Play(pooledHitEffect, way);
  if (!hitEffect) return;
  if (moveHitEffectToImpactPoint) hitEffect->Owner().SetPlace(position, way);
  hitEffect->Restart();
}

// ---- its voice ----

void EnemyEffectsHandler::Say(const Ref<SoundClip>& clip) {
  // A clip that comes while another plays is dropped, not queued.
  if (!clip || !EnemyAudioSource || EnemyAudioSource->IsPlaying()) return;
  EnemyAudioSource->clip = clip;
  EnemyAudioSource->Play();
}

void EnemyEffectsHandler::CheckPlayIdleAudio() {
  constexpr float Talkative = 0.4f;
  // Speaks in about 40 of 100 calls, and less often where a clip is still playing.
  if (!IdleAudioClips.empty() && Random::Chance(Talkative)) Say(Random::Pick(IdleAudioClips));
}

void TreasureGoblinEffectHandler::OnChangeState(EnemyState state) {
  if (state == EnemyState::Flee || state == EnemyState::Disappear) Say(OnFleeAudioClip);
}

}  // namespace game
