/*
 * Shows or hides a marker object over an enemy when a global event names its type. The marker
 * starts hidden, listens while enabled, and is hidden on enabling once the attack tutorial is
 * done.
 */
#include "enemies/health/enemy_tutorial_indicator.h"

#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "kinds/tutorial_type.h"
#include "playerdata/quests/data_manager_tutorials.h"

COMPONENT(game::EnemyTutorialIndicator)

namespace game {

void EnemyTutorialIndicator::OnCreated() {
  enemy_ = Get<EnemyBase>();
  if (indicatorObject) indicatorObject->SetActive(false);
}

void EnemyTutorialIndicator::OnEnabled() {
  GameEvents::OnTutorialExclamationChanged.Add(this, &EnemyTutorialIndicator::OnTutorialIndicatorChanged);
  if (indicatorObject && DataManager::IsTutorialCompleted(TutorialType::TutAttack)) indicatorObject->SetActive(false);
}

void EnemyTutorialIndicator::OnDisabled() {
  GameEvents::OnTutorialExclamationChanged.Remove(this, &EnemyTutorialIndicator::OnTutorialIndicatorChanged);
}

void EnemyTutorialIndicator::OnTutorialIndicatorChanged(int enemyId, bool show) {
  constexpr int Nobody = -1;
  if (!indicatorObject || !enemy_) return;
  // Other types are ignored, so a marker keeps its state when another kind is named. -1 matches
  // whatever the type and hides: (-1, true) gives false.
  if (enemyId == enemy_->GetEnemyType() || enemyId == Nobody) indicatorObject->SetActive(show && enemyId != Nobody);
}

}  // namespace game
