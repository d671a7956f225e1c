/*
 * Brings the watched character back after a death outside game modes. A death starts the countdown
 * and, where there are modes, opens the revive layer. The countdown's end, a skip and
 * RespawnPlayer lead to PerformRespawn, a paid revival to ReviveOnSpot; both stop the countdown,
 * open the eyelids and meet in BringBack. The four handlers hang on static events, so OnDestroyed
 * has to take them off again.
 */
#include "player/health/player_respawn_monitor.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/combat.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/base/register.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/gameplay_event_manager.h"
#include "player/health/eyelids.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "progression/tutorials/tutorial_manager.h"
#include "ui/layer_manager.h"
#include "world/gameplay_manager.h"
#include "world/loading/nearby_maps.h"

COMPONENT(game::PlayerRespawnMonitor)

namespace game {

void PlayerRespawnMonitor::OnCreated() {
  // Goes through the setter because playerHealth_ is not described with the other fields and has
  // to be taken from the player.
  if (player) SetPlayerInstance(player);
  GameplayEventManager::OnPlayerDeath.Add(this, &PlayerRespawnMonitor::HandleDeath);
  GameplayEventManager::RespawnPlayer.Add(this, &PlayerRespawnMonitor::PerformRespawn);
  GameplayEventManager::SkipRespawnCountdown.Add(this, &PlayerRespawnMonitor::SkipCountdown);
  GameplayEventManager::RevivePlayerOnSpot.Add(this, &PlayerRespawnMonitor::ReviveOnSpot);
}

void PlayerRespawnMonitor::OnDestroyed() {
  GameplayEventManager::OnPlayerDeath.Remove(this, &PlayerRespawnMonitor::HandleDeath);
  GameplayEventManager::RespawnPlayer.Remove(this, &PlayerRespawnMonitor::PerformRespawn);
  GameplayEventManager::SkipRespawnCountdown.Remove(this, &PlayerRespawnMonitor::SkipCountdown);
  GameplayEventManager::RevivePlayerOnSpot.Remove(this, &PlayerRespawnMonitor::ReviveOnSpot);
}

void PlayerRespawnMonitor::SetPlayerInstance(Ref<PlayerInstance> playerInstance) {
  player = playerInstance;
  playerHealth_ = player ? player->Health : nullptr;
}

// ---- death ----

void PlayerRespawnMonitor::HandleDeath(Ref<PlayerInstance>) {
  if (GameMode::IsInGameMode()) return;
  StartCountdown();
  // The result is held until BringBack drops it, so that it lasts through the whole wait.
  if (const auto maps = NearbyMaps::Instance(); maps && respawnPosition)
    landOfRespawn_ = maps->Keep(respawnPosition->Position());
  if (GameMode::HasModes())
    if (const auto autoPlay = AutoPlayManager::Instance()) autoPlay->StopAutoPlay("dead");
  GameEvents::OnRegenCooldownSkipped();
  if (const auto layers = LayerManager::Instance(); layers && GameMode::HasModes())
    layers->ShowReviveLayer(RespawnDelay());
}

// Serves both the countdown and the revive layer, so that the two start from the same number; 2
// seconds without a config.
float PlayerRespawnMonitor::RespawnDelay() {
  constexpr float UsualDelay = 2;
  const PlayerRespawnConfig* const respawn = Config().GetPlayerRespawnConfig();
  return respawn ? respawn->delayRespawn : UsualDelay;
}

void PlayerRespawnMonitor::StartCountdown() {
  // A second death during the wait starts it over, and one countdown is left.
  countdown_.Stop();
  countdown_ = StartRoutine(RespawnAfter(RespawnDelay()));
}

Task<> PlayerRespawnMonitor::RespawnAfter(float seconds) {
  constexpr float Dusk = 0.35f;
  // A delay of 2 waits 1.65 seconds and closes the eyelids during the last 0.35. A delay of 0.2
  // waits 0 and closes them for 0.2; without the minimum the first wait would be negative.
  const float dusk = std::min(Dusk, seconds);
  co_await Seconds(seconds - dusk);
  Eyelids::Close(dusk);
  co_await Seconds(dusk);
  countdown_ = {};  // it must not stop itself
  PerformRespawn();
}

// ---- life again ----

void PlayerRespawnMonitor::SkipCountdown() {
  Eyelids::Close(0);
  PerformRespawn();
}

void PlayerRespawnMonitor::PerformRespawn() {
  // When a skip or RespawnPlayer comes early, the routine would otherwise respawn the character a
  // second time.
  countdown_.Stop();
  Eyelids::Open();
  // Asked only after the eyelids open, so that they don't stay shut when there is nobody to bring
  // back.
  if (!player || !playerHealth_) return;
  Vector3 position = respawnPosition ? respawnPosition->Position() : player->Position();
  const Quaternion rotation = (respawnPosition ? *respawnPosition : player->Owner()).Rotation();
  const auto tutorials = TutorialManager::Instance();
  const auto world = GameplayManager::Instance();
  // The tutorial's start replaces the position alone; the rotation stays that of the respawn point
  // or the character.
  if (tutorials && tutorials->IsInStartGameTutorial() && world && world->StartPositionInTutorialStartGame)
    position = world->StartPositionInTutorialStartGame->Position();
  BringBack(position, rotation);
}

void PlayerRespawnMonitor::ReviveOnSpot() {
  if (!player || !playerHealth_ || !playerHealth_->IsDead()) return;  // an advert ended after the respawn
  countdown_.Stop();
  Eyelids::Open();
  BringBack(player->Position(), player->Owner().Rotation());
}

void PlayerRespawnMonitor::BringBack(Vector3 position, Quaternion rotation) {
  if (player->CombatController) player->CombatController->ResetCombatRuntimeState();
  if (player->AutoAttackController) player->AutoAttackController->ResetAutoAttackRuntimeState();
  if (player->MovementController) player->MovementController->TeleportTo(position, rotation);
  // Health comes before the state, so that the character is not active while still dead. The event
  // comes last: whoever hears it finds the revival done, and the revive layer closes on it.
  playerHealth_->ResetHealth();
  player->ChangeState(PlayerCharacterState::Active);
  landOfRespawn_ = nullptr;
  GameplayEventManager::OnPlayerRevive(PlayerInstance::Instance());
}

}  // namespace game
