/*
 * Reads the command line into Options and writes the help, both from one table. Parse finds each
 * word by its name, takes the next word as well if the entry has an argument, and lets the entry's
 * function change the Options. Wrong input throws std::invalid_argument, which main logs before it
 * ends with code 2.
 */
#include "app/options.h"

#include <cstdio>
#include <cstdlib>
#include <functional>
#include <stdexcept>
#include <string_view>

namespace game {
namespace {

// An empty argument marks an option that takes none; Parse relies on this. The views must point to
// text that lasts as long as the table, as literals do.
struct Option {
  std::string_view name, argument, meaning;
  std::function<void(Options&, const std::string&)> apply;
};

double Number(const std::string& text) {
  char* end;
  const double value = std::strtod(text.c_str(), &end);
  // An empty text is tested apart, since strtod would give 0 for it. "5s" fails because reading
  // stops at the "s". Written as !(value >= 0), the test refuses "nan" along with negative
  // numbers.
  if (text.empty() || *end || !(value >= 0)) throw std::invalid_argument("\"" + text + "\" is no number of seconds");
  return value;
}

const std::vector<Option>& AllOptions() {
  // Built once and kept, so the pointers that Parse takes into it stay valid.
  static const std::vector<Option> all = {
      {"--offscreen", "", "draws without a window", [](Options& o, const std::string&) { o.offscreen = true; }},
      {"--for", "SECONDS", "quits in order after that time",
       [](Options& o, const std::string& v) { o.seconds = Number(v); }},
      {"--shot", "FILE.png", "writes the last frame there", [](Options& o, const std::string& v) { o.shot = v; }},
      {"--data", "FOLDER", "where the game keeps its files", [](Options& o, const std::string& v) { o.data = v; }},
      {"--restore", "FILE", "plays a save that was kept aside: kept/.../playerData.dat below the game's files",
       [](Options& o, const std::string& v) { o.restore = v; }},
      {"--offline", "", "plays without any game server", [](Options& o, const std::string&) { o.offline = true; }},
      {"--content", "FOLDER", "lays another folder over content/",
       [](Options& o, const std::string& v) { o.content.push_back(v); }},
      {"--scene", "NAME", "starts with that scene; docs/tools.md lists those to try things in",
       [](Options& o, const std::string& v) { o.scene = v; }},
      {"--export-config", "", "only writes the balance for the content server, to the folder of --data",
       [](Options& o, const std::string&) { o.exportConfig = true; }},
      {"--size", "WIDTHxHEIGHT", "of the window, in pixels",
       [](Options& o, const std::string& v) {
         // At most five digits are read for each side, which keeps the numbers within an int. A
         // width may already be written when the height fails, but the exception discards these
         // Options.
         if (std::sscanf(v.c_str(), "%5dx%5d", &o.width, &o.height) != 2 || o.width < 100 || o.height < 100)
           throw std::invalid_argument("\"" + v + "\" is no size like 540x1200");
       }},
      {"--insets", "L,T,R,B", "what a camera or round corners cover at its edges, left, top, right, bottom",
       [](Options& o, const std::string& v) {
         unsigned left, top, right, bottom;
         if (std::sscanf(v.c_str(), "%4u,%4u,%4u,%4u", &left, &top, &right, &bottom) != 4)
           throw std::invalid_argument("\"" + v + "\" is no list of edges like 0,90,0,40");
         o.insets = {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right),
                     static_cast<float>(bottom)};
       }},
      {"--times", "", "prints what each stage of the frame takes, every few seconds",
       [](Options& o, const std::string&) { o.times = true; }},
      {"--help", "", "lists the options", [](Options& o, const std::string&) { o.help = true; }},
  };
  return all;
}

}  // namespace

const char* Options::Help() {
  // Static, so the pointer returned below stays valid after the call.
  static const std::string text = [] {
    std::string lines = "Lumenfell\n";
    for (const Option& option : AllOptions()) {
      std::string call = "  " + std::string(option.name) + " " + std::string(option.argument);
      // Pads to 26 columns so that the meanings line up: "  --offline " has 12 characters and gets
      // 14 spaces. A longer call would be cut off, so a new option has to fit.
      call.resize(26, ' ');
      lines += call + std::string(option.meaning) + "\n";
    }
    return lines;
  }();
  return text.c_str();
}

Options Options::Parse(int count, char** words) {
  Options options;
  // Starts at 1, as the first word is the program's own name.
  for (int i = 1; i < count; ++i) {
    const Option* found = nullptr;
    for (const Option& option : AllOptions())
      if (option.name == words[i]) found = &option;
    if (!found) throw std::invalid_argument("there is no option \"" + std::string(words[i]) + "\"");
    const bool needsArgument = !found->argument.empty();
    // Tested before the next word is read, so the index stays below count.
    if (needsArgument && i + 1 == count)
      throw std::invalid_argument(std::string(found->name) + " needs a " + std::string(found->argument));
    // The next word is taken whatever it looks like: "--shot --offline" saves to a file named
    // "--offline". An option given twice is applied twice, so the last --scene wins, while each
    // --content adds a folder.
    found->apply(options, needsArgument ? words[++i] : "");
  }
  return options;
}

}  // namespace game
