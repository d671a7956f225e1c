// Tells analytics which build is played: the user property "data_version", until the balance of a server takes its
// place. Nothing in the game uses it yet.
#pragma once
#include <optional>
#include <string>

#include "config/assets/service_assets.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class RemoteConfig final : public Component {
 public:
  static std::string GetDataVersion(const VersionDataSO& build);  // 1.4.2 with code 7: "142-007"
  void OnStarted() override;

 private:
  std::optional<VersionDataSO> versionData;
  DESCRIBE(RemoteConfig, versionData)
};

}  // namespace game
