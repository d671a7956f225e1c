/*
 * Shows one relic with its bonuses, its levels and the price of the next upgrade. InitLayer keeps
 * the id and draws what depends on it alone, then Refresh reads the relic's growth and redraws the
 * rest. Changes of dust, fragments or relics call Refresh again, while the picture and the name
 * stay as they are. The price on the button and the upgrade itself both read growth_, so they go
 * by what the last Refresh found.
 */
#include "collection/relics/screens/relic_info_layer.h"

#include "collection/relics/screens/relic_photo.h"
#include "collection/rows.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "player/character_figure.h"
#include "player/weapons/loadout/relic_bonuses.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::RelicInfoLayer)

namespace game {

void RelicInfoLayer::OnCreated() {
  LayerBase::OnCreated();
  // A function and not a fixed price, since growth_ is replaced by every Refresh and the dust is
  // counted anew when asked.
  const auto price = [this] {
    return Price{.Kind = RewardType::RelicDust,
                 .Amount = growth_.StoneCost,
                 .Owned = DataManager::GetRelicDustCount(),
                 .CanBeHad = !growth_.IsAtTop};
  };
  _btnUpgrade->Sells(price, [this](const Price&) { OnClickUpgrade(); });
}

void RelicInfoLayer::RegisterEvents() {
  Listen(GameEvents::OnRelicDustChange, &RelicInfoLayer::Refresh);
  Listen(GameEvents::OnRelicAdded, &RelicInfoLayer::Refresh);
  Listen(GameEvents::OnRelicFragmentAdded, &RelicInfoLayer::Refresh);
  Listen(GameEvents::OnRelicUpgraded, &RelicInfoLayer::Refresh);
}

void RelicInfoLayer::InitLayer(int relicId) {
  relicId_ = relicId;
  if (const RelicConfig* const relic = Config().GetRelicConfig(relicId_)) ShowRelic(*relic);
  Refresh();
  // Comes after Refresh, which fills the list with this relic's rows.
  _recyclerScroll->JumpToIndex(0);
}

void RelicInfoLayer::HideLayer() {
  LayerBase::HideLayer();
  // The stage is made by the first PutOnStage, so a layer hidden before that has none.
  if (stage_) stage_->SetActive(false);
}

// ---- what it shows ----

void RelicInfoLayer::ShowRelic(const RelicConfig& relic) {
  _nameRelicText->SetText(TextUtility::GetI2(relic.Name));
  ShowRarity(relic.Rarity);
  if (const auto& icons = Config().RewardItemSO) _iconFragment->SetSprite(icons->GetIcon(RewardType::Relic, relicId_));
  PutOnStage();
}

// Here stands what its icon is a photo of.
void RelicInfoLayer::PutOnStage() {
  if (!stage_) stage_ = Instantiate(preview);
  stage_->SetActive(true);
  // The former relic goes before the template is looked up, so one without a photo leaves an empty
  // stage and not its predecessor.
  if (onStage_) Destroy(onStage_);
  const std::string photo = PhotoOfRelic(relicId_);
  if (Templates::Exists(photo))
    onStage_ = InstantiateLooks(Templates::Get(photo)->FindChild("Thing"), stage_->FindChild("Place"));
}

void RelicInfoLayer::Refresh() {
  const RelicConfig* const relic = Config().GetRelicConfig(relicId_);
  if (!relic) return;
  // Has to come first: the bonuses, the upgrade and the level rows below all read growth_.
  growth_ = Growth::OfRelic(relicId_);
  RefreshRelicBonuses(*relic);
  ShowGrowth(_dustUpgradeText);
  // A relic not owned counts as level 0, so that a bonus of level 1 or higher shows as locked.
  _recyclerScroll->Initialize(RowsOfLevels(relic->LevelStatBonuses, growth_.IsOwned ? growth_.Level : 0,
                                           _recyclerScroll->GetHeightData(CellType::SimpleRow)));
}

// With what its set adds.
void RelicInfoLayer::RefreshRelicBonuses(const RelicConfig& relic) {
  const RelicData shown{.Id = relic.Id, .Level = growth_.IsOwned ? growth_.Level : 0};
  ShowBonuses(_relicBonuses, RelicBonuses::Of(shown, DataManager::GetOwnedRelics()));
}

// ---- its next level ----

void RelicInfoLayer::OnClickUpgrade() {
  // The costs are read from growth_ when the function runs, not when it is made.
  Upgrade(DataManager::GetRelicDustCount(), "ui_not_enough_upgrade_dust",
          [this] { DataManager::UpgradeRelic(relicId_, growth_.FragmentCost, growth_.StoneCost); });
}

// ---- how it opens ----

void LayerManager::ShowRelicInfoLayer(int relicId) {
  Open<RelicInfoLayer>(LayerType::RelicInfoLayer, relicId);
  ShowTopbarLayer();
}

}  // namespace game
