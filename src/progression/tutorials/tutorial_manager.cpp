/*
 * Keeps the set of tutorials whose time has come and shows the best of them when the screen is
 * free. Game events and the player's health lead to Refresh, which asks TutorialTriggers and
 * updates the set; CheckAndShowTutorial then picks by rule and priority. CurrentTutorialType keeps
 * it to one at a time. A tutorial ends by completion, which is saved and begins a pause, or by
 * dismissal, which saves nothing. Opening or hiding a screen can lead back in here, so state is
 * changed before such calls.
 */
#include "progression/tutorials/tutorial_manager.h"

#include <algorithm>

#include "combat/records/equip_data.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/base/register.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_triggers.h"
#include "ui/layer_manager.h"
#include "world/gates/cutscene_camera_manager.h"

COMPONENT(game::TutorialManager)

namespace game {
namespace {

// The player looks at the world, and at nothing else.
bool IsScreenFree() {
  const auto layers = LayerManager::Instance();
  // Exactly these two layers may be active: a third of whatever kind makes the count 3, and
  // nothing begins.
  return !GameMode::IsAway() && layers && layers->GetActiveLayers().size() == 2 &&
         layers->IsLayerActive(LayerType::HUD) && layers->IsLayerActive(LayerType::Topbar);
}

}  // namespace

bool TutorialManager::AreLessonsGiven() { return HasInstance() && !Config().IsStoreChecking(); }

bool TutorialManager::IsPlayerOnHisOwn() {
  // AreLessonsGiven includes HasInstance, so Instance() is used below only when there is one.
  return !AreLessonsGiven() ||
         (!Instance()->IsTutorialActive() && Instance()->IsTutorialCompleted(TutorialType::TutAttack));
}

void TutorialManager::OnInstanceCreated() {
  pauses_ = CancelSource(EndOf(*this));
  heard_.Add(GameEvents::OnOwnedEquipmentChanged, this, &TutorialManager::OnOwnedEquipmentChanged);
  heard_.Add(GameEvents::OnWeaponEquiped, this, &TutorialManager::OnWeaponEquiped);
  heard_.Add(GameEvents::OnUpgradeStoneChange, this, &TutorialManager::OnUpgradeStoneChange);
  heard_.Add(GameEvents::OnMergeEquipment, this, &TutorialManager::OnMergeEquipment);
  heard_.Add(GameEvents::OnShowLayer, this, &TutorialManager::OnShowLayer);
  heard_.Add(GameEvents::OnHideLayer, this, &TutorialManager::OnHideLayer);
}

// The character may be another one than a moment ago.
void TutorialManager::OnUpdate() {
  const auto player = PlayerInstance::Instance();
  const Ref<PlayerHealth> health = player ? player->Health : nullptr;
  if (health == observedPlayerHealth_) return;
  // The old character's health must be let go before the new one is stored, or its changes would
  // still arrive here.
  if (observedPlayerHealth_)
    observedPlayerHealth_->OnCurrentHealthChanged.Remove(this, &TutorialManager::OnHealthChanged);
  observedPlayerHealth_ = health;
  if (health) health->OnCurrentHealthChanged.Add(this, &TutorialManager::OnHealthChanged);
  // A new character may be hurt already without any change being announced. Without a character
  // the trigger is taken away, and the tutorial ends if it is shown.
  Refresh({TutorialType::TutBonfire});
}

bool TutorialManager::IsTutorialCompleted(TutorialType type) const { return DataManager::IsTutorialCompleted(type); }

bool TutorialManager::IsInStartGameTutorial() const {
  return CurrentTutorialType == TutorialType::TutMove || CurrentTutorialType == TutorialType::TutAttack ||
         CurrentTutorialType == TutorialType::TutBonfire;
}

// ---- triggers ----

void TutorialManager::CheckTutorialTriggerState() {
  using enum TutorialType;
  Refresh({TutMove, TutAttack, TutBonfire, TutOpenChest, TutMerge, TutEquipWeapon, TutUpgradeSlot, TutPetSystem,
           TutRelicSystem, TutEssenceHunt, TutBossRaid, TutArena});
}

void TutorialManager::OnOwnedEquipmentChanged() {
  Refresh({TutorialType::TutMerge, TutorialType::TutEquipWeapon, TutorialType::TutUpgradeSlot});
}

// It asks for nothing else once it is over.
void TutorialManager::OnHealthChanged(float) {
  if (!IsTutorialCompleted(TutorialType::TutBonfire)) Refresh({TutorialType::TutBonfire});
}

// All are looked at before one is shown: the most important one comes first.
void TutorialManager::Refresh(std::initializer_list<TutorialType> types) {
  const TutorialTriggers triggers{.bonfireHealth = bonfireTriggerHpPercentage};
  for (const TutorialType type : types)
    if (!IsTutorialCompleted(type) && triggers.IsItsTime(type))
      triggeredTutorials_.insert(type);
    else
      triggeredTutorials_.erase(type);
  // Ends the shown tutorial only if it was among those just looked at and is no longer due. With a
  // limit of 0.5, health rising from 0.4 to 0.6 closes TutBonfire, while TutMerge would stay open.
  if (std::ranges::find(types, CurrentTutorialType) != types.end() &&
      !triggeredTutorials_.contains(CurrentTutorialType))
    DismissCurrentTutorial();
  else
    CheckAndShowTutorial();
}

// The set is changed directly, without asking TutorialTriggers; TutTeleport can get in only this
// way, as IsItsTime is false for it.
void TutorialManager::SetTutorialTriggerState(TutorialType type, bool isTriggered) {
  if (type == TutorialType::None) return;
  if (isTriggered)
    triggeredTutorials_.insert(type);
  else
    triggeredTutorials_.erase(type);
  if (!isTriggered && type == CurrentTutorialType)
    DismissCurrentTutorial();
  else
    CheckAndShowTutorial();
}

// ---- which one comes next ----

void TutorialManager::CheckAndShowTutorial() {
  if (IsTutorialActive()) return;
  // Several calls during one cutscene each leave a waiting task; the first that shows a tutorial
  // makes the others return above.
  if (CutsceneCameraManager::IsPlayingCutscene()) return Start(ShowAfterCutscene());
  if (!AreLessonsGiven() || !IsScreenFree()) return;
  const TutorialType next = GetNextTutorialToShow();
  if (next == TutorialType::None) return;
  // Set before the event and the screen, since both may lead back here and the nested call must
  // find a tutorial active. TutorialLayer::Refuse needs it too, to have the screen closed through
  // the manager.
  CurrentTutorialType = next;
  DataManager::SetTutorialStarted(next);
  GameEvents::OnTutorialStarted(next);
  // IsScreenFree has already found a LayerManager.
  LayerManager::Instance()->ShowTutorial(next);  // it may be over, and the next one shown, when this returns
}

Task<> TutorialManager::ShowAfterCutscene() {
  const CancelToken end = EndOf(*this);
  co_await Until([] { return !CutsceneCameraManager::IsPlayingCutscene(); }, end);
  CheckAndShowTutorial();
}

bool TutorialManager::CanShowTutorial(const TutorialRule& rule) const {
  // Only rules with CanWait are held back by the pause; the others may follow at once.
  return rule.TutorialType != TutorialType::None && !IsTutorialCompleted(rule.TutorialType) &&
         triggeredTutorials_.contains(rule.TutorialType) && !(rule.CanWait && isPause_) &&
         std::ranges::all_of(rule.RequiredCompletedTutorials, DataManager::IsTutorialCompleted);
}

TutorialType TutorialManager::GetNextTutorialToShow() const {
  const TutorialRule* best = nullptr;
  // A type without a rule here is never shown, even when triggered. With priorities 5, 8 and 8 the
  // first 8 wins, because only a greater one replaces it.
  for (const TutorialRule& rule : tutorialRules)
    if (CanShowTutorial(rule) && (!best || rule.Priority > best->Priority)) best = &rule;
  return best ? best->TutorialType : TutorialType::None;
}

// ---- how one ends ----

// What it leads to is triggered while its screen is still open: it is shown as soon as that has gone.
void TutorialManager::NotifyTutorialCompleted(TutorialType type) {
  CurrentTutorialType = TutorialType::None;
  triggeredTutorials_.erase(type);
  // Refresh also looks for the next tutorial, but the open tutorial screen keeps IsScreenFree
  // false, so normally only the trigger is set.
  if (type == TutorialType::TutMove) Refresh({TutorialType::TutAttack});
  if (type == TutorialType::TutAttack) Refresh({TutorialType::TutBonfire});
  // Comes before the screen is hidden: hiding may look for the next tutorial, and that must find
  // isPause_ set.
  Start(Pause());
  if (const auto layers = LayerManager::Instance()) layers->HideLayer(LayerType::Tutorial);
  CheckAndShowTutorial();
}

Task<> TutorialManager::Pause() {
  // Ends the wait of an earlier pause, which would otherwise lift this one too soon. With 40
  // seconds, a second completion 30 seconds after the first moves the end to 70 seconds after the
  // first.
  const CancelToken nextOne = pauses_.Renew();
  isPause_ = true;
  co_await Seconds(pause, nextOne);
  isPause_ = false;
  CheckAndShowTutorial();
}

void TutorialManager::DismissCurrentTutorial() {
  // Also stops a nested call: hiding the screen below may come back through OnHideLayer, and by
  // then the type is None.
  if (!IsTutorialActive()) return;
  CurrentTutorialType = TutorialType::None;
  const auto layers = LayerManager::Instance();
  // The trigger is not touched here, so a tutorial dismissed because the HUD went can begin again
  // later. After hiding, OnHideLayer looks for the next one; with no screen to hide that has to be
  // done here.
  if (layers && layers->IsLayerActive(LayerType::Tutorial))
    layers->HideLayer(LayerType::Tutorial);
  else
    CheckAndShowTutorial();
}

// Who does it before anybody explained it needs no lesson. While the lesson runs, it notices by itself.
void TutorialManager::OnMergeEquipment() {
  if (CurrentTutorialType != TutorialType::TutMerge) LearnedByDoing(TutorialType::TutMerge);
}
void TutorialManager::OnWeaponEquiped(const WeaponEquipData& weapon) {
  // Other mount modes teach nothing here: the lesson is about floating weapons.
  if (weapon.MountMode == WeaponMountMode::FloatingEquipped && CurrentTutorialType != TutorialType::TutEquipWeapon)
    LearnedByDoing(TutorialType::TutEquipWeapon);
}

// Without its HUD the world is another one, where nothing that a tutorial leads to can be reached. So is a hall.
void TutorialManager::OnHideLayer(LayerType layerType) {
  // The HUD going ends the lesson for now; another screen closing may have been the last thing in
  // the way of one.
  if (layerType == LayerType::HUD || GameMode::IsAway())
    DismissCurrentTutorial();
  else
    CheckAndShowTutorial();
}

void TutorialManager::OnShowLayer(LayerType layerType) {
  if (layerType == LayerType::Topbar) return CheckAndShowTutorial();  // it comes back with the HUD
  if (layerType != LayerType::Teleport) return;
  // Opening the teleport screen completes TutTeleport, whether it was being shown or not.
  if (CurrentTutorialType == TutorialType::TutTeleport) CurrentTutorialType = TutorialType::None;
  LearnedByDoing(TutorialType::TutTeleport);
}

void TutorialManager::LearnedByDoing(TutorialType type) {
  // Keeps the event from going out again each time the player repeats what he knows. Unlike
  // NotifyTutorialCompleted, this begins no pause and looks for no next tutorial.
  if (IsTutorialCompleted(type)) return;
  DataManager::SetTutorialCompleted(type);
  triggeredTutorials_.erase(type);
  GameEvents::OnTutorialCompleted(type);
}

}  // namespace game
