/*
 * Hands analytics events, user properties and failures to a cloud service and holds them back
 * until it is available. OnInstanceCreated picks the service, StartInitCloudApp begins asking for
 * it, and Begin sends what has waited before it fetches the remote values. From then on the same
 * methods pass things straight through Guarded. The rest turns what is known of the player's
 * origin into user properties and preferences, from which TrackingFirstLogin reports them again in
 * later runs.
 */
#include "services/platform/cloud_services_manager.h"

#include <cstdlib>
#include <deque>
#include <map>

#include "analytics/cloud_tracking_provider.h"
#include "core/debug.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "engine/text/unicode.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "services/platform/attribution_service.h"
#include "services/platform/outside_services.h"
#include "services/platform/own_cloud.h"

COMPONENT(game::CloudServicesManager)

namespace game {
namespace {

// Limits the waiting failures too. Once a list is full new entries are dropped and the oldest
// stay.
constexpr size_t MostWaiting = 1000;  // events, while the service isn't there yet

struct WaitingEvent {
  std::string name;
  AnalyticsParameters parameters;
};
struct State {
  std::shared_ptr<CloudService> service;
  bool isStarted = false, isAvailable = false;
  // The latest value of each property. Begin sends them all, and SetUserProperty compares with
  // them to skip what hasn't changed.
  std::map<std::string, std::string> properties;
  std::deque<WaitingEvent> waiting;
  std::vector<std::string> failures;  // that wait, too
};
PerRun<State> state;

// Nothing that goes wrong out there stops the game.
template <class Call>
void Guarded(Call call) {
  try {
    // Needs a service: callers check for one first, or run after InitCloudApp has found it
    // available.
    call(*state->service);
  } catch (...) {
    Log::Exception("[CloudServicesManager] the cloud service failed");
  }
}

// ---- who the player is, for those who look at many ----

struct AttributionProperty {
  // The name is that of the user property, the key is where its value is kept in the preferences.
  const char *name, *key;
  std::string Attribution::*value;
};
constexpr AttributionProperty AttributionProperties[] = {{"network", "tracking_network", &Attribution::Network},
                                                         {"campaign", "tracking_campaign", &Attribution::Campaign},
                                                         {"creative", "tracking_creative", &Attribution::Creative},
                                                         {"ad_group", "tracking_ad_group", &Attribution::AdGroup}};

constexpr const char* DeviceIdKey = "adjust_device_id";  // as the attribution service calls this device

std::string Or(const std::string& text, const char* otherwise) { return text.empty() ? otherwise : text; }

// Not as the game's server knows him: that name opens his save.
std::string PlayerForReports() {
  constexpr const char* Key = "reported_as";
  // Made up at random once and then read back, so that it stays the same in later runs. It is
  // flushed at once, so a game that dies early doesn't get a second one.
  std::string player = Preferences::GetText(Key);
  if (!player.empty()) return player;
  player = Random::Identifier();
  Preferences::SetText(Key, player);
  Preferences::Flush();
  return player;
}

void TellWhenSaid(const char* name, const std::string& value) {
  if (!value.empty()) TrackingService::SetUserProperty(name, value);
}

std::string HighestChapterAndBiome(int stage) {
  constexpr int StagesOfChapter = 11;
  // Rounds up, so stage 11 gives "1/11" and stage 12 gives "2/12". Anything below 1 gives "-1/-1".
  return stage > 0 ? Format("{0}/{1}", (stage + StagesOfChapter - 1) / StagesOfChapter, stage) : "-1/-1";
}

}  // namespace

// ---- until the service is there ----

void CloudServicesManager::OnInstanceCreated() {
  state->service = OutsideServices::Now().Cloud;
  // The deployment's own cloud steps in when there is no outside service. If that is missing too,
  // events and properties are dropped rather than kept.
  if (!state->service) state->service = OwnCloud::OfDeployment();
  if (state->service) TrackingService::AddProvider(std::make_shared<CloudTrackingProvider>());
}

void CloudServicesManager::StartInitCloudApp() {
  // The flag is set in the same step that tests it, so later calls don't start a second wait.
  if (state->service && !std::exchange(state->isStarted, true)) Start(InitCloudApp());
}

Task<> CloudServicesManager::InitCloudApp() {
  constexpr double RetryDelay = 60;
  const CancelToken token = EndOf(*this);
  // Holds its own share of the service, which therefore lives on while this task is suspended.
  const std::shared_ptr<CloudService> service = state->service;
  while (!state->isAvailable) {
    try {
      state->isAvailable = co_await service->CheckAvailable();
    } catch (const std::exception&) {  // the same as no
    }
    // Stands outside the try, so the catch above can't take a cancellation for a mere no.
    token.ThrowIfCancelled();
    if (!state->isAvailable) co_await RealSeconds(RetryDelay, token);
  }
  Begin();
}

void CloudServicesManager::Begin() {
  // Must be the service's first call after it is found available. Properties follow before the
  // events, so that the events that waited are logged with them already set.
  Guarded([](CloudService& service) { service.Begin(PlayerForReports()); });
  for (const auto& [name, value] : state->properties)
    Guarded([&](CloudService& service) { service.SetUserProperty(name, value); });
  // The list is emptied as it is taken, so nothing in it is sent twice.
  for (const WaitingEvent& event : std::exchange(state->waiting, {}))
    Guarded([&](CloudService& service) { service.LogEvent(event.name, event.parameters); });
  for (const std::string& line : std::exchange(state->failures, {}))
    Guarded([&](CloudService& service) { service.ReportFailure(line); });
  // Raised once the waiting entries are sent, so what listeners log now comes after them.
  OnCloudInitialized();
  Start(FetchRemoteValues());
}

// Tries up to five times with a second after each failure, and an exception counts as one. If all
// fail, the values stored before are left as they are.
Task<> CloudServicesManager::FetchRemoteValues() {
  constexpr int Tries = 5;
  const CancelToken token = EndOf(*this);
  const std::shared_ptr<CloudService> service = state->service;
  for (int i = 0; i < Tries; ++i) {
    std::optional<CloudService::Values> values;
    try {
      values = co_await service->FetchRemoteValues();
    } catch (const std::exception&) {  // the same as none
    }
    if (values) {
      // Stored before the flag is set, so whoever sees the flag finds the values. It also comes
      // before the check for cancellation, so values that have arrived are kept.
      RemoteValues::Store(*values);
      token.ThrowIfCancelled();
      GetRemoteConfigValueComplete = true;
      co_return;
    }
    co_await RealSeconds(1, token);
  }
}

bool CloudServicesManager::CloudAvailable() { return state->isAvailable; }

// ---- what it is told ----

static std::string FormatTrackingParameter(const AnalyticsParameter& parameter) {
  // The value can be of several types, and visit formats whichever it holds, as in "name=value".
  return std::visit([&](const auto& value) { return Format("{0}={1}", parameter.Name, value); }, parameter.Value);
}

std::string CloudServicesManager::LogTrackingEventPayload(const char* kind, const std::string& eventName,
                                                          const AnalyticsParameters& parameters) {
  std::string text = Format("[CloudServicesManager] {0} {1}", kind, eventName);
  for (const AnalyticsParameter& parameter : parameters) text += "\n  - " + FormatTrackingParameter(parameter);
  return parameters.empty() ? text + "\n  - no_params" : text;
}

void CloudServicesManager::CloudLogEvent(const std::string& name, const AnalyticsParameters& parameters) {
  DEBUG_LOG("{0}", LogTrackingEventPayload("event", name, parameters));
  // Without a service there is nobody to wait for, so the event isn't kept either.
  if (!state->service) return;
  if (state->isAvailable) return Guarded([&](CloudService& service) { service.LogEvent(name, parameters); });
  if (state->waiting.size() < MostWaiting) state->waiting.push_back({name, parameters});
}

void CloudServicesManager::SetUserProperty(const std::string& name, const std::string& value) {
  if (!state->service || name.empty()) return;
  const auto known = state->properties.find(name);
  if (known != state->properties.end() && known->second == value) return;
  // Remembered even while the service isn't available, since Begin sends from this map. If a
  // property changes twice before that, the last value is sent.
  state->properties[name] = value;
  if (state->isAvailable) Guarded([&](CloudService& service) { service.SetUserProperty(name, value); });
}

void CloudServicesManager::ReportFailure(const std::string& line) {
  // Goes to the log in any case, with or without a service.
  Log::Write(Log::Level::Error, line);
  if (!state->service) return;
  if (state->isAvailable) return Guarded([&](CloudService& service) { service.ReportFailure(line); });
  if (state->failures.size() < MostWaiting) state->failures.push_back(line);
}

void CloudServicesManager::TrackingFirstLogin() {
  constexpr const char* Logins = "login_time";
  TrackingService::TrackEventWithoutParam("login");
  TrackingService::SetUserProperty("is_user_test", TrackingPolicyService::IsTrackingBlocked() ? "1" : "0");
  SetHighestChapterBiomeNumUnlock();
  // Reports what earlier runs have stored, since the attribution service may not answer in this
  // one. Empty entries are skipped.
  for (const auto& [name, key, value] : AttributionProperties)
    if (const std::string known = Preferences::GetText(key); !known.empty())
      TrackingService::SetUserProperty(name, known);
  if (const std::string id = Preferences::GetText(DeviceIdKey); !id.empty())
    TrackingService::SetUserProperty(DeviceIdKey, id);
  Preferences::SetInt(Logins, Preferences::GetInt(Logins) + 1);
}

void CloudServicesManager::OnAttributionDeviceId(const std::string& id) {
  if (id.empty()) return;
  TrackingService::SetUserProperty(DeviceIdKey, id);
  // Stored for later runs, where TrackingFirstLogin reports it.
  Preferences::SetText(DeviceIdKey, id);
  Preferences::Flush();
}

void CloudServicesManager::SetHighestChapterBiomeNumUnlock() {
  // Does nothing while no player data is loaded.
  if (DataManager::PlayerData)
    TrackingService::SetUserProperty("highest_chapter_biome",
                                     HighestChapterAndBiome(DataManager::PlayerData->MapStage));
}

void CloudServicesManager::OnAttributionChanged(const Attribution& attribution) {
  constexpr const char *Unsaid = TrackingService::UnknownAttribution, *Unknown = "Unknown";
  TrackingService::AttributionCreative() = Or(attribution.Creative, Unsaid);
  TrackingService::AttributionAdGroup() = Or(attribution.AdGroup, Unsaid);
  for (const auto& [name, key, value] : AttributionProperties) {
    // A missing text is replaced and then stored, so it overwrites what was known before.
    // OnConversionDataSuccess differs there and leaves the old value alone.
    const std::string said = Or(attribution.*value, Unsaid);
    TrackingService::SetUserProperty(name, said);
    Preferences::SetText(key, said);
  }
  Preferences::Flush();
  // A cost that isn't known is sent as 0.
  TrackingEvent("callback_adjust_atributes")
      .AddParameter("trackertoken", Or(attribution.TrackerToken, Unsaid))
      .AddParameter("trackername", Or(attribution.TrackerName, Unsaid))
      .AddParameter("fbInstallReferrer", Or(attribution.InstallReferrer, Unknown))
      .AddParameter("costType", Or(attribution.CostType, Unknown))
      .AddParameter("costAmount", Format("{0}", attribution.CostAmount.value_or(0)))
      .AddParameter("costCurrency", Or(attribution.CostCurrency, Unknown))
      .TrackEventCloud();
}

using ConversionData = CloudServicesManager::ConversionData;

// A name that is missing reads the same as one with an empty text.
static std::string Said(const ConversionData& data, const char* name) {
  const auto said = data.find(name);
  return said == data.end() ? std::string() : said->second;
}

static void ReportConversion(const ConversionData& data) {
  constexpr const char* Cost = "af_cost_value";  // a whole number, among texts
  constexpr const char* Reported[] = {"adgroup_id",
                                      "is_first_launch",
                                      "af_android_url",
                                      "adset",
                                      "af_channel",
                                      "campaign_id",
                                      "media_source",
                                      "af_status",
                                      "adset_id",
                                      Cost,
                                      "campaign",
                                      "http_referrer",
                                      "af_ad",
                                      "af_ios_url",
                                      "deep_link_sub1",
                                      "deep_link_value",
                                      "is_retargeting",
                                      "orig_cost",
                                      "af_cost_currency",
                                      "af_ad_type"};
  TrackingEvent event("af_conversion_data");
  for (const char* const name : Reported) {
    const std::string value = Said(data, name);
    // Compares pointers, not texts. That works because the list holds Cost itself; the same text
    // written out there might not match. An empty cost becomes -1, "12" becomes 12, and atoi cuts
    // "0.75" down to 0.
    if (name != Cost)
      event.AddParameter(name, value);
    else
      event.AddParameter(name, value.empty() ? -1 : std::atoi(value.c_str()));
  }
  event.TrackEventCloud();
}

void CloudServicesManager::OnConversionDataSuccess(const ConversionData& conversionData) {
  const auto text = [&](const char* name) { return Said(conversionData, name); };
  const std::string source = text("media_source"), campaign = text("campaign");
  const Attribution known{.Network = source, .Campaign = campaign, .AdGroup = text("adset"), .Creative = text("af_ad")};
  for (const auto& [name, key, value] : AttributionProperties) {
    // What wasn't said must not wipe out what an earlier answer has stored.
    if ((known.*value).empty()) continue;
    TrackingService::SetUserProperty(name, known.*value);
    Preferences::SetText(key, known.*value);
  }
  Preferences::Flush();
  TellWhenSaid("media_source", source);
  TellWhenSaid("af_channel", text("af_channel"));
  // In lower case, so "True" counts as well as "true".
  const std::string first = ToLower(text("is_first_launch")), again = ToLower(text("is_retargeting"));
  // The source goes under one of three names: first launch, retargeted later, or neither. If
  // is_first_launch is missing, or is false while is_retargeting is missing, none of them is set.
  if (first == "true") TellWhenSaid("first_campaign", campaign), TellWhenSaid("first_media_source", source);
  if (first == "false" && again == "true") TellWhenSaid("retarget_media_source", source);
  if (first == "false" && again == "false") TellWhenSaid("other_media_source", source);
  ReportConversion(conversionData);
}

}  // namespace game
