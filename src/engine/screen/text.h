// A text on a screen, in any of the game's languages.
//
//   "Text": {"text": "Level <color=#ffd040>12</color>", "size": 44, "style": "title", "align": "Center"}
//
// Mark-up: <color=#RRGGBB> (also with alpha, or a name such as red), <size=40> or <size=120%>, <b>, <sprite name="things/gem"
// color=#RRGGBBAA>, <material="title"> for another style, <br>. Everything else stands as it is.
#pragma once
#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/screen/graphic.h"
#include "engine/screen/layout.h"
#include "engine/text/text_style.h"

namespace engine {

class TextLayout;
struct TextBox;

enum class TextAlign { Start, Left, Center, Right };  // Start: right for Arabic, else left
DESCRIBE_ENUM(TextAlign, Start, Left, Center, Right)
enum class TextAnchor { Top, Middle, Bottom };
DESCRIBE_ENUM(TextAnchor, Top, Middle, Bottom)
enum class TextOverflow { Show, Ellipsis, Cut };
DESCRIBE_ENUM(TextOverflow, Show, Ellipsis, Cut)

// A visible character, as effects may move it.
struct TextCharacter {
  Vector2 corners[4];  // lower left, upper left, upper right, lower right; from the pivot
  int line = 0;
  uint32_t character = 0;  // its place in the text, without tags
};

class Text final : public Graphic, public LayoutSource {
 public:
  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);  // the same text again costs nothing
  float Size() const { return size; }    // of the letters, in units
  void SetSize(float value);
  // The largest size between the two at which all of the text fits.
  void SetAutoSize(bool on, float smallest = 18, float largest = 72);
  void SetStyle(Ref<TextStyle> value);
  void SetAlign(TextAlign value);
  void SetMarkup(bool value);
  // Colours of the upper and lower edge of each letter, multiplied with the text's own.
  void SetGradient(Color top, Color bottom);

  float PreferredWidth() const { return PreferredSize(Axis::Horizontal); }  // on one line, unless it has breaks
  float PreferredHeight() const { return PreferredSize(Axis::Vertical); }   // at its present width
  float UsedSize();                                                         // what auto size came to
  int LineCount();

  // For effects on single letters. Changing the corners and calling CharactersMoved draws them there, until the text is
  // next laid out.
  void RebuildNow();  // puts them where they belong
  std::vector<TextCharacter>& Characters();
  void CharactersMoved();
  Rect Bounds();                       // of the visible characters
  static Event<Text&>& TextChanged();  // any text, or the room that it has

  float PreferredSize(Axis axis) const override;
  void OnSizeChanged() override { MarkBoxChanged(); }

  Text();
  ~Text() override;

 private:
  void BuildMesh(ScreenMesh& mesh) override;
  void AddLetter(ScreenMesh& mesh, size_t index, Vector2 moved, Color top, Color bottom, float weight,
                 float softness) const;
  void AddPicture(ScreenMesh& mesh, size_t index) const;
  void MarkTextChanged();
  void MarkBoxChanged();
  void LayOut();
  const TextStyle& StyleOrPlain() const;
  TextLayout& Shaped() const;
  TextBox Box() const;

  std::string text;
  float size = 36;
  Ref<TextStyle> style;
  TextAlign align = TextAlign::Center;
  TextAnchor anchor = TextAnchor::Middle;
  TextOverflow overflow = TextOverflow::Show;
  bool wraps = true, markup = true, autoSize = false, kerning = true;
  float smallestSize = 18, largestSize = 72;
  float lineSpacing = 1, letterSpacing = 0;
  DESCRIBE_MORE(Text, Graphic, text, size, style, align, anchor, overflow, wraps, markup, autoSize, smallestSize,
                largestSize, lineSpacing, letterSpacing, kerning)
  CALLABLE(Text, SetText)

  struct Laid;
  std::unique_ptr<Laid> laid_;
};

}  // namespace engine
