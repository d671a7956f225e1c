// How a MonthBook is written down.
#include <algorithm>
#include <fstream>
#include <numeric>

#include "config/records/reward_item.h"
#include "tests/app/books/book_page.h"
#include "tests/app/month/month_book.h"

namespace game {
namespace {

using BookPage::Clock, BookPage::Escaped;

// 1234567 as "1.23M": columns stay narrow.
std::string Short(double value) {
  // The units go from large to small, so the first that fits is the largest. "k" is used from ten
  // thousand on, yet it divides by one thousand: 9999 stays "9999", while 12345 becomes "12.3k".
  constexpr std::pair<double, const char*> Units[] = {{1e9, "G"}, {1e6, "M"}, {1e4, "k"}};
  for (const auto& [size, letter] : Units)
    if (std::abs(value) >= size) return Format("{0:0.0}{1}", value / (size == 1e4 ? 1e3 : size), letter);
  // Two decimals are for small fractions: 3.14159 gives "3.14", but 42.7 gives "43" and a whole 7
  // stays "7".
  return std::abs(value) < 10 && value != std::floor(value) ? Format("{0:0.00}", value) : Format("{0:0}", value);
}

int64_t Sum(const std::map<std::string, int64_t>& files) {
  // The sum has the type of its start value, so a plain 0 would add up in int and could overflow.
  return std::accumulate(files.begin(), files.end(), int64_t{0},
                         [](int64_t sum, const auto& file) { return sum + file.second; });
}

// An element whose text is empty is left out together with its comma, so callers filter by
// returning "". If nothing remains, the result is empty too, and then Row and writeEachDay write
// nothing.
template <class Map, class ToText>
std::string Join(const Map& all, ToText toText) {
  std::string line;
  for (const auto& each : all) {
    const std::string text = toText(each);
    if (!text.empty()) line += (line.empty() ? "" : ", ") + text;
  }
  return line;
}

void Row(std::ostream& page, std::string_view title, const std::string& text) {
  if (!text.empty()) page << "<tr><th>" << title << "<td>" << Escaped(text);
}

std::string Itself(const std::string& text) { return text; }
constexpr auto WithNumber = [](const auto& each) { return Format("{0} {1}", each.first, each.second); };

bool IsWarning(const std::string& event) { return event.starts_with("⚠"); }
// This rests on the order of the enumeration: what stands at or after MaxHealth counts as a stat,
// what stands before it as goods. A kind of goods added behind MaxHealth would move into the rows
// and tables of stats.
bool IsStat(RewardType type) { return type >= RewardType::MaxHealth; }

// What takes much of it is marked.
void WriteTime(std::ostream& page, const std::map<std::string, double>& doings, double whole) {
  // Both are shares of the whole: of 1000 seconds, 400 are written in bold as "40 %", 200 plainly,
  // and 20 are left out.
  constexpr double Much = 1.0 / 3, Noticed = 0.03;
  std::vector<std::pair<double, std::string>> all;
  for (const auto& [doing, seconds] : doings)
    if (seconds > whole * Noticed) all.emplace_back(seconds / whole, doing);
  // Pairs are compared by their first part, so the share has to stand before the name for the
  // longest doing to lead.
  std::ranges::sort(all, std::greater());
  page << "<tr><th>his time<td>";
  for (const auto& [share, doing] : all)
    page << (share > Much ? "<b>" : "<span>") << Format("{0} {1:0} %", doing, 100 * share)
         << (share > Much ? "</b> " : "</span> ");
}

// Columns as wide as their widest cell, split by blanks: for eyes and for spreadsheets.
class Columns {
 public:
  void Begin(std::vector<std::string> first = {}) { rows_.push_back(std::move(first)); }
  void Add(std::string cell) { rows_.back().push_back(std::move(cell)); }
  void Write(std::ostream& text) const {
    std::vector<size_t> widths;
    for (const auto& row : rows_)
      for (size_t i = 0; i < row.size(); ++i) {
        // Rows may differ in length. As i grows by one, at most one width is missing here, and it
        // starts at 0.
        if (i == widths.size()) widths.push_back(0);
        widths[i] = std::max(widths[i], row[i].size());
      }
    for (const auto& row : rows_) {
      // Cells are aligned to the right, with one more blank before each column but the first. In a
      // second column of width 5, "12" gets 5 + 1 - 2 = 4 blanks. The width is at least the size
      // of the cell, so the unsigned difference can't wrap around.
      for (size_t i = 0; i < row.size(); ++i) text << std::string(widths[i] + (i > 0) - row[i].size(), ' ') << row[i];
      text << "\n";
    }
  }

 private:
  std::vector<std::vector<std::string>> rows_;
};

}  // namespace

void MonthBook::WriteDay(std::ostream& page, int number, const Day& day, const Firsts& firsts) {
  page << "<div class=day><div class=pictures>";
  for (const std::string& picture : day.pictures) page << "<img loading=lazy src='Month " << picture << ".png'>";
  page << "</div><div><h3>Day " << number << "</h3><div class=bar>";
  // The seconds serve as flex factors, so the browser shares out the width of the bar and no total
  // is needed. Colors go by the place of a doing in the sorted map and start again after the
  // eighth; the title tells which doing it is.
  constexpr const char* Colors[] = {"#6ac", "#d64", "#7b5", "#ecc94b", "#a7d", "#5bb", "#d9a", "#999"};
  size_t color = 0;
  for (const auto& [doing, seconds] : day.doings)
    page << "<i title='" << doing << "' style='background:" << Colors[color++ % std::size(Colors)]
         << ";flex:" << seconds << "'></i>";
  page << "</div><table>";
  const std::vector<std::string> news = firsts.OfDay(number);
  Row(page, "new", news.empty() ? "nothing" : Join(news, &Itself));
  if (const int minor = firsts.MinorOfDay(number))
    Row(page, "", Format("and {0} kinds of enemies and equipment", minor));
  Row(page, "strength",
      Format("{0} damage a second, {1} health, power {2}", Short(day.damage), Short(day.health), Short(day.power)));
  Row(page, "stands at", Join(day.standing, WithNumber));
  // The pointer to a member picks which amount of a Flow is listed, and areStats picks stats or
  // goods, so that the two are not mixed in one row. Amounts of zero become "", which Join drops;
  // a day without any has no such row.
  const auto flows = [&](double Purse::Flow::*wanted, bool areStats = false) {
    return Join(day.purse, [&](const auto& each) -> std::string {
      const double amount = each.second.*wanted;
      return amount > 0 && IsStat(each.first) == areStats ? Format("{0} {1}", Short(amount), NameOf(each.first)) : "";
    });
  };
  Row(page, "earned", flows(&Purse::Flow::earned));
  Row(page, "spent", flows(&Purse::Flow::spent));
  Row(page, "lost", flows(&Purse::Flow::lost));
  Row(page, "has", flows(&Purse::Flow::left));
  Row(page, "stats", flows(&Purse::Flow::left, true));
  Row(page, "grew by", flows(&Purse::Flow::earned, true));
  Row(page, "short of",
      Join(day.shortOf, [](const auto& each) { return Format("{0} ({1} times)", each.first, each.second); }));
  Row(page, "offered", Join(day.offers, [](const auto& each) {
        return Format("{0} {1} times, taken {2}", each.first, each.second.times, each.second.taken);
      }));
  WriteTime(page, day.doings, day.visits);
  Row(page, "played",
      Format("{0}, alone {1}; {2} kills, {3} deaths, {4} adverts", Clock(day.visits), Clock(day.alone), day.kills,
             day.deaths, day.adverts));
  Row(page, "the device",
      Format("frames {0:0.00} ms, alone {1:0.00}, at most {2:0.0}; {3:0.0} MB in use; files {4:0.0} KB",
             day.visitFrames.Average(), day.aloneFrames.Average(),
             std::max(day.visitFrames.longest, day.aloneFrames.longest), day.memory,
             static_cast<double>(Sum(day.files)) / 1e3));
  Row(page, "starts", Join(day.starts, [](const Start& start) {
        return Format("{0:0.0} s with {1:0} ms of work, then frames of {2:0.00} ms, at most {3:0.0}", start.seconds,
                      start.work, start.firstFrames.Average(), start.firstFrames.longest);
      }));
  for (const std::string& event : day.events) Row(page, "", event);
  page << "</table></div></div>";
}

void MonthBook::WriteChart(std::ostream& page, const std::string& title, double (*value)(const Day& day)) const {
  constexpr double Width = 220, Height = 60;
  // Not zero, since the heights are divided by it: a chart of nothing but zeros is then a flat
  // line at the bottom.
  double most = 1e-9;
  for (const Day& day : days_) most = std::max(most, value(day));
  page << "<div class=chart><svg width=" << Width << " height=" << Height
       << "><polyline fill=none stroke='#6ac' points='";
  // Two points are left free at the top and the bottom: the highest value lies at 60 - 2 - 56 = 2,
  // half of it at 30, zero at 58. The days spread over the whole width, 110 apart if there are
  // three. A single day is divided by 1 instead of 0 and lies at the left edge.
  for (size_t i = 0; i < days_.size(); ++i)
    page << Format("{0:0.0},{1:0.0} ",
                   Width * static_cast<double>(i) / std::max(1.0, static_cast<double>(days_.size()) - 1),
                   Height - 2 - (Height - 4) * value(days_[i]) / most);
  page << "'/></svg><p>" << title << ", up to " << Short(most) << "</p></div>";
}

void MonthBook::WriteFiles(std::ostream& page) const {
  page << "<h2>The device's files: bytes on the first and on the last day</h2><table>";
  // Needs at least one day in days_. The names are those of the last day: a file that the first
  // day didn't have starts at 0, and one that has gone since is not listed.
  for (const auto& [name, size] : days_.back().files) {
    const auto first = days_.front().files.find(name);
    page << "<tr><th>" << name << "<td>" << (first == days_.front().files.end() ? 0 : first->second) << "<td>" << size;
  }
  page << "</table>";
}

// ---- as text ----

void MonthBook::WriteDays(std::ostream& text) const {
  Columns days;
  // Cells belong to titles by their order alone, so a new column needs its title here and its
  // value at the same place below. The titles of standing come from the first day; later days have
  // to list the same things in the same order.
  days.Begin({"day", "new", "minutes", "alone", "kills", "deaths", "adverts", "damage/s", "health", "power"});
  if (!days_.empty())
    for (const auto& [title, value] : days_.front().standing) days.Add(title);
  for (const char* title : {"files_KB", "start_ms", "frame_ms", "alone_ms", "MB", "warnings"}) days.Add(title);
  for (size_t i = 0; i < days_.size(); ++i) {
    const Day& day = days_[i];
    const int number = static_cast<int>(i) + 1, news = static_cast<int>(firsts_.OfDay(number).size());
    days.Begin();
    // Minutes are cut off, not rounded: 899 seconds count as 14.
    for (const int count : {number, news, static_cast<int>(day.visits / 60), static_cast<int>(day.alone / 60),
                            day.kills, day.deaths, day.adverts})
      days.Add(std::to_string(count));
    for (const double value : {day.damage, day.health, day.power}) days.Add(Short(value));
    for (const auto& [title, value] : day.standing) days.Add(value);
    days.Add(Format("{0:0.0}", static_cast<double>(Sum(day.files)) / 1e3));
    // The last start of the day counts. Without one a "-" holds the place, because an empty cell
    // would vanish between the blanks and shift the columns after it.
    days.Add(day.starts.empty() ? "-" : Format("{0:0}", day.starts.back().work));
    for (const double value : {day.visitFrames.Average(), day.aloneFrames.Average()})
      days.Add(Format("{0:0.00}", value));
    days.Add(Format("{0:0}", day.memory));
    days.Add(std::to_string(std::ranges::count_if(day.events, &IsWarning)));
  }
  days.Write(text);
}

void MonthBook::WriteAmounts(std::ostream& text, const char* title, double Purse::Flow::*amount, bool areStats) const {
  // First the kinds are gathered that had such an amount on at least one day, so that the table
  // has no columns of mere zeros. The set also gives title and cells the same order.
  std::set<RewardType> kinds;
  for (const Day& day : days_)
    for (const auto& [type, flow] : day.purse)
      if (flow.*amount > 0 && IsStat(type) == areStats) kinds.insert(type);
  Columns amounts;
  amounts.Begin({"day"});
  for (const RewardType type : kinds) amounts.Add(std::string(NameOf(type)));
  for (size_t i = 0; i < days_.size(); ++i) {
    amounts.Begin({std::to_string(i + 1)});
    for (const RewardType type : kinds) {
      const auto found = days_[i].purse.find(type);
      // A kind that this day's purse doesn't know still gets a cell, or the rest of the row would
      // move to the left.
      amounts.Add(Short(found == days_[i].purse.end() ? 0 : found->second.*amount));
    }
  }
  text << "\n" << title << "\n";
  amounts.Write(text);
}

void MonthBook::WriteText(std::ostream& text) const {
  text << "A month of Lumenfell, player " << player_ << "\n\n";
  WriteDays(text);
  WriteAmounts(text, "earned", &Purse::Flow::earned);
  WriteAmounts(text, "spent", &Purse::Flow::spent);
  WriteAmounts(text, "left", &Purse::Flow::left);
  WriteAmounts(text, "stats", &Purse::Flow::left, true);
  text << "\nwhat was met, and on which day\n";
  for (const Firsts::Kind& kind : firsts_.Kinds())
    text << kind.name << ": " << Join(kind.met, WithNumber) << "\n  not met: " << Join(kind.notMet, &Itself) << "\n";
  // Days for which lineOf returns nothing are skipped, so the number before a line is needed to
  // tell the day.
  const auto writeEachDay = [&](const char* title, auto lineOf) {
    text << "\n" << title << "\n";
    for (size_t i = 0; i < days_.size(); ++i)
      if (const std::string line = lineOf(days_[i]); !line.empty()) text << i + 1 << ": " << line << "\n";
  };
  writeEachDay("short of", [](const Day& day) { return Join(day.shortOf, WithNumber); });
  writeEachDay("offered, and taken", [](const Day& day) {
    return Join(day.offers, [](const auto& each) {
      return Format("{0} {1}/{2}", each.first, each.second.times, each.second.taken);
    });
  });
  writeEachDay("warnings", [](const Day& day) {
    return Join(day.events, [](const std::string& event) { return IsWarning(event) ? event : ""; });
  });
}

// ---- all ----

void MonthBook::Write(const std::string& folder) const {
  // Both files are written anew from days_ at each call, so it can be called after every day and a
  // long run leaves its latest state. The folder has to exist, as a stream doesn't create it.
  std::ofstream text(folder + "/month.txt");
  WriteText(text);
  std::ofstream page(folder + "/month.html");
  BookPage::Begin(
      page, "A month of Lumenfell: " + player_,
      ".day{display:flex;gap:18px;background:#2b2638;border-radius:10px;margin:14px 0;padding:12px}"
      ".pictures img{width:170px;margin-right:8px}.pictures{flex:none}h3{margin:0 0 8px}"
      "th{text-align:left;vertical-align:top;padding-right:14px;color:#9ab;font-weight:normal;white-space:nowrap}"
      ".charts{display:flex;flex-wrap:wrap;gap:18px}.chart p{margin:2px 0;color:#9ab}");
  page << "<div class=charts>";
  WriteChart(page, "damage a second", [](const Day& day) { return day.damage; });
  WriteChart(page, "health", [](const Day& day) { return day.health; });
  WriteChart(page, "power", [](const Day& day) { return day.power; });
  WriteChart(page, "gems left", [](const Day& day) {
    const auto gems = day.purse.find(RewardType::Gem);
    return gems == day.purse.end() ? 0 : gems->second.left;
  });
  WriteChart(page, "milliseconds a frame, alone", [](const Day& day) { return day.aloneFrames.Average(); });
  WriteChart(page, "megabytes in use", [](const Day& day) { return day.memory; });
  WriteChart(page, "kilobytes of files", [](const Day& day) { return static_cast<double>(Sum(day.files)) / 1e3; });
  page << "</div>";
  // The same table as in the text; it is aligned by blanks, which HTML would merge outside of
  // <pre>.
  page << "<pre>";
  WriteDays(page);
  page << "</pre>";
  for (size_t i = 0; i < days_.size(); ++i) WriteDay(page, static_cast<int>(i) + 1, days_[i], firsts_);
  page << "<h2>What was met, and on which day</h2><table>";
  for (const Firsts::Kind& kind : firsts_.Kinds()) {
    Row(page, kind.name, Join(kind.met, WithNumber));
    Row(page, "not met", Join(kind.notMet, &Itself));
  }
  page << "</table>";
  WriteFiles(page);
  BookPage::WriteSlowFrames(page, watch_);
}

}  // namespace game
