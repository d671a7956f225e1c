// Times of the calendar.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Moment {
  int64_t ticks = 0;          // of 100 ns since 0001-01-01
  int32_t offsetMinutes = 0;  // what the clock that shows it is ahead of UTC
};

// As 2026-03-01T12:30:00.1234567+07:00 or shorter; none for what is no moment.
std::optional<Moment> ReadMoment(std::string_view text);
// By a picture such as yyyy-MM-ddTHH:mm:ss.fffffffzzz. Format() does it too.
void WriteMoment(std::string& out, Moment moment, std::string_view picture);

}  // namespace engine
