/*
 * Shows the main quest chain one chapter at a time: the strip of chapters, the quests of the
 * chosen one and its bonus. Everything is drawn from the config and the saved progress around
 * currentGroupIndex_. Fill and a click on a chapter go through NavigateToGroup, which also
 * scrolls; game events mostly go to Refresh, which redraws in place. Claims are made through
 * QuestManager or DataManager first, and rewards are shown once these accept.
 */
#include "progression/quests/screens/main_quest_tab.h"

#include <algorithm>

#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/screen/layout_groups.h"
#include "engine/text/local_format.h"
#include "playerdata/quests/data_manager_quests.h"
#include "progression/quests/quest_chest_chain_handler.h"
#include "progression/quests/quest_manager.h"
#include "progression/quests/quest_rules.h"
#include "save/records/quest_save_data.h"
#include "ui/text_utility.h"

COMPONENT(game::MainQuestRowUI)
COMPONENT(game::MainQuestGridScroll)
COMPONENT(game::MainQuestTabUI)

namespace game {
namespace {

Saved<QuestProgressData> Progress(const QuestData& quest) {
  return DataManager::GetOrCreateMainQuestProgress(quest.ID);
}
bool IsOpen(const QuestData& quest) {
  const auto progress = Progress(quest);
  // A quest without a record is neither open nor complete, so it does not hold back the chapters
  // after it.
  return progress && !progress->IsCompleted;
}
bool IsBegun(const QuestData& quest) { return IsOpen(quest) && Progress(quest)->Progress > 0; }
bool IsWaiting(const QuestData& quest) { return IsClaimable(Progress(quest)); }

int CountComplete(const QuestGroupData& group) {
  return static_cast<int>(std::ranges::count_if(group.Quests, [](const QuestData& quest) {
    const auto progress = Progress(quest);
    // Counts quests that are complete, whether or not their reward was taken.
    return progress && progress->IsCompleted;
  }));
}

bool IsBonusWaiting(const QuestGroupData& group) {
  return !group.CompletionBonusRewards.empty() && DataManager::CanClaimGroupBonus(group.GroupID);
}

// The first group with such a quest, else -1.
int FindGroup(const std::vector<QuestGroupData>& groups, bool (*isSought)(const QuestData&)) {
  // A group without quests is never found, as any_of is false for an empty list.
  const auto found = std::ranges::find_if(
      groups, [&](const QuestGroupData& group) { return std::ranges::any_of(group.Quests, isSought); });
  return found == groups.end() ? -1 : static_cast<int>(found - groups.begin());
}

std::string ChapterName(const QuestGroupData& group) {
  return group.GroupName.empty() ? Format("Group {0}", group.GroupID) : group.GroupName;
}

void ShowRewards(const RewardItems& rewards) { QuestChestChainHandler::ShowRewards(rewards, "quest"); }

}  // namespace

// ---- a quest ----

void MainQuestRowUI::OnCreated() { Get<QuestCard>()->OnClaim.Add(this, &MainQuestRowUI::OnClaimNormal); }

void MainQuestRowUI::SetData(const QuestRowData& data) {
  quest_ = data.Quest;
  const auto progress = Progress(*quest_);
  // The order matters: a lock outranks the rest, and a taken normal reward is tested before a
  // waiting one. The VIP flag has no say in this row.
  const auto look = data.IsLocked                           ? QuestCard::Look::Locked
                    : progress && progress->IsClaimedNormal ? QuestCard::Look::Claimed
                    : IsClaimable(progress)                 ? QuestCard::Look::Claimable
                                                            : QuestCard::Look::Open;
  Get<QuestCard>()->Show(*quest_, progress ? progress->Progress : 0, look);
}

void MainQuestRowUI::OnClaimNormal() {
  // The reference is bound to the quest itself, so it still names the claimed one after SetData
  // has pointed quest_ elsewhere.
  const QuestData& quest = *quest_;  // claiming may fill this row anew
  const auto quests = QuestManager::Instance();
  if (quests && quests->ClaimReward(quest.ID, false)) ShowRewards(quest.NormalRewards);
}

// ---- the chain ----

int MainQuestTabUI::FindActiveGroupIndex(const std::vector<QuestGroupData>& groups) {
  // A waiting reward anywhere goes before unfinished quests: if group 0 has an open quest and
  // group 2 a claimable one, the result is 2. With neither, it is the first group.
  for (const auto isSought : {&IsWaiting, &IsOpen})
    if (const int found = FindGroup(groups, isSought); found >= 0) return found;
  return 0;
}

bool MainQuestTabUI::IsGroupAvailable(int groupIndex) {
  const auto& groups = Config().GetQuestGroups();
  const int open = FindGroup(groups, &IsOpen);
  // Chapters are available up to the first that has an open quest: with open at 2, groups 0 to 2
  // pass and 3 does not. When nothing is open, every valid index passes.
  return groupIndex >= 0 && groupIndex < std::ssize(groups) && (open < 0 || groupIndex <= open);
}

const QuestGroupData* MainQuestTabUI::CurrentGroup() const {
  const auto& groups = Config().GetQuestGroups();
  // Null when the index lies past the end, as 0 does with no groups at all. Refresh checks this
  // once for ShowGroups, ShowQuests and ShowBonus, which use the group without asking.
  return currentGroupIndex_ < std::ssize(groups) ? &groups[static_cast<size_t>(currentGroupIndex_)] : nullptr;
}

void MainQuestTabUI::OnCreated() {
  if (claimAllButton) claimAllButton->onClick.Add(this, &MainQuestTabUI::ClaimAll);
  claimGroupBonusButton->onClick.Add(this, &MainQuestTabUI::OnClaimBonusClicked);
}

void MainQuestTabUI::Listen(Subscriptions& heard) {
  // Mere progress redraws the rows alone. Completing a quest can also open a chapter or the bonus,
  // so that takes a full Refresh.
  heard.Add(GameEvents::OnQuestProgressUpdated, this, &MainQuestTabUI::RefreshRows);
  heard.Add(GameEvents::OnQuestCompleted, this, &MainQuestTabUI::Refresh);
  heard.Add(GameEvents::OnQuestClaimed, this, &MainQuestTabUI::OnQuestClaimed);
  heard.Add(GameEvents::OnQuestGroupClaimed, this, &MainQuestTabUI::Refresh);
  heard.Add(GameEvents::OnLanguageChanged, this, &MainQuestTabUI::Refresh);
}

void MainQuestTabUI::Fill() { NavigateToGroup(FindActiveGroupIndex(Config().GetQuestGroups())); }

void MainQuestTabUI::OnGroupChosen(int groupIndex) {
  // Choosing the chapter already shown does nothing, which leaves the list where the player
  // scrolled it.
  if (groupIndex != currentGroupIndex_) NavigateToGroup(groupIndex);
}

void MainQuestTabUI::NavigateToGroup(int groupIndex) {
  // Set before the rest, because Refresh and ScrollToGroup both read it.
  currentGroupIndex_ = groupIndex;
  const QuestGroupData* const group = CurrentGroup();
  if (!group) return;
  Refresh();
  ScrollToGroup();
  // The list opens at the first claimable quest, else at the first one begun, else at the top.
  auto focus = std::ranges::find_if(group->Quests, &IsWaiting);
  if (focus == group->Quests.end()) focus = std::ranges::find_if(group->Quests, &IsBegun);
  questGrid->JumpTo(focus == group->Quests.end() ? 0 : static_cast<int>(focus - group->Quests.begin()));
}

void MainQuestTabUI::Refresh() {
  if (!CurrentGroup()) return;
  ShowGroups();
  ShowQuests();
  ShowBonus();
  if (claimAllButton) claimAllButton->SetInteractable(HasClaimableAll());
}

void MainQuestTabUI::ShowGroups() {
  const auto& groups = Config().GetQuestGroups();
  const Ref<SceneObject> strip(groupScroll->Content()->Owner());
  size_t shown = 0;
  for (int index = 0; index < std::ssize(groups); ++index) {
    const QuestGroupData& group = groups[static_cast<size_t>(index)];
    // Empty groups get no item, so places and indexes drift apart: if group 1 is empty, the second
    // item carries index 2. This is why each item is told its index.
    if (group.Quests.empty()) continue;
    if (shown == groupItems_.size()) {
      // The template itself serves as the first item and is copied for the later ones. Items are
      // reused on the next call, so OnChosen is connected here, once, and not on every redraw.
      groupItems_.push_back(shown ? Instantiate(groupItemTemplate, strip) : groupItemTemplate);
      groupItems_.back()->OnChosen.Add(this, &MainQuestTabUI::OnGroupChosen);
    }
    const Ref<MainQuestGroupItem> item = groupItems_[shown++];
    item->Owner().SetActive(true);
    item->Setup(index, group.GroupID, ChapterName(group));
    item->SetStatus(index == currentGroupIndex_, DataManager::IsGroupBonusClaimed(group.GroupID),
                    !IsGroupAvailable(index));
    item->SetNotify(IsBonusWaiting(group));
  }
  // Items left over from an earlier, longer strip are hidden and kept for reuse.
  for (; shown < groupItems_.size(); ++shown) groupItems_[shown]->Owner().SetActive(false);
  if (comingSoonGroupItem) comingSoonGroupItem->Owner().MoveToFront();
  const std::string& title = CurrentGroup()->GroupName;
  if (titleText) titleText->SetText(title.empty() ? "Main Quest" : TextUtility::GetI2(title));
}

// The chosen one comes to the middle, also the first and the last.
void MainQuestTabUI::ScrollToGroup() {
  if (groupItems_.empty()) return;
  RectTransform& strip = *groupScroll->Content();
  const float view = groupScroll->Viewport()->Width(), first = RectTransform::Of(groupItems_[0]->Owner())->Width();
  // Enough padding for an end item to reach the middle: a view of 1000 and an item of 160 give
  // (1000 - 160) / 2 = 420 on each side. It is never negative, even if the item is wider than the
  // view.
  const int margin = std::max(RoundHalfToEven((view - first) / 2), 0);
  strip.Get<HorizontalLayoutGroup>()->SetPadding({.left = margin, .right = margin});
  // The new padding changes the strip's width and the items' places, so the layout is rebuilt
  // before either is measured.
  Layout::Rebuild(strip);
  const float room = strip.Width() - view;
  const auto item = std::ranges::find(groupItems_, currentGroupIndex_, &MainQuestGroupItem::GroupIndex);
  // Without room there is nothing to scroll, and the division below would fail. A chapter without
  // quests has no item to scroll to.
  if (room <= 0 || item == groupItems_.end()) return;
  const RectTransform& rect = *RectTransform::Of((*item)->Owner());
  // Measured from the strip's left edge, wherever its pivot is.
  const float middle = rect.PointIn(strip, rect.LocalRect().Center()).x - strip.LocalRect().x;
  // Scrolling runs from 0 to 1 over the room: with a view of 1000, a strip of 2000 and an item's
  // middle at 900, it is (900 - 500) / 1000 = 0.4.
  groupScroll->SetHorizontalNormalizedPosition(std::clamp((middle - view / 2) / room, 0.0f, 1.0f));
}

void MainQuestTabUI::ShowQuests() {
  std::vector<QuestRowData> rows;
  bool isLocked = false;
  for (const QuestData& quest : CurrentGroup()->Quests) {
    // The flag rises after the row is added, so the first open quest stays free and open ones
    // behind it are locked. For done, open, open, done only the third is locked.
    rows.push_back({&quest, isLocked && IsOpen(quest)});
    isLocked |= IsOpen(quest);
  }
  Start(questGrid->Initialize(std::move(rows)));
}

void MainQuestTabUI::ShowBonus() {
  const QuestGroupData& group = *CurrentGroup();
  groupBonusContainer->SetActive(!group.CompletionBonusRewards.empty());
  const bool isClaimed = DataManager::IsGroupBonusClaimed(group.GroupID), isWaiting = IsBonusWaiting(group);
  // Claimed is tested first, then waiting; what remains is an unfinished chapter.
  _groupBonusIcon->SetSprite(isClaimed   ? _bonusClaimedSprite
                             : isWaiting ? _bonusClaimableSprite
                                         : _bonusIncompleteSprite);
  const bool isComplete = isClaimed || isWaiting;
  groupBonusStatusText->SetText(TextUtility::GetI2(isComplete ? "ui_quest_bonus_claimed" : "ui_quest_bonus"));
  groupBonusRewardUI->SetRewards(group.CompletionBonusRewards);
  claimGroupBonusButton->Owner().SetActive(isWaiting);

  const int done = CountComplete(group), all = static_cast<int>(group.Quests.size());
  // The progress bar gives way to the claim button while the bonus waits.
  _groupProgressSlider->Owner().SetActive(!isWaiting);
  // At least 1, so that a chapter without quests does not give the slider an empty range; the text
  // below still shows 0/0.
  _groupProgressSlider->SetMaxValue(static_cast<float>(std::max(all, 1)));
  _groupProgressSlider->SetValue(static_cast<float>(done));
  _groupProgressText->SetText(FormatLocal("{0}/{1}", done, all));
}

// ---- claiming ----

bool MainQuestTabUI::HasClaimableAll() const {
  const QuestGroupData* const group = CurrentGroup();
  return group && std::ranges::any_of(group->Quests, &IsWaiting);
}

void MainQuestTabUI::ClaimAll() {
  // Fetched once before the loop: should a claim move the tab to another chapter through
  // OnQuestClaimed, the loop still finishes the chapter it began with.
  const QuestGroupData* const group = CurrentGroup();
  const auto quests = QuestManager::Instance();
  if (!group || !quests) return;
  // Filled only from claims that succeed, then shown together; quests of other chapters are not
  // touched.
  RewardItems rewards;
  for (const QuestData& quest : group->Quests)
    if (IsWaiting(quest) && quests->ClaimReward(quest.ID, false))
      rewards.insert(rewards.end(), quest.NormalRewards.begin(), quest.NormalRewards.end());
  ShowRewards(rewards);
}

void MainQuestTabUI::OnClaimBonusClicked() {
  const QuestGroupData* const group = CurrentGroup();
  // TryClaimGroupBonus comes last in the condition, since it makes the claim and must not run for
  // a bonus that is empty or not yet due.
  if (!group || !IsBonusWaiting(*group) || !DataManager::TryClaimGroupBonus(group->GroupID)) return;
  QuestChestChainHandler::ShowRewards(group->CompletionBonusRewards, "questgroup");
  // The tab listens to this event itself, so its own redraw follows from here.
  GameEvents::OnQuestGroupClaimed();
}

// After the last quest of a chapter the story goes on in the next, though a bonus may wait here.
void MainQuestTabUI::OnQuestClaimed(int) {
  const auto isClaimed = [](const QuestData& quest) {
    const auto progress = Progress(quest);
    return progress && progress->IsClaimedNormal;
  };
  const QuestGroupData* const group = CurrentGroup();
  if (!group) return;
  // The event's quest ID is not used; the state is looked up anew, so it does not matter which
  // quest was claimed.
  const int next = FindActiveGroupIndex(Config().GetQuestGroups());
  // The tab moves on only when each normal reward here is taken. After the last claim in chapter
  // 0, with an open quest in chapter 1, next is 1 and it goes there; with a reward still waiting
  // here it just redraws.
  if (std::ranges::all_of(group->Quests, isClaimed) && next != currentGroupIndex_)
    NavigateToGroup(next);
  else
    Refresh();
}

}  // namespace game
