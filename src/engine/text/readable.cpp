/*
 * Reduces a name that somebody else wrote to what may stand on a line beside other text.
 * ReadableName first has WhatCanBeRead filter the decoded characters, which sorts them with UseOf
 * and rations marks and blanks. Then it encodes the rest as UTF-8 and counts letters as a reader
 * sees them with NextCharacter, so the offsets in that half are bytes.
 */
#include "engine/text/readable.h"

#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include "engine/text/unicode.h"

namespace engine {
namespace {

enum class Use { None, Blank, Letter, Mark, Joiner };

// Arabic, Persian and Indian words need joiners, and so do pictures of several people.
bool IsJoiner(char32_t c) { return c == 0x200C || c == 0x200D; }
bool IsChoiceOfLook(char32_t c) { return c >= 0xFE00 && c <= 0xFE0F; }

// The order of the tests matters: joiners and choices of look are ignorable code points too, and
// tabs and line breaks are control characters, so they must be caught before the tests that drop
// such characters.
Use UseOf(char32_t letter) {
  constexpr char32_t BlankDots = 0x2800, PictureCharacter = 0xFFFC, Broken = 0xFFFD;
  const auto c = static_cast<UChar32>(letter);
  if (letter == '\\' || letter == PictureCharacter || letter == Broken) return Use::None;  // texts read more into them
  if (IsJoiner(letter)) return Use::Joiner;
  if (IsChoiceOfLook(letter)) return Use::Mark;
  if (letter == BlankDots || u_isUWhiteSpace(c)) return Use::Blank;
  if (u_hasBinaryProperty(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT)) return Use::None;
  switch (u_charType(c)) {
    case U_CONTROL_CHAR:
    case U_FORMAT_CHAR:
    case U_PRIVATE_USE_CHAR:
    case U_SURROGATE:
    case U_UNASSIGNED: return Use::None;
    case U_NON_SPACING_MARK:
    case U_ENCLOSING_MARK: return Use::Mark;
    default: return Use::Letter;
  }
}

// Whoever piles up marks climbs over the lines above. Burmese and Tibetan letters need some, accents are one or two.
int MostMarks(char32_t mark) {
  UErrorCode error = U_ZERO_ERROR;
  return uscript_getScript(static_cast<UChar32>(mark), &error) == USCRIPT_INHERITED ? 2 : 4;
}

std::u32string WhatCanBeRead(std::string_view text, size_t most) {
  constexpr size_t WorthReading = 4 << 10;  // bytes
  std::u32string result;
  int marks = 0;
  for (const char32_t c : Decode(FirstBytes(text, WorthReading))) {
    const Use use = UseOf(c);
    // A blank, mark or joiner needs something to hang on. At the start, after a blank or after a
    // joiner it is left out, so blanks don't double.
    const bool follows = !result.empty() && result.back() != ' ' && !IsJoiner(result.back());
    marks = use == Use::Mark ? marks + 1 : use == Use::Joiner ? marks : 0;
    if (use == Use::Letter || (use == Use::Mark && follows && marks <= MostMarks(c)) || (use == Use::Joiner && follows))
      result += c;
    else if (use == Use::Blank && follows)
      result += ' ';
    if (result.size() == most) break;
  }
  if (result.ends_with(' ')) result.pop_back();
  return result;
}

}  // namespace

std::string ReadableName(std::string_view text, int mostLetters) {
  // Four people with a skin colour each take 4 + 4 characters and 3 joiners, 11 in all.
  constexpr size_t LongestLetter = 12;  // characters: a family, each of another colour
  const std::string name = Encode(WhatCanBeRead(text, static_cast<size_t>(mostLetters) * LongestLetter));
  size_t end = 0;
  for (int letters = 0; letters < mostLetters && end < name.size(); ++letters) {
    const size_t next = NextCharacter(name, end);
    if (Decode(std::string_view(name).substr(end, next - end)).size() > LongestLetter) break;
    end = next;
  }
  return name.substr(0, end);
}

// Steps back while the first byte left out continues a character: "é" has two bytes, so most = 1
// leaves nothing of it.
std::string_view FirstBytes(std::string_view text, size_t most) {
  if (text.size() <= most) return text;
  while (most > 0 && (static_cast<unsigned char>(text[most]) & 0xC0) == 0x80) --most;
  return text.substr(0, most);
}

}  // namespace engine
