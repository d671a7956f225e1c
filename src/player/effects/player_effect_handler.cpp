/*
 * Turns what happens to one player character into particles, sounds and values on its renderers.
 * OnCreated finds the player and subscribes; the handlers then start effects at once, or set
 * flash_ and rimTime_, which OnUpdate carries on frame by frame through Light. OnUpdate also looks
 * at the ground at intervals: RefreshGround sets groundKnown_, currentGroundType_ and the trail,
 * and SoundSteps chooses its clip by the first two. Much of this reads ThisPlayer without a test,
 * so OnCreated switches the object off when there is none.
 */
#include "player/effects/player_effect_handler.h"

#include <algorithm>

#include "core/game_events.h"
#include "core/game_mode.h"
#include "core/pool_extensions.h"
#include "core/pooled_effect_helper.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/queries.h"
#include "player/effects/footprints.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "world/biomes/ground_material_identifier.h"

COMPONENT(game::PlayerEffectHandler)

namespace game {
namespace {

void PlayAnew(const Ref<ParticleEffect>& effect) {
  if (!effect) return;
  // The object may have been switched off, as StopSleepEffect does, so it is woken before its
  // particles and sound start.
  effect->Owner().SetActive(true);
  effect->Restart();
  if (const auto sound = effect->Owner().Get<AudioSource>()) sound->Play();
}
void LetFade(const Ref<ParticleEffect>& effect) {
  if (effect) effect->Stop();
}

void Say(const Ref<AudioSource>& voice, const Ref<SoundClip>& clip, bool endlessly) {
  voice->loop = endlessly;
  voice->clip = clip;
  voice->Play();
}

}  // namespace

// ---- its life ----

void PlayerEffectHandler::OnCreated() {
  using Self = PlayerEffectHandler;
  if (!ThisPlayer) ThisPlayer = GetInParents<PlayerInstance>();
  if (!ThisPlayer) return Owner().SetActive(false);
  if (!footstepHandler) footstepHandler = GetInChildren<PlayerFootstepTest>(Search::WithInactive);
  FindBody();
  if (mapLayerMask == LayerMask()) mapLayerMask = Layers::Walkable();
  if (const auto& health = ThisPlayer->Health) {
    health->OnTakeDamage.Add(this, &Self::OnPlayerTakeDamage);
    health->OnHitWithPosition.Add(this, &Self::OnHit);
    health->OnHitWithPositionAndDirection.Add(this, &Self::OnHitFrom);
    health->OnRegenationActive.Add(this, &Self::OnPlayerActiveRegen);
  }
  if (const auto& loadout = ThisPlayer->Loadout) loadout->LoadoutChanged.Add(this, &Self::OnLoadoutChange);
  GameplayEventManager::OnPlayerRevive.Add(this, &Self::OnPlayerRespawn);
  if (!ThisPlayer->Primary) return;  // these tell of the player's own character alone
  GameplayEventManager::OnPlayerEnterABonfire.Add(this, &Self::OnEnterBonfire);
  GameplayEventManager::OnPlayerSleepStateChanged.Add(this, &Self::OnPlayerSleepChanged);
  GameEvents::OnPlayerRewardStat.Add(this, &Self::PlayConsumeEffect);
  GameMode::OnGameModeReady.Add(this, &Self::ShowHallLight);
  GameMode::OnGameModeExited.Add(this, &Self::HideHallLight);
}

void PlayerEffectHandler::OnEnabled() {
  // With 0 the first update looks at the ground at once instead of waiting out an old interval.
  nextGroundCheckTime_ = 0;
  if (footstepHandler) footstepHandler->SetEnabled(true);
  Trail(defaultGroundTrailEffect);
}

void PlayerEffectHandler::OnDisabled() {
  groundKnown_ = false;
  Trail(nullptr);
  if (movementAudioSource) movementAudioSource->Stop();
}

void PlayerEffectHandler::OnUpdate() {
  if (Time::Now() >= nextGroundCheckTime_) {
    nextGroundCheckTime_ = Time::Now() + groundCheckInterval;
    RefreshGround();
  }
  SoundSteps();
  ShowFlash();
  ShowRimLight();
}

void PlayerEffectHandler::ShowHallLight(GameModeType) {
  if (hallLight) hallLight->SetActive(true);
}
void PlayerEffectHandler::HideHallLight(GameModeType) {
  if (hallLight) hallLight->SetActive(false);
}

// ---- its steps ----

bool PlayerEffectHandler::IsMoving() const {
  const auto& movement = ThisPlayer->MovementController;
  return movement && movement->CurrentMoveAmount() > moveAmountThreshold;
}

void PlayerEffectHandler::SetMovementAudioActive(bool active) {
  if (movementAudioSource) movementAudioSource->SetEnabled(active);
}

void PlayerEffectHandler::SoundSteps() {
  if (!movementAudioSource) return;
  // Without a clip for water, or on ground that isn't known, the default steps are heard.
  const bool isWet = groundKnown_ && currentGroundType_ == GroundType::Water && waterFootstepClip;
  const Ref<SoundClip>& clip = isWet ? waterFootstepClip : defaultFootstepClip;
  const bool isOther = clip != movementAudioSource->clip;
  // A new clip needs a stop first, so that the play below starts it. While clip and movement stay
  // the same, the sound runs on and isn't begun anew each frame.
  if (isOther || !IsMoving()) movementAudioSource->Stop();
  movementAudioSource->clip = clip;
  if (clip && IsMoving() && !movementAudioSource->IsPlaying()) movementAudioSource->Play();
}

void PlayerEffectHandler::RefreshGround() {
  // The ray starts above the position, so that it doesn't begin inside the ground. With a start
  // height of 0.5 and a distance of 2 it finds ground down to 1.5 below the position.
  const auto hit = Space::Ray(Position() + Vector3::Up() * groundCheckStartHeight, -Vector3::Up(), groundCheckDistance,
                              mapLayerMask, Triggers::Ignored);
  const auto ground = hit ? hit->collider->GetInParents<GroundMaterialIdentifier>() : nullptr;
  groundKnown_ = bool(ground);
  currentBiomeID = ground ? ground->biomeID : -1;
  if (!hit) {  // in the air nothing is stirred up, and nobody leaves prints
    currentGroundType_ = GroundType::None;
    if (footstepHandler) footstepHandler->SetEnabled(false);
    return Trail(nullptr);
  }
  // Something was hit that names no ground: trail and type stay as they were, while the biome is
  // -1 and the steps fall back to the default clip.
  if (!ground) return;
  const GroundType type = ground->TypeAt(hit->point);
  // On the same ground this merely starts the trail again if it has run out.
  if (type == currentGroundType_) return Trail(currentTrail_);
  if (requireMovementToPlayGroundTrail && !IsMoving()) {  // the next step tells anew
    // None differs from the type below, so the next check comes past the comparison above and can
    // start the trail once the character moves.
    currentGroundType_ = GroundType::None;
    return Trail(nullptr);
  }
  currentGroundType_ = type;
  // An entry without particles counts as not listed: that ground gets the default trail, and
  // prints are allowed.
  const auto own = std::ranges::find_if(groundTrailEffects, [type](const GroundTrailEffect& effect) {
    return effect.groundType == type && effect.particleSystem;
  });
  const bool isListed = own != groundTrailEffects.end();
  if (footstepHandler) footstepHandler->SetEnabled(!isListed || own->allowFootstep);
  Trail(isListed ? own->particleSystem : defaultGroundTrailEffect);
}

// Keeps at most one trail going: the former one is stopped unless it is the same, and null just
// stops it. One that already plays is left alone, so repeated calls don't make it stutter.
void PlayerEffectHandler::Trail(const Ref<ParticleEffect>& effect) {
  if (currentTrail_ && currentTrail_ != effect) currentTrail_->Stop();
  currentTrail_ = effect;
  if (!effect || effect->IsPlaying()) return;
  effect->Owner().SetActive(true);
  effect->Play();
}

// ---- blows and sleep ----

void PlayerEffectHandler::OnPlayerTakeDamage() {
  constexpr double Rest = 0.5;  // who is struck all the time keeps his colours
  if (Time::Now() >= nextFlash_) flash_ = 1, nextFlash_ = Time::Now() + Rest;
  // A cry or the sleeping sound that still plays isn't cut off, and the turn doesn't move on.
  if (!mainAudioSource || mainAudioSource->IsPlaying()) return;
  // Turn 0 is hitClip, the others follow shifted by one. With two other clips the turns go 0, 1,
  // 2, 0: hitClip, otherHitClips[0], otherHitClips[1], hitClip.
  const size_t turn = cries_++ % (otherHitClips.size() + 1);
  Say(mainAudioSource, turn == 0 ? hitClip : otherHitClips[turn - 1], false);
}

void PlayerEffectHandler::PlayHitEffect() { PlayAnew(hitEffect); }

void PlayerEffectHandler::PlaySleepEffect() { PlayAnew(sleepEffect); }
void PlayerEffectHandler::StopSleepEffect() {
  if (!sleepEffect) return;
  sleepEffect->Stop();
  sleepEffect->Owner().SetActive(false);
}

void PlayerEffectHandler::OnPlayerSleepChanged(bool sleeping) {
  sleeping ? PlaySleepEffect() : StopSleepEffect();
  if (!playSleepingSFX || !mainAudioSource || !sleepAudioClip) return;
  if (sleeping)
    Say(mainAudioSource, sleepAudioClip, true);
  else if (mainAudioSource->clip == sleepAudioClip)
    mainAudioSource->Stop();
}

// ---- healing, life and strength ----

void PlayerEffectHandler::OnEnterBonfire(bool entered) {
  if (!entered) return LetFade(healingEffect);
  // At full health there is nothing to heal, so entering shows nothing.
  if (ThisPlayer->Health && ThisPlayer->Health->GetHealthPercentage() < 1) PlayAnew(healingEffect);
}

void PlayerEffectHandler::OnPlayerActiveRegen(bool active) {
  // The end of healing fades the effect even where onlyPlayHealingInBonfire keeps this method from
  // starting it.
  if (!active)
    LetFade(healingEffect);
  else if (!onlyPlayHealingInBonfire)
    PlayAnew(healingEffect);
}

void PlayerEffectHandler::OnPlayerRespawn(Ref<PlayerInstance> player) {
  // The event carries the player it is about, and handlers of other characters hear it too.
  if (player == ThisPlayer) PlayAnew(spawnEffect);
}

void PlayerEffectHandler::PlayConsumeEffect(StatType, float) {
  // Ends that have passed free their places first. With 3 places and 2 seconds, effects begun at
  // 0, 0.5 and 1 make one at 1.5 drop out, rim light included; at 2 there is room again.
  std::erase_if(consumeEffects_, [](double end) { return Time::Now() >= end; });
  if (!_consumeEffect || std::ssize(consumeEffects_) >= _maxConcurrentConsumeEffects) return;
  consumeEffects_.push_back(Time::Now() + _consumeEffectDuration);
  const auto effect = PoolExtensions::GetFromPool(_consumeEffect, true);
  effect->Owner().SetParent(Owner(), Keep::Local);
  effect->SetDuration(_consumeEffectDuration);
  effect->Play();
  RestartRimLight();
}

void PlayerEffectHandler::RestartRimLight() {
  rimTime_ = 0;
  Light(looks::Rim, 1);
}

void PlayerEffectHandler::ShowRimLight() {
  if (rimTime_ < 0) return;
  rimTime_ += Time::Delta();
  // A duration of 0 is over at once, so the division below isn't reached.
  const bool isOver = rimTime_ >= _consumeEffectDuration;
  // The curve is read by the share of time gone: 1 second of 2 asks for 0.5. At the end 0 is
  // written once, then the negative time stops further writes.
  Light(looks::RimAmount, isOver ? 0 : _rimAmountCurve.At(rimTime_ / _consumeEffectDuration));
  if (isOver) rimTime_ = -1;
}

void PlayerEffectHandler::ShowFlash() {
  constexpr float Seconds = 0.14f, Strongest = 0.75f;
  if (flash_ <= 0) return;
  // Falls from 1 to 0 in 0.14 seconds: after 0.07 it is 0.5, and 0.375 is shown. The limit at 0
  // makes the last write put the light out fully.
  flash_ = std::max(flash_ - Time::Delta() / Seconds, 0.0f);
  Light(looks::Flash, Strongest * flash_);
}

void PlayerEffectHandler::FindBody() {
  // Gathered anew when the loadout changes, because the list holds the renderers of that moment;
  // the halo is then set on the newcomers too.
  if (_characterRenderer) body_ = _characterRenderer->GetAllInChildren<MeshRenderer>();
  if (ThisPlayer->Primary) Light(looks::Halo, 1);  // he is found among his own blades and pets
}

void PlayerEffectHandler::Light(ValueName name, float amount) {
  for (const Ref<MeshRenderer>& renderer : body_)
    if (renderer) renderer->SetOverride(name, amount);
}

// ---- its weapon ----

void PlayerEffectHandler::OnLoadoutChange() {
  FindBody();
  const auto& weapon = ThisPlayer->Loadout->CurrentMainWeapon;
  // With empty hands the type is None, which shows the groups listed for None and hides the rest.
  const WeaponType type = weapon ? weapon->ThisWeaponType() : WeaponType::None;
  for (const auto& [shownFor, group] : weaponGroups)
    if (group) group->SetActive(shownFor == type);
}

}  // namespace game
