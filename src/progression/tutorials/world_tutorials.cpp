/*
 * Each tutorial here checks its own condition every frame, or waits in a task, and ends itself
 * through CompleteTutorial. Those that lead somewhere pick a target, then switch between the arrow
 * and a mark depending on whether the target is in view. Their CloseTutorial overrides call the
 * base first and then take down the arrow and marks, so closing halfway leaves no guidance behind.
 */
#include "progression/tutorials/world_tutorials.h"

#include "combat/bonfire_regen_zone.h"
#include "core/game_events.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/register.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "progression/tutorials/tutorial_manager.h"
#include "ui/layer_manager.h"
#include "world/teleports/teleport_tutorial_gate.h"

COMPONENT(game::TutorialMove)
COMPONENT(game::TutorialAttack)
COMPONENT(game::TutorialBonfire)
COMPONENT(game::TutorialTeleport)
COMPONENT(game::TutorialFeature)

namespace game {

// ---- moving ----

void TutorialMove::OnUpdate() {
  constexpr float MoreThanATouch = 0.1f;
  const auto player = PlayerInstance::Instance();
  if (player && player->MovementController && player->MovementController->CurrentMoveAmount() > MoreThanATouch)
    CompleteTutorial();
}

// ---- the first enemy ----

void TutorialAttack::Initialize() {
  // Clears what an earlier run left, so that the goal is looked up afresh.
  hasBegun_ = areMarksShown_ = false;
  goal_ = {};
  Start(Begin());
}

Task<> TutorialAttack::Begin() {
  co_await Seconds(startDelay, UntilClosed());
  // Until the delay is over this flag keeps OnLateUpdate from showing any guidance.
  hasBegun_ = true;
  Say(says);
  Listen(GameEvents::OnAnyMonsterKilled, &TutorialAttack::CompleteTutorial);
}

void TutorialAttack::OnLateUpdate() {
  constexpr float Margin = 0.2f;
  const auto player = GuidedPlayer();
  const auto enemies = EnemiesMonitor::Instance();
  if (!hasBegun_ || !player || !enemies) return;
  // Asked again each frame until a position is found, then kept, so the arrow doesn't swing to
  // another group as the player moves.
  if (!goal_) goal_ = enemies->GetClosestRegionPosition(targetMonsterId, player->Position());
  const bool isSeen = goal_ && IsInView(*goal_, Margin);
  ShowMarks(isSeen);
  if (goal_ && !isSeen)
    PointArrowTo(*goal_);
  else
    HideArrow();
}

void TutorialAttack::ShowMarks(bool areShown) {
  // The exchange stores the new state and yields the old one, so the event goes out only on a
  // change, not every frame. Hiding sends -1 instead of the monster's id.
  if (std::exchange(areMarksShown_, areShown) != areShown)
    GameEvents::OnTutorialExclamationChanged(areShown ? targetMonsterId : -1, areShown);
}

void TutorialAttack::CloseTutorial() {
  TutorialBase::CloseTutorial();
  hasBegun_ = false;
  ShowMarks(false);
  HideArrow();
}

// ---- the fire ----

void TutorialBonfire::OnLateUpdate() {
  constexpr float Margin = -0.1f;
  const auto player = GuidedPlayer();
  if (!player || !player->Health) return;
  const Ref<BonfireRegenZone> fire = Nearest(BonfireRegenZone::ActiveZones());
  // The limit itself counts as hurt: at 0.5, exactly half the health is enough.
  const bool isHurt = player->Health->GetHealthPercentage() <= triggerHpPercentage;
  Say(isHurt && fire ? says : "");
  if (!isHurt || !fire) return way_.End();
  // Both sides are squared: with a radius of 3, a squared distance of 9 or less completes the
  // tutorial.
  if (SquaredDistanceToPlayer(fire->WorldPosition()) <= fire->RadiusSqr()) return CompleteTutorial();
  way_.ShowTo(fire, Margin);
}

void TutorialBonfire::CloseTutorial() {
  TutorialBase::CloseTutorial();
  way_.End();
}

// ---- the portal ----

void TutorialTeleport::Initialize() { isGuiding_ = true; }

void TutorialTeleport::OnLateUpdate() {
  constexpr float Margin = 0.05f;
  if (!isGuiding_ || !GuidedPlayer()) return;
  const Ref<TeleportTutorialGate> gate = Nearest(TeleportTutorialGate::ActiveGates());
  Say(gate ? says : "");
  if (!gate) return way_.End();
  // Beyond the trigger radius the guidance ends and the trigger state is reset, without completing
  // the tutorial.
  if (SquaredDistanceToPlayer(gate->WorldPosition()) > gate->TriggerRadiusSqr()) {
    EndGuide();
    if (const auto tutorials = TutorialManager::Instance())
      tutorials->SetTutorialTriggerState(game::TutorialType::TutTeleport, false);
  } else if (gate->IsPlayerInside()) {
    // This must come before the task starts: with isGuiding_ cleared, the next frame can't start a
    // second one.
    EndGuide();
    Start(OpenTeleportScreen());
  } else {
    way_.ShowTo(gate, Margin);
  }
}

Task<> TutorialTeleport::OpenTeleportScreen() {
  co_await Seconds(showTeleportUIDelay, UntilClosed());
  if (const auto layers = LayerManager::Instance()) layers->ShowTeleportLayer();
  CompleteTutorial();
}

void TutorialTeleport::EndGuide() {
  isGuiding_ = false;
  Say("");
  way_.End();
}

void TutorialTeleport::CloseTutorial() {
  TutorialBase::CloseTutorial();
  EndGuide();
}

// ---- features ----

Task<> TutorialFeature::Announce() {
  // Taken before the wait, so that it stands for this run and not for one begun meanwhile.
  const CancelToken closed = UntilClosed();
  Task<> announcement = CheckAndShowUnlockFeatureAsync(unlocks);
  co_await announcement;
  if (closed.IsCancelled()) co_return;  // another one may run by now
  HideTutorial();
  CompleteTutorial();
}

}  // namespace game
