/*
 * Shows newly opened gates with the gameplay camera. Gates sign up under a biome's number; an
 * unlocked biome moves its group to pendingGates_ and starts PlayPendingCutscenes, unless it
 * already runs. That waits until the world is visible, holds the blocker's lock, and lets
 * ShowGates visit the gates and fly back. Afterwards target and lock are restored and the gates
 * still pending are released, also after a death or an error.
 */
#include "world/gates/cutscene_camera_manager.h"

#include <algorithm>

#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/picture/camera.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"
#include "world/gates/gate_trigger.h"

COMPONENT(game::CutsceneCameraManager)

namespace game {

static bool IsGone(const Ref<GateTrigger>& gate) { return !gate || !gate->Owner().IsActiveInScene(); }

bool CutsceneCameraManager::IsPlayingCutscene() {
  const auto manager = Instance();
  return manager && manager->isPlaying_;
}

bool CutsceneCameraManager::IsWorldHidden() {
  const auto eye = GameplayCamera::Instance();
  const auto camera = eye ? eye->Get<Camera>() : nullptr;
  // Without a gameplay camera only the game mode decides.
  return (camera && !camera->IsEnabled()) || GameMode::IsAway();
}

bool CutsceneCameraManager::IsWorldInView() {
  const auto screens = LayerManager::Instance();
  return !IsWorldHidden() && !(screens && screens->IsWorldCovered());
}

void CutsceneCameraManager::OnInstanceCreated() {
  GameEvents::OnBiomeUnlocked.Add(this, &CutsceneCameraManager::UnlockedBiomeCutscene);
  GameplayEventManager::OnPlayerDeath.Add(this, &CutsceneCameraManager::HandleDeath);
}
void CutsceneCameraManager::OnDestroyed() {
  GameEvents::OnBiomeUnlocked.Remove(this, &CutsceneCameraManager::UnlockedBiomeCutscene);
  GameplayEventManager::OnPlayerDeath.Remove(this, &CutsceneCameraManager::HandleDeath);
}

void CutsceneCameraManager::HandleDeath(Ref<PlayerInstance> player) {
  // Ends the flight through its token; the death of any other player is ignored.
  if (player == PlayerInstance::Instance()) flight_.Cancel();
}

void CutsceneCameraManager::RegisterGateTrigger(int gateID, Ref<GateTrigger> gate) {
  Gates& gates = gatesByBiome_[gateID];
  std::erase_if(gates, [](const Ref<GateTrigger>& known) { return !known; });  // their map was left
  gates.push_back(gate);
}

// ---- which gates ----

void CutsceneCameraManager::UnlockedBiomeCutscene(int index) {
  // The event's index counts from 0 and the groups from 1: index 2 takes the gates under 3.
  // Extracting removes the group, so the same biome is not shown twice.
  const auto found = gatesByBiome_.extract(index + 1);
  if (found.empty()) return;
  for (const Ref<GateTrigger>& gate : found.mapped()) {
    if (IsGone(gate)) continue;
    gate->SetUnlocking();  // now, else it would open by itself before the camera looks
    pendingGates_.push_back(gate);
  }
  // While a show runs the gates are only queued: ShowGates finds them in its next round, or
  // ReleaseGates opens them if it is already flying back.
  if (!isPlaying_ && !pendingGates_.empty()) Start(PlayPendingCutscenes());
}

Ref<GateTrigger> CutsceneCameraManager::FindNearestGate(Vector3 place) {
  std::erase_if(pendingGates_, IsGone);
  const auto distance = [place](const Ref<GateTrigger>& gate) { return Distance(gate->Position(), place); };
  const auto nearest = std::ranges::min_element(pendingGates_, {}, distance);
  return nearest == pendingGates_.end() ? nullptr : *nearest;
}

// Those that nobody will show open by themselves.
void CutsceneCameraManager::ReleaseGates() {
  // The list is emptied before the calls, so nothing that Release sets off can disturb this loop.
  for (const Ref<GateTrigger>& gate : std::exchange(pendingGates_, {}))
    if (gate) gate->Release();
}

// ---- the flight ----

Task<> CutsceneCameraManager::PlayPendingCutscenes() {
  // Turns empty if the manager is destroyed during a wait, so it is checked before members are
  // used again.
  const Ref<CutsceneCameraManager> self(this);
  isPlaying_ = true;
  while (self && IsWorldHidden()) co_await NextFrame();
  GameEvents::OnInterruptJoystickInput();
  co_await NextFrame();
  const auto camera = GameplayCamera::Instance();
  const auto hero = PlayerInstance::Instance();
  // A hero who died during the wait is caught here, since flight_ is renewed only later. If the
  // show can't play, the gates are still released below, but OnUnlockCutsceneComplete is not
  // raised.
  const bool canPlay =
      self && camera && camera->target && !(hero && hero->IsDead()) && !std::ranges::all_of(pendingGates_, IsGone);
  if (canPlay) {
    // Kept because the flights change the target, and a cancelled one leaves the camera on a
    // gate's mark.
    const Ref<SceneObject> player = camera->target;
    const auto blocker = UIFullScreenBlocker::Instance();
    camera->EndCutscene();  // it may look elsewhere, and would free the input
    if (blocker) blocker->Lock(GameplayCamera::LookAtLock);
    try {
      Task<> show = ShowGates(camera, flight_.Renew());
      co_await show;
    } catch (const Cancelled&) {
    } catch (...) {
      // Caught here so that the target, the lock and the remaining gates are still put right.
      Log::Exception("[CutsceneCameraManager] a gate was not shown");
    }
    if (camera) camera->target = player;
    if (blocker) blocker->Unlock(GameplayCamera::LookAtLock);
  }
  if (!self) co_return;
  ReleaseGates();
  // Cleared before the event, so a listener that asks IsPlayingCutscene gets false.
  isPlaying_ = false;
  if (canPlay) OnUnlockCutsceneComplete();
}

// Also those that open meanwhile.
Task<> CutsceneCameraManager::ShowGates(Ref<GameplayCamera> camera, CancelToken end) {
  const Ref<SceneObject> player = camera->target;
  // Taken once, so the order follows the distance from where the player stood at the start and not
  // from the camera: a gate 5 away comes before one 12 away.
  const Vector3 place = player->Position();
  while (const Ref<GateTrigger> gate = FindNearestGate(place)) {
    Task<> flight = FlyCameraToGate(camera, gate, end);
    co_await flight;
    // Without this the same gate would be the nearest again and the loop would never end.
    std::erase(pendingGates_, gate);
  }
  Task<> back = FlyCameraToTarget(camera, player, end);
  co_await back;
  // Reached only when the flight back is over; a cancelled show skips it.
  GameEvents::OnCutSceneDone(0);
}

Task<> CutsceneCameraManager::FlyCameraToGate(Ref<GameplayCamera> camera, Ref<GateTrigger> gate, CancelToken end) {
  constexpr float Stay = 3;
  // The camera follows a mark and not the gate, which may vanish during the flight. The destructor
  // removes the mark also when a cancelled wait throws.
  struct Mark {
    Ref<SceneObject> object = SceneObject::Make("CutsceneTarget");
    ~Mark() { Destroy(object); }
  } mark;
  mark.object->SetPosition(gate->Position());
  Task<> flight = FlyCameraToTarget(camera, mark.object, end);
  co_await flight;
  if (gate) gate->StartUnlock();
  co_await Seconds(Stay, end);
}

Task<> CutsceneCameraManager::FlyCameraToTarget(Ref<GameplayCamera> camera, Ref<SceneObject> target, CancelToken end) {
  // Set before the wait, which measures against camera->target.
  camera->target = target;
  return WaitCameraReachTarget(camera, end);
}

Task<> CutsceneCameraManager::WaitCameraReachTarget(Ref<GameplayCamera> camera, CancelToken end) {
  // The camera has arrived when it is less than 0.5 from the target plus its offset. If it doesn't
  // get there, the show goes on after about 1.35 seconds and never hangs on a camera that is held
  // up.
  constexpr float Patience = 1.35f, Near = 0.5f;
  for (float waited = 0; waited < Patience; waited += Time::Delta()) {
    if (Distance(camera->Position(), camera->target->Position() + camera->offset) < Near) co_return;
    co_await NextFrame(end);
  }
}

}  // namespace game
