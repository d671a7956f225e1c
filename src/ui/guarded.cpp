/*
 * Builds the message for something that is still closed, and can show it as a feedback popup.
 */
#include "ui/guarded.h"

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {

std::string DefeatFirst(int bossId) {
  // Ids below 1 skip the lookup and, like an unknown or nameless boss, end in the coming-soon
  // text.
  const EnemyData* const boss = bossId > 0 ? Config().GetConfig(bossId) : nullptr;
  return boss && !boss->EnemyName.empty()
             ? TextUtility::GetI2Format("ui_defeatboss", TextUtility::GetI2(boss->EnemyName))
             : TextUtility::GetI2("ui_coming_soon");
}

void TellToDefeatFirst(int bossId) {
  if (const auto layers = LayerManager::Instance()) layers->ShowFeedbackLayer(DefeatFirst(bossId));
}

}  // namespace game
