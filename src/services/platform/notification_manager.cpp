/*
 * Turns the configured week of reminders into notifications on the phone. At the start of the game
 * OnStarted asks for the permission, registers the channel and, unless the last recorded login is
 * less than three hours old, schedules each enabled entry. An id follows from day, hour and
 * minute, so a later start finds its own notifications again. The ids of the last round stay in
 * the preferences, and those no longer wanted are cancelled. Without a notification service
 * nothing happens.
 */
#include "services/platform/notification_manager.h"

#include <algorithm>
#include <cstdlib>
#include <map>

#include "config/assets/service_assets.h"
#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/moment.h"
#include "engine/base/records.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "services/platform/notification_service.h"
#include "services/platform/outside_services.h"
#include "ui/text_utility.h"

COMPONENT(game::NotificationManager)

namespace game {
namespace {

constexpr const char *PermissionKey = "HasRequestedNotificationPermission", *LoginsKey = "LoginTimes",
                     *ScheduledKey = "ScheduledNotifications";
constexpr NotificationChannel Channel{"game_channel0", "Default Game Channel", "Generic notifications", "Main",
                                      "Main notifications"};
constexpr int64_t Hour = 3600, Day = 24 * Hour;

int64_t LocalSeconds() { return Clock::UtcSeconds() + Clock::LocalOffsetSeconds(Clock::UtcSeconds()); }

// Phones ask for the permission since that level; the player is asked once.
void AskForPermission(NotificationService& service) {
  constexpr int FirstLevel = 33;
  if (Device::SystemLevel() < FirstLevel || Preferences::GetInt(PermissionKey) != 0) return;
  service.RequestPermission();
  // Set whatever the player answers, since the request brings no result back here.
  Preferences::SetInt(PermissionKey, 1);
  Preferences::Flush();
}

// False when that was a short while ago.
bool RecordLogin() {
  const int64_t offset = Clock::LocalOffsetSeconds(Clock::UtcSeconds());
  const Moment now{Clock::UtcTicks() + offset * TicksPerSecond, static_cast<int32_t>(offset / 60)};
  const auto last = ReadMoment(Preferences::GetText(LoginsKey));
  // A start within the three hours leaves the stored time alone, so frequent starts can't put off
  // the next round for ever. The absolute difference lets a clock that was set back by three hours
  // or more count as a new login, too.
  if (last && std::abs(now.ticks - last->ticks) < 3 * Hour * TicksPerSecond) return false;
  Preferences::SetText(LoginsKey, Format("{0:yyyy-MM-ddTHH:mm:ss.fffffffzzz}", now));
  Preferences::Flush();
  return true;
}

// Seconds to the entry's next time, in local time with Sunday as day 0. On a Wednesday at 10:00 an
// entry for Wednesday 09:00 gives -3600, which has passed, so a week is added: 601,200.
int64_t SecondsUntil(const Tarnwick::Entry& entry) {
  constexpr int64_t DaysOfWeek = 7, FirstDay = 4;  // 1970 began on a Thursday
  const int64_t now = LocalSeconds(), today = (now / Day + FirstDay) % DaysOfWeek;
  const int64_t days = (entry.Day() - today + DaysOfWeek) % DaysOfWeek;
  const int64_t left = days * Day + entry.Hour() * Hour + entry.Minute() * 60 - now % Day;
  return left < 0 ? left + DaysOfWeek * Day : left;
}

// Day 1 at 18:30 gives 31,830. Two entries for the same minute share an id, so the later one takes
// the place of the earlier.
int IdOf(const Tarnwick::Entry& entry) { return 20'000 + entry.Day() * 10'000 + entry.Hour() * 100 + entry.Minute(); }

void Schedule(NotificationService& service, const Notification& notification) {
  using Status = NotificationService::Status;
  const Status status = service.StatusOf(notification.Id);
  if (status == Status::Unavailable) return;
  if (status == Status::Scheduled) return service.Update(notification);
  if (status == Status::Delivered) service.Cancel(notification.Id);
  service.Send(notification);
}

// What was scheduled once and is no longer wanted would come every week for ever.
void Forget(NotificationService& service, const std::vector<int>& wanted) {
  const auto before = FromJson<std::vector<int>>(Preferences::GetText(ScheduledKey, "[]"));
  for (const int id : before)
    if (std::ranges::find(wanted, id) == wanted.end()) service.Cancel(id);
  Preferences::SetText(ScheduledKey, ToJson(wanted));
  Preferences::Flush();
}

void ScheduleFromConfig(NotificationService& service) {
  const auto& week = Config().NotificationScheduleSO;
  std::vector<int> wanted;
  if (week)
    for (const Tarnwick::Entry& entry : week->Entries()) {
      if (!entry.Enabled()) continue;
      wanted.push_back(IdOf(entry));
      Schedule(service, {.Id = IdOf(entry),
                         .Title = TextUtility::GetI2(entry.TitleI2Key()),
                         .Message = TextUtility::GetI2(entry.DescriptionI2Key()),
                         .DelaySeconds = SecondsUntil(entry),
                         .RepeatHours = week->WeeklyRepeat() ? 7 * 24 : 0,
                         .ChannelId = Channel.Id});
    }
  // Without a configured week the list is empty, and all of the last round is cancelled.
  Forget(service, wanted);
}

}  // namespace

void NotificationManager::OnStarted() {
  const auto& service = OutsideServices::Now().Notifications;
  if (!service) return;
  AskForPermission(*service);
  service->RegisterChannel(Channel);
  if (RecordLogin()) ScheduleFromConfig(*service);
}

}  // namespace game
