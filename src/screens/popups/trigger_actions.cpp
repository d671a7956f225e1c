/*
 * Decides when the starter pack, news of purchases and the rating request may open by themselves.
 * UIAutoTriggerManager asks CanTrigger, queues those that agree and calls Execute later, when
 * nothing blocks the view. Since time passes between the two, Execute checks again whatever may
 * have changed. The rating differs: a boss kill starts a wait, which makes it due and then asks
 * the manager itself.
 */
#include "screens/popups/trigger_actions.h"

#include "config/game_constant.h"
#include "core/game_events.h"
#include "economy/offers/timed_offer_service.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/format.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/device/preferences.h"
#include "kinds/tutorial_type.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/quests/quest_chest_chain_handler.h"
#include "screens/popups/rating_layer.h"
#include "services/purchases.h"
#include "ui/layer_manager.h"
#include "world/gates/cutscene_camera_manager.h"

namespace game {

// ---- the offer ----
static std::string Today() {
  // Shifts UTC by the local offset, so that the day turns at the player's own midnight: 23:30 UTC
  // at one hour ahead is already 00:30 of the next date.
  const int64_t ahead = Clock::LocalOffsetSeconds(Clock::UtcSeconds());
  return Format("{0:yyyyMMdd}", Moment{Clock::UtcTicks() + ahead * TicksPerSecond});
}

std::string StarterPackTriggerAction::LastDayKey() const { return Format("StarterPack_LastShownDate_{0}", packId_); }

bool StarterPackTriggerAction::CanTrigger() {
  // Any one of these lessons is enough.
  constexpr TutorialType OpenTheBag[] = {TutorialType::TutUpgradeSlot, TutorialType::TutEquipWeapon,
                                         TutorialType::TutMerge};
  return TimedOfferService::CanExpose(packId_) && std::ranges::any_of(OpenTheBag, DataManager::IsTutorialCompleted) &&
         Preferences::GetText(LastDayKey()) != Today();
}

void StarterPackTriggerAction::Execute() {
  const auto layers = LayerManager::Instance();
  // The offer may have run out while the action stood in the queue. Returning before the date is
  // written keeps today's showing unspent.
  if (!layers || !TimedOfferService::CanExpose(packId_)) return;
  Preferences::SetText(LastDayKey(), Today());
  Preferences::Flush();
  layers->ShowStarterPackLayer("popup");
}

// ---- purchases that came meanwhile ----

bool PurchaseNewsTriggerAction::CanTrigger() {
  // Appends to what is already held: this can be asked several times before Execute gets its turn,
  // and news taken in an earlier call must not be lost.
  const RewardItems news = Purchases::TakeNews();
  rewards_.insert(rewards_.end(), news.begin(), news.end());
  return !rewards_.empty();
}

void PurchaseNewsTriggerAction::Execute() {
  // The list is emptied as it is handed over, so the next CanTrigger doesn't report the same
  // rewards again.
  QuestChestChainHandler::ShowRewards(CombineRewards(std::exchange(rewards_, {})), "purchase");
}

// ---- the rating ----

RatingTriggerAction::RatingTriggerAction() {
  GameEvents::OnBossFirstKill.Add(this, &RatingTriggerAction::OnBossFirstKill);
}

void RatingTriggerAction::OnBossFirstKill(int) {
  if (wasShown_ || Preferences::GetInt(GameConstant::RatingShownPrefKey) == 1) return;
  // Further first kills during the wait, or while the request is queued, start no second wait;
  // Execute clears the flag.
  if (!std::exchange(isWaiting_, true)) Start(AskAtRest(this));
}

// Neither a fight nor a walk has it, and no enemy is near.
static bool IsAtRest(const PlayerInstance& hero) {
  constexpr float Near = 10;
  const auto enemy = EnemyRegistry::GetNearestEnemy(hero.Position());
  const bool isInDanger = enemy && Distance(enemy->Position(), hero.Position()) < Near;
  return !isInDanger && !hero.IsDead() && !hero.CombatController->IsPerformingAttack() &&
         !hero.AnimationHandler->IsCurrentlyMoving();
}

static bool IsPlayerAtRest() {
  const auto hero = PlayerInstance::Instance();
  // A missing hero counts as at rest. An open layer or a stay in a game mode doesn't.
  return (!hero || IsAtRest(*hero)) && !CutsceneCameraManager::IsPlayingCutscene() &&
         !UIAutoTriggerManager::IsAnyBlockingLayerActive();
}

// Static, with its own reference: the object may go during a wait, so `self` is tested after each
// one before it is used.
Task<> RatingTriggerAction::AskAtRest(Ref<RatingTriggerAction> self) {
  constexpr double Joy = 10, Look = 0.25;  // seconds
  constexpr int Calm = 6;                  // looks in a row
  co_await Seconds(Joy);
  // A look that finds him busy sets the count back to 0. Six good looks at 0.25 s make 1.5 s of
  // calm, so the request comes 11.5 s after the kill at the earliest.
  for (int calm = 0; self && calm < Calm; calm = IsPlayerAtRest() ? calm + 1 : 0) co_await Seconds(Look);
  if (!self) co_return;
  self->isDue_ = true;
  if (const auto popups = UIAutoTriggerManager::Instance()) popups->CheckAndTriggerAll();
}

void RatingTriggerAction::Execute() {
  isWaiting_ = isDue_ = false;
  wasShown_ = true;
  const auto layers = LayerManager::Instance();
  // Read again, as the player may have been to the store since the kill.
  if (layers && Preferences::GetInt(GameConstant::RatingShownPrefKey) != 1) layers->ShowRatingLayer();
}

}  // namespace game
