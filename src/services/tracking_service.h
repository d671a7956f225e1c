// Reports for analytics. Each goes to every provider that the game has.
#pragma once
#include <memory>
#include <string>

#include "core/prelude.h"

namespace game {

struct ITrackingProvider {
  virtual ~ITrackingProvider() = default;
  virtual void TrackEventWithoutParam(const std::string& eventName) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  virtual void TrackUpgradeSlot(int /*slotId*/, int /*level*/) {}
  virtual void TrackEarnWeapon(int /*weaponId*/, const std::string& /*source*/) {}
  virtual void TrackEarnArmor(int /*armorId*/, const std::string& /*source*/) {}
  virtual void TrackEarnVirtualCurrency(const std::string& /*name*/, int /*value*/, int /*balanceBefore*/,
                                        int /*balanceAfter*/, const std::string& /*source*/) {}
  virtual void TrackSpendVirtualCurrency(const std::string& /*name*/, int /*value*/, int /*balanceBefore*/,
                                         int /*balanceAfter*/, const std::string& /*source*/) {}
  // Of what is counted over the account's life: tells once of each mark that has been reached.
  virtual void TryTrackLifetimeMilestones() {}
};

class TrackingService {
 public:
  static void AddProvider(std::shared_ptr<ITrackingProvider> provider);

  static void TrackEventWithoutParam(const std::string& eventName);
  static void SetUserProperty(const std::string& name, const std::string& value);

  // What the player gets, spends and raises. Nothing is told of amounts below 1, nor without a name or a source.
  static void TrackUpgradeSlot(int slotId, int level);
  static void TrackEarnWeapon(int weaponId, const std::string& source);
  static void TrackEarnArmor(int armorId, const std::string& source);
  static void TrackEarnVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                       const std::string& source);
  static void TrackSpendVirtualCurrency(const std::string& name, int value, int balanceBefore, int balanceAfter,
                                        const std::string& source);
  static void TryTrackAttributionLifetimeMilestones();
};

}  // namespace game
