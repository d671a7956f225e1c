// How a stand-in for a service behaves, as the deployment's setting says: LUMENFELL_TEST_STORE=Late ./play
#pragma once
#include <string>

#include "engine/base/log.h"
#include "engine/base/records.h"
#include "engine/device/device.h"

namespace game {

template <class Manner>
Manner MannerOfDeployment(const std::string& setting) {
  const std::string name = Deployment::Get(setting, "Fine");
  for (const auto& [known, manner] : EnumNames(Manner{}))
    if (known == name) return manner;
  Log::Warning("[{0}] there is no manner {1}", setting, name);
  return Manner::Fine;
}

}  // namespace game
