// Texts with tags: <color=#RRGGBB> or a name, <size=40>, <size=120%>, <b>, <material="title">, <sprite name="things/gem"
// color=#RRGGBB>, <br>. What is no known tag stands as it is.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

struct TextSpan {
  std::optional<Color> color;  // instead of the text's own
  float size = 0;              // in units; 0: the text's own, times `scale`
  float scale = 1;
  bool bold = false;
  std::string material;  // a style by name
  std::string picture;   // stands for a picture, a single character U+FFFC
  bool operator==(const TextSpan&) const;
};

struct MarkedText {
  std::u32string characters;
  std::vector<TextSpan> spans;   // the first is the text's own look
  std::vector<uint16_t> spanOf;  // by character
};

constexpr char32_t PictureCharacter = 0xFFFC;

MarkedText ReadMarkup(std::string_view text, bool hasTags);
void ReadMarkup(std::string_view text, bool hasTags, MarkedText& out);  // in the memory that it has
// What others wrote, such as a player's name, to stand inside a text with tags without being able to bring its own.
std::string WithoutTags(std::string_view text);
std::optional<Color> ReadColorName(std::string_view name);  // "#RRGGBB", "#RRGGBBAA", "red"

}  // namespace engine
