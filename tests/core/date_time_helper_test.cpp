/*
 * Pins down how date texts are read, how moments and lengths of time are written, and how a
 * countdown reports and ends. Reading never throws here: a text it can't use yields the earliest
 * date. Writing falls back too, to a mark or to plain digits. The countdown test steps the engine
 * by hand, so the expected texts depend on exactly how much time has been run so far.
 */
#include "core/date_time_helper.h"

#include <gtest/gtest.h>

#include "engine/base/time.h"
#include "tests/support/stepped_engine.h"

using namespace game;
using namespace std::chrono_literals;
using D = DateTimeHelper;

TEST(DateTimeHelper, ReadsAndWritesStoredDates) {
  EXPECT_EQ(Format("{0}", D::ToDefaultDateTime("2024-03-05 07:08:09")), "2024-03-05 07:08:09");
  EXPECT_EQ(Format("{0}", D::ToDefaultDateTime("2024/3/5")), "2024-03-05 00:00:00");
  // The half second is dropped, not rounded up, or the date would move on to March 1.
  EXPECT_EQ(Format("{0}", D::ToDefaultDateTime("2024-02-29T23:59:59.5Z")), "2024-02-29 23:59:59");
  EXPECT_EQ(Format("{0}", D::ToDefaultDateTime("3/5/2024 7:08:09 PM")), "2024-03-05 19:08:09");
  // 12 AM is midnight, the start of that day.
  EXPECT_EQ(Format("{0}", D::ToDefaultDateTime("12/31/2023 12:00 AM")), "2023-12-31 00:00:00");
  // Each of these must give MinDateTime, including times that break the twelve-hour clock (13:00
  // PM), days the month doesn't have and correct dates with text behind them.
  for (const char* bad : {"", "soon", "3/5/2024 13:00 PM", "13/1/2024", "2024-02-30 00:00:00", "2024-03-05 25:00:00",
                          "2024-03", "0000-01-01", "2024-03-05 07:08:09 oops", "99999999999-01-01"})
    EXPECT_EQ(D::ToDefaultDateTime(bad).ticks, D::MinDateTime.ticks) << bad;
  // One tick before the minimum is still written as the minimum.
  EXPECT_EQ(D::ToDefaultString(Moment{D::MinDateTime.ticks - 1}), "2000-01-01 00:00:00");
}

TEST(DateTimeHelper, WritesWhatSavesAndServersCount) {
  const SteppedEngine engine;
  EXPECT_EQ(D::FormatEpochToDateTimeString(0), "N/A");
  EXPECT_EQ(D::FormatEpochToDateTimeString(1'772'323'200), "2026-03-01 00:00:00");
  // Seconds and milliseconds are told apart by size; the odd 999 milliseconds are cut off.
  EXPECT_EQ(D::FormatEpochToDateTimeString(1'772'323'200'999), "2026-03-01 00:00:00");
  // Too large for a date, so the number itself comes back.
  EXPECT_EQ(D::FormatEpochToDateTimeString(INT64_MAX), "9223372036854775807");
}

TEST(DateTimeHelper, WritesLengthsOfTime) {
  using F = TimeDisplayFormat;
  struct {
    TimeSpan span;
    // The enum value is the index, so this order must match TimeDisplayFormat.
    std::array<const char*, 4> texts;  // by format
  } cases[] = {
      {0s, {"00s", "00:00", "", "0d:00h:00m"}},
      {5s, {"05s", "00:05", "5s", "0d:00h:00m"}},
      {65s, {"01m:05s", "01:05", "1m:5s", "0d:00h:01m"}},
      {3600s, {"01h:00m:00s", "01:00:00", "1h", "0d:01h:00m"}},
      {3725s, {"01h:02m:05s", "01:02:05", "1h:2m", "0d:01h:02m"}},
      {24h, {"1d:00h:00m:00s", "1:00:00:00", "1d", "1d:00h:00m"}},
      {90061s, {"1d:01h:01m:01s", "1:01:01:01", "1d:1h", "1d:01h:01m"}},
  };
  for (const auto& c : cases)
    for (const F format : {F::Standard, F::Compact, F::LessStandard, F::DayHourMinute})
      EXPECT_EQ(D::FormatTime(c.span, format), c.texts[static_cast<size_t>(format)]);
  // 93784s is 1d 2h 3m 4s; the limit of two keeps the largest two units.
  EXPECT_EQ(D::FormatTime(93784s, 2, true), "1d:2h");
  EXPECT_EQ(D::FormatTime(307s, 3, true), "5m:07s");
  EXPECT_EQ(D::FormatTime(3725s, 4, false), "1:2:05");
  // A limit of zero units leaves nothing to write.
  EXPECT_EQ(D::FormatTime(3725s, 0, false), "");
}

TEST(DateTimeHelper, CountsDownUntilTheMomentOrTheCancelling) {
  SteppedEngine engine;
  std::string text;
  int ended = 0;
  const auto show = [&](const std::string& left) { text = left; };
  const auto end = [&] { ++ended; };
  const Moment soon{Clock::UtcTicks() + TimeSpan(2s).count()};
  Start(D::CountDownTask(soon, show, end, {}, TimeDisplayFormat::Standard));
  // The first text is shown at once, before a frame has run.
  EXPECT_EQ(text, "02s");
  engine.Run(1.5);
  // Half a second is left, and parts of a second are cut off.
  EXPECT_EQ(text, "00s");
  engine.Run(0.6);
  // The closing text is 00:00 whatever the format; Standard would write zero as 00s.
  EXPECT_EQ(text, "00:00");
  EXPECT_EQ(ended, 1);

  CancelSource stop;
  // About 0.9s remain, so running 3s would end this one too if cancelling had not stopped it.
  Start(D::CountDownTask({soon.ticks + TicksPerSecond}, show, end, stop.Token(), TimeDisplayFormat::Standard));
  stop.Cancel();
  engine.Run(3);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(D::GetTimeZone(), "GMT+0.00");
}
