// Turns a text into letters at their places: fonts for every character, joined letters, both directions of writing,
// lines that end where they may. Shaping is done once a text, at no particular size; arranging it again is cheap.
#pragma once
#include <string_view>
#include <vector>

#include "engine/text/fonts.h"
#include "engine/text/markup.h"

namespace engine {

struct TextShape {
  bool hasTags = true, bold = false, rounded = false, kerning = true;
  float letterSpacing = 0;  // in ems
};

struct TextBox {
  float size = 36;              // of the letters
  float width = 0, height = 0;  // 0: without bounds
  bool wraps = true;
  float lineSpacing = 1;
  float alignment = 0;    // 0 left, 0.5 centre, 1 right; negative: where the text begins
  bool ellipsis = false;  // ends with "…" where the box is full
};

struct PlacedGlyph {
  GlyphKey key;
  Vector2 pen;  // on the base line; y grows upwards from the first line's top
  float size = 0;
  uint16_t span = 0;  // its look
  uint16_t line = 0;
  uint32_t character = 0;
  bool isPicture = false;  // a square of `size` above the pen
};

class TextLayout {
 public:
  void SetText(std::string_view text, const TextShape& shape);
  void Arrange(const TextBox& box);

  // The width of the longest line when only the text's own breaks count.
  float NaturalWidth(float size) const;
  // Of the last arrangement.
  float Width() const { return width_; }
  float Height() const { return height_; }
  int LineCount() const { return static_cast<int>(lines_.size()); }
  // The largest size at which it fits into the box.
  float FittingSize(TextBox box, float smallest, float largest);

  const std::vector<PlacedGlyph>& Glyphs() const { return glyphs_; }
  const std::vector<TextSpan>& Spans() const { return text_.spans; }
  const std::u32string& Characters() const { return text_.characters; }

 private:
  struct Run {
    uint32_t from, to;  // characters
    uint32_t firstGlyph, lastGlyph;
    int8_t level;
    bool isPicture;
  };
  struct Line {
    uint32_t from, to;
    float width, size;  // the size of its largest letters
  };
  void FindLevels();
  void MakeRuns(const TextShape& shape);
  void ShapeRun(uint32_t from, uint32_t to, uint16_t font, const TextShape& shape);
  void BreakLines(const TextBox& box);
  void AddLine(uint32_t from, uint32_t to, const TextBox& box);
  void Shorten(const TextBox& box);
  void PlaceLine(const Line& line, float top, const TextBox& box, uint16_t number);
  void PlaceRun(const Run& run, const Line& line, Vector2& pen, float size, uint16_t number);
  float SizeOf(uint32_t character, float size) const;
  bool IsBlank(uint32_t character) const;

  MarkedText text_;
  std::vector<int8_t> levels_;   // by character; odd: to the left
  std::vector<bool> toTheLeft_;  // by character: its paragraph begins on the right
  std::vector<bool> mayBegin_;
  std::vector<Run> runs_;
  std::vector<ShapedGlyph> shaped_;
  std::vector<float> advances_;  // by character, in ems
  std::vector<Line> lines_;
  std::vector<PlacedGlyph> glyphs_;
  std::vector<ShapedGlyph> ellipsis_;
  bool bold_ = false, rounded_ = false;
  bool shortened_ = false, brokeWord_ = false;
  float width_ = 0, height_ = 0;
};

}  // namespace engine
