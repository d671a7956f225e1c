/*
 * Keeps the tower hidden until it has been earned, raises it in a cutscene and opens its lobby for
 * whoever waits at the door. On creation it either stands at once or listens for the event that
 * makes it rise. Each way ends in Stand, which sets the flag that OnUpdate needs before it counts
 * the time at the door. The rising itself and a full wait both lead to ActiveTowerClimbing.
 */
#include "modes/tower/tower_model_control.h"

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/device/preferences.h"
#include "engine/screen/image.h"
#include "engine/space/collider.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"
#include "world/gates/cutscene_camera_manager.h"

COMPONENT(game::TowerModelControl)

namespace game {

// Who was led past the guardian has his tower, too.
static bool HasRisen() {
  constexpr int LastLandWithout = 3;
  // Either is enough: the boss is killed, or the current level is above 3.
  return DataManager::IsBossKilled(Config().GetIdBossUnlockTower()) || DataManager::GetCurrentLevel() > LastLandWithout;
}

static bool HasHeroFallen() {
  const auto hero = PlayerInstance::Instance();
  return hero && hero->IsDead();
}

void TowerModelControl::OnCreated() {
  _towerModel->SetActive(false);
  _sphereCollider->SetEnabled(false);
  Wait(false);
  if (HasRisen()) return Stand();
  // Only a tower that has yet to rise listens; one that stands has left above.
  GameEvents::OnDisplayTowerClimbing.Add(this, &TowerModelControl::DisplayTowerClimbing);
}

void TowerModelControl::Stand() {
  _towerModel->SetActive(true);
  // Puts it exactly in its final place, whether it rose step by step or not at all.
  _towerModel->SetPosition(_towerTargetTransform->Position());
  ruin->SetActive(false);
  _sphereCollider->SetEnabled(true);
  isShown_ = true;
}

// ---- it rises ----

void TowerModelControl::DisplayTowerClimbing() {
  if (GameMode::IsInGameMode()) return Stand();  // nobody is there to see it rise
  // An active tower is rising or stands already, so a repeated event starts nothing.
  if (!_towerModel->IsActive() && GameplayCamera::Instance()) Start(StartDisplayTowerClimbing());
}

Task<> TowerModelControl::StartDisplayTowerClimbing() {
  constexpr float Journey = 1, Breath = 0.75f;
  // The component may be gone after any wait, so this reference is checked before its members are
  // used again.
  const Ref<TowerModelControl> self = this;
  // Who has fallen wakes far from here: then it rises at once.
  while (self && !CutsceneCameraManager::IsWorldInView() && !HasHeroFallen()) co_await NextFrame();
  // Checked again, because the tower stays hidden during the wait above and a second event may
  // have started another run meanwhile. Whichever resumes later ends here.
  if (!self || _towerModel->IsActive()) co_return;
  // Started before the camera's cutscene and awaited after it, so that the tower moves while the
  // player looks.
  Task<> rising = StartDisplay();
  if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Lock(GameplayCamera::LookAtLock);
  Task<> show = GameplayCamera::Instance()->PlayCutscene(lookout->Position(), {}, Journey, _towerDisplayDuration);
  co_await show;
  co_await rising;  // the look ends before it when the hero falls
  co_await Seconds(Breath);
  if (!self) co_return;  // the player is in another land by now
  // The door counts only from here on, not while the tower still moves.
  Stand();
  ActiveTowerClimbing();
}

Task<> TowerModelControl::StartDisplay() {
  constexpr float Magnitude = 0.35f, Frequency = 35;
  const Ref<TowerModelControl> self = this;
  const Vector3 start = _towerModel->Position();
  _towerModel->SetActive(true);
  ruin->SetActive(false);
  GameplayCamera::Instance()->TriggerCameraShake(_towerDisplayDuration, Magnitude, Frequency);
  SoundManager::Play(risingSound);
  onRising();
  for (float elapsed = 0; self && elapsed < _towerDisplayDuration;) {
    elapsed += Time::Delta();
    // Measured from the fixed start, not from the last position, so the speed stays even: after
    // 1.25 of 2.5 seconds it is half way up.
    _towerModel->SetPosition(Lerp(start, _towerTargetTransform->Position(), elapsed / _towerDisplayDuration));
    co_await NextFrame();
  }
}

// ---- its door ----

void TowerModelControl::OnContactEntered(Ref<Collider>) { Wait(true); }
void TowerModelControl::OnContactLeft(Ref<Collider>) { Wait(false); }

void TowerModelControl::Wait(bool isThere) {
  isAtDoor_ = isThere;
  // Coming and going both start the count anew, so short stays don't add up.
  waited_ = 0;
  SetVisualIndicatorFill(0);
}

void TowerModelControl::OnUpdate() {
  // While the world is out of view the count pauses and keeps what it has.
  if (!isAtDoor_ || !isShown_ || !CutsceneCameraManager::IsWorldInView()) return;
  waited_ += Time::Delta();
  // One second of five fills a fifth.
  SetVisualIndicatorFill(waited_ / _towerActiveDuration);
  if (waited_ < _towerActiveDuration) return;
  Wait(false);  // he has to come anew
  ActiveTowerClimbing();
}

void TowerModelControl::SetVisualIndicatorFill(float part) const {
  if (_visualIndicator) _visualIndicator->SetFillAmount(part);
}

void TowerModelControl::ActiveTowerClimbing() const {
  const int count = Preferences::GetInt(GameConstant::TowerModeOpenCountKey) + 1;
  Preferences::SetInt(GameConstant::TowerModeOpenCountKey, count);
  const auto layers = LayerManager::Instance();
  // A fallen hero, missing layers or a hidden world keep the lobby shut, and no opening is
  // tracked.
  if (HasHeroFallen() || !layers || !CutsceneCameraManager::IsWorldInView()) return;
  TrackingService::TrackTowerAscensionOpen("in_map", count);
  layers->ShowTowerModeLayer({});
}

}  // namespace game
