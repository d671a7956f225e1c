/*
 * Finds texts by term in the table of the current language and falls back to English. The tables
 * are read on first use: a lookup asks for the current language, and that loads it if none is set
 * yet. Choosing another language swaps the table and stores the choice, which the next start
 * prefers to the device's own language.
 */
#include "ui/localization.h"

#include <algorithm>
#include <map>
#include <memory>

#include "config/language_name.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/content/files.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "engine/text/fonts.h"

namespace game {
namespace {

constexpr const char* LanguageKey = "Language";

using Texts = std::map<std::string, std::string, std::less<>>;

// An empty language means that nothing is loaded yet. texts stays empty while the language is
// English.
struct Loaded {
  std::string language;
  Texts texts, english;
};
PerRun<Loaded> loaded;

// The lookup answers "notdefine" for a name it doesn't have.
bool IsKnown(std::string_view language) { return LanguageName::GetLanguageName(language) != "notdefine"; }

// Phones speak Bokmål or Nynorsk rather than Norwegian, and some have an older name for Indonesian.
std::string CodeOfDevice() {
  const std::string code = Device::Language();
  return code == "nb" || code == "nn" ? "no" : code == "in" ? "id" : code;
}

// The stored choice comes first, then the device's code, then English. A phone set to "nb" looks
// for the row with code "no".
std::string FirstLanguage() {
  const std::string chosen = Preferences::GetText(LanguageKey);
  if (IsKnown(chosen)) return chosen;
  const std::string code = CodeOfDevice();
  for (const LanguageName::Row& row : LanguageName::All())
    if (row.code == code) return std::string(row.name);
  return std::string(LanguageName::English);
}

Texts LoadTexts(std::string_view language) {
  Texts texts;
  JsonReading how;
  const JsonDocument document =
      ContentFiles::ReadJson(Format("texts/{0}.json", LanguageName::GetLanguageName(language)));
  ReadJson(document.Root(), texts, how);
  return texts;
}

std::string_view CodeOf(std::string_view language) {
  const auto rows = LanguageName::All();
  const auto row = std::ranges::find(rows, language, &LanguageName::Row::name);
  return row == rows.end() ? "en" : row->code;
}

void Load(std::string language) {
  Fonts::SetLanguage(CodeOf(language));  // letters, numbers and dates take its form
  // English is kept when the language changes, so it needn't be read again on each switch.
  if (loaded->english.empty()) loaded->english = LoadTexts(LanguageName::English);
  // For English itself the lookup falls through to the other table, which saves a second copy.
  loaded->texts = language == LanguageName::English ? Texts() : LoadTexts(language);
  // Moved from here, so this has to stay the last use of the parameter.
  loaded->language = std::move(language);
}

}  // namespace

const std::string& Localization::CurrentLanguage() {
  if (loaded->language.empty()) Load(FirstLanguage());
  return loaded->language;
}

void Localization::SetCurrentLanguage(std::string_view name) {
  // An unknown name changes neither the tables nor the stored choice.
  if (!IsKnown(name)) return Log::Warning("[Localization] there is no language \"{0}\"", name);
  Load(std::string(name));
  Preferences::SetText(LanguageKey, name);
}

std::string_view Localization::Translate(std::string_view term) {
  // Called for its effect: it loads the tables if this is the first lookup.
  CurrentLanguage();
  // An empty translation counts as a missing one. The result points into a table, so copy it
  // before the language changes.
  for (const Texts* texts : {&loaded->texts, &loaded->english})
    if (const auto found = texts->find(term); found != texts->end() && !found->second.empty()) return found->second;
  return {};
}

}  // namespace game
