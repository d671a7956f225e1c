/*
 * Shows the quests of one period as a sorted grid under a bar of points, and follows quest events
 * while the tab is open. InitTab in the base class leads to Listen and Fill; after that, events
 * lead to RefreshUI or to a new Fill. RefreshUI redraws the rows where they stand and decides
 * whether the bar jumps, fills or waits. A claim goes the longer way: OnQuestClaimed starts
 * FlyStars, the last flight to land calls FillBar, and the end of the fill sorts the rows again.
 */
#include "progression/quests/screens/repeated_quest_tab.h"

#include <algorithm>
#include <climits>

#include "config/assets/quest_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/quests/data_manager_quests.h"
#include "progression/quests/quest_rules.h"
#include "progression/quests/repeated_quests.h"
#include "progression/quests/screens/main_quest_tab.h"
#include "save/records/quest_save_data.h"
#include "ui/items/reward_effect_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::QuestItemUI)
COMPONENT(game::QuestGridScroll)
COMPONENT(game::RepeatedQuestTabUI)

namespace game {
namespace {

// Claimable, begun, untouched, claimed.
int PriorityOf(const Saved<QuestProgressData>& progress) {
  if (!progress) return 2;
  // Asked before IsCompleted, so a quest with both flags goes to the end and not to the top.
  if (progress->IsClaimedNormal) return 3;
  if (progress->IsCompleted) return 0;
  return progress->Progress > 0 ? 1 : 2;
}

}  // namespace

// ---- a quest ----

void QuestItemUI::OnCreated() { Get<QuestCard>()->OnClaim.Add(this, &QuestItemUI::OnClaimClicked); }

void QuestItemUI::SetData(const QuestData* const& data) {
  // OnQuestClaimed finds its row by comparing this pointer, so it must be the address of the
  // config entry and not of a copy.
  quest_ = data;
  const auto progress = RepeatedQuests::Of(_isDaily)->GetProgress(quest_->ID);
  const auto look = progress && progress->IsClaimedNormal ? QuestCard::Look::Claimed
                    : IsClaimable(progress)               ? QuestCard::Look::Claimable
                                                          : QuestCard::Look::Open;
  Get<QuestCard>()->Show(*quest_, progress ? progress->Progress : 0, look);
}

void QuestItemUI::OnClaimClicked() { RepeatedQuests::Of(_isDaily)->ClaimAllRewards(); }

// ---- all of them ----

void RepeatedQuestTabUI::Listen(Subscriptions& heard) {
  heard.Add(GameEvents::OnQuestProgressUpdated, this, &RepeatedQuestTabUI::RefreshUI);
  heard.Add(GameEvents::OnQuestCompleted, this, &RepeatedQuestTabUI::RefreshUI);
  heard.Add(GameEvents::OnQuestClaimed, this, &RepeatedQuestTabUI::OnQuestClaimed);
  heard.Add(GameEvents::OnQuestGroupClaimed, this, &RepeatedQuestTabUI::RefreshUI);
  // A reset can change the rows and their order, so it fills the tab anew; the subscriptions stay
  // as they are.
  heard.Add(GameEvents::OnDailyWeeklyQuestReset, this, &RepeatedQuestTabUI::Fill);
  heard.Add(GameEvents::OnLanguageChanged, this, &RepeatedQuestTabUI::RefreshUI);
}

void RepeatedQuestTabUI::HideTab() {
  QuestTab::HideTab();
  // InitTab passes through here as well, so a fill left from the last opening does not go on
  // writing to the bar.
  filling_.Cancel();
}

void RepeatedQuestTabUI::Fill() {
  if (!RepeatedQuests::Of(isDaily)) return;
  // With this value RefreshUI takes its branch for points that have not risen and shows them at
  // once. If stars are still in flight, the std::min in FillBar copes with it.
  shownPoints_ = INT_MAX;  // the bar begins where it stands
  // Comes before RefreshUI, which hands the points on to these items.
  MakeMilestones();
  ShowGround();
  ShowQuests();
  RefreshUI();
  ShowTimeLeft();
  _questGrid->JumpTo(0);
}

void RepeatedQuestTabUI::ShowQuests() {
  const auto quests = RepeatedQuests::Of(isDaily);
  std::vector<const QuestData*> rows;
  for (const QuestData& quest : quests->Quests())
    if (RepeatedQuests::IsQuestAvailable(quest)) rows.push_back(&quest);
  // The ID settles equal priorities, so the order does not depend on the sort. Quest 8 completed
  // (0), quest 3 untouched (2) and quest 5 claimed (3) come out as 8, 3, 5.
  std::ranges::sort(rows, {}, [&](const QuestData* quest) {
    return std::pair(PriorityOf(quests->GetProgress(quest->ID)), quest->ID);
  });
  Start(_questGrid->Initialize(std::move(rows)));
}

void RepeatedQuestTabUI::ShowGround() {
  const auto& groups = Config().GetQuestGroups();
  const auto& icons = Config().QuestIconConfigSO;
  if (groups.empty() || !icons || !imgagecurrentMapStageBG) return;
  // Must be a valid index: a negative one would become a huge size_t.
  const auto chapter = static_cast<size_t>(MainQuestTabUI::FindActiveGroupIndex(groups));
  if (const Ref<Sprite> ground = icons->GetGroupBackground(groups[chapter].GroupID))
    imgagecurrentMapStageBG->SetSprite(ground);
}

void RepeatedQuestTabUI::ShowTimeLeft() {
  // Set by GetRemainingSeconds, and read only when that returned true.
  int64_t seconds;
  const auto quests = RepeatedQuests::Of(isDaily);
  const bool isKnown = quests && quests->GetRemainingSeconds(seconds);
  _timerText->Owner().Parent()->SetActive(isKnown);
  if (!isKnown) return;
  // 93784 seconds give 1 day, 2 hours, 3 minutes and 4 seconds; the daily text leaves the day out.
  const int64_t days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60, rest = seconds % 60;
  _timerText->SetText(
      TextUtility::InOwnUnits(isDaily ? Format("{0:D2}H {1:D2}M {2:D2}S", hours, minutes, rest)
                                      : Format("{0}D {1:D2}H {2:D2}M {3:D2}S", days, hours, minutes, rest)));
}

// ---- the bar ----

const std::vector<MilestoneRewardData>& RepeatedQuestTabUI::Milestones() const {
  return RepeatedQuests::Of(isDaily)->Milestones();
}

void RepeatedQuestTabUI::MakeMilestones() {
  // The items outlive a closed tab, so a later Fill makes no second set.
  if (!milestoneItems_.empty()) return;
  for (int index = 0; index < std::ssize(Milestones()); ++index) {
    milestoneItems_.push_back(index ? Instantiate(_milestoneTemplate, _milestoneTemplate->Owner().Parent())
                                    : _milestoneTemplate);
    milestoneItems_.back()->Setup(index, isDaily);
  }
}

// With milestones at 20, 50 and 100 a share is 33.3. 35 points lie halfway from 20 to 50, so the
// result is 33.3 + 16.7 = 50. Beyond the last milestone it stays at 100. The milestones must be in
// ascending order.
float RepeatedQuestTabUI::GetVisualProgress(float points, const std::vector<MilestoneRewardData>& milestones) {
  if (milestones.empty() || points <= 0) return 0;
  const auto max = static_cast<float>(milestones.back().RequiredPoints);
  const float share = max / static_cast<float>(milestones.size());
  float start = 0, previous = 0;
  for (const MilestoneRewardData& milestone : milestones) {
    const auto required = static_cast<float>(milestone.RequiredPoints);
    // Points are above previous whenever this is reached, so the divisor can't be zero, even with
    // two equal milestones.
    if (points <= required) return start + share * std::clamp((points - previous) / (required - previous), 0.0f, 1.0f);
    start += share, previous = required;
  }
  return max;
}

void RepeatedQuestTabUI::RefreshUI() {
  _questGrid->UpdateVisibleItems(true);
  const int points = RepeatedQuests::Of(isDaily)->GetActivityPoints();
  // Points gained meanwhile are not lost, as FillBar reads the total afresh when the last flight
  // lands.
  if (starFlights_ > 0) return;  // they bring the points
  // Only a rise is animated. Equal or fewer points, as after a reset, stop a running fill and are
  // shown at once.
  if (shownPoints_ < points) return FillBar();
  filling_.Cancel();
  shownPoints_ = points;
  ShowPoints(static_cast<float>(points));
}

void RepeatedQuestTabUI::ShowPoints(float points) {
  if (Milestones().empty()) return;
  const int max = Milestones().back().RequiredPoints;
  _activityProgressSlider->SetMaxValue(static_cast<float>(max));
  // The slider runs from 0 to max in even shares while the text keeps the true number: it can read
  // 35/100 with the bar at 50.
  _activityProgressSlider->SetValue(GetVisualProgress(points, Milestones()));
  _activityProgressText->SetText(FormatLocal("{0}/{1}", RoundHalfToEven(points), max));
  for (const auto& milestone : milestoneItems_) milestone->RefreshState(points);
}

void RepeatedQuestTabUI::FillBar() {
  const int points = RepeatedQuests::Of(isDaily)->GetActivityPoints();
  const auto from = static_cast<float>(std::min(shownPoints_, points)), to = static_cast<float>(points);
  // Holds the goal from the start, so a refresh during the fill compares with the goal and not
  // with what is drawn.
  shownPoints_ = points;
  filling_.Cancel();
  // The duration is 0.03 a point and at least 0.1: 20 points take 0.6, a single one 0.1. Rows are
  // sorted at the end, so a claimed quest keeps its place until then.
  filling_ = Tween(from, to, std::max(0.1f, (to - from) * 0.03f))
                 .With(Ease::OutQuad)
                 .EndsWith(this)
                 .OnEnd([this] { ShowQuests(); })
                 .Run([this](float value) { ShowPoints(value); });
}

// ---- claiming ----

bool RepeatedQuestTabUI::HasClaimableAll() const {
  const auto quests = RepeatedQuests::Of(isDaily);
  return quests && quests->HasClaimableAll();
}

void RepeatedQuestTabUI::OnQuestClaimed(int questId) {
  const QuestData* const quest = RepeatedQuests::Of(isDaily)->GetQuestConfig(questId);
  // A quest of the other period is not found here and is left to its own tab.
  if (!quest) return;
  const auto& rows = _questGrid->PoolItems();
  const auto row = std::ranges::find_if(rows, [&](const Ref<QuestItemUI>& item) {
    return item->Owner().IsActiveInScene() && item->CurrentData() == quest;
  });
  // Goes before RefreshUI, which has to see the raised starFlights_, or the bar would fill ahead
  // of the stars. A quest without an active row sends them from the middle of the tab's own
  // object.
  Start(FlyStars(row == rows.end() ? Owner().Position() : RectTransform::Of((*row)->Owner())->WorldCenter(),
                 quest->ActivityPointReward));
  RefreshUI();
}

Task<> RepeatedQuestTabUI::FlyStars(Vector3 start, int points) {
  constexpr int Fewest = 5;
  ++starFlights_;
  const Ref<SceneObject> self(Owner());
  if (const auto effects = RewardEffectManager::Instance())
    co_await effects->PlayExplosionAnimAsync(_starTemplate, start, _starTargetIcon->WorldCenter(), self,
                                             std::max(points / 2, Fewest));
  // The tab may be gone after the wait, so self is asked before any member is touched. Of several
  // flights only the last fills the bar.
  if (self && --starFlights_ == 0) FillBar();
}

}  // namespace game
