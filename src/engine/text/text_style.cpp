/*
 * Keeps the named text styles, read from one JSON file when a style is first looked up. Find does
 * the reading and answers null for an unknown name, which suits tags in texts; Load builds on it
 * and throws instead.
 */
#include "engine/text/text_style.h"

#include <map>
#include <memory>

#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/content/files.h"

namespace engine {
namespace {

constexpr char File[] = "text_styles.json";

struct Styles {
  std::map<std::string, std::unique_ptr<TextStyle>, std::less<>> byName;
  bool loaded = false;
};
PerRun<Styles> styles;

}  // namespace

TextStyle* TextStyle::Find(std::string_view name) {
  auto& byName = styles->byName;
  // The flag is set before reading. If the file is faulty the first call throws, and later ones
  // find just the styles that came before the error.
  if (!std::exchange(styles->loaded, true)) {
    // Put in before the file is looked for, so the plain style exists without one.
    byName[""] = std::make_unique<TextStyle>();
    if (ContentFiles::Has(File)) {
      const JsonDocument document = ContentFiles::ReadJson(File);
      JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
      for (const auto& [key, value] : document.Root().AllMembers()) {
        auto style = std::make_unique<TextStyle>();
        style->name_ = key;
        try {
          ReadJson(value, *style, how);
        } catch (const JsonError& error) {
          throw error.Inside(std::string(File) + ": " + std::string(key));
        }
        byName[std::string(key)] = std::move(style);
      }
    }
  }
  const auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second.get();
}

Ref<TextStyle> TextStyle::Load(std::string_view name) {
  if (TextStyle* const found = Find(name)) return Ref<TextStyle>(found);
  throw std::invalid_argument("there is no text style \"" + std::string(name) + "\"");
}

}  // namespace engine
