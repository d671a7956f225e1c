/*
 * Charges while the player stands in the portal, then activates its biome and opens the map.
 * Contact starts the charge, Tick carries it on, and leaving or dying empties it. A contact that
 * comes too early after the start is remembered and charged later. The same component also
 * receives arrivals: TeleportTo moves the player to its destination.
 */
#include "world/teleports/teleport_trigger.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/image.h"
#include "player/camera/gameplay_camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_teleports.h"
#include "world/gates/cutscene_camera_manager.h"
#include "world/teleports/teleport_manager.h"

COMPONENT(game::TeleportTrigger)

namespace game {

void TeleportTrigger::OnEnabled() {
  if (const auto manager = TeleportManager::Instance())
    manager->RegisterTeleportTrigger(_teleportBiomeID, Ref<TeleportTrigger>(this));
  if (const auto updates = UpdateManager::Ins()) updates->Register(this);
  SetCharge(0);
  // Only the first biome's portal sets its own visibility here: it shows once any teleport is
  // active. The others keep the state they have until ActiveContainer is called.
  if (_teleportBiomeID == 1 && _teleportContainer) _teleportContainer->SetActive(DataManager::HasAnyTeleportActive());
}

void TeleportTrigger::OnDisabled() {
  isCharging_ = isAwaited_ = false;
  if (const auto updates = UpdateManager::Ins()) updates->Unregister(this);
}

void TeleportTrigger::ActiveContainer() {
  if (_teleportContainer) _teleportContainer->SetActive(true);
}

// ---- charging ----

void TeleportTrigger::OnContactEntered(Ref<Collider>) {
  const auto manager = TeleportManager::Instance();
  const bool isSeen = _teleportContainer && _teleportContainer->IsActiveInScene();
  if (DataManager::GetCurrentLevel() <= 1 || !isSeen || !manager) return;
  if (!manager->IsInCooldown()) return Charge();
  // Somebody who already stands inside gives no new contact when the cooldown ends, so Tick has to
  // begin the charge for him.
  isAwaited_ = !manager->HasTravelled();  // he was quick after the start; who arrives by a journey is left alone
}

void TeleportTrigger::Charge() {
  isAwaited_ = false;
  isCharging_ = true;
  // Comes after the flag, because SetCharge switches the effect on or off by it.
  SetCharge(0);
}

void TeleportTrigger::OnContactLeft(Ref<Collider>) { StopCharging(); }

void TeleportTrigger::StopCharging() {
  // Both flags fall, so that somebody who left during the wait isn't charged for afterwards.
  isCharging_ = isAwaited_ = false;
  SetCharge(0);
}

// Who dies in it goes nowhere: the map would lie over the question whether he wants to live. Nor does it open over
// another screen, or over a question.
void TeleportTrigger::Tick() {
  if (const auto manager = TeleportManager::Instance(); isAwaited_ && manager && !manager->IsInCooldown()) Charge();
  if (!isCharging_) return;
  if (const auto player = PlayerInstance::Instance(); player && player->IsDead()) return StopCharging();
  // The charge is held, not emptied: with 3 of 5 seconds done when another screen covers the
  // world, it goes on from 3.
  if (!CutsceneCameraManager::IsWorldInView()) return;
  SetCharge(chargeTime_ + Time::Delta());
  if (chargeTime_ >= _teleportActiveDuration) ActivateTeleport();
}

void TeleportTrigger::SetCharge(float seconds) {
  chargeTime_ = seconds;
  // The indicator shows the share of the duration, 2 of 5 seconds being 0.4.
  if (_visualIndicator) _visualIndicator->SetFillAmount(seconds / _teleportActiveDuration);
  if (chargingEffect) chargingEffect->SetActive(isCharging_);
}

void TeleportTrigger::ActivateTeleport() {
  // Stopping first keeps the next Tick from opening the map again. To charge once more, the player
  // has to leave and come back.
  StopCharging();
  // The biome is activated before the map opens, which draws its icons by what is active.
  DataManager::ActivateTeleportBiome(_teleportBiomeID);
  if (const auto manager = TeleportManager::Instance()) manager->ActiveTeleportUI(_teleportBiomeID);
}

// ---- arriving ----

// The dead stay where they fell.
bool TeleportTrigger::TeleportTo() {
  const auto player = PlayerInstance::Instance();
  // Everything needed is checked before anything moves, so a false answer means that the player is
  // still where he was.
  if (!player || player->IsDead() || !player->MovementController || !_teleportDestination) return false;
  player->MovementController->TeleportTo(_teleportDestination->Position());
  // Follows the move, so that the camera jumps to the new place instead of the old one.
  if (const auto camera = GameplayCamera::Instance()) camera->SnapToTarget();
  return true;
}

}  // namespace game
