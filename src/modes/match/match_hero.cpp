/*
 * Prepares the hero for a mode, holds and revives him, and takes back what the mode gave him. The
 * hero is looked up anew in each call, and without one nothing is done to him. The only thing kept
 * between calls is bonus_, which Enter sets and Leave removes. Enter and Revive both go through
 * Refresh, while LetGo undoes Hold.
 */
#include "modes/match/match_hero.h"

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "core/game_events.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/health/hearth_regenation_module.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/combo/player_combat_controller.h"

namespace game {

void MatchHero::Enter(const Ref<SceneObject>& place, const std::vector<EquipmentStatBonus>& bonuses) {
  // Takes off the bonus of an earlier visit, so that two never add up and the handle to the old
  // one isn't lost.
  TakeBonus();
  const auto hero = PlayerInstance::Instance();
  if (!hero) return;
  if (place && hero->MovementController) {
    hero->MovementController->TeleportTo(place->Position(), place->Rotation());
    // Without this the camera would still be at the place he came from.
    if (const auto camera = GameplayCamera::Instance()) camera->SnapToTarget();
  }
  constexpr float ForGood = -1;
  if (hero->Buffs && !bonuses.empty())
    bonus_ = hero->Buffs->Apply<StatBuffFromConfig>(ForGood, [&](auto& buff) { buff.Configure(bonuses); });
  // Comes after the bonus, so that his health is set with the bonus already applied.
  Refresh();
}

void MatchHero::Refresh(float health) {
  const auto hero = PlayerInstance::Instance();
  if (!hero || !hero->Health) return;
  if (hero->CombatController) hero->CombatController->ResetCombatRuntimeState();
  if (hero->AutoAttackController) hero->AutoAttackController->ResetAutoAttackRuntimeState();
  // A share, not points: 0.5 asks for half, and the default of 1 for all of it.
  hero->Health->ResetHealthPercentage(health);
  hero->ChangeState(PlayerCharacterState::Active);
}

void MatchHero::Revive(float health) {
  constexpr float Around = 5, Force = 10;
  Refresh(health);
  const auto hero = PlayerInstance::Instance();
  if (!hero) return;
  if (hero->MovementController) hero->MovementController->PushEnemyAroundAway(Around, Force);
  // Told last: whoever listens finds him active again and the enemies already pushed away.
  GameplayEventManager::OnPlayerRevive(hero);
}

void MatchHero::Protect() {
  const auto hero = PlayerInstance::Instance();
  if (hero && hero->Health) hero->Health->BeginInvincibility();
}

// Neither thumb nor keys nor auto play move him, and no wound of his closes.
static void LetAct(PlayerInstance& hero, bool mayHe) {
  // Each part is checked by itself, so a hero who lacks one still has the others switched.
  if (hero.AutoAttackController) hero.AutoAttackController->SetAutoCombatState(mayHe);
  if (hero.MovementController) hero.MovementController->SetActiveMovement(mayHe);
  if (hero.Buffs) hero.Buffs->SetEnabled(mayHe);
  if (const auto healing = hero.Get<HearthRegenationModule>()) healing->SetEnabled(mayHe);
}

void MatchHero::Hold() {
  // Ends a drag of the thumb that is still going on, before his movement is switched off.
  GameEvents::OnInterruptJoystickInput();
  Protect();
  if (const auto hero = PlayerInstance::Instance()) LetAct(*hero, false);
}

void MatchHero::LetGo() {
  const auto hero = PlayerInstance::Instance();
  if (!hero) return;
  // Switches on all that Hold switched off; the invincibility from Protect is ended separately
  // below.
  LetAct(*hero, true);
  if (hero->Health) hero->Health->EndInvincibility();
}

void MatchHero::Leave() { TakeBonus(); }

void MatchHero::TakeBonus() {
  const auto hero = PlayerInstance::Instance();
  // Emptied before the checks, so the handle is given up even when the hero is gone, and a second
  // call finds nothing to remove. MatchMode relies on that when it leaves again on its
  // destruction.
  const auto bonus = std::exchange(bonus_, nullptr);
  if (bonus && hero && hero->Buffs) hero->Buffs->RemoveBuff(bonus);
}

}  // namespace game
