/*
 * Runs the window of quest tabs and defines the calls by which LayerManager opens it and the
 * window of main quests. The tab bar, the opening of the window and outside callers all change
 * pages through SwitchTab, which relies on tabs, pages and badges sharing the index of
 * QuestTabType.
 */
#include "progression/quests/screens/quest_layer.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "progression/quests/screens/repeated_quest_tab.h"
#include "ui/layer_manager.h"

COMPONENT(game::QuestLayer)
COMPONENT(game::MainQuestLayer)

namespace game {

void QuestLayer::OnCreated() {
  LayerBase::OnCreated();
  tabs->OnChosen.Add(this, &QuestLayer::OnTabChosen);
}

void QuestLayer::ShowLayer() {
  LayerBase::ShowLayer();
  // Closing has hidden every page, so the tab that the bar still shows must be started again.
  SwitchTab(static_cast<QuestTabType>(tabs->Shown()));
}

void QuestLayer::RegisterEvents() {
  for (auto* const event :
       {&GameEvents::OnQuestProgressUpdated, &GameEvents::OnQuestCompleted, &GameEvents::OnQuestClaimed})
    Listen(*event, &QuestLayer::RefreshNotifications);
  Listen(GameEvents::OnQuestGroupClaimed, &QuestLayer::RefreshNotifications);
  Listen(GameEvents::OnDailyWeeklyQuestReset, &QuestLayer::RefreshNotifications);
  EverySecond(&QuestLayer::ShowTimeLeft);
}
void QuestLayer::UnRegisterEvents() {
  for (const Ref<QuestTab>& page : pages) page->HideTab();
}

void QuestLayer::SwitchTab(QuestTabType tabType) {
  const auto tab = static_cast<size_t>(tabType);
  // A negative tab becomes a huge number in the cast, so this one test turns away both ends.
  if (tab >= pages.size()) return;
  for (const Ref<QuestTab>& page : pages) page->HideTab();
  tabs->Show(static_cast<int>(tab));
  pages[tab]->InitTab();
  RefreshNotifications();
}

void QuestLayer::RefreshNotifications() {
  // A tab may have an empty badge, but each badge that is set needs a page at the same index.
  for (size_t tab = 0; tab < badges.size(); ++tab)
    if (badges[tab]) badges[tab]->SetActive(pages[tab]->HasClaimableAll());
}

void QuestLayer::ShowTimeLeft() {
  // A page without a countdown fails the cast and is passed over.
  for (const Ref<QuestTab>& page : pages)
    if (const Ref<RepeatedQuestTabUI> repeated = page.As<RepeatedQuestTabUI>()) repeated->ShowTimeLeft();
}

void LayerManager::ShowMainQuestLayer() { Open<MainQuestLayer>(LayerType::MainQuest); }
void LayerManager::ShowQuestLayer() { ShowLayer(LayerType::QuestLayer); }
void LayerManager::ShowQuestLayer(QuestTabType tabType) {
  if (const auto quests = ShowLayer(LayerType::QuestLayer).As<QuestLayer>()) quests->SwitchTab(tabType);
}

}  // namespace game
