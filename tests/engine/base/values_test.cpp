/*
 * Checks small value helpers against fixed results: text formatting, moments, rounding, JSON
 * indentation, curves, events and rotations. Bad format texts and failing listeners are reported
 * rather than thrown, so the tests for these create a SteppedEngine and read the reports with
 * TakeProblems. Two listener types misbehave on purpose: Grumbler throws, and Scorer changes the
 * event's list while the event is being raised.
 */
#include <gtest/gtest.h>

#include "engine/base/ease.h"
#include "engine/base/event.h"
#include "engine/base/format.h"
#include "engine/base/json_write.h"
#include "engine/base/numbers.h"
#include "engine/base/records.h"
#include "engine/base/time.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

TEST(Format, FillsPlacesAsTranslatorsWriteThem) {
  struct Case {
    std::string text, expected;
  };
  // Ties round away from zero, so 0.5 becomes 1 and 2.25 becomes 2.3, while -0.4 loses its minus
  // sign on becoming 0. 1.005 gives 1.01 although the stored double lies slightly below it, so
  // rounding has to follow the decimal digits as written.
  const Case cases[] = {
      {Format("{0} of {1:N0}", 3, 1234567), "3 of 1,234,567"},
      {Format("{} {} {{}}", "a", true), "a True {}"},
      {Format("{0:D2}:{1:00}", 7, 5), "07:05"},
      {Format("{0:0.##} {1:0.##} {2:0.00}", 0.5f, 3.0f, 1.005), "0.5 3 1.01"},
      {Format("{0:F0} {1:F1} {2:F0}", 0.5, 2.25f, -0.4), "1 2.3 0"},
      {Format("{0:#,##0.0} x", 98765.449f), "98,765.4 x"},
      {Format("{0} {1} {2}", 0.1f, 1e21, 1.5e-7), "0.1 1000000000000000000000 0.00000015"},
      {Format("{0} {1:X4} {2:P0}", std::numeric_limits<int64_t>::min(), 255, 0.256), "-9223372036854775808 00FF 26%"},
      {Format("{0:yyyy-MM-dd HH:mm:ss}", Moment{UnixEpochTicks + 951'782'400 * TicksPerSecond}), "2000-02-29 00:00:00"},
      {Format("{0:yyyy-MM-dd}", Moment{0}), "0001-01-01"},
      {Format("{0:ss.fffffff|fff}", Moment{1'234'567}), "00.1234567|123"},
  };
  for (const Case& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(Format, MomentsAreReadAsTheyWereWritten) {
  const auto rewritten = [](std::string_view text) {
    const std::optional<Moment> read = ReadMoment(text);
    return read ? Format("{0:yyyy-MM-ddTHH:mm:ss.fffffffzzz}", *read) : "none";
  };
  // Parts that are left out show up as defaults: a date alone means midnight, and no offset means
  // +00:00. 2026 is no leap year, so its February 29 is refused and not moved to March 1.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"2026-03-01T12:30:05.0234567+07:00", "2026-03-01T12:30:05.0234567+07:00"},
      {"2024-02-29T23:59:59.9999999-03:30", "2024-02-29T23:59:59.9999999-03:30"},
      {"2026-03-01T12:30:05Z", "2026-03-01T12:30:05.0000000+00:00"},
      {"2026-03-01", "2026-03-01T00:00:00.0000000+00:00"},
      {"2026-02-29", "none"},
      {"2026-03-01T12", "none"},
      {"2026-03-01T12:30:05+7", "none"},
      {"soon", "none"},
      {"", "none"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(rewritten(text), expected) << text;
}

TEST(Format, ABadTextIsShownUnfilledAndReported) {
  SteppedEngine engine;
  // There is one argument, a float. "{1}" points past it and "{0:D2}" asks for a whole number.
  // Each of the five texts comes back unchanged and leaves one report.
  for (const char* text : {"{1}", "{0", "}", "{x}", "{0:D2}"}) EXPECT_EQ(Format(text, 0.5f), text);
  EXPECT_EQ(engine.TakeProblems().size(), 5u);
}

TEST(Numbers, RoundAsNamedAndNeverRunOver) {
  EXPECT_EQ(RoundHalfToEven(2.5f), 2);
  EXPECT_EQ(RoundHalfAway(2.5f), 3);
  EXPECT_EQ(Truncate(-2.9f), -2);
  // 0.6f is slightly more than 0.6, and the product rounds to the next float above 15, hence 16.
  // In the next line the error vanishes in the multiplication and exactly 80 is left.
  EXPECT_EQ(RoundUp(25 * 0.6f), 16);  // real single precision
  EXPECT_EQ(RoundUp((1 - 0.2f) * 100), 80);
  // Converting a float outside the range of int is undefined in C++, so Truncate has to stop at
  // the limit and give NaN a value of its own, 0.
  EXPECT_EQ(Truncate(3e9f), INT32_MAX);
  EXPECT_EQ(Truncate(std::nanf("")), 0);
  EXPECT_EQ(SaturatingAdd(INT32_MAX, 1), INT32_MAX);
  EXPECT_EQ(SaturatingAdd<int64_t>(INT64_MIN, -1), INT64_MIN);
  // The true product is -4,900,000,000, below the smallest 32-bit number.
  EXPECT_EQ(SaturatingMultiply(-70000, 70000), INT32_MIN);
}

TEST(Json, IsIndentedForPeople) {
  // Brackets, commas and escaped quotes inside strings must not count as structure. In "{,\\" the
  // backslash is itself escaped, so the quote after it does end the string. Empty containers stay
  // on one line.
  EXPECT_EQ(IndentedJson(R"({"a\"":[1,"{,\\"],"b":{},"c":[]})"), R"({
  "a\"": [
    1,
    "{,\\"
  ],
  "b": {},
  "c": []
})");
}

TEST(Curves, HoldRepeatAndSwing) {
  Curve curve = Curve::EaseInOut(0, 0, 1, 1);
  EXPECT_FLOAT_EQ(curve.At(0.5f), 0.5f);
  EXPECT_FLOAT_EQ(curve.At(0.25f), SmoothStep(0.25f));
  EXPECT_FLOAT_EQ(curve.At(3), 1);
  curve.after = Beyond::Repeat;
  // Repeat takes off whole lengths, so 1.5 reads the curve at 0.5. PingPong walks back on the
  // second pass, so 1.75 reads it at 2 - 1.75 = 0.25.
  EXPECT_NEAR(curve.At(1.5f), 0.5f, 1e-5f);
  curve.after = Beyond::PingPong;
  EXPECT_NEAR(curve.At(1.75f), SmoothStep(0.25f), 1e-5f);
  for (const auto& [name, ease] : EnumNames(Ease{})) {
    EXPECT_NEAR(Apply(ease, 0), 0, 1e-3f) << name;
    EXPECT_NEAR(Apply(ease, 1), 1, 1e-3f) << name;
  }
}

namespace {
struct Grumbler : Object {
  void Hear(int value) { throw std::runtime_error("not " + std::to_string(value)); }
  static void Refuse(int) { throw std::runtime_error("never"); }
};
struct Scorer {
  // Removes a handler while the event is walking its list, which is what the event has to
  // withstand.
  void First() { order += 'a', event->Remove(this, &Scorer::Second); }
  void Second() { order += 'b'; }
  void Third() { order += 'c'; }
  Event<>* event;
  std::string order;
};
}  // namespace

TEST(Events, WalkTheListAsItWasAndRemoveTheLastEqualHandler) {
  Event<> event;
  Scorer scorer{&event, {}};
  event.Add(&scorer, &Scorer::First);
  event.Add(&scorer, &Scorer::Second);
  event.Add(&scorer, &Scorer::Third);
  event.Add(&scorer, &Scorer::Second);
  // The walk still calls the last Second although First has just removed it. The next round gives
  // "abc" and not "acb", which shows that the later of the two equal handlers was taken out.
  event();
  EXPECT_EQ(std::exchange(scorer.order, ""), "abcb");
  event();
  EXPECT_EQ(std::exchange(scorer.order, ""), "abc");
  event.Remove(&scorer, &Scorer::Second);  // is gone already
  event();
  EXPECT_EQ(scorer.order, "ac");
}

TEST(Events, SkipHandlersWhoseObjectIsGoneAndNameThoseThatFail) {
  SteppedEngine engine;
  Event<int> event;
  int sum = 0;
  const auto owner = SceneObject::Make("o");
  // The owner is given only to bind the lifetime. Once it is destroyed the lambda is skipped, and
  // sum stays at 2.
  event.Add(owner.Get(), [&](int value) { sum += value; });
  event(2);
  Destroy(owner);
  event(2);
  EXPECT_EQ(sum, 2);
  Grumbler grumbler;
  event.Add(&grumbler, &Grumbler::Hear);
  event.Add(&Grumbler::Refuse);
  event.Add(&grumbler, [&](int value) { sum += value; });
  // Two listeners throw before the third is reached, and it still has to run: 2 + 5 = 7. The
  // static function has no object, so its report can name no class.
  event(5);
  EXPECT_EQ(sum, 7);
  EXPECT_EQ(engine.TakeProblems(),
            (std::vector<std::string>{"[Grumbler] listener failed: not 5", "a listener failed: never"}));
}

TEST(Turns, FollowTheHandOfTheWorld) {
  EXPECT_EQ(Quaternion::Euler(0, 90, 0) * Vector3::Forward(), Vector3::Right());
  const Quaternion tilted = Quaternion::Euler(20, 130, 40);
  EXPECT_EQ(tilted.EulerAngles(), (Vector3{20, 130, 40}));
  EXPECT_EQ(Quaternion::Look({1, 0, 0}) * Vector3::Forward(), Vector3::Right());
  // A zero vector has no direction, so the default rotation is returned.
  EXPECT_EQ(Quaternion::Look({}), Quaternion{});
  EXPECT_NEAR(SignedAngle(Vector3::Forward(), Vector3::Right(), Vector3::Up()), 90, 1e-3f);
  // The scale differs on each axis and is combined with a rotation, so the inverse has to undo
  // both in the right order to return the point.
  const Matrix place = Matrix::Placement({1, 2, 3}, tilted, {2, 3, 4});
  EXPECT_EQ(place.Inverse().Point(place.Point({5, 6, 7})), (Vector3{5, 6, 7}));
}
