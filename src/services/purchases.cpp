#include "services/purchases.h"

#include <map>
#include <set>

#include "analytics/iap_tracking_session_service.h"
#include "analytics/user_behavior_tracker.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_config.h"
#include "core/game_mode.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "progression/quests/quest_chest_chain_handler.h"
#include "save/records/player_data.h"
#include "screens/popups/ui_auto_trigger_manager.h"
#include "server/requests.h"
#include "server/session_manager.h"
#include "services/platform/outside_services.h"
#include "services/store/app_store.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {
namespace {

constexpr const char* Source = "purchase";

struct Asking {
  std::string product;  // empty while the store isn't asked
  int number = 0;
};
struct State {
  bool hasBegun = false;
  Asking asking;
  std::map<std::string, std::string> sessions;  // in which each product was asked for
  std::set<std::string> told;                   // transactions of which the store has told
  std::vector<StorePurchase> waiting;           // paid, and not granted yet
  RewardItems news;
};
PerRun<State> state;

std::shared_ptr<AppStore> Store() { return OutsideServices::Now().Store; }

template <class Key>
const IAPProduct* FindPack(Key IAPProduct::*member, const Key& value) {
  const auto& catalogue = Config().IAPProductSO;
  if (!catalogue) return nullptr;
  const auto pack = std::ranges::find(catalogue->Products, value, member);
  return pack != catalogue->Products.end() && !pack->ProductId.empty() ? &*pack : nullptr;
}

void Tell(std::string_view term) {
  if (const auto layers = LayerManager::Instance()) layers->ShowFeedbackLayer(TextUtility::GetI2(term));
}

IAPTrackingData ReportOn(const std::string& productId) {
  const IAPProduct* const pack = FindPack(&IAPProduct::ProductId, productId);
  const std::optional<StorePrice> price = Store()->PriceOf(productId);
  return {.IapSessionId = state->sessions[productId],
          .RegionPrice = price ? price->Currency : "",
          .LocalizedPrice = price ? price->Amount : 0,
          .RealPrice = pack ? pack->RealPrice : 0,
          .ProductId = productId,
          .Quantity = 1};
}

// ---- who gets it ----

// Several players may share a phone. What tells them apart is when they began, and says nothing about them.
std::string ThisPlayer() { return DataManager::PlayerData->CreateTimeString; }

// Soon enough for a store that gives the money back when nobody finishes a purchase for days.
bool IsADayOld(const StorePurchase& paid) {
  constexpr int64_t Day = 86'400;
  return Clock::UtcSeconds() - paid.PaidAt >= Day;
}

// It waits for who has paid, or for the save that it came along to. When he isn't played any more, whoever plays on his
// phone gets it.
bool IsForThisPlayer(const StorePurchase& paid) {
  return paid.Buyer.empty() || paid.Buyer == ThisPlayer() || DataManager::IsPurchaseGranted(paid.TransactionId) ||
         IsADayOld(paid);
}

// ---- granting ----

// The save may still be replaced by the server's: then the purchase has to be in that. Or by a new one, when the player
// leaves his account to another device.
bool IsKept(const StorePurchase& paid) {
  if (!DataManager::IsPlayerDataStored()) return false;
  const bool isSettled = !Preferences::Has(DataManager::PendingServerSaveKey) && !SessionManager::LostSession();
  return !HasServer() || isSettled || IsADayOld(paid);
}

void Report(const StorePurchase& paid) {
  IAPTrackingData report = ReportOn(paid.ProductId);
  report.TransactionId = paid.TransactionId;
  report.PurchaseToken = paid.Token;
  UserBehaviorTracker::IAPSuccessTracking(report);
}

Task<> Complete(StorePurchase paid, bool isNew) {
  constexpr double Pause = 60;
  const std::shared_ptr<AppStore> store = Store();
  for (bool isKept = false; !isKept;) {
    co_await DataManager::SavePlayerDataImmediately();
    if (!DataManager::IsPurchaseGranted(paid.TransactionId)) co_return;  // another save is played: at the next start
    if (DataManager::IsPlayerDataStored() && std::exchange(isNew, false)) Report(paid);
    isKept = IsKept(paid);
    if (!isKept) co_await RealSeconds(Pause);
  }
  store->Finish(paid.TransactionId);
}

void Give(const IAPProduct& pack) {
  DataManager::ClaimRewards(pack.Rewards, Source);
  DataManager::RecordPurchase(pack.ProductId);
  state->news.insert(state->news.end(), pack.Rewards.begin(), pack.Rewards.end());
}

// Without a wait between them: a save has all of it or nothing.
void Grant(const StorePurchase& paid, const IAPProduct& pack) {
  const bool isNew = DataManager::TryMarkPurchaseGranted(paid.TransactionId);
  if (isNew) Give(pack);
  Start(Complete(paid, isNew));
}

void GrantWhatWaits() {
  if (!LayerManager::Instance() || !DataManager::PlayerData) return;  // it isn't settled yet which save is played
  for (const StorePurchase& paid : std::exchange(state->waiting, {})) {
    const IAPProduct* const pack = FindPack(&IAPProduct::ProductId, paid.ProductId);
    if (pack && IsForThisPlayer(paid))
      Grant(paid, *pack);
    else
      state->waiting.push_back(paid);
  }
}

// ---- what the store tells ----

// True when the player waits for this answer.
bool EndAsking(const std::string& productId) {
  if (state->asking.product != productId) return false;
  state->asking.product.clear();
  return true;
}

void OnPaid(const StorePurchase& paid) {
  if (!state->told.insert(paid.TransactionId).second) return;
  const bool isAwaited = EndAsking(paid.ProductId);
  if (!FindPack(&IAPProduct::ProductId, paid.ProductId))
    Log::Error("[Purchases] no pack is called {0}: what was paid waits for a version that has it", paid.ProductId);
  state->waiting.push_back(paid);
  GrantWhatWaits();
  Purchases::OnChanged();  // which closes the page where it was offered
  // Who went into a mode meanwhile is told when he is back.
  if (isAwaited && !GameMode::IsAway()) return QuestChestChainHandler::ShowRewards(Purchases::TakeNews(), Source);
  if (const auto popups = UIAutoTriggerManager::Instance()) popups->CheckAndTriggerAll();
}

void OnFailed(const std::string& productId, const std::string& error) {
  UserBehaviorTracker::IAPFailTracking(ReportOn(productId), error.empty() ? "cancelled" : error);
  if (!EndAsking(productId)) return;
  Purchases::OnChanged();
  if (!error.empty()) Tell("ui_purchase_failed");
}

// On phones the store covers the game, which stands still meanwhile: only seconds in which it runs count.
Task<> GiveUp(int asking) {
  constexpr int Patience = 60;
  for (int second = 0; second < Patience; ++second) {
    co_await RealSeconds(1);
    if (state->asking.number != asking || !Purchases::IsAsking()) co_return;
  }
  state->asking.product.clear();
  Purchases::OnChanged();
  Tell("ui_purchase_late");
}

}  // namespace

void Purchases::Begin() {
  if (const auto store = Store(); store && !std::exchange(state->hasBegun, true))
    store->Initialize("production", &OnPaid, &OnFailed);
}

std::string Purchases::PriceOf(int packId) {
  const IAPProduct* const pack = Store() ? FindPack(&IAPProduct::PackID, packId) : nullptr;
  if (!pack || DataManager::HasPurchased(pack->ProductId)) return "";
  const std::optional<StorePrice> price = Store()->PriceOf(pack->ProductId);
  return price ? price->Text : "";
}

void Purchases::Buy(int packId) {
  if (IsAsking() || !IsOffered(packId) || !DataManager::PlayerData) return;
  if (GameConfig::NoInternet()) return Tell("ui_no_internet");
  Begin();
  const std::string product = FindPack(&IAPProduct::PackID, packId)->ProductId;
  IapTrackingSessionService::TryTrackBuy(product, state->sessions[product]);
  state->asking = {product, state->asking.number + 1};
  OnChanged();
  Start(GiveUp(state->asking.number));
  Store()->Buy(product, ThisPlayer());
}

bool Purchases::IsAsking() { return !state->asking.product.empty(); }

RewardItems Purchases::TakeNews() {
  GrantWhatWaits();
  return std::exchange(state->news, {});
}

void Purchases::TakeAlong(const PlayerData& givenUp) {
  for (const std::string& product : givenUp.PurchasedProductIds) {
    if (DataManager::HasPurchased(product)) continue;
    const IAPProduct* const pack = FindPack(&IAPProduct::ProductId, product);
    pack ? Give(*pack) : DataManager::RecordPurchase(product);  // one that isn't sold any more still keeps adverts away
  }
  for (const int64_t transaction : givenUp.GrantedPurchases)  // which the store may still tell of
    AddOnce(DataManager::PlayerData->GrantedPurchases, transaction);
}

}  // namespace game
