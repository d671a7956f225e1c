/*
 * Keeps the service's values in the preferences and answers from there, so that the last ones hold
 * in later runs, too. Store checks what comes in before it replaces anything. Get looks first for
 * a value of the player's campaign, then for the general one, and takes the default when neither
 * is there. The sale day and the week number are worked out from the UTC time through
 * DataManager's day index.
 */
#include "services/platform/remote_values.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "engine/base/read_float.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "engine/text/unicode.h"
#include "playerdata/data_manager_time.h"
#include "services/platform/attribution_manager.h"

namespace game {
namespace {

using Datas = RemoteConfigDatas;

// Store walks through these two lists, so a new value must be entered here to be taken from the
// service. The campaign table and the net value are handled there on their own.
constexpr RemoteText Texts[] = {Datas::InterAdsIntervalAndroid, Datas::InterAdsIntervalIOS, Datas::InterLoseGameAndroid,
                                Datas::InterLoseGameIOS,        Datas::WeekendSaleDays,     Datas::UpdateVersion,
                                Datas::UpdateVersionIOS};
constexpr RemoteNumber Numbers[] = {Datas::InterstitialAfterReward, Datas::LevelShowInterAdsAndroid,
                                    Datas::LevelShowInterAdsIOS,    Datas::RateUsStartLevel,
                                    Datas::RateUsRoutine,           Datas::HeartRecoverTime,
                                    Datas::StartHeartSystemLevel,   Datas::WeekendSaleType};
constexpr const char* NetIAPKey = "net_iap";
constexpr float NetIAPDefault = 0.8f;

// The whole text must be the number, apart from spaces around it: " 7 " gives 7, while "7x", an
// empty text, a number out of range and, for int, "3.5" give none.
template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  Number number;
  if constexpr (std::is_same_v<Number, float>) {
    return !text.empty() && engine::ReadFloat(text, number) == text.size() ? std::optional(number) : std::nullopt;
  } else {
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
  }
}

std::optional<JsonDocument> ReadCampaigns(const std::string& text) {
  try {
    JsonDocument document = JsonDocument::Parse(text);
    if (document.Root()["UserCamps"].IsObject()) return document;
  } catch (const JsonError&) {
  }
  return std::nullopt;
}

// What the campaign that brought this player has of its own: the first one whose word is in its name.
template <class Read>
void WithCampaign(const char* name, Read read) {
  // Case doesn't matter, and a word may stand anywhere in the name: "us" fits "Summer_US_01" but
  // also "campus". Narrow words must therefore come before wide ones in the table. The first match
  // ends the search even if it lacks the value, and the general value is then used.
  const std::string campaign = ToLower(AttributionManager::CAMPAIGN());
  const std::string table = Preferences::GetText(Datas::UserCampInfo.Key);
  if (!name || campaign.empty() || table.empty()) return;
  const auto campaigns = ReadCampaigns(table);
  if (!campaigns) return;
  for (const auto& [word, values] : campaigns->Root()["UserCamps"].AllMembers())
    if (campaign.find(ToLower(word)) != std::string::npos) return values.IsObject() ? read(values[name]) : void();
}

}  // namespace

std::string RemoteValues::Get(const RemoteText& value) {
  std::string text;
  WithCampaign(value.OfCampaign, [&](const JsonValue& own) {
    if (own.IsText()) text = own.AsText();
  });
  return text.empty() ? Preferences::GetText(value.Key, value.Default) : text;
}

int RemoteValues::Get(const RemoteNumber& value) {
  int number = 0;
  WithCampaign(value.OfCampaign, [&](const JsonValue& own) {
    if (own.GetKind() == JsonValue::Kind::Whole) number = Saturate<int>(own.AsInt64());
  });
  // A campaign can't set 0 or less; such a number counts as missing, and the general value is
  // taken.
  return number >= 1 ? number : Preferences::GetInt(value.Key, value.Default);
}

float RemoteValues::GetRemoteNetIAPValue() { return Preferences::GetFloat(NetIAPKey, NetIAPDefault); }

bool RemoteValues::IsTodayWeekendSaleDay() {
  constexpr int DaysOfWeek = 7, FirstDay = 4;  // 1970 began on a Thursday
  // Gives 0 for Sunday: day 19,723, a Monday, plus 4 leaves 1 when divided by 7.
  const int64_t today = (DataManager::GetDayIndex(Clock::UtcSeconds()) + FirstDay) % DaysOfWeek;
  const std::string days = Get(Datas::WeekendSaleDays);
  for (std::string_view rest = days; !rest.empty();) {
    const size_t comma = std::min(rest.find(','), rest.size());
    const auto day = ReadNumber<int>(rest.substr(0, comma));
    // Sunday may be written as 0 or as 7. Parts that are no number or lie outside this range are
    // passed over, and the rest still counts.
    if (day && *day >= 0 && *day <= DaysOfWeek && *day % DaysOfWeek == today) return true;
    rest.remove_prefix(std::min(comma + 1, rest.size()));
  }
  return false;
}

int RemoteValues::GetCurrentWeekId() {
  // Weeks count from 0 and change on Monday: day 19,729 is still in week 0, day 19,730 begins week
  // 1.
  constexpr int64_t FirstDay = 19'723;  // 2024-01-01, a Monday
  return static_cast<int>((DataManager::GetDayIndex(Clock::UtcSeconds()) - FirstDay) / 7);
}

void RemoteValues::Store(const CloudService::Values& values) {
  const auto find = [&](const char* key) {
    constexpr size_t Longest = 64 << 10;  // they stay in the preferences, which are stored often
    const auto found = values.find(key);
    // A text that is too long is treated like one that didn't come, so the stored value stays.
    return found == values.end() || found->second.size() > Longest ? nullptr : &found->second;
  };
  // An empty table is let through, as it ends all campaign values. A broken one is not, and the
  // last good one stays in force.
  if (const std::string* const table = find(Datas::UserCampInfo.Key);
      table && (table->empty() || ReadCampaigns(*table)))
    Preferences::SetText(Datas::UserCampInfo.Key, *table);
  for (const RemoteText& value : Texts)
    if (const std::string* const text = find(value.Key)) Preferences::SetText(value.Key, *text);
  for (const RemoteNumber& value : Numbers)
    if (const std::string* const text = find(value.Key))
      if (const auto number = ReadNumber<int>(*text)) Preferences::SetInt(value.Key, *number);
  // Unlike the whole numbers above, which keep their stored value when the text can't be read,
  // this one goes back to its default.
  if (const std::string* const text = find(NetIAPKey))
    Preferences::SetFloat(NetIAPKey, ReadNumber<float>(*text).value_or(NetIAPDefault));
  Preferences::Flush();
}

}  // namespace game
