/*
 * Runs a match between two teams of heroes who play by themselves. Starting heals, places and
 * drives both sides; while the match runs, each update looks for the newly dead, gives the other
 * side a point and starts a routine that brings the fallen back after a delay. The list of counted
 * dead is shared by the update and that routine. Resetting ends the routines, clears the scores
 * and halts the fighters.
 */
#include "devtools/yards/pvp_game_master.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_agent.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/health/player_health_ui.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"

COMPONENT(game::PvPGameMaster)

namespace game {
namespace {

// Those that are there.
template <class Action>
void ForEach(const Team& team, Action action) {
  for (const auto& player : team.players)
    if (player) action(*player);
}

// Picks anew on each call, so two heroes may get the same point. Without points it gives the
// hero's own position, and he starts where he stands or comes back where he fell.
Vector3 PlaceOf(const Team& team, const PlayerInstance& player) {
  return team.respawnPoint.empty() ? player.Position() : Random::Pick(team.respawnPoint)->Position();
}

void LetFight(PlayerInstance& player, const Team& others) {
  const auto driver = player.Get<PlayerPvPFarmController>();
  if (!driver) return;
  driver->SetAssignedOpponents(others.players);
  driver->StartFarming();
}

}  // namespace

void PvPGameMaster::OnCreated() {
  for (const Team* team : {&team1, &team2})
    ForEach(*team, [&](PlayerInstance& player) {
      // The copy holds the whole team, so the hero himself is then taken out of it.
      player.Allies = team->players;
      std::erase(player.Allies, Ref<PlayerInstance>(player));
    });
}

void PvPGameMaster::OnStarted() {
  if (startButton) startButton->onClick.Add(this, &PvPGameMaster::StartGame);
  if (resetButton) resetButton->onClick.Add(this, &PvPGameMaster::ResetGame);
  UpdateUI();
}

void PvPGameMaster::SetupHealthBar() {
  for (const auto& [team, color] : {std::pair{&team1, Team1HPColor}, {&team2, Team2HPColor}})
    ForEach(*team, [&](PlayerInstance& player) {
      if (player.HealthUI) player.HealthUI->SetHealthBarColor(color);
    });
}

void PvPGameMaster::UpdateUI() {
  for (const Team* team : {&team1, &team2})
    if (team->scoreText) team->scoreText->SetText(std::to_string(team->score));
}

void PvPGameMaster::SnapPlayerToPosition(PlayerInstance& player, Vector3 position) {
  const auto body = player.Get<CharacterMover>();
  const auto agent = player.Get<NavAgent>();
  // Remembered before the switch, so that an agent that was off stays off after the move.
  const bool isLed = agent && agent->IsEnabled();
  if (body) body->SetEnabled(false);
  if (isLed) agent->SetEnabled(false);
  // Mover and agent are off while the position is written, so neither steers the hero during the
  // jump.
  player.Owner().SetPosition(position);
  if (isLed) agent->Warp(position), agent->SetEnabled(true);
  if (body) body->SetEnabled(true);
}

// ---- the match ----

void PvPGameMaster::StartGame() {
  isRunning_ = true;
  counted_.clear();
  Prepare(team1, team2);
  Prepare(team2, team1);
}

void PvPGameMaster::Prepare(const Team& team, const Team& others) {
  ForEach(team, [&](PlayerInstance& player) {
    player.Health->ResetHealth();
    player.ChangeState(PlayerCharacterState::Active);
    SnapPlayerToPosition(player, PlaceOf(team, player));
    if (player.AutoAttackController) player.AutoAttackController->SetAutoCombatState(true);
    LetFight(player, others);
  });
}

void PvPGameMaster::OnUpdate() {
  if (!isRunning_) return;
  CountFallen(team1, team2);
  CountFallen(team2, team1);
}

void PvPGameMaster::CountFallen(const Team& team, Team& others) {
  ForEach(team, [&](PlayerInstance& player) {
    const Ref<PlayerInstance> fallen(player);
    // A hero lies dead over many updates, and only the first may score. With a delay of 3 seconds
    // and 60 updates a second, that is about 180 updates for one point.
    if (!player.IsDead() || std::ranges::find(counted_, fallen) != counted_.end()) return;
    counted_.push_back(fallen);
    ++others.score;
    UpdateUI();
    // The place is picked at the fall, not after the wait. The team is passed by reference, which
    // holds over the wait because it is a member of this component.
    StartRoutine(Respawn(fallen, PlaceOf(team, player), others));
  });
}

Task<> PvPGameMaster::Respawn(Ref<PlayerInstance> fallen, Vector3 place, const Team& others) {
  co_await Seconds(respawnDelay);
  // He may have been destroyed during the wait.
  if (!fallen) co_return;
  SnapPlayerToPosition(*fallen, place);
  fallen->Health->ResetHealth();
  fallen->ChangeState(PlayerCharacterState::Active);
  GameplayEventManager::OnPlayerRevive(fallen);
  LetFight(*fallen, others);
  // From here on his next death counts again.
  std::erase(counted_, fallen);
}

void PvPGameMaster::ResetGame() {
  isRunning_ = false;
  team1.score = team2.score = 0;
  counted_.clear();
  // Ends the respawns that still wait, so none sets a hero fighting after the reset.
  StopRoutines();
  UpdateUI();
  Stop(team1), Stop(team2);
}

void PvPGameMaster::Stop(const Team& team) {
  ForEach(team, [&](PlayerInstance& player) {
    if (player.AutoAttackController) player.AutoAttackController->SetAutoCombatState(false);
    if (const auto driver = player.Get<PlayerPvPFarmController>()) driver->StopFarming();
    player.Health->ResetHealth();
    SnapPlayerToPosition(player, PlaceOf(team, player));
  });
}

}  // namespace game
