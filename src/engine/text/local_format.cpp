/*
 * Asks ICU how the present language of the texts writes numbers and dates, and keeps the answer as
 * a NumberForm for the formatter. LocalForm builds one Language for each tag on first use and
 * never drops it, so a reference to a form stays good after the language changes.
 */
#include "engine/text/local_format.h"

#include <unicode/decimfmt.h>
#include <unicode/dtptngen.h>

#include <map>
#include <memory>

#include "engine/text/fonts.h"

namespace engine {
namespace {

std::string Plain(const icu::UnicodeString& text) {
  std::string result;
  text.toUTF8String(result);
  return result;
}

// The pattern's letters are those of Format, but for years of all digits. Quotes stand around its words.
std::string DatePicture(const icu::Locale& language) {
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<icu::DateTimePatternGenerator> patterns(
      icu::DateTimePatternGenerator::createInstance(language, error));
  if (U_FAILURE(error)) return std::string(NumberForm().date);
  icu::UnicodeString pattern = patterns->getBestPattern("yMMdd", error);
  // "dd.MM.y" becomes "dd.MM.yyyy".
  pattern.findAndReplace("y", "yyyy").findAndReplace("'", "");
  return Plain(pattern);
}

struct Language {
  std::string decimalMark, groupMark, date;
  NumberForm form;

  explicit Language(const std::string& tag) {
    UErrorCode error = U_ZERO_ERROR;
    // Digits and years are those that everybody knows.
    const icu::Locale language((tag + "@calendar=gregorian;numbers=latn").c_str());
    const std::unique_ptr<icu::NumberFormat> numbers(icu::NumberFormat::createInstance(language, error));
    const auto* const decimal = dynamic_cast<const icu::DecimalFormat*>(numbers.get());
    // The form then keeps its defaults.
    if (U_FAILURE(error) || !decimal) return;
    const icu::DecimalFormatSymbols& symbols = *decimal->getDecimalFormatSymbols();
    decimalMark = Plain(symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    groupMark = Plain(symbols.getConstSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
    date = DatePicture(language);
    // The group next to the decimal mark can differ from the further ones: 3 and 2 give 12,34,567.
    // Without a second size the first holds for all, and without either it is 3.
    const int first = decimal->getGroupingSize(), further = decimal->getSecondaryGroupingSize();
    form = {decimalMark, groupMark, first > 0 ? first : 3, further > 0 ? further : first > 0 ? first : 3, date};
  }
  // The object stays where the map built it, beside the strings that its form was made from.
  Language(const Language&) = delete;
};

}  // namespace

const NumberForm& LocalForm() {
  static auto& known = *new std::map<std::string, Language>;
  return known.try_emplace(Fonts::Language(), Fonts::Language()).first->second.form;
}

}  // namespace engine
