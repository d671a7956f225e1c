// The chain of main quests, one chapter at a time: the strip of chapters, the quests of the chosen one, and what all of
// them together bring.
#pragma once
#include <vector>

#include "engine/screen/scroll_view.h"
#include "progression/quests/screens/main_quest_group_item.h"
#include "progression/quests/screens/quest_card.h"
#include "progression/quests/screens/quest_tab.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

struct QuestRowData {
  const QuestData* Quest;
  bool IsLocked;  // an earlier one comes first
};

class MainQuestRowUI : public Component, public IGridItem<QuestRowData> {
 public:
  void SetData(const QuestRowData& data) override;
  void OnCreated() override;

 private:
  void OnClaimNormal();
  const QuestData* quest_ = nullptr;
};
class MainQuestGridScroll : public VirtualGridScroll<QuestRowData, MainQuestRowUI> {};

class MainQuestTabUI : public QuestTab {
 public:
  bool HasClaimableAll() const override;
  void ClaimAll();

  // Where a quest waits to be claimed, else the first chapter with something to do.
  static int FindActiveGroupIndex(const std::vector<QuestGroupData>& groups);
  static bool IsGroupAvailable(int groupIndex);  // later ones can be looked at

  void OnCreated() override;

 protected:
  void Listen(Subscriptions& heard) override;
  void Fill() override;

 private:
  const QuestGroupData* CurrentGroup() const;
  void OnGroupChosen(int groupIndex);
  void NavigateToGroup(int groupIndex);
  void ShowGroups();
  void ScrollToGroup();
  void ShowQuests();
  void ShowBonus();
  void Refresh();
  void RefreshRows() { questGrid->UpdateVisibleItems(true); }
  void OnQuestClaimed(int questId);
  void OnClaimBonusClicked();

  Ref<Text> titleText;  // the chapter's name, where the screen has room for it
  Ref<Button> claimAllButton;
  Ref<ScrollView> groupScroll;
  Ref<MainQuestGroupItem> groupItemTemplate, comingSoonGroupItem;  // in the strip
  Ref<MainQuestGridScroll> questGrid;

  Ref<SceneObject> groupBonusContainer;
  Ref<RewardGroupUI> groupBonusRewardUI;
  Ref<Button> claimGroupBonusButton;
  Ref<Text> groupBonusStatusText, _groupProgressText;
  Ref<Slider> _groupProgressSlider;
  Ref<Image> _groupBonusIcon;
  Ref<Sprite> _bonusIncompleteSprite, _bonusClaimableSprite, _bonusClaimedSprite;
  DESCRIBE(MainQuestTabUI, titleText, claimAllButton, groupScroll, groupItemTemplate, comingSoonGroupItem, questGrid,
           groupBonusContainer, groupBonusRewardUI, claimGroupBonusButton, groupBonusStatusText, _groupProgressText,
           _groupProgressSlider, _groupBonusIcon, _bonusIncompleteSprite, _bonusClaimableSprite, _bonusClaimedSprite)
  std::vector<Ref<MainQuestGroupItem>> groupItems_;
  int currentGroupIndex_ = 0;
};

}  // namespace game
