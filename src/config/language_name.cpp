#include "config/language_name.h"

namespace game {

std::span<const LanguageName::Row> LanguageName::All() {
  static constexpr Row Rows[] = {
      {English, "english", "en"},     {Vietnam, "vietnam", "vi"},
      {Korean, "korean", "ko"},       {Portuguese, "portuguese", "pt"},
      {Thai, "thai", "th"},           {Turkish, "turkish", "tr"},
      {German, "german", "de"},       {Russian, "russian", "ru"},
      {Spanish, "spanish", "es"},     {French, "french", "fr"},
      {India, "india", "hi"},         {Indonesian, "indonesian", "id"},
      {Japan, "japan", "ja"},         {China, "china", "zh"},
      {Arabic, "arabic", "ar"},       {Malaysia, "malaysia", "ms"},
      {Persia, "persia", "fa"},       {Uzbek, "uzbek", "uz"},
      {Ukrainian, "ukrainian", "uk"}, {Kazakh, "kazakh", "kk"},
      {Italian, "italian", "it"},     {Urdu, "urdu", "ur"},
      {Bangla, "bangla", "bn"},       {Finnish, "finnish", "fi"},
      {Norwegian, "norwegian", "no"}, {Swedish, "swedish", "sv"},
      {Dutch, "dutch", "nl"},
  };
  return Rows;
}

std::string_view LanguageName::GetLanguageName(std::string_view name) {
  for (const Row& row : All())
    if (row.name == name) return row.word;
  return "notdefine";
}

}  // namespace game
