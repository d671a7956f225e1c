/*
 * Keeps the open sessions in a list, in the order they began. BeginSession adds one and reports
 * the show, TryTrackBuy searches from the newest back and reports the buy under that session's id,
 * and EndSession takes it out. The caller keeps the returned Context, as EndSession finds the
 * session by that pointer.
 */
#include "analytics/iap_tracking_session_service.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"

namespace game {
namespace {

PerRun<std::vector<IapTrackingSessionService::Context>> sessions;  // the latest last

// Keeps the first of equal ids and their order, and skips empty ones: "a", "", "b", "a" gives "a",
// "b".
std::vector<std::string> EachOnce(const std::vector<std::string>& productIds) {
  std::vector<std::string> ids;
  for (const std::string& id : productIds)
    if (!id.empty() && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
  return ids;
}

std::string Joined(const std::vector<std::string>& texts) {
  std::string all;
  for (const std::string& text : texts) all += (all.empty() ? "" : ",") + text;
  return all;
}

}  // namespace

IapTrackingSessionService::Context IapTrackingSessionService::BeginSession(IAPShowTrackingData show,
                                                                           const std::vector<std::string>& productIds) {
  constexpr size_t IdLength = 10;
  std::vector<std::string> ids = EachOnce(productIds);
  if (ids.empty()) return nullptr;
  show.IapSessionId = Random::Identifier().substr(0, IdLength);
  show.ProductIds = Joined(ids);
  const auto session = std::make_shared<const IapTrackingContext>(IapTrackingContext{show, std::move(ids)});
  sessions->push_back(session);
  // Only the reported copy loses its ids; the session stored above still has them for TryTrackBuy.
  if (show.ShowType == "shop") show.ProductIds.clear();  // it shows them all
  TrackingService::TrackIapShow(show);
  return session;
}

bool IapTrackingSessionService::TryTrackBuy(const std::string& productId, std::string& iapSessionId) {
  iapSessionId.clear();
  const auto shows = [&](const Context& session) {
    return std::ranges::find(session->ProductIdList, productId) != session->ProductIdList.end();
  };
  const auto latest = std::find_if(sessions->rbegin(), sessions->rend(), shows);
  if (latest == sessions->rend()) return false;
  IAPActionTrackingData action{(*latest)->Show, "buy"};
  // The show's whole list gives way to the one product being bought.
  action.ProductIds = productId;
  iapSessionId = action.IapSessionId;
  TrackingService::TrackIapAction(action);
  return true;
}

// A null context, as BeginSession returns without products, matches no entry.
void IapTrackingSessionService::EndSession(const Context& context) { std::erase(*sessions, context); }

}  // namespace game
