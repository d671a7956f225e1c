/*
 * Chooses the text of a letter by trying names of languages in turn: the game's own name, the
 * other name from the table, then English. Empty texts count as absent, and the last resort is
 * whatever text is filled in.
 */
#include "config/records/mail.h"

#include <algorithm>

#include "config/language_name.h"
#include "ui/localization.h"

namespace game {
namespace {

// Languages that letters know by another name than the game.
struct OtherName {
  std::string_view language, inLetters;
};
constexpr OtherName OtherNames[] = {{LanguageName::Portuguese, "Brazil"},
                                    {LanguageName::French, "France"},
                                    {LanguageName::India, "Hindi"},
                                    {LanguageName::China, "Chinese(Simplified)"},
                                    {LanguageName::Thai, "Thailand"}};

}  // namespace

std::string MailData::GetLocalizedText(const std::map<std::string, std::string>& texts) {
  const std::string_view language = Localization::CurrentLanguage();
  const auto* const other = std::ranges::find(OtherNames, language, &OtherName::language);
  // Without an entry in the table both names are equal, and the second lookup merely repeats the
  // first.
  const std::string_view otherName = other == std::end(OtherNames) ? language : other->inLetters;
  for (const std::string_view name : {language, otherName, std::string_view("English")})
    if (const auto text = texts.find(std::string(name)); text != texts.end() && !text->second.empty())
      return text->second;
  // A std::map runs in key order, so this takes the alphabetically first language with a text.
  const auto any = std::ranges::find_if(texts, [](const auto& text) { return !text.second.empty(); });
  return any == texts.end() ? std::string() : any->second;
}

}  // namespace game
