/*
 * Puts an opponent's figure into the arena from its saved record and lets a controller fight for
 * it. SpawnOpponent clears the last figure, copies a template to the opponent's place, takes off
 * what belongs to a human player, dresses the copy and leaves it waiting. StartFight then wakes
 * its attacks and its driver, and StopAndClear takes everything away again. The figure, its red
 * look and its driver belong together: a successful spawn sets all three, and StopAndClear gives
 * up all three.
 */
#include "modes/arena/arena_spawner.h"

#include "combat/stats/character_stats.h"
#include "engine/base/register.h"
#include "engine/sound/audio_source.h"
#include "engine/space/character_mover.h"
#include "modes/arena/duel_view.h"
#include "modes/game_mode_manager.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/camera/player_camera_occlusion.h"
#include "player/dressing.h"
#include "player/effects/player_attack_range_visualizer.h"
#include "player/health/bonfire_regen_detector.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "save/records/arena_opponent_data.h"
#include "world/gameplay_manager.h"

COMPONENT(game::ArenaSpawn)
COMPONENT(game::ArenaSpawner)

namespace game {
namespace {

// An unknown character gets the prefab of character 3 instead. Without a GameplayManager the
// result is null, and SpawnOpponent then gives up.
Ref<SceneObject> TemplateFor(int character) {
  constexpr int Usual = 3;
  const auto world = GameplayManager::Instance();
  const Ref<SceneObject> own = world ? world->GetPvpPrefab(character) : nullptr;
  return own || !world ? own : world->GetPvpPrefab(Usual);
}

// What listens to the player, looks out for him or hears for him.
void TakeWhatIsThePlayersOwn(PlayerInstance& fighter) {
  // Empty references are passed over, so a template may lack some of these parts.
  const auto remove = [](auto&... parts) { ((parts ? Destroy(parts) : void()), ...); };
  remove(fighter.PlayerCameraOcclusion, fighter.BonfireRegenDetector, fighter.IdleFarmController,
         fighter.PlayerCharacterJoystickInputBridge, fighter.AudioListener);
  // Here the whole object that carries the visualizer is switched off, and nothing is destroyed.
  if (fighter.AttackRangeVisualizer) fighter.AttackRangeVisualizer->Owner().SetActive(false);
}

// Stats and loadout are filled independently: a figure without a loadout still gets its stats.
void Dress(PlayerInstance& fighter, const ArenaOpponentData& opponent) {
  if (fighter.Stats) InfinityHelper::LoadStats(opponent.PlayerStats, *fighter.Stats);
  if (!fighter.Loadout) return;
  InfinityHelper::LoadWeapons(opponent.SlotEquipments, *fighter.Loadout);
  InfinityHelper::LoadPets(opponent.PetSlots, *fighter.Loadout);
  InfinityHelper::LoadRelics(opponent.RelicDatas, *fighter.Loadout);
}

// As a phone shows two fighters best: side by side, and whoever shoots above or below.
Vector3 LineOfFight(const PlayerInstance& fighter) {
  // A range of 3 gives a fight from side to side, 4 or more gives one along the depth of the
  // arena. Without a loadout the range counts as 0, so that too is side to side.
  constexpr float Wide = 4;
  const float range = fighter.Loadout ? fighter.Loadout->GetCurrentMainWeaponRange() : 0;
  return range < Wide ? Vector3::Right() : Vector3::Forward();
}

void LetFight(PlayerInstance& fighter, bool mayIt) {
  if (fighter.AutoAttackController) fighter.AutoAttackController->SetAutoCombatState(mayIt);
}

// At its place, whole and awake, until the fight begins.
void LetWait(PlayerInstance& fighter, const SceneObject& place) {
  LetFight(fighter, false);
  if (fighter.AnimationHandler) fighter.AnimationHandler->EnableSleep(false);
  if (fighter.MovementController) fighter.MovementController->TeleportTo(place.Position(), place.Rotation());
  if (const auto& health = fighter.Health) {
    health->ResetHealth();
    // StartFight does not take this back, so the opponent stays immortal during the fight as well.
    health->IsImmortal = true;
    health->ShowHealthBar(false);
  }
}

}  // namespace

Ref<PlayerInstance> ArenaSpawner::SpawnOpponent(const ArenaOpponentData& opponent) {
  // Clearing comes before all checks: a second spawn replaces the first, and a failed one leaves
  // no old opponent standing.
  StopAndClear();
  const Ref<SceneObject> place = arenaSpawn ? arenaSpawn->OpponentSpawnPoint() : nullptr;
  const Ref<SceneObject> original = place ? TemplateFor(opponent.SelectedCharacterId) : nullptr;
  if (!original) return nullptr;
  const Ref<SceneObject> figure = Instantiate(original, place->Position(), place->Rotation());
  opponent_ = figure->Get<PlayerInstance>();
  // A template without a PlayerInstance is no use here; its copy is destroyed so that it doesn't
  // stay behind in the scene.
  if (!opponent_) return Destroy(figure), nullptr;

  // The hall may be switched off while it fights.
  if (const auto modes = GameModeManager::Instance()) figure->SetParent(modes->Owner());
  if (mark) Instantiate(mark)->SetParent(figure, Keep::Local);
  opponent_->Primary = false;
  TakeWhatIsThePlayersOwn(*opponent_);
  // Has to come before AddDriver, which picks the line of fight by the range of the weapon put on
  // here.
  Dress(*opponent_, opponent);
  LetWait(*opponent_, *place);
  ShowAsOpponent(figure);
  AddDriver(figure);
  return opponent_;
}

void ArenaSpawner::ShowAsOpponent(const Ref<SceneObject>& figure) {
  const Color red{0.85f, 0.1f, 0.06f};  // as its half of the HUD's bar
  look_.Take(*figure);
  look_.Mark(red);
  // Without a view or a hero the figure is still marked red, but the camera is left as it was.
  if (const auto hero = PlayerInstance::Instance(); view && hero) view->Show(hero->Owner(), figure);
}

void ArenaSpawner::AddDriver(const Ref<SceneObject>& figure) {
  driver_ = figure->Add<PlayerPvPFarmController>();
  driver_->lineOfFight = LineOfFight(*opponent_);
  driver_->enableLowHealthRetreat = false;                                             // nobody can fall here
  driver_->anomalyStateMinInterval = 0.25f, driver_->anomalyStateMaxInterval = 0.75f;  // steps that can be seen
  driver_->stationaryTargetPauseDurationMultiplier = 1;
  driver_->SetAssignedOpponent(PlayerInstance::Instance());
  driver_->SetupCharacterController(figure->Get<CharacterMover>());
  driver_->SetNormalLayermask(_normalLayermask);
  driver_->SetAutoFarmLayermask(_autoFarmLayermask);
}

void ArenaSpawner::StartFight() {
  // The driver needs no check of its own: SpawnOpponent returns an opponent only after AddDriver
  // has run, and StopAndClear drops both.
  if (!opponent_) return;
  LetFight(*opponent_, true);
  driver_->StartFarming();
}

void ArenaSpawner::StopAndClear() {
  look_.Restore();  // pets are kept for whoever has them next
  if (view) view->End();
  // The member is emptied before the figure is destroyed, so Opponent() is already null by then,
  // and a second call finds nothing to destroy.
  if (const Ref<PlayerInstance> gone = std::exchange(opponent_, nullptr)) Destroy(Ref<SceneObject>(gone->Owner()));
  driver_ = nullptr;
}

}  // namespace game
