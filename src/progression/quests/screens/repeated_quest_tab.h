// The quests of a day or a week: what waits to be claimed first, above them the bar of activity points with its chests.
// A claimed quest sends its points as stars to the bar, which then fills.
#pragma once
#include <vector>

#include "engine/base/tween.h"
#include "progression/quests/screens/quest_card.h"
#include "progression/quests/screens/quest_milestone_item.h"
#include "progression/quests/screens/quest_tab.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

class QuestItemUI : public Component, public IGridItem<const QuestData*> {
 public:
  void SetData(const QuestData* const& data) override;
  const QuestData* CurrentData() const { return quest_; }
  void OnCreated() override;

 private:
  void OnClaimClicked();  // all that are complete
  bool _isDaily = true;
  DESCRIBE(QuestItemUI, _isDaily)
  const QuestData* quest_ = nullptr;
};
class QuestGridScroll : public VirtualGridScroll<const QuestData*, QuestItemUI> {};

class RepeatedQuestTabUI : public QuestTab {
 public:
  // Each milestone has the same share of the bar, whatever it takes.
  static float GetVisualProgress(float points, const std::vector<MilestoneRewardData>& milestones);

  void HideTab() override;
  bool HasClaimableAll() const override;
  void ShowTimeLeft();

 protected:
  void Listen(Subscriptions& heard) override;
  void Fill() override;

 private:
  const std::vector<MilestoneRewardData>& Milestones() const;
  void ShowQuests();
  void ShowGround();
  void MakeMilestones();
  void RefreshUI();
  void ShowPoints(float points);
  void OnQuestClaimed(int questId);
  Task<> FlyStars(Vector3 start, int points);
  void FillBar();

  bool isDaily = true;
  Ref<Image> imgagecurrentMapStageBG;  // the land of the main quests
  Ref<Text> _timerText, _activityProgressText;
  Ref<Slider> _activityProgressSlider;
  Ref<QuestMilestoneItemUI> _milestoneTemplate;  // the first of them
  Ref<QuestGridScroll> _questGrid;
  Ref<RectTransform> _starTemplate, _starTargetIcon;
  DESCRIBE(RepeatedQuestTabUI, isDaily, imgagecurrentMapStageBG, _timerText, _activityProgressText,
           _activityProgressSlider, _milestoneTemplate, _questGrid, _starTemplate, _starTargetIcon)
  std::vector<Ref<QuestMilestoneItemUI>> milestoneItems_;
  TweenHandle filling_;
  int shownPoints_ = 0;  // or on the way there
  int starFlights_ = 0;
};

}  // namespace game
