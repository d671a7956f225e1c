/*
 * Shows the first main quest whose reward is not taken yet, and turns a touch into a claim or into
 * the screen, mode or camera ride that helps with it. ShowCurrentQuest chooses quest_, RefreshUI
 * draws it, and game events call one or the other. The badges are worked out apart from that by
 * RefreshNotify, which looks at all quests. During a claim isClaiming_ keeps the events from
 * changing the quest before the panel has slid out.
 */
#include "progression/quests/screens/quest_hud.h"

#include <algorithm>

#include "collection/pets/screens/pet_layer.h"
#include "collection/relics/screens/relic_layer.h"
#include "config/config_holder.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "economy/shop/boosts.h"
#include "economy/shop/shop_layer.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "modes/mode_ui.h"
#include "player/auto_play/auto_play_ui.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/features.h"
#include "progression/quests/quest_manager.h"
#include "progression/quests/quest_rules.h"
#include "progression/quests/quest_texts.h"
#include "progression/quests/quest_way.h"
#include "progression/quests/repeated_quests.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/quest_save_data.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"
#include "ui/text_utility.h"

COMPONENT(game::QuestHUDSlideAnim)
COMPONENT(game::QuestHUDUI)

namespace game {

// ---- the panel's motion ----

void QuestHUDSlideAnim::OnCreated() {
  if (!_panelToAnimate) _panelToAnimate = Get<RectTransform>();
  // Read once, before the first slide. Both slides aim at places reckoned from it, so one that is
  // broken off doesn't shift the panel for good.
  restX_ = _panelToAnimate->AnchoredPosition().x;
}

Task<> QuestHUDSlideAnim::SlideToAsync(float targetX) {
  motion_.Cancel();
  const Ref<RectTransform> panel = _panelToAnimate;
  // Starts from where the panel is now, not from its rest, so a slide that replaces another goes
  // on without a jump.
  motion_ = Tween(panel->AnchoredPosition().x, targetX, _slideDuration)
                .With(Ease::OutQuad)
                .EndsWith(panel)
                .Run([panel](float x) {
                  // The height is read anew at each step, so that only x belongs to the slide.
                  panel->SetAnchoredPosition({x, panel->AnchoredPosition().y});
                });
  // The wait is on a copy, since a later slide may put another handle into motion_ meanwhile.
  const TweenHandle motion = motion_;
  co_await motion.Ended();
}

Task<> QuestHUDSlideAnim::SlideOutAndBackAsync() {
  co_await SlideOutAsync();
  co_await SlideInAsync();
}

// ---- what there is to do ----

namespace {

bool HasClaimableQuest() {
  bool isWaiting = false;
  Config().ForEachQuest(
      [&](const QuestData& quest) { isWaiting |= IsClaimable(DataManager::GetOrCreateMainQuestProgress(quest.ID)); });
  return isWaiting;
}
bool HasClaimableGroupBonus() {
  return std::ranges::any_of(Config().GetQuestGroups(), [](const QuestGroupData& group) {
    // A group without a bonus never counts, whatever the player's data says of it.
    return !group.CompletionBonusRewards.empty() && DataManager::CanClaimGroupBonus(group.GroupID);
  });
}
bool HasClaimableRepeated(bool isDaily) {
  const auto quests = RepeatedQuests::Of(isDaily);
  return quests && quests->HasClaimableAll();
}

Vector3 PlayerPosition() {
  const auto player = PlayerInstance::Instance();
  return player ? player->Owner().Position() : Vector3();
}

void ShowWayTo(const QuestData& quest) {
  constexpr float Journey = 1.5f, Stay = 1.5f;
  const auto camera = GameplayCamera::Instance();
  const std::optional<Vector3> place = camera ? QuestWay::FirstStepTo(quest) : std::nullopt;
  // This has to come before the lock: without a place no ride starts, and the screen would be
  // blocked for nothing.
  if (!place) return;
  if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Lock(GameplayCamera::LookAtLock);
  Start(camera->PlayCutscene(*place, {}, Journey, Stay));
}

// What has not opened yet does so at a bonfire, where a lesson leads.
bool IsOpen(LayerType screen) {
  // A locked screen answers false in either case; the hint about the fire is shown only while a
  // lesson is active.
  if (Features::IsUnlocked(screen)) return true;
  if (TutorialManager::AreLessonsGiven() && TutorialManager::Instance()->IsTutorialActive())
    LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("tutorial_news_at_fire"));
  return false;
}

// Else the shop would show him nothing but what takes his gems.
bool IsAnyBoostFree() {
  if (DataManager::HasAnyClaimableFreeStatProduct()) return true;
  const std::string wait = WhenBoostsAreFree();
  // An empty text means that the time of the next free boost can't be told, so the player hears
  // why instead.
  LayerManager::Instance()->ShowFeedbackLayer(wait.empty() ? TextUtility::WhyTimeIsUnknown() : wait);
  return false;
}

// The rewards were granted: here one sees them.
void DropBeside(const RewardItems& rewards) {
  const auto drops = RewardDropManager::Instance();
  if (!drops) return;
  const Vector2 aside = Random::InsideCircle();
  // The random point gives only the direction, the distance is fixed at 2: {0.3, 0.4} becomes
  // {0.6, 0.8}, and the drop lies {1.2, 1.6} from the player, at his height.
  drops->DropRewardsVisualOnly(rewards, PlayerPosition() + Vector3{aside.x, 0, aside.y}.Normalized() * 2);
}

}  // namespace

// ---- the panel ----

const QuestData* QuestHUDUI::FindNextQuest() {
  // The order in the config is the order of the chain. Both loops go by reference, because the
  // quest's address is handed out and kept in quest_; that of a copy would dangle.
  for (const QuestGroupData& group : Config().GetQuestGroups())
    for (const QuestData& quest : group.Quests) {
      const auto progress = DataManager::GetOrCreateMainQuestProgress(quest.ID);
      // A quest that has no progress record counts as unclaimed.
      if (!progress || !progress->IsClaimedNormal) return &quest;
    }
  return nullptr;
}

void QuestHUDUI::OnCreated() {
  claimButton->onClick.Add(this, &QuestHUDUI::OnClaimClicked);
  inProgressButton->onClick.Add(this, &QuestHUDUI::OnInProgressClicked);
  if (showMainQuestButton) showMainQuestButton->onClick.Add(this, &QuestHUDUI::OnShowMainQuestClicked);
  GameEvents::OnQuestProgressUpdated.Add(this, &QuestHUDUI::OnQuestProgressed);
  GameEvents::OnQuestCompleted.Add(this, &QuestHUDUI::OnQuestCompleted);
  GameEvents::OnQuestClaimed.Add(this, &QuestHUDUI::OnQuestClaimed);
  GameEvents::OnQuestGroupClaimed.Add(this, &QuestHUDUI::RefreshNotify);
  GameEvents::OnDailyWeeklyQuestReset.Add(this, &QuestHUDUI::RefreshNotify);
  GameEvents::OnTutorialStarted.Add(this, &QuestHUDUI::OnTutorialStarted);
  GameEvents::OnHideLayer.Add(this, &QuestHUDUI::OnHideLayer);
  // The texts are set as finished strings, so a new language needs them written again.
  GameEvents::OnLanguageChanged.Register({this, 1, [this](const std::string&) { RefreshUI(); }});
  ShowCurrentQuest();
}

void QuestHUDUI::OnStarted() {
  RefreshUI();  // by now it is known who needs no hand
  RefreshNotify();
}

void QuestHUDUI::ShowCurrentQuest() {
  const QuestData* const next = FindNextQuest();
  // A dismissed hint stays away as long as the quest is the same; only another quest brings it
  // back.
  if (std::exchange(quest_, next) != next) isHintDismissed_ = false;
  RefreshUI();
}

void QuestHUDUI::RefreshUI() {
  const auto quests = QuestManager::Instance();
  // Exactly one of the three states below is on: coming soon without a quest, else completed or in
  // progress. While there is no QuestManager a quest passes for one in progress.
  const bool isComplete = quest_ && quests && quests->GetQuestState(quest_->ID) == QuestState::Completed;
  comingSoonObj->SetActive(!quest_);
  inProgressState->SetActive(quest_ && !isComplete);
  completedState->SetActive(isComplete);
  // The hint is for beginners: it needs a KillEnemy quest of group 1, not complete and not touched
  // yet, and no lesson that leads the player.
  focusIndicatorObj->SetActive(quest_ && !isComplete && !isHintDismissed_ && TutorialManager::IsPlayerOnHisOwn() &&
                               quest_->QuestType == QuestType::KillEnemy && Config().GetQuestGroupID(quest_->ID) == 1);
  questIconImage->Owner().SetActive(quest_);
  if (!quest_) return;
  questIconImage->SetSprite(PictureOf(*quest_));
  questDescriptionText->SetText(DescriptionOf(*quest_));
  const auto progress = DataManager::GetOrCreateMainQuestProgress(quest_->ID);
  progressText->SetText(
      FormatLocal("{0:N0}/{1:N0}", ProgressOf(*quest_, progress ? progress->Progress : 0), quest_->TargetCount));
}

void QuestHUDUI::RefreshNotify() {
  // The story's own badge tells of quests and group bonuses alone, while the common one also
  // lights for the daily and weekly quests. So a finished daily quest lights only the second.
  const bool isStoryWaiting = HasClaimableQuest() || HasClaimableGroupBonus();
  if (storyNotifyObj) storyNotifyObj->SetActive(isStoryWaiting);
  if (notifyObj) notifyObj->SetActive(isStoryWaiting || HasClaimableRepeated(true) || HasClaimableRepeated(false));
}

// A tutorial is over, or was given up: the player is on his own again.
void QuestHUDUI::OnHideLayer(LayerType layerType) {
  if (layerType == LayerType::Tutorial) RefreshUI();
}

void QuestHUDUI::OnQuestProgressed(int questId) {
  if (quest_ && quest_->ID == questId) RefreshUI();
}
void QuestHUDUI::OnQuestCompleted(int questId) {
  OnQuestProgressed(questId);
  RefreshNotify();
}
void QuestHUDUI::OnQuestClaimed(int questId) {
  RefreshNotify();
  // A claim made elsewhere changes the panel at once. One made here leaves that to
  // ClaimSlideAsync, which changes the quest while the panel is out of sight.
  if (quest_ && quest_->ID == questId && !isClaiming_) ShowCurrentQuest();
}

// ---- touches ----

// The next quest comes in with the panel, while the rewards fall beside the player.
Task<> QuestHUDUI::ClaimSlideAsync() {
  const auto quests = QuestManager::Instance();
  if (!quest_ || isClaiming_ || !quests) co_return;
  // Set before ClaimReward, since the claimed event may come from within that call. It also turns
  // away a second touch while the panel slides out.
  isClaiming_ = true;
  const QuestData& claimed = *quest_;
  const bool isPaid = quests->ClaimReward(claimed.ID, false);
  // A refused claim drops nothing, but the panel slides all the same and comes back with whatever
  // quest is next then.
  if (isPaid) DropBeside(claimed.NormalRewards);
  // The panel may be destroyed during the wait, so no member may be touched after it until this
  // has been tested.
  const Ref<QuestHUDUI> self(this);
  co_await _slideAnim->SlideOutAsync();
  if (!self) co_return;
  ShowCurrentQuest();
  // Cleared before the panel slides in, so that the next quest, if it is complete already, can be
  // claimed while it is still coming.
  isClaiming_ = false;
  co_await _slideAnim->SlideInAsync();
}

void QuestHUDUI::OnInProgressClicked() {
  if (!quest_) return;
  // Remembered as well as hidden, for the next RefreshUI would otherwise switch the hint on again.
  isHintDismissed_ = true;
  focusIndicatorObj->SetActive(false);
  switch (quest_->QuestType) {
    case QuestType::KillEnemy:
    case QuestType::KillAnyEnemy:
    case QuestType::KillAnyBoss:
    // These are done out in the world, so the camera shows the place instead of a screen opening.
    case QuestType::FarmStat: return ShowWayTo(*quest_);
    case QuestType::UpgradeSlot:
      if (IsOpen(LayerType::Inventory)) LayerManager::Instance()->ShowInventoryLayer({});
      return;
    case QuestType::Merge:
      if (IsOpen(LayerType::Inventory)) LayerManager::Instance()->ShowMergeEquipmentLayer();
      return;
    case QuestType::OpenChestShop:
      if (!IsOpen(LayerType::Shop)) return;
      LayerManager::Instance()->ShowShopLayer();
      return GameEvents::GoToChestTab();
    case QuestType::BuyFreeShopStat:
      if (!IsOpen(LayerType::Shop) || !IsAnyBoostFree()) return;
      LayerManager::Instance()->ShowShopLayer();
      // The layer is used as soon as it is fetched, so it has to be shown first; the pets and
      // relics below keep the same order.
      return LayerManager::Instance()->GetLayer(LayerType::Shop).As<ShopLayer>()->GoToFreeBoost();
    case QuestType::PlayTower: return void(ModeUI::Enter(GameModeType::TowerClimbing));
    case QuestType::PlayPetEvent: return void(ModeUI::Enter(GameModeType::EssenceHunt));
    case QuestType::PlayTimeMinutes:
      // Without a connection the auto play screen is not opened, and he is shown the way to play
      // by himself.
      if (GameConfig::NoInternet()) return ShowWayTo(*quest_);  // his own hand counts, too
      return AutoPlayUI::OpenScreen();
    case QuestType::OpenPetEgg:
      LayerManager::Instance()->ShowPetLayer();
      return LayerManager::Instance()->GetLayer(LayerType::PetLayer).As<PetLayer>()->GoToEggs();
    case QuestType::UpgradePet: return LayerManager::Instance()->ShowPetLayer();
    case QuestType::DigTreasure:
      LayerManager::Instance()->ShowRelicLayer();
      return LayerManager::Instance()->GetLayer(LayerType::RelicLayer).As<RelicLayer>()->GoToDigging();
    case QuestType::UpgradeRelic: return LayerManager::Instance()->ShowRelicLayer();
    case QuestType::None:
    case QuestType::Login: return;
  }
}

void QuestHUDUI::OnShowMainQuestClicked() { LayerManager::Instance()->ShowMainQuestLayer(); }

}  // namespace game
