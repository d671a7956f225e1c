// How letters are drawn: weight, outline, shadow. Content names styles of content/text_styles.json:
//   "style": "title"
#pragma once
#include <string>
#include <string_view>

#include "engine/base/math.h"
#include "engine/base/reference.h"

namespace engine {

class TextStyle final : public Asset {
 public:
  // Throws when there is none of that name; the empty name is the plain style.
  static Ref<TextStyle> Load(std::string_view name);
  static TextStyle* Find(std::string_view name);  // null when there is none

  // Lengths are parts of the letters' size.
  bool bold = false;
  bool rounded = false;    // softens the corners of the letters
  float weight = 0;        // thickens them
  float outlineWidth = 0;  // up to 0.1
  Color outlineColor{0, 0, 0, 1};
  Vector2 shadowOffset;  // y grows upwards
  float shadowSoftness = 0;
  Color shadowColor{0, 0, 0, 0};
  Color top, bottom;  // of each letter, multiplied with the text's own colour
  DESCRIBE(TextStyle, bold, rounded, weight, outlineWidth, outlineColor, shadowOffset, shadowSoftness, shadowColor, top,
           bottom)

  const std::string& Name() const { return name_; }

 private:
  std::string name_;
};

}  // namespace engine
