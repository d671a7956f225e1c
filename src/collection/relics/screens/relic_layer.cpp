/*
 * Fills the lists of the collection and of the sets, and switches between them and the digging
 * page. Both lists are built alike: relics are filtered and ordered by RelicsWhere, cut into rows
 * of four, and handed to a scroll as a whole. A change in the player's relics rebuilds the list on
 * show. The collection otherwise waits behind collectionIsOld_ until its tab is chosen, whereas
 * the sets are rebuilt at each choice of theirs.
 */
#include "collection/relics/screens/relic_layer.h"

#include <algorithm>

#include "collection/rows.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/collection/data_manager_relics.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"

COMPONENT(game::RelicLayer)

namespace game {

namespace {

// Those that the player has come first.
template <class Choice>
std::vector<int> RelicsWhere(const RelicSystemConfig& relics, Choice choice) {
  std::vector<int> ids;
  for (const RelicConfig& relic : relics.RelicConfigs)
    if (choice(relic)) ids.push_back(relic.Id);
  // Stable, so both halves keep the order of the configuration: of 1, 2, 3, 4 with 2 and 4 owned,
  // it makes 2, 4, 1, 3.
  std::ranges::stable_partition(ids, &DataManager::HasRelic);
  return ids;
}

// The rarest first, but before all of them those of which the player has some.
std::vector<Rarity> RaritiesInOrder() {
  std::vector<Rarity> rarities;
  // Counts down from Prismatic, so a rarity numbered above it would not be listed. Those without
  // relics are left out, or they would stand as headings over nothing.
  for (int rarity = static_cast<int>(Rarity::Prismatic); rarity >= 0; --rarity)
    if (Config().GetRelicCountByRarity(static_cast<Rarity>(rarity)) > 0)
      rarities.push_back(static_cast<Rarity>(rarity));
  // Within each half the rarest still comes first, as the loop left it.
  std::ranges::stable_partition(rarities,
                                [](Rarity rarity) { return DataManager::GetOwnedRelicCountByRarity(rarity) > 0; });
  return rarities;
}

}  // namespace

// ---- coming and going ----

void RelicLayer::OnCreated() {
  LayerBase::OnCreated();
  tabs->OnChosen.Add(this, &RelicLayer::OnTabChosen);
}

void RelicLayer::RegisterEvents() {
  Listen(GameEvents::OnRelicAdded, &RelicLayer::OnRelicDataChanged);
  Listen(GameEvents::OnRelicFragmentAdded, &RelicLayer::OnRelicDataChanged);
  Listen(GameEvents::OnRelicUpgraded, &RelicLayer::OnRelicDataChanged);
}

void RelicLayer::InitLayer() {
  tabs->Show(static_cast<int>(RelicTab::Collection));
  // Loads whether or not the collection is marked old, so the layer opens on fresh rows.
  LoadData();
  _recyclerScroll->JumpToIndex(0);
}

// The page of the ground goes off with it, so that nothing digs on unseen.
void RelicLayer::HideLayer() {
  LayerBase::HideLayer();
  tabs->Show(static_cast<int>(RelicTab::Collection));
}

void RelicLayer::OnTabChosen(int tab) {
  // Runs at the choice of any tab but digging, even when the digging page was not the one before.
  if (!IsShown(RelicTab::Digging)) _relicDigging->Leave();
  if (tab == static_cast<int>(RelicTab::Collection) && collectionIsOld_) {
    LoadData();
    _recyclerScroll->JumpToIndex(0);
  }
  if (tab == static_cast<int>(RelicTab::RelicSet)) {
    LoadRelicSetData();
    _relicSetRecyclerScroll->JumpToIndex(0);
  }
}

// ---- what it shows ----

void RelicLayer::OnRelicDataChanged() {
  // Set before LoadData, which clears it. With another tab on show it stays set, and OnTabChosen
  // loads the collection later.
  collectionIsOld_ = true;
  if (IsShown(RelicTab::Collection)) LoadData();
  if (IsShown(RelicTab::RelicSet)) LoadRelicSetData();
}

void RelicLayer::LoadData() {
  const RelicSystemConfig* const relics = Config().GetRelicSystemConfig();
  if (!relics) return;
  // Cleared only once the configuration is there, so a load that gave up is tried again.
  collectionIsOld_ = false;
  std::vector<RecyclerRow> rows;
  for (const Rarity rarity : RaritiesInOrder()) {
    // Each rarity gives a heading and then its relics: six of them make three rows, the heading, a
    // full row and one of two.
    rows.push_back(std::make_shared<RaritySimple>(rarity, _recyclerScroll->GetHeightData(CellType::SimpleRow)));
    const auto ids = RelicsWhere(*relics, [&](const RelicConfig& relic) { return relic.Rarity == rarity; });
    AddRowsOfFour(rows, ids, _recyclerScroll->GetHeightData(CellType::FourRow));
  }
  _recyclerScroll->Initialize(std::move(rows));
}

void RelicLayer::LoadRelicSetData() {
  const RelicSystemConfig* const relics = Config().GetRelicSystemConfig();
  if (!relics) return;
  const auto heightOf = [&](CellType type) { return _relicSetRecyclerScroll->GetHeightData(type); };
  std::vector<RecyclerRow> rows;
  for (const RelicSetConfig& set : relics->RelicSetConfigs) {
    // A set takes its banner, its relics in fours, and a closing row that carries the set's id
    // again.
    rows.push_back(std::make_shared<ContentIdRow>(set.Id, heightOf(CellType::BannerItem)));
    const auto ids = RelicsWhere(*relics, [&](const RelicConfig& relic) { return relic.RelicSetId == set.Id; });
    AddRowsOfFour(rows, ids, heightOf(CellType::FourRow));
    rows.push_back(std::make_shared<SimpleIdRow>(set.Id, heightOf(CellType::SimpleRow)));
  }
  _relicSetRecyclerScroll->Initialize(std::move(rows));
}

// ---- how it opens ----

void LayerManager::ShowRelicLayer() {
  Open<RelicLayer>(LayerType::RelicLayer);
  ShowTopbarLayer();
}

}  // namespace game
