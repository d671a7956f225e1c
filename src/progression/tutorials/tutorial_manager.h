// Decides which tutorial a player sees, and when: the most important one of those whose time has come, as soon as no
// other screen is open.
//
//   if (const auto tutorials = TutorialManager::Instance()) tutorials->CheckTutorialTriggerState();
//
// What each of them waits for stands in tutorial_triggers.h; what it shows is a TutorialBase of the screen "Tutorial".
// Nothing in the game calls RefreshOpenChestTutorialTriggerState yet.
#pragma once
#include <set>
#include <vector>

#include "core/mono_singleton.h"
#include "core/subscriptions.h"
#include "engine/base/task.h"
#include "kinds/tutorial_type.h"

namespace game {

enum class LayerType;
class PlayerHealth;
struct WeaponEquipData;

struct TutorialRule {
  game::TutorialType TutorialType = game::TutorialType::None;
  int Priority = 0;  // the highest is shown; of equal ones the first
  std::vector<game::TutorialType> RequiredCompletedTutorials;
  bool CanWait = false;  // until the pause after the last one is over
  DESCRIBE(TutorialRule, TutorialType, Priority, RequiredCompletedTutorials, CanWait)
};

class TutorialManager : public MonoSingleton<TutorialManager> {
 public:
  // False where there are none, and for who checks the game for a store: what they open is open.
  static bool AreLessonsGiven();
  // The first lessons are over, and none points at anything: what leads to a quest may.
  static bool IsPlayerOnHisOwn();

  // ---- what is going on ----
  TutorialType CurrentTutorialType = TutorialType::None;  // the one that is shown; only the manager changes it
  bool IsTutorialActive() const { return CurrentTutorialType != TutorialType::None; }
  bool IsTutorialCompleted(TutorialType type) const;
  bool IsInStartGameTutorial() const;  // one of those that every new player sees first

  // ---- what may begin one ----
  void CheckTutorialTriggerState();  // looks at all triggers
  void RefreshOpenChestTutorialTriggerState() { Refresh({TutorialType::TutOpenChest}); }
  void NotifyTutorialTrigger(TutorialType type) { SetTutorialTriggerState(type, true); }
  void SetTutorialTriggerState(TutorialType type, bool isTriggered);  // false also ends it, if it is shown

  // ---- for those who show them ----
  void NotifyTutorialCompleted(TutorialType type);  // saved already
  void NotifyTutorialClosed() { CurrentTutorialType = TutorialType::None; }

  void OnUpdate() override;

 protected:
  void OnInstanceCreated() override;

 private:
  void Refresh(std::initializer_list<TutorialType> types);
  void OnOwnedEquipmentChanged();
  void OnWeaponEquiped(const WeaponEquipData& weapon);
  void OnUpgradeStoneChange() { Refresh({TutorialType::TutUpgradeSlot}); }
  void OnHealthChanged(float);
  void OnMergeEquipment();
  void OnShowLayer(LayerType layerType);
  void OnHideLayer(LayerType layerType);
  void LearnedByDoing(TutorialType type);

  void CheckAndShowTutorial();
  Task<> ShowAfterCutscene();
  bool CanShowTutorial(const TutorialRule& rule) const;
  TutorialType GetNextTutorialToShow() const;
  void DismissCurrentTutorial();
  Task<> Pause();

  std::vector<TutorialRule> tutorialRules;
  float bonfireTriggerHpPercentage = 0.5f;
  float pause = 40;  // seconds, in which the player is left to play
  DESCRIBE(TutorialManager, tutorialRules, bonfireTriggerHpPercentage, pause)
  Subscriptions heard_;
  std::set<TutorialType> triggeredTutorials_;
  Ref<PlayerHealth> observedPlayerHealth_;
  bool isPause_ = false;
  CancelSource pauses_;
};

}  // namespace game
