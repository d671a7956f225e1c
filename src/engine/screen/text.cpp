/*
 * Turns a string into placed letters and these into mesh pieces, in two cached steps. Shaped reads
 * the string with its tags and style; LayOut fits the result into the box and computes the corners
 * of each letter. The setters only mark what is out of date, and the work is done when a size, the
 * characters or the mesh are next asked for. Effects change the stored corners, which BuildMesh
 * draws as they stand until something marks the box as new.
 */
#include "engine/screen/text.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/picture/sprite.h"
#include "engine/text/text_layout.h"

COMPONENT(engine::Text)

namespace engine {
namespace {

PerRun<Event<Text&>> textChanged;

constexpr float Em = GlyphPicture::PixelsPerEm,
                Air = GlyphPicture::Range / Em;  // around each letter in the atlas, in ems

// Adding a half before the cut rounds to the nearest: 0.5 gives 128.
uint8_t ToByte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }
// A weight as wide as the air fills the byte, a softness only at twice the air; anything beyond is
// cut off.
uint8_t WeightOf(float ems) { return ToByte(ems / Air); }           // moves the edge outwards
uint8_t SoftnessOf(float ems) { return ToByte(ems / Air * 0.5f); }  // spreads it

// A point of a letter that effects may have bent; 0 to 1 between its corners, and a little beyond.
Vector2 PointOf(const TextCharacter& letter, float x, float y) {
  // Goes along the lower and the upper edge by x, then between these two points by y, so a bent
  // letter bends its surroundings with it.
  const Vector2 low = LerpUnclamped(letter.corners[0], letter.corners[3], x),
                high = LerpUnclamped(letter.corners[1], letter.corners[2], x);
  return LerpUnclamped(low, high, y);
}

Ref<Sprite> FindPicture(const std::string& name) {
  try {
    return name.empty() ? Ref<Sprite>() : Sprite::Load(name);
  } catch (const std::exception&) {  // a player's name may have any character
    return {};
  }
}

std::string Unescaped(std::string text) {
  // With no backslash left, find returns npos, which ends the loop even for an empty text, where
  // size() - 1 wraps round to npos as well. A backslash at the very end stays.
  for (size_t at = text.find('\\'); at < text.size() - 1; at = text.find('\\', at + 1))
    if (text[at + 1] == 'n' || text[at + 1] == 't') text.replace(at, 2, text[at + 1] == 'n' ? "\n" : " ");
  return text;
}

}  // namespace

// What follows from the text and its box.
struct Text::Laid {
  TextLayout layout;
  std::vector<Ref<Sprite>> pictures;      // by span
  std::vector<TextCharacter> characters;  // as the glyphs stand
  std::vector<PlacedGlyph> glyphs;
  bool textIsNew = true, boxIsNew = true;
  uint32_t language = 0;
  float size = 0;
  Color top, bottom;  // of the gradient
};

Text::Text() : laid_(std::make_unique<Laid>()) {}
// Stands here because unique_ptr needs the complete Laid to delete it, and the header only
// declares that type.
Text::~Text() = default;

// ---- settings ----

void Text::SetText(std::string_view value) {
  if (text == value) return;
  text = value;
  MarkTextChanged();
}
void Text::SetSize(float value) {
  if (std::exchange(size, value) != value) MarkTextChanged();
}
void Text::SetAutoSize(bool on, float smallest, float largest) {
  autoSize = on, smallestSize = smallest, largestSize = largest;
  MarkTextChanged();
}
void Text::SetStyle(Ref<TextStyle> value) { style = value, MarkTextChanged(); }
void Text::SetAlign(TextAlign value) { align = value, MarkTextChanged(); }
void Text::SetMarkup(bool value) { markup = value, MarkTextChanged(); }
void Text::SetGradient(Color top, Color bottom) {
  if (laid_->top == top && laid_->bottom == bottom) return;
  // Colours move no letter, so the mesh is built anew without another layout, and corners bent by
  // effects survive.
  laid_->top = top, laid_->bottom = bottom;
  MarkLookChanged();
}

void Text::MarkTextChanged() {
  // New text also means a new arrangement and perhaps another preferred size, hence the box is
  // marked too and the layout around it is asked to rebuild.
  laid_->textIsNew = true;
  MarkBoxChanged();
  if (const RectTransform* const rect = RectTransform::Of(Owner())) Layout::MarkForRebuild(*rect);
}
void Text::MarkBoxChanged() {
  laid_->boxIsNew = true;
  MarkLookChanged();
  // Nothing is laid out yet at this moment. A listener that asks for Characters sets off the
  // layout and gets the new ones.
  if (Owner().IsActiveInScene()) (*textChanged)(*this);
}

// ---- laying out ----

const TextStyle& Text::StyleOrPlain() const { return style ? *style : *TextStyle::Find(""); }

TextLayout& Text::Shaped() const {
  Laid& laid = *laid_;
  // A change of language invalidates the shaping even when the string is the same.
  if (!laid.textIsNew && laid.language == Fonts::LanguageVersion()) return laid.layout;
  laid.textIsNew = false, laid.boxIsNew = true;
  laid.language = Fonts::LanguageVersion();
  const TextStyle& look = StyleOrPlain();
  const TextShape shape{.hasTags = markup,
                        .bold = look.bold,
                        .rounded = look.rounded,
                        .kerning = kerning,
                        .letterSpacing = letterSpacing};
  if (text.find('\\') != text.npos)
    laid.layout.SetText(Unescaped(text), shape);
  else
    laid.layout.SetText(text, shape);
  // One entry for each span, empty where there is no picture, so that a glyph's span number is an
  // index into both lists.
  laid.pictures.clear();
  for (const TextSpan& span : laid.layout.Spans()) laid.pictures.push_back(FindPicture(span.picture));
  return laid.layout;
}

TextBox Text::Box() const {
  // Indexed by TextAlign, so the order must match that enum: Start, Left, Center, Right.
  constexpr float Sides[] = {-1, 0, 0.5f, 1};
  const Vector2 room = GetRect().Size();
  return {.size = size,
          .width = room.x,
          .height = room.y,
          .wraps = wraps,
          .lineSpacing = lineSpacing,
          .alignment = Sides[static_cast<size_t>(align)],
          .ellipsis = overflow == TextOverflow::Ellipsis};
}

void Text::RebuildNow() {
  // Arranges again even if nothing changed, which throws away what effects did to the corners.
  laid_->boxIsNew = true;
  LayOut();
  MarkLookChanged();
}

void Text::LayOut() {
  Laid& laid = *laid_;
  // Has to come before the test of boxIsNew, since it may set that flag.
  TextLayout& layout = Shaped();
  if (!std::exchange(laid.boxIsNew, false)) return;
  TextBox box = Box();
  if (autoSize) box.size = layout.FittingSize(box, smallestSize, largestSize);
  laid.size = box.size;
  layout.Arrange(box);

  const Rect room = GetRect().LocalRect();
  // Negative when the text is taller than its box. With 100 units of room and 60 of text, 40 are
  // free and Middle leaves 20 above; with 140 of text it sticks out by 20 at either end.
  const float free = room.height - layout.Height();
  const float above = anchor == TextAnchor::Top ? 0 : anchor == TextAnchor::Middle ? free / 2 : free;
  const Vector2 origin{room.x, room.y + room.height - above};
  laid.glyphs.clear(), laid.characters.clear();
  for (const PlacedGlyph& glyph : layout.Glyphs()) {
    const GlyphPlace* const place = glyph.isPicture ? nullptr : &Glyphs::Find(glyph.key);
    // Left out of both lists, so that glyphs and characters keep sharing one index.
    if (place && place->size.x == 0) continue;
    // The corners enclose the letter without its air, which AddLetter puts back. A picture is a
    // square of 1.1 ems that begins 0.2 below the pen: at size 40 it measures 44 units and reaches
    // 8 below.
    const Vector2 low =
        origin + glyph.pen + (place ? place->offset + Vector2{Air, Air} : Vector2{0.03f, -0.2f}) * glyph.size;
    const Vector2 extent = (place ? place->size - Vector2{Air, Air} * 2 : Vector2{1.1f, 1.1f}) * glyph.size;
    laid.glyphs.push_back(glyph);
    laid.characters.push_back(
        {{low, {low.x, low.y + extent.y}, low + extent, {low.x + extent.x, low.y}}, glyph.line, glyph.character});
  }
}

float Text::PreferredSize(Axis axis) const {
  TextLayout& layout = Shaped();
  if (axis == Axis::Horizontal) return RoundUp<int>(layout.NaturalWidth(size) + 0.5f);
  if (laid_->boxIsNew || autoSize || overflow == TextOverflow::Ellipsis) {  // as it would like to stand
    TextBox box = Box();
    // The wish must not depend on the present height, so that is taken as 0 and the ellipsis is
    // switched off. The set size counts here, not the one that auto size found.
    box.height = 0, box.ellipsis = false;
    layout.Arrange(box);
    // The layout now stands arranged for a box that isn't the real one; without this mark LayOut
    // would take it as it is.
    laid_->boxIsNew = true;
  }
  return layout.Height();
}

float Text::UsedSize() { return LayOut(), laid_->size; }
int Text::LineCount() { return LayOut(), laid_->layout.LineCount(); }
std::vector<TextCharacter>& Text::Characters() { return LayOut(), laid_->characters; }
void Text::CharactersMoved() { MarkLookChanged(); }
Event<Text&>& Text::TextChanged() { return *textChanged; }

Rect Text::Bounds() {
  const auto& letters = Characters();
  if (letters.empty()) return {};
  // Starts from a real corner instead of zero, as otherwise the pivot would be counted in even
  // when it lies outside the letters.
  Vector2 low = letters[0].corners[0], high = low;
  for (const TextCharacter& letter : letters)
    for (const Vector2 corner : letter.corners) {
      low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
      high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- drawing ----

void Text::AddLetter(ScreenMesh& mesh, size_t index, Vector2 moved, Color top, Color bottom, float weight,
                     float softness) const {
  // The piece drawn is larger than the letter by the air on each side, as a part of the letter's
  // own size. If a place were 0.6 wide with 0.1 of air, 0.4 would be letter and x would be 0.25.
  // The lower limit avoids a division by zero.
  const PlacedGlyph& glyph = laid_->glyphs[index];
  const GlyphPlace& place = Glyphs::Find(glyph.key);
  const TextCharacter& letter = laid_->characters[index];
  // The atlas has some air around each letter, in which outlines and shadows lie.
  const float x = Air / std::max(place.size.x - 2 * Air, 0.001f), y = Air / std::max(place.size.y - 2 * Air, 0.001f);
  const auto source = static_cast<uint8_t>(VertexSource::Letters + place.page);
  mesh.AddPiece({}, place.part, top, source, WeightOf(weight), SoftnessOf(softness));
  // The piece was added with an empty rectangle; its corners are set one by one here, since a bent
  // letter need not be a rectangle.
  ScreenVertex* const corners = &mesh.corners[mesh.corners.size() - 4];
  const Vector2 places[] = {PointOf(letter, -x, -y), PointOf(letter, -x, 1 + y), PointOf(letter, 1 + x, 1 + y),
                            PointOf(letter, 1 + x, -y)};
  for (size_t i = 0; i < 4; ++i)
    corners[i].position = {places[i].x + moved.x * glyph.size, places[i].y + moved.y * glyph.size, 0};
  // Corners 0 and 3 are the lower ones; AddPiece gave all four the top colour.
  corners[0].SetColor(bottom), corners[3].SetColor(bottom);
}

void Text::AddPicture(ScreenMesh& mesh, size_t index) const {
  const uint16_t span = laid_->glyphs[index].span;
  const Ref<Sprite> picture = laid_->pictures[span];
  // A picture that wasn't found draws nothing but keeps its room in the line.
  if (!picture) return;
  const Sprite::Place place = picture->Find();
  // Without a colour in its tag a picture keeps its own colours; of the text's colour only the
  // alpha applies.
  const Color tint = laid_->layout.Spans()[span].color.value_or(Color{});
  mesh.AddPiece({}, place.part, tint.WithAlpha(tint.a * color.a), mesh.SourceOf(place.texture));
  ScreenVertex* const corners = &mesh.corners[mesh.corners.size() - 4];
  for (size_t i = 0; i < 4; ++i) {
    const Vector2 at = laid_->characters[index].corners[i];
    corners[i].position = {at.x, at.y, 0};
  }
}

// All shadows lie under all outlines, and these under all letters, so that none covers its neighbour.
void Text::BuildMesh(ScreenMesh& mesh) {
  LayOut();
  const Laid& laid = *laid_;
  const auto& spans = laid.layout.Spans();
  const auto styleOf = [&](const PlacedGlyph& glyph) -> const TextStyle& {
    const std::string& name = spans[glyph.span].material;
    const TextStyle* const named = name.empty() ? nullptr : TextStyle::Find(name);
    // An unknown material name falls back to the text's own style.
    return named ? *named : StyleOrPlain();
  };
  enum Layer { Shadow, Outline, Face };
  for (const Layer layer : {Shadow, Outline, Face})
    for (size_t i = 0; i < laid.glyphs.size(); ++i) {
      const PlacedGlyph& glyph = laid.glyphs[i];
      if (glyph.isPicture) {
        if (layer == Face) AddPicture(mesh, i);
        continue;
      }
      const TextStyle& look = styleOf(glyph);
      const auto faded = [this](Color c) { return c.WithAlpha(c.a * color.a); };
      if (layer == Shadow) {
        if (look.shadowColor.a > 0)
          AddLetter(mesh, i, look.shadowOffset, faded(look.shadowColor), faded(look.shadowColor),
                    look.weight + look.outlineWidth, look.shadowSoftness);
      } else if (layer == Outline) {
        if (look.outlineWidth > 0)
          AddLetter(mesh, i, {}, faded(look.outlineColor), faded(look.outlineColor), look.weight + look.outlineWidth,
                    0);
      } else {
        // A colour from a tag replaces that of the text but still fades with it: alpha 1 in the
        // tag and 0.5 in the text give 0.5. Style and gradient are multiplied on top.
        const Color own = spans[glyph.span].color ? faded(*spans[glyph.span].color) : color;
        AddLetter(mesh, i, {}, own * look.top * laid.top, own * look.bottom * laid.bottom, look.weight, 0);
      }
    }
}

}  // namespace engine
