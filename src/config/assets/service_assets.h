// Settings of this build for the services around the game: its version, advertisements, attribution, analytics,
// notifications. Identifiers and keys of a deployment come from its settings, not from here.
// Nothing in the game calls IsTestAds, EnabledAds, IsBannerAutoSized, BannerBackgroundColor, EventPrefix, IapEventName,
// ApiKey, IsMorning, SetWeeklyRepeat, AddEntry and ClearEntries yet.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/mapped_list.h"
#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

struct VersionDataSO {
  std::string BundleVersion;  // such as 1.4.2
  int BundleVersionCode = 0;
  DESCRIBE(VersionDataSO, BundleVersion, BundleVersionCode)
};

// ---- advertisements ----

enum class AdsType { Interstitial = 0, Banner = 1, OpenApp = 2, Rewarded = 3, AppOpen = 4 };
DESCRIBE_ENUM(AdsType, Interstitial, Banner, OpenApp, Rewarded, AppOpen)
enum class AdsEnabledFormats { None = 0, Interstitial = 1, Banner = 2, OpenApp = 4, Rewarded = 8 };  // may be added up
DESCRIBE_ENUM(AdsEnabledFormats, None, Interstitial, Banner, OpenApp, Rewarded)
enum class BannerAdsPosition {
  TopCenter = 0,
  BottomCenter = 1,
  TopLeft = 2,
  TopRight = 3,
  Centered = 4,
  CenterLeft = 5,
  CenterRight = 6,
  BottomLeft = 7,
  BottomRight = 8,
};
DESCRIBE_ENUM(BannerAdsPosition, TopCenter, BottomCenter, TopLeft, TopRight, Centered, CenterLeft, CenterRight,
              BottomLeft, BottomRight)

struct AdsUnitIdRow {
  AdsType type{};
  std::string androidUnitId, iosUnitId;
  DESCRIBE(AdsUnitIdRow, type, androidUnitId, iosUnitId)

  AdsType Type() const { return type; }
  std::string UnitId() const;  // of the device that this runs on; empty on a desktop
};

class AdsUnitConfigSO {
 public:
  bool isTestAds = false;
  AdsEnabledFormats enabledAds{};
  std::vector<AdsUnitIdRow> unitIds;
  BannerAdsPosition bannerAdsDisplayPosition{};
  bool bannerAutoSized = true;
  Color bannerBackgroundColor{0, 0, 0, 1};
  DESCRIBE(AdsUnitConfigSO, isTestAds, enabledAds, unitIds, bannerAdsDisplayPosition, bannerAutoSized,
           bannerBackgroundColor)

  const MappedList<AdsType, AdsUnitIdRow>& UnitIdsMapping() const;
  bool IsTestAds() const { return isTestAds; }
  AdsEnabledFormats EnabledAds() const { return enabledAds; }
  BannerAdsPosition BannerAdPosition() const { return bannerAdsDisplayPosition; }
  bool IsBannerAutoSized() const { return bannerAutoSized; }
  Color BannerBackgroundColor() const { return bannerBackgroundColor; }

 private:
  mutable std::optional<MappedList<AdsType, AdsUnitIdRow>> unitIdsMapping_;
};

// ---- attribution and analytics ----

enum class AttributionEnvironment { Sandbox = 0, Production = 1 };
DESCRIBE_ENUM(AttributionEnvironment, Sandbox, Production)
enum class AttributionLogLevel { Verbose = 1, Debug = 2, Info = 3, Warn = 4, Error = 5, Assert = 6, Suppress = 7 };
DESCRIBE_ENUM(AttributionLogLevel, Verbose, Debug, Info, Warn, Error, Assert, Suppress)

struct AttributionConfigSO {
  std::string androidAppToken, iosAppToken;
  std::string androidEventPrefix, iosEventPrefix;
  AttributionEnvironment environment = AttributionEnvironment::Sandbox;
  std::string androidIapEventName, iosIapEventName;
  AttributionLogLevel logLevel = AttributionLogLevel::Verbose;
  DESCRIBE(AttributionConfigSO, androidAppToken, iosAppToken, androidEventPrefix, iosEventPrefix, environment,
           androidIapEventName, iosIapEventName, logLevel)

  const std::string& AppToken() const { return androidAppToken; }
  const std::string& EventPrefix() const { return androidEventPrefix; }
  const std::string& IapEventName() const { return androidIapEventName; }
  AttributionEnvironment Environment() const { return environment; }
  AttributionLogLevel LogLevel() const { return logLevel; }
};

struct AnalyticsKeyConfig {
  std::string androidApiKey, iosApiKey;
  DESCRIBE(AnalyticsKeyConfig, androidApiKey, iosApiKey)

  const std::string& ApiKey() const { return androidApiKey; }
};

}  // namespace game

// ---- notifications ----

namespace game::Tarnwick {

// A notification every week at one local time.
struct Entry {
  int _day = 1;  // Sunday 0 to Saturday 6
  int _hour = 8;
  int _minute = 0;
  bool _isMorning = true;
  std::string _titleI2Key, _descriptionI2Key;  // terms
  bool _enabled = true;
  DESCRIBE(Entry, _day, _hour, _minute, _isMorning, _titleI2Key, _descriptionI2Key, _enabled)

  int Day() const { return _day; }
  int Hour() const { return _hour; }
  int Minute() const { return _minute; }
  bool IsMorning() const { return _isMorning; }
  const std::string& TitleI2Key() const { return _titleI2Key; }
  const std::string& DescriptionI2Key() const { return _descriptionI2Key; }
  bool Enabled() const { return _enabled; }

  // For whoever writes a schedule by program; without a term it stays without that text.
  static Entry Create(int day, int hour, int minute, bool isMorning, std::string titleI2Key,
                      std::string descriptionI2Key, bool enabled) {
    return {day, hour, minute, isMorning, std::move(titleI2Key), std::move(descriptionI2Key), enabled};
  }
};

class NotificationScheduleSO {
 public:
  bool _weeklyRepeat = true;
  std::vector<Entry> _entries;
  DESCRIBE(NotificationScheduleSO, _weeklyRepeat, _entries)

  bool WeeklyRepeat() const { return _weeklyRepeat; }
  const std::vector<Entry>& Entries() const { return _entries; }
  void SetWeeklyRepeat(bool weekly) { _weeklyRepeat = weekly; }
  void AddEntry(Entry entry) { _entries.push_back(std::move(entry)); }
  void ClearEntries() { _entries.clear(); }
};

}  // namespace game::Tarnwick
