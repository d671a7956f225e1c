/*
 * Looks at intervals for the bonfire zone with the highest bonus around the character and keeps
 * one HealthRegen modifier on its stats while it is there. Refresh compares the find with
 * activeZone_ and goes through Leave before Enter, so two bonuses never add up. Moving from one
 * zone to another therefore tells listeners false, then true.
 */
#include "player/health/bonfire_regen_detector.h"

#include <utility>

#include "combat/bonfire_regen_zone.h"
#include "combat/stats/character_stats.h"
#include "core/class_pool_extensions.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/gameplay_event_manager.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_manager.h"

COMPONENT(game::BonfireRegenDetector)

namespace game {

void BonfireRegenDetector::OnCreated() {
  if (!stats) stats = Get<CharacterStats>();
}

void BonfireRegenDetector::OnEnabled() {
  nextCheckTime_ = 0;
  Refresh();
}

void BonfireRegenDetector::OnUpdate() {
  if (Time::Now() < nextCheckTime_) return;
  nextCheckTime_ = Time::Now() + checkInterval;
  Refresh();
}

void BonfireRegenDetector::Refresh() {
  const auto best = FindBestZone();
  // No zone then and none now is enough only if no modifier is left; otherwise Leave still has one
  // to take off.
  if (best == activeZone_ && (best || !activeModifier_)) return;
  Leave();
  if (best && stats) Enter(best);
}

Ref<BonfireRegenZone> BonfireRegenDetector::FindBestZone() const {
  Ref<BonfireRegenZone> best;
  for (const auto& zone : BonfireRegenZone::ActiveZones()) {
    // Both sides are squared, which spares a root. With RadiusSqr 25, a centre 3 and 4 units away
    // gives 25 and still counts as inside.
    if (!zone || (zone->WorldPosition() - Position()).SquaredLength() > zone->RadiusSqr()) continue;
    // On equal bonuses the earlier zone in the list stays.
    if (!best || zone->RegenBonus() > best->RegenBonus()) best = zone;
  }
  return best;
}

void BonfireRegenDetector::Enter(Ref<BonfireRegenZone> zone) {
  if (!std::exchange(tutorialHandled_, true)) CompleteTutorial();
  activeZone_ = zone;
  activeModifier_ = ClassPoolExtensions::Get<StatModifier>();
  activeModifier_->Init(StatType::HealthRegen, zone->ModifierType(), zone->RegenBonus(), -1, this);
  stats->AddModifier(activeModifier_);
  GameplayEventManager::OnPlayerEnterABonfire(true);
}

void BonfireRegenDetector::Leave() {
  activeZone_ = nullptr;
  // The field is emptied before anyone is told, so a second Leave finds nothing to release twice.
  // The stats let go of the modifier before the pool may hand it out again.
  const auto modifier = std::exchange(activeModifier_, nullptr);
  if (!modifier) return;
  if (stats) stats->RemoveModifier(modifier);
  ClassPoolExtensions::Release(modifier);
  GameplayEventManager::OnPlayerEnterABonfire(false);
}

// Who finds a bonfire needs no lesson about it.
void BonfireRegenDetector::CompleteTutorial() {
  const auto tutorials = TutorialManager::Instance();
  if (tutorials && tutorials->IsTutorialCompleted(TutorialType::TutBonfire)) return;
  DataManager::SetTutorialCompleted(TutorialType::TutBonfire);
  if (tutorials && tutorials->CurrentTutorialType == TutorialType::TutBonfire)
    tutorials->NotifyTutorialCompleted(TutorialType::TutBonfire);
  GameEvents::OnTutorialCompleted(TutorialType::TutBonfire);
}

}  // namespace game
