// Tells analytics which build is played: the user property "data_version", until the balance of a server takes its
// place.
#pragma once
#include <optional>
#include <string>

#include "config/assets/service_assets.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class RemoteConfig final : public Component {
 public:
  static constexpr int CreationOrder = -900;                      // before the RemoteConfigManager tells of its balance
  static std::string GetDataVersion(const VersionDataSO& build);  // 1.4.2 with code 7: "142-007"
  void OnCreated() override;

 private:
  std::optional<VersionDataSO> versionData;  // none: that of the configuration
  DESCRIBE(RemoteConfig, versionData)
};

}  // namespace game
