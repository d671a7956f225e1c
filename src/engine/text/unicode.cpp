/*
 * Wraps the Unicode library for the rest of the text code: UTF-8 to single characters and back,
 * upper and lower case, places where lines may break, steps by whole letters and the extent of
 * emoji. The library counts in UTF-16 units, so functions that ask it for positions convert them
 * to characters or bytes. Break iterators are kept by kind and language and shared between calls,
 * so each use must set its text first and finish before the next begins.
 */
#include "engine/text/unicode.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <map>
#include <memory>

#include "engine/base/log.h"
#include "engine/text/fonts.h"

namespace engine {
namespace {

constexpr char32_t Broken = 0xFFFD, Joiner = 0x200D, PictureMark = 0xFE0F, TextMark = 0xFE0E, KeyCap = 0x20E3,
                   FirstPicture = 0x2300;

icu::Locale PresentLocale() { return icu::Locale(Fonts::Language().c_str()); }

// Japanese lines end between phrases: "lw" asks for it. Other languages don't know the word.
icu::Locale LocaleOfLines() { return icu::Locale((Fonts::Language() + "@lw=phrase").c_str()); }

// Making one is slow; filling it with another text is not.
icu::BreakIterator* IteratorFor(UBreakIteratorType kind) {
  static auto& known = *new std::map<std::pair<int, std::string>, std::unique_ptr<icu::BreakIterator>>;
  // The language is part of the key, so a change of language gets its own iterator. After a
  // failure the entry stays empty, and the next call tries again.
  auto& found = known[{kind, Fonts::Language()}];
  if (!found) {
    UErrorCode error = U_ZERO_ERROR;
    found.reset(kind == UBRK_LINE ? icu::BreakIterator::createLineInstance(LocaleOfLines(), error)
                                  : icu::BreakIterator::createCharacterInstance(PresentLocale(), error));
    if (U_FAILURE(error)) Log::Error("[Text] no rules for line breaks: {0}", u_errorName(error)), found.reset();
  }
  return found.get();
}

// Digits, #, *, © and ® have the emoji property as well; the lower bound keeps them letters.
bool IsEmojiBase(char32_t c) { return c > 0xFF && u_hasBinaryProperty(static_cast<UChar32>(c), UCHAR_EMOJI); }
bool IsModifier(char32_t c) { return u_hasBinaryProperty(static_cast<UChar32>(c), UCHAR_EMOJI_MODIFIER); }
bool IsFlagLetter(char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; }

// Case depends on the language: Turkish turns "i" into "İ". The length may change too, as "ß"
// becomes "SS".
std::string Cased(std::string_view text, icu::UnicodeString& (icu::UnicodeString::*change)(const icu::Locale&)) {
  auto changed = icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
  (changed.*change)(PresentLocale());
  std::string result;
  return changed.toUTF8String(result);
}

}  // namespace

std::u32string Decode(std::string_view text) {
  std::u32string result;
  // Enough for any text, as a character takes at least one byte.
  result.reserve(text.size());
  Decode(text, result);
  return result;
}

// Adds to what is there already. Bytes that are no UTF-8 become U+FFFD, and the loop still moves
// on.
void Decode(std::string_view text, std::u32string& addTo) {
  const auto* const bytes = reinterpret_cast<const uint8_t*>(text.data());
  for (int32_t at = 0, end = static_cast<int32_t>(text.size()); at < end;) {
    UChar32 c;
    U8_NEXT_OR_FFFD(bytes, at, end, c);
    addTo.push_back(static_cast<char32_t>(c));
  }
}

void Append(std::string& text, char32_t character) {
  uint8_t bytes[U8_MAX_LENGTH];
  int32_t length = 0;
  UBool failed = false;
  U8_APPEND(bytes, length, U8_MAX_LENGTH, static_cast<UChar32>(character), failed);
  // Surrogates and numbers beyond U+10FFFF can't be encoded. U+FFFD can, so this calls itself only
  // once.
  if (failed) return Append(text, Broken);
  text.append(reinterpret_cast<const char*>(bytes), static_cast<size_t>(length));
}

std::string Encode(std::u32string_view text) {
  std::string result;
  for (char32_t c : text) Append(result, c);
  return result;
}

std::string ToUpper(std::string_view text) { return Cased(text, &icu::UnicodeString::toUpper); }
std::string ToLower(std::string_view text) { return Cased(text, &icu::UnicodeString::toLower); }
bool LanguageRunsToTheLeft() { return PresentLocale().isRightToLeft(); }

void FindLineBreaks(std::u32string_view text, std::vector<bool>& mayBegin) {
  // One entry more than there are characters, because the library also reports the end of the text
  // as a break.
  mayBegin.assign(text.size() + 1, false);
  // Korean words stay whole, where the library would end a line after any syllable. Thai needs to know its words.
  const auto isKorean = [](char32_t c) { return (c >= 0x3130 && c < 0x3190) || (c >= 0xAC00 && c < 0xD7B0); };
  const auto isThai = [](char32_t c) { return c >= 0x0E00 && c < 0x0F00; };
  const char32_t firstStrange = std::ranges::any_of(text, isKorean) ? 0x2070 : 0x2000;  // with "…"
  const bool plain =
      std::ranges::all_of(text, [&](char32_t c) { return isKorean(c) || (c < firstStrange && !isThai(c)); });
  if (plain) {  // the common case without the library: after blanks and hyphens
    // "well-known" may break before the k, but "3-4" and " -5" stay whole: a hyphen counts only
    // after something other than a blank and before something other than a digit.
    for (size_t i = 1; i < text.size(); ++i)
      mayBegin[i] = (text[i - 1] == ' ' && text[i] != ' ') ||
                    (text[i - 1] == '-' && i > 1 && text[i - 2] != ' ' && !u_isdigit(static_cast<UChar32>(text[i])));
    return;
  }
  icu::BreakIterator* const breaks = IteratorFor(UBRK_LINE);
  // Without rules no place is marked, and lines break only where they are full.
  if (!breaks) return;
  const icu::UnicodeString wide =
      icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), static_cast<int32_t>(text.size()));
  breaks->setText(wide);
  size_t character = 0;
  int32_t unit = 0;
  // Walks units and characters side by side. In "😀 a" the emoji takes two units, so the break at
  // unit 3 belongs to character 2. The start of the text isn't marked.
  for (int32_t at = breaks->first(); at != icu::BreakIterator::DONE; at = breaks->next()) {
    while (unit < at) unit = wide.moveIndex32(unit, 1), ++character;
    if (character) mayBegin[character] = true;
  }
}

// Needs valid UTF-8 and `from` at the start of a character, since offsets are found by converting
// the part before them. In "aé" from 1 forward, the library goes from unit 1 to 2, and the two
// characters up to there make 3 bytes.
static size_t Step(std::string_view text, size_t from, bool forward) {
  icu::BreakIterator* const characters = IteratorFor(UBRK_CHARACTER);
  if (!characters) return forward ? text.size() : 0;
  const auto wide = icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
  const auto before = icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(from)});
  characters->setText(wide);
  const int32_t at = forward ? characters->following(before.length()) : characters->preceding(before.length());
  if (at == icu::BreakIterator::DONE) return forward ? text.size() : 0;
  std::string upTo;
  wide.tempSubString(0, at).toUTF8String(upTo);
  return upTo.size();
}
size_t NextCharacter(std::string_view text, size_t from) {
  return from >= text.size() ? text.size() : Step(text, from, true);
}
size_t PreviousCharacter(std::string_view text, size_t from) { return from == 0 ? 0 : Step(text, from, false); }

bool IsLetterOrDigit(char32_t c) { return u_isalnum(static_cast<UChar32>(c)); }

size_t EmojiLength(std::u32string_view text, size_t from) {
  // Past the end this gives 0, which is no mark, joiner or base, so a sequence ends with the text.
  const auto at = [&](size_t i) { return i < text.size() ? text[i] : U'\0'; };
  const char32_t first = at(from);
  if (first < 0x80) {  // the keys 0-9, # and *
    if (at(from + 1) == PictureMark && at(from + 2) == KeyCap) return 3;
    return 0;
  }
  // Two of these letters make one flag; a single one is no picture.
  if (IsFlagLetter(first)) return IsFlagLetter(at(from + 1)) ? 2 : 0;
  // Many signs are pictures without the mark for it: a game wants them in colour.
  const bool asPicture = at(from + 1) == PictureMark || first >= FirstPicture;
  if (!IsEmojiBase(first) || !asPicture || at(from + 1) == TextMark) return 0;
  size_t end = from + 1;
  // Each round takes the marks and skin colours of one picture, then a joiner if another picture
  // follows. Man, joiner, woman, joiner, girl gives 5; a joiner with no picture after it stays
  // outside.
  for (;;) {
    while (at(end) == PictureMark || IsModifier(at(end))) ++end;
    if (at(end) != Joiner || !IsEmojiBase(at(end + 1))) return end - from;
    end += 2;
  }
}

}  // namespace engine
