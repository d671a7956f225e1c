/*
 * Starts a run with the chosen character and keeps the analytics context at the place of the last
 * fight. LoadGamePlay creates the character, starts tracking and then loads the player. From then
 * on blows in both directions arrive as events and go through Follow, which takes camp and biome
 * from the enemy. Destroying the instance stops tracking and cleans up the chest rolls.
 */
#include "world/gameplay_manager.h"

#include "analytics/gameplay_tracking_runtime.h"
#include "analytics/tracking_gameplay_context.h"
#include "analytics/tracking_service.h"
#include "analytics/user_behavior_tracker.h"
#include "config/characters.h"
#include "enemies/enemy_base.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_respawn_monitor.h"
#include "player/player_instance.h"
#include "player/player_loader.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "save/records/player_data.h"

COMPONENT(game::GameplayManager)

namespace game {

void GameplayManager::OnInstanceCreated() {
  // Floor 0 is raised to 1, so the tower counts from 1.
  if (DataManager::GetTowerCurrentFloor() == 0) DataManager::SetTowerCurrentFloor(1);
  GameplayEventManager::OnEnemyDealDamage.Add(this, &GameplayManager::OnEnemyDealDamage);
  GameplayEventManager::OnPlayerDealDamage.Add(this, &GameplayManager::OnPlayerDealDamage);
}

void GameplayManager::OnDestroyed() {
  // A second copy that never became the instance must not stop the tracking or clean up the chest
  // rolls of the real one.
  if (!IsInstance()) return;
  GameplayEventManager::OnEnemyDealDamage.Remove(this, &GameplayManager::OnEnemyDealDamage);
  GameplayEventManager::OnPlayerDealDamage.Remove(this, &GameplayManager::OnPlayerDealDamage);
  GameplayTrackingRuntime::StopGameplay();
  if (DataManager::ChestRollManager) DataManager::ChestRollManager->Cleanup();
}

Ref<SceneObject> GameplayManager::GetPvpPrefab(int charId) const { return CharacterOf(charId).Template.Load(); }

void GameplayManager::LoadGamePlay() {
  // Comes first, because the lines below look up the PlayerInstance that belongs to the new
  // character.
  InitPlayerCharacter();
  GameplayTrackingRuntime::StartGameplay();
  const Ref<PlayerInstance> player = PlayerInstance::Instance();
  if (player && player->PlayerLoader) player->PlayerLoader->LoadPlayer();
  if (player && player->IsActive()) UserBehaviorTracker::TrackStartRun();
}

void GameplayManager::InitPlayerCharacter() {
  // Without player data the character with number 0 is asked for. If no template comes back, the
  // method leaves an earlier character, the camera and the respawn monitor as they are.
  const Ref<SceneObject> original =
      GetPvpPrefab(DataManager::PlayerData ? DataManager::PlayerData->SelectedCharacterId : 0);
  if (!original) return;
  if (character_) Destroy(character_);  // left by a start that failed half way
  character_ = Instantiate(original);
  if (Owner().GetScene()) Owner().GetScene()->Add(character_);
  if (const auto camera = GameplayCamera::Instance()) camera->target = character_;
  if (playerRespawnMonitor) playerRespawnMonitor->SetPlayerInstance(character_->Get<PlayerInstance>());
}

// ---- what analytics knows ----

void GameplayManager::SetTrackingChapterId(int chapterId) { TrackingGameplayContext::SetChapterId(chapterId); }
void GameplayManager::SetTrackingBiomeId(int biomeId) {
  TrackingGameplayContext::SetBiomeId(biomeId);
  const std::pair place(TrackingGameplayContext::ChapterId, biomeId);
  // The exchange stores the new place and compares the old one. In chapter 1, the first blow in
  // biome 3 sends "1/3", further blows there send nothing, and one in biome 4 sends "1/4". A new
  // chapter alone is sent with the next call for a biome.
  if (std::exchange(toldPlace_, place) == place) return;  // every blow comes here
  TrackingService::SetUserProperty("current_chapter_biome",
                                   Format("{0}/{1}", TrackingGameplayContext::ChapterId, biomeId));
}
void GameplayManager::SetTrackingCampMonsterId(int campMonsterId) {
  TrackingGameplayContext::SetCampMonsterId(campMonsterId);
}

void GameplayManager::SetTrackingContext(int chapterId, int biomeId, int campMonsterId) {
  TrackingGameplayContext::SetContext(chapterId, biomeId, campMonsterId);
}
void GameplayManager::ResetTrackingContext() { TrackingGameplayContext::Reset(); }

void GameplayManager::Follow(const EnemyBase& enemy) {
  // An enemy's RegionID serves as the camp and its MapID as the biome.
  SetTrackingCampMonsterId(enemy.RegionID);
  SetTrackingBiomeId(enemy.MapID);
}
void GameplayManager::OnEnemyDealDamage(Ref<EnemyBase> enemy, float, bool, DamageType) {
  if (enemy) Follow(*enemy);
}
void GameplayManager::OnPlayerDealDamage(Ref<IDamageable> target, float, bool, DamageType) {
  // Targets that are not enemies leave the context as it was.
  if (const auto enemy = target.As<EnemyBase>()) Follow(*enemy);
}

}  // namespace game
