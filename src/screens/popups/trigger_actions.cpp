#include "screens/popups/trigger_actions.h"

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "economy/offers/timed_offer_service.h"
#include "engine/base/format.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/device/preferences.h"
#include "kinds/tutorial_type.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "screens/popups/rating_layer.h"
#include "ui/layer_manager.h"
#include "world/gates/cutscene_camera_manager.h"

namespace game {

// ---- the offer ----
static std::string Today() {
  const int64_t ahead = Clock::LocalOffsetSeconds(Clock::UtcSeconds());
  return Format("{0:yyyyMMdd}", Moment{Clock::UtcTicks() + ahead * TicksPerSecond});
}

std::string StarterPackTriggerAction::LastDayKey() const { return Format("StarterPack_LastShownDate_{0}", packId_); }

bool StarterPackTriggerAction::CanTrigger() {
  constexpr TutorialType OpenTheBag[] = {TutorialType::TutUpgradeSlot, TutorialType::TutEquipWeapon,
                                         TutorialType::TutMerge};
  const auto& products = Config().IAPProductSO;
  return products && products->GetIAPProductByPackID(packId_) && TimedOfferService::CanExpose(packId_) &&
         std::ranges::any_of(OpenTheBag, DataManager::IsTutorialCompleted) &&
         Preferences::GetText(LastDayKey()) != Today();
}

void StarterPackTriggerAction::Execute() {
  const auto layers = LayerManager::Instance();
  if (!layers || !TimedOfferService::CanExpose(packId_)) return;
  Preferences::SetText(LastDayKey(), Today());
  Preferences::Flush();
  layers->ShowStarterPackLayer("popup");
}

// ---- the rating ----

RatingTriggerAction::RatingTriggerAction() {
  GameEvents::OnBossFirstKill.Add(this, &RatingTriggerAction::OnBossFirstKill);
}

void RatingTriggerAction::OnBossFirstKill(int) {
  if (wasShown_ || Preferences::GetInt(RatingLayer::ShownKey) == 1) return;
  isPending_ = true;
  Start(CheckSoon());
}

// Whatever else the victory shows comes first.
Task<> RatingTriggerAction::CheckSoon() {
  for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
  if (const auto popups = UIAutoTriggerManager::Instance()) popups->CheckAndTriggerAll();
}

void RatingTriggerAction::Execute() {
  if (const auto cutscenes = CutsceneCameraManager::Instance(); cutscenes && cutscenes->IsPlayingCutscene()) {
    cutscenes->OnUnlockCutsceneComplete.Remove(this, &RatingTriggerAction::OnCutsceneOver);
    cutscenes->OnUnlockCutsceneComplete.Add(this, &RatingTriggerAction::OnCutsceneOver);
    return;
  }
  isPending_ = false;
  wasShown_ = true;
  const auto layers = LayerManager::Instance();
  if (layers && Preferences::GetInt(RatingLayer::ShownKey) != 1) layers->ShowRatingLayer();
}

void RatingTriggerAction::OnCutsceneOver() {
  if (const auto cutscenes = CutsceneCameraManager::Instance())
    cutscenes->OnUnlockCutsceneComplete.Remove(this, &RatingTriggerAction::OnCutsceneOver);
  if (const auto popups = UIAutoTriggerManager::Instance()) popups->CheckAndTriggerAll();
}

}  // namespace game
