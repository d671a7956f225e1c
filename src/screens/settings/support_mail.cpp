/*
 * Composes a mailto address whose subject names the product, version and device and whose body
 * opens with the player's name. For players marked IsNative, ServicesStatus adds the state of
 * adverts, analytics and attribution. Absent player or version data leaves blanks or a 0 rather
 * than stopping the letter.
 */
#include "screens/settings/support_mail.h"

#include "analytics/tracking_event.h"
#include "config/assets/service_assets.h"
#include "config/config_holder.h"
#include "core/game_config.h"
#include "engine/base/format.h"
#include "engine/device/device.h"
#include "engine/device/http.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "services/adverts/ad_manager.h"
#include "services/platform/attribution_manager.h"
#include "services/platform/cloud_services_manager.h"

namespace game {
namespace {

std::string Line(std::string_view what, bool is) { return Format("{0}: {1}\n", what, is ? "yes" : "no"); }

// For developers only: what the services around the game are set up with. Tokens are secrets and stay out.
std::string ServicesStatus() {
  std::string status = "\n--- SDK Status ---\n" + Line("Adverts started", AdmobManager::Instance().IsInitialized);
  // Without this configuration the rows are left out; a unit without an id is listed as "none", so
  // a gap in the setup can be seen.
  if (const auto& ads = Config().AdsUnitConfigSO)
    for (const AdsUnitIdRow& row : ads->unitIds)
      status += Format("{0} ads: {1}\n", NameOf(row.Type()), row.UnitId().empty() ? "none" : row.UnitId());
  status += Line("Analytics started", CloudServicesManager::CloudAvailable());
  const auto attribution = AttributionManager::Instance();
  // An absent manager reads as "no", just like one that has not started.
  status += Line("Attribution started", attribution && attribution->IsInitialized());
  if (const auto& config = Config().AttributionConfigSO)
    status += Format("Attribution environment: {0}\n", NameOf(config->Environment()));
  return status + Line("Tracking blocked", TrackingPolicyService::IsTrackingBlocked());
}

}  // namespace

std::string SupportMailAddress(const std::string& mailbox) {
  const auto& player = DataManager::PlayerData;
  const auto& version = Config().versionDataSO;
  const std::string subject =
      Format("{0} - {1} - {2} - Android - USERID: {3}", Device::ProductName(), version ? version->BundleVersion : "",
             version ? version->BundleVersionCode : 0, GameConfig::DeviceId());
  std::string body = Format("Hi there!. My account is {0}", player ? std::string(player->NickName) : "");
  if (player && player->IsNative) body += ServicesStatus();
  // Subject and body are escaped because a blank, a line break or an "&" in a nickname would
  // otherwise break the address or cut the text short. The mailbox goes in as it stands.
  return Format("mailto:{0}?subject={1}&body={2}", mailbox, Http::UriEscape(subject), Http::UriEscape(body));
}

}  // namespace game
