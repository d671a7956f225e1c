/*
 * Writes report pages as HTML, piece by piece, into a stream. Begin has to come first, because it
 * sets the document type and the styles; each later call appends a headline and a table of its
 * own. Cells, rows and the body are left without closing tags, which HTML allows.
 */
#include "tests/app/books/book_page.h"

#include "engine/base/format.h"

namespace game {

// Cuts fractions off and lets minutes run past the hour: 450.9 gives "07:30" and 3700 gives
// "61:40".
std::string BookPage::Clock(double seconds) {
  const int whole = static_cast<int>(seconds);
  return Format("{0:00}:{1:00}", whole / 60, whole % 60);
}

std::string BookPage::Escaped(std::string_view text) {
  std::string safe;
  for (const char letter : text) letter == '<' ? safe += "&lt;" : safe += letter;
  return safe;
}

// The page's own styles follow the common ones, so that they win over rules of equal weight. Both
// texts are written as they are and must be ready for HTML.
void BookPage::Begin(std::ostream& page, std::string_view title, std::string_view styles) {
  page << "<!doctype html><meta charset=utf-8><title>" << title
       << "</title><style>body{font:14px sans-serif;background:#1d1a26;color:#eee;margin:24px}"
          "td{padding:2px 12px 2px 0;vertical-align:top}h2{margin-top:32px}.bar{display:flex;height:8px}"
          ".key b{padding:2px 8px;margin-right:6px}"
       << styles << "</style><h1>" << title << "</h1>";
}

void BookPage::WriteEvents(std::ostream& page, const PlayWatch& watch) {
  page << "<h2>What happened</h2><table>";
  for (const PlayWatch::Event& event : watch.Events())
    page << "<tr><td>" << Clock(event.at) << "<td>" << Escaped(event.text);
  page << "</table>";
}

void BookPage::WriteSlowFrames(std::ostream& page, const PlayWatch& watch) {
  page << "<h2>Frames over " << PlayWatch::ShownFrame << " ms, before they are drawn</h2><table>";
  for (const PlayWatch::SlowFrame& frame : watch.SlowFrames())
    page << "<tr><td>" << Clock(frame.at) << "<td>" << Format("{0:0.0} ms<td>{1}", frame.milliseconds, frame.most);
  page << "</table>";
}

}  // namespace game
