// The texts of the game in the language that the player chose. One table a language lies in content/texts.
#pragma once
#include <string>
#include <string_view>

#include "core/prelude.h"

namespace game {

class Localization {
 public:
  // One of LanguageName. At the first start the device's own, later the one last chosen.
  static const std::string& CurrentLanguage();
  // Remembered for the next start. Whoever changes it tells the others by GameEvents::OnLanguageChanged.
  static void SetCurrentLanguage(std::string_view name);

  // What the term means in the current language, else in English; empty for what is no term.
  static std::string_view Translate(std::string_view term);
};

}  // namespace game
