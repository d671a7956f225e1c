/*
 * Turns strings into placed glyphs, lines, marked spans and local numbers, and compares them with
 * what a reader of each language expects. Most layout tests go through two helpers: one sets a
 * text and arranges it in a box, the other reads the placed glyphs back as strings, one for each
 * line. The language is state shared by the whole process, so the tests that change it set English
 * again at their end, on which the others build.
 */
#include <gtest/gtest.h>

#include "engine/text/fonts.h"
#include "engine/text/local_format.h"
#include "engine/text/readable.h"
#include "engine/text/text_layout.h"
#include "engine/text/unicode.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

TextLayout Arranged(std::string_view text, TextBox box, TextShape shape = {}) {
  TextLayout layout;
  layout.SetText(text, shape);
  layout.Arrange(box);
  return layout;
}

std::vector<std::string> LinesOf(const TextLayout& layout) {
  std::vector<std::string> lines(static_cast<size_t>(layout.LineCount()));
  std::vector<std::u32string> wide(lines.size());
  // Glyphs are added in the order in which they stand, so text that runs to the left comes out
  // reversed. Blanks have no glyph and are missing: "the old" reads "theold". The index counts
  // whole characters, not bytes, which is why the line is collected wide and encoded at the end.
  for (const PlacedGlyph& glyph : layout.Glyphs()) wide[glyph.line] += layout.Characters()[glyph.character];
  for (size_t i = 0; i < lines.size(); ++i) lines[i] = Encode(wide[i]);
  return lines;
}

}  // namespace

TEST(Text, EveryLanguageOfTheGameHasItsLetters) {
  SteppedEngine engine;
  for (const char* words :
       {"Level up",     "Lên cấp độ", "레벨 업",         "Subir de nível",   "เลื่อนระดับ",     "Seviye atla ğış",
        "Größe",        "Уровень",    "¡Nivel!",         "Niveau supérieur", "स्तर बढ़ा",      "Naik tingkat",
        "レベルアップ", "升级",       "مستوى جديد",      "Naik tahap",       "سطح بعدی پچگ", "Oʻzbekcha",
        "Рівень їєґ",   "Деңгей ұқғ", "Livello è",       "سطح ٹڈڑے",         "স্তর বৃদ্ধি",     "Taso ylös äö",
        "Nivå opp æøå", "Nivå upp",   "Niveau omhoog ë", "∞ 12,345 → ★"})
    for (const bool bold : {false, true}) {
      const TextLayout layout = Arranged(words, {}, {.bold = bold});
      EXPECT_FALSE(layout.Glyphs().empty());
      for (const PlacedGlyph& glyph : layout.Glyphs()) {
        if (glyph.isPicture) continue;
        // Glyph 0 is the one a font shows for a letter it lacks.
        EXPECT_NE(glyph.key.glyph, 0u) << words;
        // Its room is made before it is drawn.
        const GlyphPicture room = Fonts::Measure(glyph.key), drawn = Fonts::Draw(glyph.key);
        EXPECT_EQ(room.width, drawn.width) << words;
        EXPECT_EQ(room.height, drawn.height) << words;
        EXPECT_EQ(room.offset, drawn.offset) << words;
      }
    }
}

TEST(Text, OtherScriptsAreBoxes) {
  // A Tamil letter and a Chinese one, both asked for in bold. The first has no glyph but must
  // still show a box, which is why its width has to exceed twice the Range. The second must be
  // found although it has no bold form.
  const TextLayout layout = Arranged("அ陳", {.size = 40}, {.bold = true});
  ASSERT_EQ(layout.Glyphs().size(), 2u);
  EXPECT_EQ(layout.Glyphs()[0].key.glyph, 0u);
  EXPECT_GT(Fonts::Draw(layout.Glyphs()[0].key).width, 2 * GlyphPicture::Range);
  EXPECT_NE(layout.Glyphs()[1].key.glyph, 0u) << "there in one weight, for names";
}

TEST(Text, ArabicJoinsAndRunsToTheLeftWithNumbersTheOtherWay) {
  // Characters 0 to 2 are the letters, 3 the blank, 4 and 5 the digits. The line is much shorter
  // than its 400, so the first letter can stand beyond 300 only if alignment -1 means the side
  // where the text begins, here the right.
  const TextLayout layout = Arranged("ببب 12", {.size = 40, .width = 400, .alignment = -1});
  const auto& glyphs = layout.Glyphs();
  // Looks a glyph up by the character it came from, since the order of the glyphs is that of the
  // line. The character must have a glyph, so the blank, number 3, may not be asked for.
  const auto placeOf = [&](uint32_t character) {
    return std::ranges::find(glyphs, character, &PlacedGlyph::character)->pen.x;
  };
  EXPECT_GT(placeOf(0), placeOf(2));
  EXPECT_GT(placeOf(2), placeOf(4));
  EXPECT_LT(placeOf(4), placeOf(5));  // "12" still reads to the right
  EXPECT_GT(placeOf(0), 300);         // it begins at the right edge
  // The number is sought in the line as it is seen. "1 / 3" is found as "1/3", since its blanks
  // have no glyphs.
  for (const auto& [text, number] : {std::pair{"ببب +5%", "+5%"}, {"-5% ببب", "-5%"}, {"ببب 1 / 3", "1/3"}})
    EXPECT_NE(LinesOf(Arranged(text, {.size = 40}))[0].find(number), std::string::npos)
        << "its signs stay at their side";
  const auto shapeOf = [&](uint32_t character) {
    return std::ranges::find(glyphs, character, &PlacedGlyph::character)->key.glyph;
  };
  // The same letter thrice: at the beginning, in the middle and at the end of a word it takes
  // different forms.
  EXPECT_NE(shapeOf(0), shapeOf(1));
  EXPECT_NE(shapeOf(1), shapeOf(2));
}

TEST(Text, ASentenceRunsAsItsLanguageDoesWhateverNameItBeginsWith) {
  const auto seen = [](const char* language, const char* text) {
    Fonts::SetLanguage(language);
    return LinesOf(Arranged(text, {.size = 40}))[0];
  };
  // Read from left to right as it stands on the screen: in Urdu the name is on the right and the
  // mark that ends the sentence on the left. In English, below, only the Urdu word itself is
  // turned round.
  EXPECT_EQ(seen("ur", "Nova میں!"), "!ںیمNova");
  EXPECT_EQ(seen("ur", "Nova!"), "Nova!") << "a name alone";
  EXPECT_EQ(seen("en", "Nova میں!"), "Novaںیم!");
  // The invisible marks U+200E and U+200F set the direction, left to right and right to left,
  // against either language. Which of N and ! comes first in the line tells how it ran.
  for (const auto& [text, first] : {std::pair{"\u200eNova میں!", 'N'}, {"\u200fNova میں!", '!'}})
    for (const char* language : {"en", "ur"}) {
      const std::string line = seen(language, text);
      EXPECT_EQ(line[line.find_first_of("N!")], first) << "a text may say how it runs";
    }
  Fonts::SetLanguage("en");
}

TEST(Text, LinesEndWhereTheLanguageLetsThem) {
  EXPECT_EQ(LinesOf(Arranged("the old wolf sleeps", {.size = 40, .width = 180})),
            (std::vector<std::string>{"theold", "wolf", "sleeps"}));
  const TextLayout thai = Arranged("สวัสดีชาวโลก", {.size = 40, .width = 140});  // three words without blanks
  EXPECT_GT(thai.LineCount(), 1);
  for (size_t i = 1; i < thai.Glyphs().size(); ++i) {
    const PlacedGlyph &before = thai.Glyphs()[i - 1], &glyph = thai.Glyphs()[i];
    // The three words have 6, 3 and 3 characters, vowel signs included, so a line may begin at 6
    // or at 9 and nowhere else.
    EXPECT_TRUE(glyph.line == before.line || glyph.character == 6 || glyph.character == 9);
  }
  // Korean breaks at its blanks, not between two syllables of a word.
  EXPECT_EQ(LinesOf(Arranged("알 속에서 기다리고 있습니다.", {.size = 40, .width = 240})),
            (std::vector<std::string>{"알속에서", "기다리고", "있습니다."}));
  // Japanese has no blanks and breaks between phrases, so that a word such as モンスター stays whole.
  Fonts::SetLanguage("ja");
  EXPECT_EQ(LinesOf(Arranged("矢印をたどってモンスターのところへ！", {.size = 40, .width = 330})),
            (std::vector<std::string>{"矢印をたどって", "モンスターの", "ところへ！"}));
  Fonts::SetLanguage("en");
  const TextLayout chinese = Arranged("你好，世界！这是一个很长的句子。", {.size = 40, .width = 200});
  EXPECT_EQ(chinese.LineCount(), 4);
  EXPECT_LE(chinese.Width(), 200);
  EXPECT_EQ(Arranged("Unbreakable", {.size = 40, .width = 100}).LineCount(), 3);  // rather than out of the box
  // Two breaks in a row make an empty line, and the break at the end opens one more: a, nothing,
  // b, nothing.
  EXPECT_EQ(Arranged("a\n\nb\n", {.size = 40}).LineCount(), 4);
}

TEST(Text, TagsChangeTheLookAndUnknownOnesStand) {
  // What is no known tag stays as text, here "<3" and "<nick>". The sprite leaves a single
  // character, U+FFFC, in its place, and its span names the picture.
  const MarkedText text =
      ReadMarkup("<color=#FF0000>A<size=120%>B</size></color>C <3 <nick> <sprite name=\"🗡\" color=#00FF0080>", true);
  EXPECT_EQ(Encode(text.characters), "ABC <3 <nick> \xEF\xBF\xBC");
  // Each character has the number of its span, so neighbours with the same look can share one.
  const auto spanOf = [&](size_t i) { return text.spans[text.spanOf[i]]; };
  EXPECT_EQ(spanOf(0).color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(spanOf(1).scale, 1.2f);
  EXPECT_EQ(spanOf(1).color, (Color{1, 0, 0, 1}));
  // After the closing tag there is no colour at all, rather than white or the last one.
  EXPECT_FALSE(spanOf(2).color);
  EXPECT_EQ(spanOf(text.characters.size() - 1).picture, "🗡");
  EXPECT_EQ(Encode(ReadMarkup("<b>x</b>", false).characters), "<b>x</b>");
  // The name's own tags must neither change its size nor end the bold around it. Two spans are
  // left, and the name has 17 characters plus 2.
  const MarkedText named = ReadMarkup("<b>" + WithoutTags("<size=900>Rex</b>") + "</b>", true);  // a player's name
  EXPECT_EQ(named.spans.size(), 2u);
  EXPECT_EQ(named.characters.size(), std::string("<size=900>Rex</b>").size() + 2);  // two marks that nobody sees
}

TEST(Text, FitsItselfIntoItsBox) {
  TextLayout layout;
  layout.SetText("Adventurer of the northern lands", {});
  const TextBox box{.width = 200, .height = 120};
  const float size = layout.FittingSize(box, 10, 80);
  EXPECT_GT(size, 20);
  layout.Arrange({.size = size, .width = 200, .height = 120});
  // Half a unit is allowed for rounding.
  EXPECT_LE(layout.Height(), 120.5f);
  EXPECT_LE(layout.Width(), 200.5f);
  // The text has one v, in "Adventurer", so a line can end with it only where that word was cut.
  for (const std::string& line : LinesOf(layout)) EXPECT_NE(line.back(), 'v') << "a word was broken";

  layout.Arrange({.size = 40, .width = 200, .height = 50, .wraps = false, .ellipsis = true});
  // Without wrapping, the 32 characters must give way to the ellipsis within a single line.
  EXPECT_LE(layout.Glyphs().back().pen.x, 200);
  EXPECT_EQ(layout.LineCount(), 1);
  EXPECT_LT(layout.Glyphs().size(), 12u);
}

TEST(Text, KnowsCharactersAsReadersDo) {
  // The astronaut is three code points of 4, 3 and 4 bytes, and the e has a mark of 2 bytes. Seen
  // from either side, the step must lead to byte 12 of 15, not into the middle of a cluster.
  const std::string flag = "a👩‍🚀e\u0301";
  EXPECT_EQ(NextCharacter(flag, 1), flag.size() - 3);
  EXPECT_EQ(PreviousCharacter(flag, flag.size()), flag.size() - 3);
  Fonts::SetLanguage("tr");
  // Turkish keeps the dot of i and has a capital for the dotless one. The German ß below turns
  // into two letters, so a text may grow.
  EXPECT_EQ(ToUpper("izmir ı"), "İZMİR I");
  Fonts::SetLanguage("en");
  EXPECT_EQ(ToUpper("straße"), "STRASSE");
  // A byte that cannot stand and one whose second half is missing each become one U+FFFD.
  EXPECT_EQ(Encode(Decode("ok\xFF\xC3")), "ok\uFFFD\uFFFD");
}

TEST(Text, NamesOfOthersStayReadableInAllScripts) {
  // Joiners, vowel signs and piled marks belong to these names, so cleaning must not take them
  // away.
  for (const std::string name : {"a.b-c_9", "Zoë Ångström", "Nguyễn Thị Ánh", "Лесная Сова", "可愛いキツネ", "단풍나무",
                                 "محمّد", "علی\u200cرضا", "क्\u200dषत्रिय", "അവന്\u200d", "ရွှံ့နွံ", "བསྒྲུབས", "ผู้กล้า", "שָׁלוֹם",
                                 "👩🏽\u200d❤\ufe0f\u200d👨🏿 us", "🇺🇦❤\ufe0f1\ufe0f\u20e3"})
    EXPECT_EQ(ReadableName(name, 24), name);

  // Two marks on a letter are kept; the same two once more are cut off.
  const std::string pile = "a" + std::string("\u0301\u0302");
  // A name of invisible characters alone comes back empty. After 24 characters the rest is
  // dropped, a joined picture as a whole. Broken bytes vanish here, while Decode shows them as
  // U+FFFD.
  const std::pair<std::string, std::string> cases[] = {
      {" \u202e<b>evil</b>\r\n\n\t\x01 \\n\u2028x\u00a0 ", "<b>evil</b> n x"},
      {"\u200b\u3164\u115f\u2800\u200d\ufe0f\u2066", ""},
      {pile + pile.substr(1) + "b", pile + "b"},
      {"a\u200d\u200d\u200cb", "a\u200db"},
      {std::string(200'000, 'W'), std::string(24, 'W')},
      {"123456789012345678901234👩\u200d🚀", "123456789012345678901234"},
      {"ok\xFF\xC3", "ok"},
  };
  for (const auto& [written, shown] : cases) EXPECT_EQ(ReadableName(written, 24), shown);
  // 51 people with 50 joiners between them are one character to a reader but 101 code points. It
  // does not fit and is not cut in the middle, so nothing is left.
  std::string crowd = "👩";
  for (int i = 0; i < 50; ++i) crowd += "\u200d👩";
  EXPECT_EQ(ReadableName(crowd, 24), "") << "one letter, as wide as fifty";
  // The é takes the bytes 2 and 3, so a limit of 2 leaves it out instead of halving it.
  EXPECT_EQ(FirstBytes("aé", 2), "a");
}

TEST(LocalFormat, WritesNumbersAndDatesAsTheLanguageDoes) {
  SteppedEngine engine;
  const Moment date = *ReadMoment("2026-03-01");
  // Hindi groups by two after the first three digits, French parts them with the narrow blank
  // U+202F. The plain {1} follows the language's decimal sign too.
  const std::pair<const char*, const char*> cases[] = {
      {"en", "1,234,567.5 0.25 03/01/2026"}, {"de", "1.234.567,5 0,25 01.03.2026"},
      {"vi", "1.234.567,5 0,25 01/03/2026"}, {"hi", "12,34,567.5 0.25 01/03/2026"},
      {"ja", "1,234,567.5 0.25 2026/03/01"}, {"fr", "1\u202f234\u202f567,5 0,25 01/03/2026"},
      {"th", "1,234,567.5 0.25 01/03/2026"}, {"fa", "1,234,567.5 0.25 2026/03/01"},
  };
  for (const auto& [language, expected] : cases) {
    Fonts::SetLanguage(language);
    EXPECT_EQ(FormatLocal("{0:N1} {1} {2:d}", 1234567.5, 0.25f, date), expected) << language;
  }
  Fonts::SetLanguage("en");
  EXPECT_EQ(Format("{0:N1}", 1234.5), "1,234.5");
}
