/*
 * Checks, measures and builds UTF-8 text at the border to systems that count or store UTF-16.
 * Utf16Length and MendUtf8 leave early for plain ASCII and otherwise walk the text with First,
 * which takes one to four bytes a step, so the loops end even on broken input. FromUtf16 goes the
 * other way and writes its code points through Append.
 */
#include "engine/base/utf8.h"

#include <algorithm>
#include <cstdint>

namespace engine {
namespace {

constexpr char32_t Replacement = 0xFFFD;

bool IsAscii(std::string_view text) {
  return std::none_of(text.begin(), text.end(), [](char c) { return c & 0x80; });
}

struct Character {
  char32_t code;
  size_t size;  // in bytes
  bool isValid = true;
};

// The first character of a text that is not empty. A byte that begins none is taken alone.
Character First(std::string_view text) {
  constexpr char32_t Least[] = {0, 0, 0x80, 0x800, 0x10000};  // by size: longer forms than needed are no characters
  const auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
  const size_t size = byte(0) < 0x80            ? 1
                      : byte(0) >> 5 == 0b110   ? 2
                      : byte(0) >> 4 == 0b1110  ? 3
                      : byte(0) >> 3 == 0b11110 ? 4
                                                : 0;
  if (size == 1) return {byte(0), 1};
  // Size 1 whatever the first byte promised, so the walk goes on at the next byte and a good
  // character right behind a broken one is kept.
  const Character invalid{Replacement, 1, false};
  // Keeps the loop below inside the text when it ends in the middle of a character.
  if (size == 0 || size > text.size()) return invalid;
  // Keeps the payload bits of the first byte. For E2 82 AC the size is 3 and the mask 0x0F: 2,
  // then 0x82, then 0x20AC.
  char32_t code = byte(0) & (0xFF >> (size + 1));
  for (size_t i = 1; i < size; ++i) {
    if (byte(i) >> 6 != 0b10) return invalid;
    code = code << 6 | (byte(i) & 0x3F);
  }
  const bool isSurrogate = code >= 0xD800 && code < 0xE000;
  // C0 80 would decode to 0 in two bytes, which is below Least[2] = 0x80, so it is refused.
  if (code < Least[size] || isSurrogate || code > 0x10FFFF) return invalid;
  return {code, size};
}

void Append(std::string& out, char32_t code) {
  const auto put = [&](char32_t byte) { out += static_cast<char>(byte); };
  if (code < 0x80) return put(code);
  if (code < 0x800) return put(0xC0 | code >> 6), put(0x80 | (code & 0x3F));
  if (code < 0x10000) return put(0xE0 | code >> 12), put(0x80 | (code >> 6 & 0x3F)), put(0x80 | (code & 0x3F));
  put(0xF0 | code >> 18), put(0x80 | (code >> 12 & 0x3F)), put(0x80 | (code >> 6 & 0x3F)), put(0x80 | (code & 0x3F));
}

}  // namespace

size_t Utf16Length(std::string_view text) {
  if (IsAscii(text)) return text.size();
  size_t length = 0;
  while (!text.empty()) {
    const Character first = First(text);
    // A broken byte counts as one unit, the same as the U+FFFD that MendUtf8 would put there.
    length += first.code < 0x10000 ? 1 : 2;
    text.remove_prefix(first.size);
  }
  return length;
}

std::string FromUtf16(std::string_view bytes) {
  std::string out;
  const auto unit = [&](size_t i) -> char32_t {
    return static_cast<uint8_t>(bytes[2 * i]) | static_cast<uint8_t>(bytes[2 * i + 1]) << 8;
  };
  // An odd last byte is dropped.
  const size_t count = bytes.size() / 2;
  for (size_t i = 0; i < count; ++i) {
    const bool isHigh = unit(i) >> 10 == 0x36, isLow = unit(i) >> 10 == 0x37;
    if (isHigh && i + 1 < count && unit(i + 1) >> 10 == 0x37) {
      // Each half carries ten bits: D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. A half
      // without its partner becomes U+FFFD below.
      Append(out, 0x10000 + ((unit(i) & 0x3FF) << 10) + (unit(i + 1) & 0x3FF));
      ++i;
    } else {
      Append(out, isHigh || isLow ? Replacement : unit(i));
    }
  }
  return out;
}

void MendUtf8(std::string& text) {
  if (IsAscii(text)) return;
  std::string mended;
  // `rest` looks into `text`, so the result is gathered apart and moved over only after the loop.
  for (std::string_view rest = text; !rest.empty();) {
    const Character first = First(rest);
    if (first.isValid)
      mended.append(rest.substr(0, first.size));
    else
      Append(mended, Replacement);
    rest.remove_prefix(first.size);
  }
  text = std::move(mended);
}

}  // namespace engine
