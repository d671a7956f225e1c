/*
 * Hides a gate's parent object once the player's current level reaches the gate's number; this is
 * checked on enabling and in each update, unless a cut-scene has reserved the gate. A player's
 * touch fades in a text about the guard that must fall first. A reserved gate is opened through
 * StartUnlock, which sinks the parent, hides it and ends the reservation. The text and the sinking
 * both take their cancel token from sequence_, which OnDisabled cancels.
 */
#include "world/gates/gate_trigger.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/content/layers.h"
#include "engine/screen/text.h"
#include "engine/space/collider.h"
#include "kinds/tutorial_type.h"
#include "player/camera/gameplay_camera.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "ui/guarded.h"
#include "world/biomes/appearance.h"
#include "world/gates/cutscene_camera_manager.h"

COMPONENT(game::GateTrigger)

namespace game {
namespace {

constexpr float SinkingSeconds = 2.5f;

// Gives 0 for a map that is not in the table, so the caller needs no check of its own.
int GuardOf(int mapId) {
  const std::vector<MapSpawnData>& maps = Config().GetMaps();
  const auto map = std::ranges::find(maps, mapId, &MapSpawnData::MapId);
  return map == maps.end() ? 0 : map->UnlockEnemyId;
}

}  // namespace

void GateTrigger::OnCreated() {
  constexpr int GateOfTheBonfireTutorial = 3;
  constexpr float RadiusMeanwhile = 5.5f;
  gateRoot_ = Owner().Parent();
  if (const auto cutscenes = CutsceneCameraManager::Instance())
    cutscenes->RegisterGateTrigger(_gateID, Ref<GateTrigger>(this));
  ShowText(0);
  // Decided once, at creation: finishing the tutorial later does not change the radius of a gate
  // that already exists.
  if (_collider && _gateID == GateOfTheBonfireTutorial && !DataManager::IsTutorialCompleted(TutorialType::TutBonfire))
    _collider->SetRadius(RadiusMeanwhile);
}

void GateTrigger::OnEnabled() {
  OnBiomeUnlocked(DataManager::GetCurrentLevel());
  SetGateText({});
  GameEvents::OnLanguageChanged.Register({this, &GateTrigger::SetGateText});
}

void GateTrigger::OnDisabled() {
  sequence_.Cancel();
  GameEvents::OnLanguageChanged.UnRegister({this, &GateTrigger::SetGateText});
}

void GateTrigger::OnUpdate() {
  if (!isUnlocking_) OnBiomeUnlocked(DataManager::GetCurrentLevel());
}

void GateTrigger::OnBiomeUnlocked(int progress) {
  // A gate numbered 3 still stands at level 2 and is gone at level 3 and above.
  if (progress >= _gateID && gateRoot_) gateRoot_->SetActive(false);
}

// ---- the text over it ----

void GateTrigger::SetGateText(const std::string&) {
  if (_gateText) _gateText->SetText(DefeatFirst(GuardOf(_gateID)));
}

void GateTrigger::ShowText(float alpha) {
  if (!_gateText) return;
  Color color = _gateText->GetColor();
  color.a = alpha;
  _gateText->SetColor(color);
}

void GateTrigger::OnContactEntered(Ref<Collider> other) {
  if (isUnlocking_ || other->Owner().Layer() != Layers::Number("Player")) return;
  // The fade outlives this call, so its callback checks a Ref instead of relying on the gate still
  // being there.
  const Ref<GateTrigger> self(this);
  const auto show = [self](float alpha) {
    if (self) self->ShowText(alpha);
  };
  Start(Appearance{_fadeDuration, _showDuration}.Play(show, sequence_.Renew()));
}

// ---- its end ----

Task<> GateTrigger::Unlocking() {
  const Ref<GateTrigger> self(this);
  const Ref<SceneObject> root = gateRoot_;
  const Vector3 start = root->Position(), end = start + Vector3::Up() * -_moveDownDistance;
  ShowText(0);
  if (const auto camera = GameplayCamera::Instance()) camera->TriggerCameraShake(SinkingSeconds, 0.35f, 35);
  SoundManager::Play(_gateUnlockSound);
  onSinking();
  // A cancelled sinking ends like a finished one: the root is put at its end and hidden, so no
  // gate is left halfway down.
  try {
    Task<> sinking = Sink(start, end);
    co_await sinking;
  } catch (const Cancelled&) {
  }
  if (root) root->SetPosition(end), root->SetActive(false);
  if (self) isUnlocking_ = false;
}

Task<> GateTrigger::Sink(Vector3 start, Vector3 end) {
  const CancelToken token = sequence_.Renew();
  for (float elapsed = 0; elapsed < SinkingSeconds;) {
    // Time is added before the move, so the last step may overshoot: 2.49 s plus a frame of 0.02 s
    // gives a part of 1.004. Unlocking sets the exact end afterwards.
    elapsed += Time::Delta();
    gateRoot_->SetPosition(Lerp(start, end, elapsed / SinkingSeconds));
    co_await NextFrame(token);
  }
}

}  // namespace game
