/*
 * Decides which screens are open to the player and remembers which ones were announced. Unlock
 * stores a flag for each screen, and IsTaughtBy accepts that flag in place of a completed
 * tutorial. This concerns shop and inventory; game modes and battle pass go by their own
 * conditions and ignore it.
 */
#include "progression/features.h"

#include <algorithm>
#include <initializer_list>

#include "engine/base/format.h"
#include "engine/device/preferences.h"
#include "kinds/tutorial_type.h"
#include "modes/mode_ui.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/tutorials/tutorial_manager.h"
#include "ui/layer_type.h"

namespace game {
namespace {

// The stored key contains the name of the screen, so renaming a LayerType value would orphan the
// flags already saved.
std::string KeyOf(LayerType screen) { return Format("UnlockFeature_{0}", NameOf(screen)); }

bool IsTaughtBy(std::initializer_list<TutorialType> tutorials, LayerType screen) {
  // One completed tutorial of the list is enough, not all of them.
  return !TutorialManager::AreLessonsGiven() || Preferences::GetInt(KeyOf(screen)) == 1 ||
         std::ranges::any_of(tutorials, DataManager::IsTutorialCompleted);
}

}  // namespace

bool Features::IsUnlocked(LayerType screen) {
  using enum TutorialType;
  constexpr int LevelWithModes = 4;
  switch (screen) {
    case LayerType::Shop: return IsTaughtBy({TutOpenChest}, screen);
    case LayerType::Inventory: return IsTaughtBy({TutUpgradeSlot, TutMerge, TutEquipWeapon}, screen);
    // Level 4 opens the modes for good; below it they count as open only while one is.
    case LayerType::GameMode: return ModeUI::IsAnyOpen() || DataManager::GetCurrentLevel() >= LevelWithModes;
    case LayerType::BattlePass: {
      const auto battlePass = BattlePassManager::Instance();
      return battlePass && battlePass->IsBattlePassUnlocked();
    }
    default: return false;
  }
}

bool Features::Unlock(LayerType screen) {
  const std::string key = KeyOf(screen);
  if (Preferences::GetInt(key) == 1) return false;
  Preferences::SetInt(key, 1);
  // Written out at once, so that a sudden end of the game doesn't bring the same announcement
  // again.
  Preferences::Flush();
  return true;
}

}  // namespace game
