/*
 * Builds named events from the values handed in and sends them to the cloud analytics. Report is
 * the builder beneath: a chain of With calls adds parameters and Send ends it. Events that differ
 * in little more than their name share a helper such as SendAdvert or SendCurrency. Chapter, biome
 * and camp are read from TrackingGameplayContext while the event is built, so they have to be up
 * to date before a method is called. User properties bypass the builder and go straight to
 * CloudServicesManager.
 */
#include "analytics/cloud_tracking_provider.h"

#include "analytics/ad_impression_data.h"
#include "analytics/iap_tracking_data.h"
#include "analytics/tracking_event.h"
#include "analytics/tracking_gameplay_context.h"
#include "config/records/equipment_kinds.h"
#include "engine/base/time.h"
#include "services/platform/cloud_services_manager.h"
#include "services/platform/outside_services.h"
#include "services/store/app_store.h"

namespace game {
namespace {

using Context = TrackingGameplayContext;

// ---- what many events carry ----

std::string PaymentGateway() {
  // Asked anew for each payment event, so a store that is set later is picked up; until then the
  // gateway reads "None".
  const auto& store = OutsideServices::Now().Store;
  return store ? store->Name() : "None";
}

// The With methods return the report itself, so a whole event can be written as one expression. A
// report made at the head of such a chain lives until the chain ends, which is why Send has to be
// part of it.
struct Report : TrackingEvent {
  using TrackingEvent::TrackingEvent;
  // The parameter gets the type of the value as it is handed in: a bare literal would arrive as
  // const char*, so fixed texts are wrapped in std::string where they are given.
  template <class Value>
  Report& With(std::string name, Value value) {
    AddParameter(std::move(name), std::move(value));
    return *this;
  }
  Report& WithPlace() { return With("chapter_number", Context::ChapterId).With("biome_number", Context::BiomeId); }
  // Uses the same two names as WithPlace but sends texts, "3" instead of 3. An event has to keep
  // to one of the two, or both would write chapter_number.
  Report& WithPlaceAsTexts() {
    return With("chapter_number", std::to_string(Context::ChapterId))
        .With("biome_number", std::to_string(Context::BiomeId));
  }
  // The time is taken when this is called, not when the event is sent.
  Report& WithTime() { return With("event_time_utc", Clock::UtcMilliseconds()); }
  Report& WithGameplay() { return WithPlace().With("camp_monster_id", Context::CampMonsterId).WithTime(); }

  // An empty DspName is sent as "unknown", while the other texts go out as they are, even empty.
  Report& WithAdvert(const AdImpressionData& advert) {
    return With("ad_session_id", advert.AdSessionId)
        .With("ad_platform", advert.Platform)
        .With("ad_source", advert.NetworkName)
        .With("dsp_name", advert.DspName.empty() ? std::string("unknown") : advert.DspName)
        .With("ad_unit_name", advert.AdUnitIdentifier)
        .With("network_placement", advert.NetworkPlacement)
        .With("placement", advert.Placement)
        .With("ad_format", advert.AdFormat);
  }
  // The value is the price of all pieces together: 2 pieces at 4.99 give 9.98. The currency comes
  // from RegionPrice.
  Report& WithPayment(const IAPTrackingData& purchase) {
    return With("price", purchase.LocalizedPrice)
        .With("quantity", purchase.Quantity)
        .With("value", purchase.LocalizedPrice * purchase.Quantity)
        .With("currency", purchase.RegionPrice)
        .With("iap_session_id", purchase.IapSessionId)
        .With("payment_gateway", PaymentGateway());
  }
  // Serves the action events too, since their record can be passed as an IAPShowTrackingData.
  Report& WithShow(const IAPShowTrackingData& show) {
    return With("iap_session_id", show.IapSessionId)
        .With("placement", show.Placement)
        .With("trigger_type", show.TriggerType)
        .With("show_type", show.ShowType)
        .With("product_id", show.ProductIds)
        .WithGameplay();
  }
  void Send() { TrackEventCloud(); }
};

// Success and failure share one event and one set of parameters, told apart by status. ProductId
// goes out twice, as product_id and as product_name.
void SendPurchase(const IAPTrackingData& purchase, std::string status, std::string failure) {
  Report("iap_purchase")
      .With("transaction_id", purchase.TransactionId)
      .With("product_id", purchase.ProductId)
      .With("product_name", purchase.ProductId)
      .WithPayment(purchase)
      .With("status", std::move(status))
      .With("failure_reason", std::move(failure))
      .With("renew_subcription_number", purchase.RenewSubscriptionNumber)
      .WithGameplay()
      .Send();
}

// The event name is the only difference between the advert events that come through here;
// TrackAdLoad and TrackBackgroundAdImpression need further parameters and build their own.
void SendAdvert(const char* event, const AdImpressionData& advert) {
  Report(event).WithAdvert(advert).WithGameplay().Send();
}

// Earning and spending send the same parameters, so the direction shows in the event name and in
// the two balances. Both balances come from the caller and are not compared with value.
void SendCurrency(const char* event, const std::string& name, int value, int before, int after,
                  const std::string& source) {
  Report(event)
      .WithPlace()
      .With("virtual_currency_name", name)
      .With("value", value)
      .With("balance_before", before)
      .With("balance_after", after)
      .With("virtual_currency_placement", source)
      .WithTime()
      .Send();
}

// The id goes out as text under the name in what: weapon 111 gives weapon_id "111". The number is
// fixed at 1, so several items at once need a call for each.
void SendEarned(const char* event, const char* what, int id, const std::string& source) {
  Report(event).WithPlace().With(what, std::to_string(id)).With("number", 1).With("source", source).WithTime().Send();
}

void SendMission(std::string event, const std::string& missionId, int value, const std::string& currency) {
  Report(std::move(event))
      .With("id_misson", missionId)
      .With("value", value)
      .With("currency", currency)
      .WithTime()
      .Send();
}

void SendOpened(const char* event, const std::string& placement, int openIndex) {
  Report(event).With("placement", placement).With("open_index", openIndex).WithTime().Send();
}

}  // namespace

// ---- products for money ----

void CloudTrackingProvider::TrackIapSuccess(const IAPTrackingData& purchase) {
  // An empty failure_reason is still sent, so the event has the same parameters whatever the
  // outcome.
  SendPurchase(purchase, "Confirmed", "");
}
void CloudTrackingProvider::TrackIapFail(const IAPTrackingData& purchase, Text reason) {
  SendPurchase(purchase, "Failed", reason);
}
void CloudTrackingProvider::TrackRenewSubscription(const IAPTrackingData& purchase) {
  // Unlike iap_purchase, this event has no status, failure_reason or product_name.
  Report("renew_subscription")
      .With("transaction_id", purchase.TransactionId)
      .With("renew_subcription_number", purchase.RenewSubscriptionNumber)
      .With("product_id", purchase.ProductId)
      .WithPayment(purchase)
      .WithGameplay()
      .Send();
}
void CloudTrackingProvider::TrackIapShow(const IAPShowTrackingData& show) { Report("iap_show").WithShow(show).Send(); }
void CloudTrackingProvider::TrackIapAction(const IAPActionTrackingData& action) {
  // Everything that iap_show carries comes along, with the action added last.
  Report("iap_action").WithShow(action).With("action", action.Action).Send();
}
void CloudTrackingProvider::TrackClickIconIapFeature(Text feature, Text iapId, int milestone, Text iapSessionId) {
  // The feature becomes part of the event's name and of two parameter names: "pass" gives
  // click_icon_iap_pass with pass_iap_id and pass_milestone. A new feature text thus makes a new
  // event.
  Report("click_icon_iap_" + feature)
      .With(feature + "_iap_id", iapId)
      .With("iap_session_id", iapSessionId)
      .With(feature + "_milestone", milestone)
      .WithTime()
      .Send();
}

// ---- adverts ----

void CloudTrackingProvider::TrackAdDisplay(const AdImpressionData& advert) { SendAdvert("ad_displayed", advert); }
void CloudTrackingProvider::TrackAdDisplayTrigger(const AdImpressionData& advert) {
  SendAdvert("ad_display_trigger", advert);
}
void CloudTrackingProvider::TrackAdDisplayFailed(const AdImpressionData& advert) {
  SendAdvert("ad_display_failed", advert);
}
void CloudTrackingProvider::TrackAdClicked(const AdImpressionData& advert) { SendAdvert("ad_clicked", advert); }
void CloudTrackingProvider::TrackAdComplete(const AdImpressionData& advert) { SendAdvert("ad_complete", advert); }
void CloudTrackingProvider::TrackAdHidden(const AdImpressionData& advert) { SendAdvert("ad_hidden", advert); }
void CloudTrackingProvider::TrackAdLoad(const AdImpressionData& advert) {
  // A copy is needed because the advert is const and its placement must go out empty: while it
  // loads it has not been shown anywhere yet.
  AdImpressionData nowhere = advert;
  nowhere.Placement.clear();
  Report("ad_load")
      .WithAdvert(nowhere)
      .With("status_code", advert.StatusCode)
      .With("latency_millis", advert.LatencyMillis)
      .WithGameplay()
      .Send();
}
void CloudTrackingProvider::TrackBackgroundAdImpression(const AdImpressionData& advert) {
  // One impression is sent as two events with the same content, so revenue must not be summed over
  // both names. The currency is fixed because Revenue is in US dollars.
  for (const char* const name : {"ad_paid", "ad_impression"})
    Report(name)
        .WithAdvert(advert)
        .With("value", advert.Revenue)
        .With("currency", std::string("USD"))
        .With("precision", advert.RevenuePrecision)
        .WithGameplay()
        .Send();
}

// ---- what the player has ----

void CloudTrackingProvider::TrackUpgradeSlot(int slotId, int level) {
  Report("upgrade_slot")
      .WithPlace()
      .With("slot_id", std::to_string(slotId))
      .With("level_slot_id", level)
      .WithTime()
      .Send();
}
void CloudTrackingProvider::TrackMergeRarity(bool isAutoMerge, EquipmentType type, const RarityValues& before,
                                             const RarityValues& after) {
  const bool isWeapon = type == EquipmentType::Weapon, isArmor = type == EquipmentType::Armor;
  // Types other than weapon and armor fall back to merge_rarity. The report has a name here
  // because the loop below adds as many parameters as there are rarities.
  Report event(isWeapon ? "merge_weapon_rarity" : isArmor ? "merge_armor_rarity" : "merge_rarity");
  event.WithPlace().With("is_auto_merge", isAutoMerge).WithTime();
  // Names count from 1 while the lists count from 0: the first value goes out as
  // rarity_before_id1. The pairs hold pointers, so neither list is copied.
  for (const auto& [name, values] : {std::pair("rarity_before_id", &before), std::pair("rarity_after_id", &after)})
    for (size_t rarity = 0; rarity < values->size(); ++rarity)
      event.With(name + std::to_string(rarity + 1), (*values)[rarity]);
  event.Send();
}
void CloudTrackingProvider::TrackEarnWeapon(int weaponId, Text source) {
  SendEarned("earn_weapon", "weapon_id", weaponId, source);
}
void CloudTrackingProvider::TrackEarnArmor(int armorId, Text source) {
  SendEarned("earn_armor", "armor_id", armorId, source);
}
void CloudTrackingProvider::TrackEarnVirtualCurrency(Text name, int value, int balanceBefore, int balanceAfter,
                                                     Text source) {
  SendCurrency("earn_virtual_currency", name, value, balanceBefore, balanceAfter, source);
}
void CloudTrackingProvider::TrackSpendVirtualCurrency(Text name, int value, int balanceBefore, int balanceAfter,
                                                      Text source) {
  SendCurrency("spend_virtual_currency", name, value, balanceBefore, balanceAfter, source);
}

// ---- who it is, and what it does ----

void CloudTrackingProvider::TrackEventWithoutParam(Text eventName) {
  // The name goes out twice more as a parameter, under event_name and action.
  Report(eventName).With("event_name", eventName).With("action", eventName).Send();
}
void CloudTrackingProvider::SetUserProperty(Text name, Text value) {
  CloudServicesManager::SetUserProperty(name, value);
}
void CloudTrackingProvider::TrackSelectCharacter(Text characterId, Text characterName) {
  Report("select_character").With("character_id", characterId).With("character_name", characterName).WithTime().Send();
}
void CloudTrackingProvider::TrackAttributionShowCharacter(Text creative, Text adGroup, int isDefault) {
  Report("adjust_show_character")
      .With("creative", creative)
      .With("ad_group", adGroup)
      .With("is_default", isDefault)
      .WithTime()
      .Send();
}
void CloudTrackingProvider::TrackMainQuestOpen(Text placement, int openIndex) {
  SendOpened("main_quest_open", placement, openIndex);
}
void CloudTrackingProvider::TrackMainQuestStageStart(int questId) {
  Report("main_quest_stage_start").WithPlace().With("quest_id", questId).WithTime().Send();
}
void CloudTrackingProvider::TrackMainQuestStageEnd(int questId, int64_t eventDuration) {
  // The duration is measured by the caller and passed on unchanged.
  Report("main_quest_stage_end")
      .WithPlace()
      .With("quest_id", questId)
      .With("event_duration", eventDuration)
      .WithTime()
      .Send();
}
void CloudTrackingProvider::TrackAutoPlayStart(Text autoSessionId, Text autoMode, int autoIndex,
                                               int remainingAutoTime) {
  // Chapter and biome go out as texts here and in the end event, and neither event carries a time.
  Report("auto_play_start")
      .With("auto_session_id", autoSessionId)
      .WithPlaceAsTexts()
      .With("auto_mode", autoMode)
      .With("auto_index", autoIndex)
      .With("remaining_auto_time", remainingAutoTime)
      .Send();
}
void CloudTrackingProvider::TrackAutoPlayEnd(Text autoSessionId, int autoDuration, Text autoMode, int autoIndex,
                                             int remainingAutoTime, Text endReason) {
  Report("auto_play_end")
      .With("auto_session_id", autoSessionId)
      .With("auto_duration", autoDuration)
      .With("auto_mode", autoMode)
      .With("auto_index", autoIndex)
      .With("remaining_auto_time", remainingAutoTime)
      .WithPlaceAsTexts()
      .With("end_reason", endReason)
      .Send();
}

// ---- features and modes ----

void CloudTrackingProvider::TrackStartFeature(Text feature, int featureId, int remainDay) {
  // The feature is joined to the event's name, so "pass" gives start_pass.
  Report("start_" + feature).With("feature_id", featureId).With("remain_day", remainDay).WithTime().Send();
}
void CloudTrackingProvider::TrackClickIconFeature(Text feature) { Report("click_icon_" + feature).WithTime().Send(); }
void CloudTrackingProvider::TrackCompleteFeature(Text feature, Text missionId, int value, Text currency) {
  SendMission("complete_" + feature, missionId, value, currency);
}
void CloudTrackingProvider::TrackClickEarnRwFeature(Text feature, Text missionId, int value, Text currency) {
  SendMission("click_earn_rw_" + feature, missionId, value, currency);
}
void CloudTrackingProvider::TrackTowerAscensionOpen(Text placement, int openIndex) {
  SendOpened("tower_ascension_open", placement, openIndex);
}
void CloudTrackingProvider::TrackTowerAscensionStageStart(Text playType, int towerId, int playIndex, int loopBy) {
  Report("tower_ascension_stage_start")
      .With("play_type", playType)
      .With("tower_id", towerId)
      .With("play_index", playIndex)
      .With("loop_by", loopBy)
      .WithTime()
      .Send();
}
void CloudTrackingProvider::TrackTowerAscensionStageEnd(Text playType, int towerId, int playIndex, int loopBy,
                                                        Text result, Text reason, Text reviveType,
                                                        int64_t towerDuration) {
  // The first four parameters repeat those of the start event under the same names, so an end can
  // be laid beside its start.
  Report("tower_ascension_stage_end")
      .With("play_type", playType)
      .With("tower_id", towerId)
      .With("play_index", playIndex)
      .With("loop_by", loopBy)
      .With("result", result)
      .With("reason", reason)
      .With("reviveType", reviveType)
      .With("tower_duration", towerDuration)
      .WithTime()
      .Send();
}
void CloudTrackingProvider::TrackModePvpOpen(Text modeName) {
  Report("mode_pvp_open").With("mode_name", modeName).Send();
}
void CloudTrackingProvider::TrackClickUiModePvp(Text modeName) {
  Report("click_ui_mode_pvp").With("mode_name", modeName).Send();
}
void CloudTrackingProvider::TrackBattleStartPvp(Text playId, const Stats& stats, int currentPoint,
                                                int currentPointCompetitor, const Stats& ofCompetitor, bool isBot) {
  Report event("battle_start_pvp");
  // AddStats closes each chain, so the event has a name to go on with. The first stats are added
  // before the points, and those of the competitor last.
  event.With("play_id", playId).AddStats(stats);
  event.With("current_point", currentPoint)
      .With("current_point_competitor", currentPointCompetitor)
      .With("is_bot", isBot)
      .AddStats(ofCompetitor);
  event.Send();
}
void CloudTrackingProvider::TrackBattleEndPvp(Text playId, int point, int afterPoint, Text rank) {
  // Has play_id in common with battle_start_pvp, which joins the two.
  Report("battle_end_pvp")
      .With("play_id", playId)
      .With("point", point)
      .With("after_point", afterPoint)
      .With("rank", rank)
      .Send();
}
void CloudTrackingProvider::TrackEndSessionPvp(int currentRank) {
  Report("end_session_pvp").With("current_rank", currentRank).Send();
}

}  // namespace game
