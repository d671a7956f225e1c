// The game's fonts: which one has a character, how letters join, and what a letter looks like. Text on screens goes
// through text_layout.h; this is for its makers.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// One letter shape of one font.
struct GlyphKey {
  uint16_t font = 0;
  bool rounded = false;
  uint32_t glyph = 0;
  bool operator==(const GlyphKey&) const = default;
};

// A field of distances to the letter's edge: 128 on it, more inside. Its `Range` pixels on both sides of the edge span
// 0 to 255, so that a letter can be drawn sharply at any size, with outlines and soft shadows.
struct GlyphPicture {
  int width = 0, height = 0;
  Vector2 offset;  // of the lower left corner from the pen, in ems
  std::vector<uint8_t> distances;

  static constexpr int PixelsPerEm = 48, Range = 7;
};

// A letter where shaping put it: lengths in ems.
struct ShapedGlyph {
  GlyphKey key;
  uint32_t cluster = 0;  // the character it came from
  float advance = 0;
  Vector2 offset;
};

class Fonts {
 public:
  // The language of the texts that follow, as "ja" or "pt-BR". It decides between Chinese, Japanese and Korean forms.
  static void SetLanguage(std::string_view tag);
  static const std::string& Language();
  static uint32_t LanguageVersion();  // grows with every change

  static uint16_t FontFor(char32_t character, bool bold, uint16_t preferred);  // the preferred one if it has it
  struct Run {
    uint16_t font = 0;
    bool rounded = false, toTheLeft = false, kerning = true;
  };
  // Adds the letters of a part of the text, which sees what stands around it.
  static void Shape(std::u32string_view text, size_t from, size_t to, Run run, std::vector<ShapedGlyph>& out);
  static GlyphPicture Measure(GlyphKey key);  // without its distances, which take ten times as long
  static GlyphPicture Draw(GlyphKey key);

  static constexpr float Ascent = 0.92f, Descent = 0.28f;  // room for the marks of all scripts; a line is a little more
};

// A colour picture of a character or sequence, 0 wide when the font has none. Premultiplied RGBA rows from the top.
struct EmojiPicture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;
};
EmojiPicture DrawEmoji(std::string_view sequence);
bool HasEmoji(std::string_view sequence);

}  // namespace engine
