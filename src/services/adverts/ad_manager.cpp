#include "services/adverts/ad_manager.h"

#include "engine/base/per_run.h"
#include "services/adverts/mediation_ad_manager.h"
#include "services/adverts/no_ad_manager.h"
#include "services/platform/outside_services.h"

namespace game {

static PerRun<std::shared_ptr<BaseAdManager>> manager;

BaseAdManager& AdmobManager::Instance() {
  if (*manager) return **manager;
  if (const auto& service = OutsideServices::Now().Adverts)
    *manager = std::make_shared<MediationAdManager>(service);
  else
    *manager = std::make_shared<NoAdManager>();
  (*manager)->Initialize();
  return **manager;
}

}  // namespace game
