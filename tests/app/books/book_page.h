// Pieces of the pages that books are written as.
#pragma once
#include <ostream>
#include <string>
#include <string_view>

#include "tests/app/books/play_watch.h"

namespace game::BookPage {

// Indexed by the value of PlayWatch::Doing, so the order must follow that enum: Loading is "#888",
// Dead is "#333". A color left out would be a null pointer, not a compiler error.
constexpr std::array<const char*, PlayWatch::Doings> DoingColors{"#888", "#6ac", "#d64", "#7b5", "#ecc94b", "#333"};

std::string Clock(double seconds);  // "07:30"
std::string Escaped(std::string_view text);
void Begin(std::ostream& page, std::string_view title, std::string_view styles);  // up to its first headline
void WriteEvents(std::ostream& page, const PlayWatch& watch);
void WriteSlowFrames(std::ostream& page, const PlayWatch& watch);
// Lines is a range whose elements convert to string_view; an empty one leaves an empty table. The
// elements are escaped, the title is not.
template <class Lines>
void WriteLines(std::ostream& page, std::string_view title, const Lines& lines) {
  page << "<h2>" << title << "</h2><table>";
  for (const auto& line : lines) page << "<tr><td>" << Escaped(line);
  page << "</table>";
}

}  // namespace game::BookPage
