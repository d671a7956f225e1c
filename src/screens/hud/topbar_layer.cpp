/*
 * Shows the player's gems, and beside them the counters that suit the screen below. RefreshGroups
 * switches counters on and off when a layer opens or closes; RefreshAmounts rewrites the numbers
 * when a balance, the language or the server time changes. Both walk the same list of counters,
 * which is described data and not built here. That list also tells RewardEffectManager the place
 * that belongs to each counter's kind of reward.
 */
#include "screens/hud/topbar_layer.h"

#include <algorithm>

#include "core/game_events.h"
#include "engine/base/register.h"
#include "kinds/tutorial_type.h"
#include "playerdata/data_manager.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "ui/items/reward_effect_manager.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::TopbarLayer)

namespace game {
namespace {

// Tickets with a daily maximum read as owned and maximum, so 3 of 5 gives "3/5". The rest are
// compact numbers, and a kind without its own case is looked up as a currency.
std::string AmountOf(RewardType kind) {
  const auto plain = [](int amount) { return NumberDisplayUtility::FormatCompactValue(amount); };
  const auto ofDay = [](int tickets, int daily) { return Format("{0}/{1}", tickets, daily); };
  using namespace DataManager;
  switch (kind) {
    case RewardType::TowerTicket: return ofDay(GetTowerTickets(), GetDailyTowerTicketMax());
    case RewardType::EssenceHuntTicket: return ofDay(GetEssenceHuntTickets(), GetDailyEssenceHuntTicketMax());
    case RewardType::BossRaidTicket: return ofDay(GetBossRaidTickets(), GetDailyBossRaidTicketMax());
    case RewardType::ArenaTicket: return ofDay(GetArenaTickets(), GetDailyArenaTicketMax());
    case RewardType::UpgradeStone: return plain(DataManager::PlayerData->UpgradeStone);
    case RewardType::PetStone: return plain(GetPetStoneCount());
    default: return plain(GetCurrencyAmount(kind));
  }
}

}  // namespace

void TopbarLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(gemButton, &TopbarLayer::OnGemsClicked);
  const auto effects = RewardEffectManager::Instance();
  for (const TopbarCounter& counter : counters) {
    // A counter may have no button and then just shows its amount. The kind is copied into the
    // handler, because the loop's reference is gone when the click comes.
    if (counter.More)
      counter.More->onClick.Add(this, [kind = counter.Kind] { LayerManager::Instance()->ShowBuyTicketLayer(kind); });
    if (effects) effects->SetEndKey(counter.Kind, PlaceOf(counter.Kind));
  }
}

// Who shops already keeps his place. A new player first learns what the shop is for.
void TopbarLayer::OnGemsClicked() {
  const auto layers = LayerManager::Instance();
  const Ref<LayerBase> screen = layers->GetLastLayerForTopbar();
  const bool isShopping = screen && screen->LayerType == game::LayerType::Shop;
  // When no lessons are given, the chest tutorial is not asked for. Otherwise a click before it is
  // completed does nothing.
  const bool knowsIt =
      !TutorialManager::AreLessonsGiven() || DataManager::IsTutorialCompleted(TutorialType::TutOpenChest);
  if (!isShopping && knowsIt) layers->ShowShopLayer();
}

void TopbarLayer::RegisterEvents() {
  Listen(GameEvents::OnShowLayer, &TopbarLayer::RefreshGroups);
  Listen(GameEvents::OnHideLayer, &TopbarLayer::RefreshGroups);
  // These events share one type without arguments, so a single loop can bind them by pointer.
  // Whichever fires, RefreshAmounts rewrites the whole row.
  for (GameEvent<>* const change :
       {&GameEvents::OnGemChange, &GameEvents::OnUpgradeStoneChange, &GameEvents::OnTowerTicketChange,
        &GameEvents::OnEssenceHuntTicketChange, &GameEvents::OnBossRaidTicketChange, &GameEvents::OnBossRaidTokenChange,
        &GameEvents::OnArenaTicketChange, &GameEvents::OnArenaTokenChange, &GameEvents::OnPetStoneChange,
        &GameEvents::OnSkipAdsTicketChange})
    Listen(*change, &TopbarLayer::RefreshAmounts);
  Listen(GameEvents::OnDiggingShovelCountChanged, &TopbarLayer::RefreshAmounts);
  Listen(GameEvents::OnLanguageChanged, &TopbarLayer::RefreshAmounts);
  Listen(GameEvents::OnServerTimeSynced, &TopbarLayer::RefreshAmounts);  // a new day fills up tickets
}

void TopbarLayer::InitLayer() {
  // Both run once at the opening, since the events tell only of later changes.
  RefreshGroups();
  RefreshAmounts();
}

void TopbarLayer::RefreshGroups() {
  const auto layers = LayerManager::Instance();
  // With no manager or no screen to go by, the groups are hidden.
  const Ref<LayerBase> screen = layers ? layers->GetLastLayerForTopbar() : nullptr;
  for (const TopbarCounter& counter : counters)
    if (counter.Group)
      counter.Group->SetActive(screen &&
                               std::ranges::find(counter.Screens, screen->LayerType) != counter.Screens.end());
}

void TopbarLayer::RefreshAmounts() {
  // AmountOf reads the player's record without a check, so nothing may be written before it is
  // loaded.
  if (!DataManager::PlayerData) return;
  if (gemText)
    gemText->SetText(NumberDisplayUtility::FormatCompactValue(static_cast<int64_t>(DataManager::PlayerData->Gem)));
  for (const TopbarCounter& counter : counters)
    if (counter.Amount) counter.Amount->SetText(AmountOf(counter.Kind));
}

Ref<RectTransform> TopbarLayer::PlaceOf(RewardType type) {
  // Gems have a button of their own, which goes before the list. For other kinds the first counter
  // with that kind decides; null comes back if there is none or it has no group.
  if (type == RewardType::Gem && gemButton) return gemButton->Get<RectTransform>();
  const auto counter = std::ranges::find(counters, type, &TopbarCounter::Kind);
  return counter != counters.end() && counter->Group ? counter->Group->Get<RectTransform>() : nullptr;
}

void LayerManager::ShowTopbarLayer() { Open<TopbarLayer>(LayerType::Topbar); }
void LayerManager::HideTopBarLayer() { HideLayer(LayerType::Topbar); }

}  // namespace game
