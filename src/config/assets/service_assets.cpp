/*
 * Picks the advertisement unit id when compiling, by platform, and builds the mapping by type
 * once, on first request.
 */
#include "config/assets/service_assets.h"

namespace game {

std::string AdsUnitIdRow::UnitId() const {
#if defined(__ANDROID__)
  return androidUnitId;
#elif defined(__APPLE__)
  return iosUnitId;
#else
  return {};
#endif
}

const MappedList<AdsType, AdsUnitIdRow>& AdsUnitConfigSO::UnitIdsMapping() const {
  if (!unitIdsMapping_) unitIdsMapping_.emplace(unitIds, &AdsUnitIdRow::type);
  return *unitIdsMapping_;
}

}  // namespace game
