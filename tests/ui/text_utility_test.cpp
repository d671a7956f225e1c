/*
 * Checks the words and numbers that a player reads: times, shortened numbers, the choice of
 * language and the translated tables themselves. The first tests compare fixed inputs with fixed
 * strings. The later ones walk through the real content, reading each language's table beside the
 * English one and asking the fonts for its letters. Language is state shared through static calls,
 * so a test sets it before it reads a text, and the order of those calls matters.
 */
#include "ui/text_utility.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "config/language_name.h"
#include "config/records/mail.h"
#include "devserver/letters.h"
#include "engine/base/records.h"
#include "engine/content/files.h"
#include "engine/text/fonts.h"
#include "engine/text/unicode.h"
#include "tests/support/stepped_game.h"
#include "ui/localization.h"
#include "ui/math_utility.h"

using namespace game;

TEST(TextUtility, RemainingTimes) {
  struct {
    int64_t seconds;
    // From a day on the seconds give way to the days: 90061 is one day, one hour, one minute and
    // one second, and the last is dropped. A time already past counts as zero, and days may grow
    // beyond two digits.
    const char* text;
  } cases[] = {{3725, "01H 02M 05S"}, {90061, "01D 01H 01M"}, {-5, "00H 00M 00S"}, {864'000'000, "10000D 00H 00M"}};
  for (const auto& c : cases) EXPECT_EQ(TextUtility::FormatRemainingTime(c.seconds), c.text);
}

TEST(TextUtility, ShortNumbersAreRoundedDown) {
  struct {
    int64_t number;
    // The two functions differ in more than decimals. For -1500 the first leaves the number whole
    // and the second shortens it. At 1'000'000'000 the first moves on to B while the second stays
    // with m. INT64_MIN has no positive counterpart in 64 bits, so a plain change of sign would
    // overflow.
    const char *withOne, *withTwo;  // decimals
  } cases[] = {{999, "999", "999"},
               {-1500, "-1500", "-1.5k"},
               {1'000, "1K", "1k"},
               {1'005, "1K", "1k"},
               {1'050, "1K", "1.05k"},
               {1'999, "1.9K", "1.99k"},
               {12'340, "12.3K", "12.34k"},
               {2'500'000, "2.5M", "2.5m"},
               {1'000'000'000, "1B", "1000m"},
               {3'000'000'000'000'000, "3a", "3000000000m"},
               {INT64_MIN, "-9223372036854775808", "-9223372036854.77m"}};
  for (const auto& c : cases) {
    EXPECT_EQ(TextUtility::ToShortNumberString(c.number), c.withOne);
    EXPECT_EQ(NumberDisplayUtility::FormatCompactValue(c.number), c.withTwo);
  }
  // Cut towards zero for negative numbers too: -1999.9 gives -1.99k and not -2k.
  EXPECT_EQ(NumberDisplayUtility::FormatCompactValue(-1999.9f), "-1.99k");
}

TEST(MathUtility, RemapsBetweenRanges) {
  EXPECT_FLOAT_EQ(Math_Utility::Remap(5, 0, 10, 100, 200), 150);
  // A value outside the first range is not held back: 20 is twice the way from 0 to 10, so it
  // lands at 100 + 2 * 100 = 300.
  EXPECT_FLOAT_EQ(Math_Utility::Remap(20, 0, 10, 100, 200), 300);
  // A source range of no length would mean a division by zero; the answer is the middle of the
  // target instead.
  EXPECT_FLOAT_EQ(Math_Utility::Remap(5, 3, 3, 0, 1), 0.5f);
}

TEST(Localization, SpeaksTheDevicesLanguageUntilThePlayerChoosesOne) {
  SteppedGame game;
  game.Phone().language = "vi";
  EXPECT_EQ(Localization::CurrentLanguage(), LanguageName::Vietnam);
  // An unknown name is reported once as a problem, which is taken out here.
  Localization::SetCurrentLanguage("Klingon");
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  Localization::SetCurrentLanguage(LanguageName::English);
  // The player's choice must still be the answer after the game has quit, although the phone goes
  // on saying "vi".
  game.Quit();
  EXPECT_EQ(Localization::CurrentLanguage(), LanguageName::English);
}

TEST(Localization, KnowsLanguagesByThePhonesOwnNames) {
  for (const auto& [code, name] : {std::pair{"nb", LanguageName::Norwegian}, {"in", LanguageName::Indonesian}}) {
    // A new game for each code, so that the language chosen for the one before cannot answer for
    // the next.
    SteppedGame game;
    game.Phone().language = code;
    EXPECT_EQ(Localization::CurrentLanguage(), name);
  }
}

TEST(Localization, ShowsTextsThatAreNoTermsAndReportsPlacesThatCannotBeFilled) {
  SteppedGame game;
  EXPECT_EQ(TextUtility::GetI2("ui_yougot"), "You got");
  EXPECT_EQ(TextUtility::GetI2("ui_no_such_term"), "ui_no_such_term");
  EXPECT_EQ(TextUtility::GetI2Format("ui_defeatboss", std::string("Grell")), "Defeat Grell first.");
  EXPECT_TRUE(game.Problems().empty());
  // The text has two places and gets one value. It comes back with its braces unfilled and one
  // problem is reported, whereas an unknown term is shown as it is without any report.
  EXPECT_EQ(TextUtility::GetI2Format("ui_set_level_bonus", 3), "{0} of the set at level {1}");
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

// A translator's slip would show raw braces, English or empty boxes to a whole country.
struct Texts : testing::Test {
  // Or only a font of another language, whose forms look foreign among the others. tools/make_fonts brings them.
  static std::string LettersThatNoFontHas(const std::string& text) {
    constexpr char32_t FirstChinese = 0x3040;
    std::string missing;
    for (const bool bold : {false, true}) {
      // Begins anew for each weight: the first letter from FirstChinese on decides the font, and
      // later ones from another font count as foreign.
      std::optional<uint16_t> ofLanguage;
      for (const char32_t letter : Decode(text)) {
        if (letter <= ' ') continue;
        std::vector<ShapedGlyph> shaped;
        const uint16_t font = Fonts::FontFor(letter, bold, bold);
        Fonts::Shape({&letter, 1}, 0, 1, {.font = font}, shaped);
        if (letter >= FirstChinese && !ofLanguage) ofLanguage = font;
        // Fonts with odd numbers are taken to be the bold ones, so a bold letter answered by an
        // even number has fallen back to the wrong weight. A letter that fails in both weights is
        // listed twice.
        const bool isForeign = font % 2 != bold || (letter >= FirstChinese && font != ofLanguage);
        if (shaped.empty() || !shaped.front().key.glyph || isForeign) Append(missing, letter);
      }
    }
    return missing;
  }
};

TEST_F(Texts, EveryLanguageHasTheTermsAndPlacesOfTheEnglishTable) {
  const auto read = [](std::string_view word) {
    std::map<std::string, std::string> texts;
    JsonReading how;
    ReadJson(ContentFiles::ReadJson(Format("texts/{0}.json", word)).Root(), texts, how);
    return texts;
  };
  // Collects each place up to its closing brace, so "{0} of the set at level {1}" gives "{0" and
  // "{1". A multiset lets a translation change the order but not how often a place occurs. A brace
  // that is never closed takes the rest of the text with it and so differs from the English.
  const auto placesOf = [](const std::string& text) {
    std::multiset<std::string> places;
    for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at)
      places.insert(text.substr(at, text.find('}', at) - at));
    return places;
  };
  const auto english = read("english");
  for (const LanguageName::Row& language : LanguageName::All()) {
    // FontFor is not told the language, so it has to be set before the letters of this table are
    // looked at.
    Fonts::SetLanguage(language.code);
    const auto texts = read(language.word);
    for (const auto& [term, text] : texts) {
      const auto known = english.find(term);
      // An ASSERT, because the next line reads through the iterator. It ends the whole test,
      // leaving later languages unread.
      ASSERT_NE(known, english.end()) << language.word << " has a term of its own: " << term;
      EXPECT_EQ(placesOf(text), placesOf(known->second)) << language.word << ": " << term;
      EXPECT_FALSE(text.empty()) << language.word << ": " << term;
      EXPECT_EQ(LettersThatNoFontHas(text), "") << language.word << ": " << term;
    }
    // The other direction: terms that English has and this table lacks, gathered first so that one
    // failure names them all.
    std::vector<std::string> lacking;
    for (const auto& [term, text] : english)
      if (!texts.contains(term)) lacking.push_back(term);
    EXPECT_THAT(lacking, testing::IsEmpty()) << "in " << language.word;
  }
}

TEST_F(Texts, LettersSpeakTheLanguageOfThePlayer) {
  SteppedGame game;
  for (const MailData& letter : LetterServer::OwnLetters()) {
    // The loop below leaves another language set, so each letter goes back to English before its
    // texts are kept for comparison.
    Localization::SetCurrentLanguage(LanguageName::English);
    const std::string title = letter.GetTitle(), content = letter.GetContent();
    for (const LanguageName::Row& language : LanguageName::All()) {
      if (language.name == LanguageName::English) continue;
      Localization::SetCurrentLanguage(language.name);
      // A text equal to the English one counts as not translated.
      EXPECT_NE(letter.GetTitle(), title) << "content/letters.json lacks " << language.word << " for " << letter.Id;
      EXPECT_NE(letter.GetContent(), content) << "content/letters.json lacks " << language.word << " for " << letter.Id;
      EXPECT_EQ(LettersThatNoFontHas(letter.GetTitle() + letter.GetContent()), "")
          << language.word << ": " << letter.Id;
    }
  }
}
