/*
 * Fills the shop's lists and keeps tabs and scrolling in step. Chests and boosts have a list each,
 * unless both references name the same one; then the boosts stand below the chests in it.
 * LoadBoosts notes in sectionStarts_ where each section begins, and GoTo and FollowScroll read
 * that, so rows and starts have to be renewed together. A new map or language loads the goods
 * again, while the red dot and the countdown are refreshed apart from them.
 */
#include "economy/shop/shop_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "economy/shop/chest_shop_item.h"
#include "engine/base/register.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "progression/tutorials/tutorial_manager.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ShopLayer)

namespace game {

constexpr float JumpSeconds = 0.1f;

void ShopLayer::OnCreated() {
  LayerBase::OnCreated();
  tabs->OnChosen.Add(this, &ShopLayer::OnTabChosen);
  // Only a shared list has to tell the tabs which goods are in view.
  if (IsOneList()) _statsRecycler->OnStartIndexChanged.Add(this, &ShopLayer::FollowScroll);
}

void ShopLayer::RegisterEvents() {
  Listen(GameEvents::GoToChestTab, &ShopLayer::GoToChestTab);
  Listen(GameEvents::GoToAtkTab, &ShopLayer::GoToAtkTab);
  Listen(GameEvents::GoToDefTab, &ShopLayer::GoToDefTab);
  Listen(GameEvents::GoToHpTab, &ShopLayer::GoToHpTab);
  Listen(GameEvents::OnMapDataChanged, &ShopLayer::LoadShopData);
  Listen(GameEvents::OnLanguageChanged, &ShopLayer::LoadShopData);
  Listen(GameEvents::OnChangeShopNotify, &ShopLayer::RefreshNotifyState);
  Listen(GameEvents::OnServerTimeSynced, &ShopLayer::RefreshNotifyState);  // also when a day begins
  EverySecond(&ShopLayer::UpdateFreeRewardTimeText);
}

void ShopLayer::InitLayer() {
  const auto tutorials = TutorialManager::Instance();
  if (tutorials && tutorials->CurrentTutorialType == TutorialType::TutOpenChest)
    tabs->Show(static_cast<int>(ShopTabType::Chest));
  RefreshNotifyState();
  LoadShopData();
}

// ---- what it sells ----

void ShopLayer::LoadShopData() {
  // The layout is settled first because BuildChestTabData measures the window.
  Layout::Rebuild(*Get<RectTransform>());
  if (!IsOneList()) _chestRecycler->Initialize(BuildChestTabData());
  LoadBoosts();
  _chestRecycler->JumpToIndex(0);
}

// It begins where something is free, so that nobody seeks what the red dot promises.
void ShopLayer::LoadBoosts() {
  BoostRows boosts(DataManager::GetCurrentLevel(), *_statsRecycler);
  if (IsOneList()) boosts.PutBelow(BuildChestTabData());
  // Copied after PutBelow, so that the starts count the chests above the boosts.
  std::ranges::copy(boosts.starts, sectionStarts_);
  const int free = boosts.FindFree();
  // This has to be read before the rows are moved into the list. If row 5 is free and row 4 is a
  // banner, the jump goes to 4 and the heading stays in sight.
  const bool isBelowBanner = free > 0 && boosts.rows[static_cast<size_t>(free) - 1]->CellType == CellType::BannerItem;
  _statsRecycler->Initialize(std::move(boosts.rows));
  _statsRecycler->JumpToIndex(0);
  // Above 0 leaves out both -1, for nothing free, and row 0, to which the list has just jumped.
  if (free > 0 && !_statsRecycler->IsSeenWhole(free)) _statsRecycler->JumpToIndex(isBelowBanner ? free - 1 : free);
}

void ShopLayer::OnTabChosen(int tab) {
  const bool isForBoosts = tab == static_cast<int>(ShopTabType::Stats);
  if (IsOneList()) return isForBoosts ? GoToAtkTab() : GoToChestTab();
  if (isForBoosts) LoadBoosts();
}

void ShopLayer::FollowScroll(int row) {
  // While a tab's own jump is under way, the rows that pass by must not switch the tabs.
  if (_statsRecycler->IsSmoothScrolling()) return;
  const bool isAmongBoosts = row >= sectionStarts_[static_cast<int>(BoostSection::Attack)];
  tabs->Show(static_cast<int>(isAmongBoosts ? ShopTabType::Stats : ShopTabType::Chest));
}

// A few chests share the whole window; more of them are scrolled. With boosts below them they leave those in sight.
std::vector<RecyclerRow> ShopLayer::BuildChestTabData() const {
  const auto& chests = Config().ChestDataSO;
  if (!chests) return {};
  constexpr float AtOnce = 2, Gaps = 30;
  const float least = _chestRecycler->GetHeightData(CellType::ChestItem);
  // A window 1030 high gives each chest (1030 - 30) / 2 = 500, unless the cell's own height is
  // more. In a shared list the share is 0, so the own height counts.
  const float share = IsOneList() ? 0 : (_chestRecycler->ScrollRect->Viewport()->Height() - Gaps) / AtOnce;
  std::vector<RecyclerRow> rows;
  for (const ChestData& chest : chests->ChestDataList)
    rows.push_back(std::make_shared<ShopChestData>(chest.ChestID, std::max(least, share)));
  return rows;
}

// ---- finding something ----

void ShopLayer::GoToChestTab() {
  tabs->Show(static_cast<int>(ShopTabType::Chest));
  _chestRecycler->SmoothScrollToIndex(0, JumpSeconds);
}
void ShopLayer::GoToFreeBoost() {
  tabs->Show(static_cast<int>(ShopTabType::Stats));
  // Loading is also what seeks the free boost: it ends with the jump there.
  LoadBoosts();
}
void ShopLayer::GoTo(BoostSection section) {
  tabs->Show(static_cast<int>(ShopTabType::Stats));
  // Until boosts are first loaded all starts are 0, the top of the list.
  _statsRecycler->SmoothScrollToIndex(sectionStarts_[static_cast<int>(section)], JumpSeconds);
}

void ShopLayer::RefreshNotifyState() { _exchangeNotifyObj->SetActive(DataManager::HasAnyClaimableFreeStatProduct()); }

void ShopLayer::UpdateFreeRewardTimeText() { _rewardFreeTimeText->SetText(WhenBoostsAreFree()); }

// ---- how it opens ----

void LayerManager::ShowShopLayer() {
  OpenForTutorial<ShopLayer>(LayerType::Shop);
  ShowTopbarLayer();
}

}  // namespace game
