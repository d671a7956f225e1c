// The languages of the game, as players choose them in the settings. The names are compared exactly.
#pragma once
#include <span>
#include <string_view>

namespace game {

class LanguageName {
 public:
  static constexpr std::string_view English = "English {United States}";
  static constexpr std::string_view Vietnam = "Vietnamese";
  static constexpr std::string_view Korean = "Korean";
  static constexpr std::string_view Portuguese = "Portuguese {Brazil}";
  static constexpr std::string_view Thai = "Thai";
  static constexpr std::string_view Turkish = "Turkish";
  static constexpr std::string_view German = "German";
  static constexpr std::string_view Russian = "Russian";
  static constexpr std::string_view Spanish = "Spanish";
  static constexpr std::string_view French = "French/France";
  static constexpr std::string_view India = "India (Hindi)";
  static constexpr std::string_view Indonesian = "Indonesian";
  static constexpr std::string_view Japan = "Japanese";
  static constexpr std::string_view China = "Chinese";
  static constexpr std::string_view Arabic = "Ả Rập (Arabic)";
  static constexpr std::string_view Malaysia = "Malaysia";
  static constexpr std::string_view Persia = "Persian";
  static constexpr std::string_view Uzbek = "Uzbek";
  static constexpr std::string_view Ukrainian = "Ukrainian";
  static constexpr std::string_view Kazakh = "Kazakh";
  static constexpr std::string_view Italian = "Italian";
  static constexpr std::string_view Urdu = "Urdu (Pakistan)";
  static constexpr std::string_view Bangla = "Bangla (Bangladesh)";
  static constexpr std::string_view Finnish = "Finnish (Finland)";
  static constexpr std::string_view Norwegian = "Norwegian (Norway)";
  static constexpr std::string_view Swedish = "Swedish (Sweden)";
  static constexpr std::string_view Dutch = "Dutch {Netherlands}";

  struct Row {
    std::string_view name;
    std::string_view word;     // short, for files and reports
    std::string_view code;     // as devices name it
    std::string_view ownWord;  // as its speakers call it: for the list in which they look for it
  };
  static std::span<const Row> All();

  // The short word; "notdefine" for any other text.
  static std::string_view GetLanguageName(std::string_view name);
};

}  // namespace game
