/*
 * Names the build for analytics when the component is created, from its version name and its code
 * padded to three digits.
 */
#include "services/remote_config.h"

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/register.h"

COMPONENT(game::RemoteConfig)

namespace game {

std::string RemoteConfig::GetDataVersion(const VersionDataSO& build) {
  std::string name = build.BundleVersion;
  std::erase(name, '.');
  return Format("{0}-{1:D3}", name, build.BundleVersionCode);
}

void RemoteConfig::OnCreated() {
  // A version set on the component itself wins over the configuration's; without either, the
  // property is sent empty.
  if (!versionData && Config().versionDataSO) versionData = *Config().versionDataSO;
  TrackingService::SetUserProperty("data_version", versionData ? GetDataVersion(*versionData) : "");
}

}  // namespace game
