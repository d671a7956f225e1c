/*
 * Holds the table of languages and finds a language's short word in it. Both methods use the same
 * rows, so a language without a row is neither listed nor found.
 */
#include "config/language_name.h"

namespace game {

std::span<const LanguageName::Row> LanguageName::All() {
  // The rows are static because the returned span only points at them and has to outlive the call.
  static constexpr Row Rows[] = {
      {English, "english", "en", "English"},
      {Vietnam, "vietnam", "vi", "Tiếng Việt"},
      {Korean, "korean", "ko", "한국어"},
      {Portuguese, "portuguese", "pt", "Português (Brasil)"},
      {Thai, "thai", "th", "ไทย"},
      {Turkish, "turkish", "tr", "Türkçe"},
      {German, "german", "de", "Deutsch"},
      {Russian, "russian", "ru", "Русский"},
      {Spanish, "spanish", "es", "Español"},
      {French, "french", "fr", "Français"},
      {India, "india", "hi", "हिन्दी"},
      {Indonesian, "indonesian", "id", "Bahasa Indonesia"},
      {Japan, "japan", "ja", "日本語"},
      {China, "china", "zh", "简体中文"},
      {Arabic, "arabic", "ar", "العربية"},
      {Malaysia, "malaysia", "ms", "Bahasa Melayu"},
      {Persia, "persia", "fa", "فارسی"},
      {Uzbek, "uzbek", "uz", "Oʻzbekcha"},
      {Ukrainian, "ukrainian", "uk", "Українська"},
      {Kazakh, "kazakh", "kk", "Қазақша"},
      {Italian, "italian", "it", "Italiano"},
      {Urdu, "urdu", "ur", "اردو"},
      {Bangla, "bangla", "bn", "বাংলা"},
      {Finnish, "finnish", "fi", "Suomi"},
      {Norwegian, "norwegian", "no", "Norsk"},
      {Swedish, "swedish", "sv", "Svenska"},
      {Dutch, "dutch", "nl", "Nederlands"},
  };
  return Rows;
}

// Compares with the full name, including case and any addition: "Korean" gives "korean", but
// "English" gives "notdefine" because that row's name is "English {United States}".
std::string_view LanguageName::GetLanguageName(std::string_view name) {
  for (const Row& row : All())
    if (row.name == name) return row.word;
  return "notdefine";
}

}  // namespace game
