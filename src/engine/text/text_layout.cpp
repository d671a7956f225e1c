/*
 * Shapes a text once and then lays it out at whatever size is asked for. SetText takes out tags
 * and emoji, finds direction and break places by character and shapes runs of one look into glyphs
 * measured in ems. Arrange builds on those results: it fills lines_, shortens them if asked and
 * places the glyphs. The arrays by character share the indices of text_.characters, so the
 * characters must be final before levels, breaks and runs are found. FittingSize overwrites
 * lines_, so Arrange has to follow it. Static working memory limits all this to one thread at a
 * time.
 */
#include "engine/text/text_layout.h"

#include <fribidi.h>

#include <algorithm>
#include <span>

#include "engine/text/text_style.h"
#include "engine/text/unicode.h"

namespace engine {
namespace {

constexpr char32_t FirstRightToLeft = 0x590;
constexpr float LineHeight = Fonts::Ascent + Fonts::Descent, PictureAdvance = 1.16f;
constexpr char32_t Ellipsis = 0x2026;

// Characters of the colour font become pictures, as the tag for pictures makes them. Without such a font each sequence is
// one letter that no font has: a box.
void TakeOutEmoji(MarkedText& text) {
  const std::u32string& all = text.characters;
  size_t first = 0;
  while (first < all.size() && EmojiLength(all, first) == 0) ++first;
  if (first == all.size()) return;
  // Trades its memory with the text's at the end, so both are used again for later texts.
  static MarkedText& result = *new MarkedText;
  result.characters.clear(), result.spanOf.clear();
  // The text's spans stay in front, so the numbers in spanOf still hold; those for pictures are
  // added behind them.
  result.spans = text.spans;
  for (size_t i = 0; i < all.size();) {
    const size_t length = EmojiLength(all, i);
    const std::string sequence = Encode(std::u32string_view(all).substr(i, length));
    const bool isPicture = length && HasEmoji(sequence);
    uint16_t span = text.spanOf[i];
    if (isPicture) {
      TextSpan picture = text.spans[span];
      picture.picture = sequence;
      picture.color = Color{};
      // Equal emoji within one look share a span: two of them add one entry, not two.
      const auto known = std::ranges::find(result.spans, picture);
      span = static_cast<uint16_t>(known - result.spans.begin());
      if (known == result.spans.end()) result.spans.push_back(picture);
    }
    result.characters.push_back(isPicture ? PictureCharacter : all[i]);
    result.spanOf.push_back(span);
    // An ordinary letter has length 0 and must still take one step.
    i += std::max<size_t>(length, 1);
  }
  std::swap(text, result);
}

}  // namespace

// ---- once a text ----

void TextLayout::SetText(std::string_view text, const TextShape& shape) {
  ReadMarkup(text, shape.hasTags, text_);
  TakeOutEmoji(text_);
  FindLevels();
  FindLineBreaks(text_.characters, mayBegin_);
  MakeRuns(shape);
  // The "…" depends on bold and rounded, so Shorten has to shape it anew for this text.
  ellipsis_.clear();
  bold_ = shape.bold, rounded_ = shape.rounded;
}

// A sign belongs to its number. Else "+5%" would read "%5+" among letters that run to the left, and "1 / 3" "3 / 1".
static void KeepSignsWithNumbers(std::u32string_view characters, std::span<FriBidiCharType> types) {
  // For i = 0 the index i - 1 wraps round to the largest number and fails the test against the
  // size.
  const auto isDigitAt = [&](size_t i) {
    return i < characters.size() && characters[i] >= '0' && characters[i] <= '9';
  };
  for (size_t i = 0; i < characters.size(); ++i) {
    // In "3-4" the minus comes after a digit, so it keeps its own type.
    const bool leads = (characters[i] == '+' || characters[i] == '-') && isDigitAt(i + 1) && !isDigitAt(i - 1);
    if (leads || (characters[i] == '%' && isDigitAt(i - 1))) types[i] = FRIBIDI_TYPE_EN;
    if (characters.substr(i).starts_with(U" / ") && isDigitAt(i - 1) && isDigitAt(i + 3))
      std::fill_n(types.begin() + static_cast<std::ptrdiff_t>(i), 3, FRIBIDI_TYPE_EN);
  }
}

// A line runs as its first letter does, so that "Anna!" stays whole on an Arabic screen. But where the language itself runs to
// the left, a sentence doesn't turn round for the foreign name that it begins with. An invisible mark at the start, U+200E or
// U+200F, always decides.
static FriBidiParType DirectionOf(std::u32string_view characters, std::span<const FriBidiCharType> types) {
  constexpr char32_t ToTheRight = 0x200E;
  const bool hasOwnLetters = std::ranges::any_of(types, [](FriBidiCharType type) { return FRIBIDI_IS_RTL(type) != 0; });
  return hasOwnLetters && LanguageRunsToTheLeft() && !characters.starts_with(ToTheRight) ? FRIBIDI_PAR_RTL
                                                                                         : FRIBIDI_PAR_ON;
}

void TextLayout::FindLevels() {
  const std::u32string& all = text_.characters;
  levels_.assign(all.size(), 0);
  // One more than there are characters: the loop below also marks the end of each paragraph, and
  // an empty last line looks up its direction there.
  toTheLeft_.assign(all.size() + 1, false);
  const auto mayTurn = [](char32_t c) { return c >= FirstRightToLeft && c != PictureCharacter; };
  // Without a character that could turn the line every level stays 0, and the library isn't
  // needed.
  if (std::ranges::none_of(all, mayTurn)) return;
  std::vector<FriBidiCharType> types(all.size());
  std::vector<FriBidiBracketType> brackets(all.size());
  for (size_t from = 0; from < all.size();) {
    const size_t end = std::min(all.find(U'\n', from), all.size());
    const auto length = static_cast<FriBidiStrIndex>(end - from);
    const auto* const characters = reinterpret_cast<const FriBidiChar*>(all.data() + from);
    const std::u32string_view line(all.data() + from, end - from);
    fribidi_get_bidi_types(characters, length, types.data());
    // Must come between reading the types and computing the levels, which follow from the types.
    KeepSignsWithNumbers(line, types);
    FriBidiParType direction = DirectionOf(line, std::span(types).first(line.size()));
    fribidi_get_bracket_types(characters, length, types.data(), brackets.data());
    // If the library fails, the lines after this one keep level 0 and run to the right.
    if (length &&
        !fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels_.data() + from))
      return;
    // The call has replaced an open direction by the one it settled on, so this is the final
    // answer for the paragraph.
    for (size_t i = from; i <= end; ++i) toTheLeft_[i] = FRIBIDI_IS_RTL(direction);
    from = end + 1;
  }
}

// A run is shaped at once: one font, one look, one direction.
void TextLayout::MakeRuns(const TextShape& shape) {
  const std::u32string& all = text_.characters;
  runs_.clear(), shaped_.clear();
  advances_.assign(all.size() + 1, 0);
  uint16_t font = UINT16_MAX;
  for (uint32_t from = 0; from < all.size();) {
    // UINT16_MAX stands for no font: pictures and line breaks get it and so end up in runs of
    // their own. Signs and blanks hand on the font in use before them, which `font` still holds
    // here; letters and digits don't.
    const auto fontAt = [&](uint32_t i) -> uint16_t {
      if (all[i] == PictureCharacter || all[i] == '\n') return UINT16_MAX;
      const TextSpan& span = text_.spans[text_.spanOf[i]];
      const TextStyle* const style = span.material.empty() ? nullptr : TextStyle::Find(span.material);
      const bool bold = span.bold || (style ? style->bold : shape.bold);
      return Fonts::FontFor(all[i], bold, IsLetterOrDigit(all[i]) ? UINT16_MAX : font);
    };
    font = fontAt(from);
    uint32_t to = from + 1;
    while (to < all.size() && font != UINT16_MAX && text_.spanOf[to] == text_.spanOf[from] &&
           levels_[to] == levels_[from] && fontAt(to) == font)
      ++to;
    ShapeRun(from, to, font, shape);
    from = to;
  }
}

void TextLayout::ShapeRun(uint32_t from, uint32_t to, uint16_t font, const TextShape& shape) {
  const bool isPicture = text_.characters[from] == PictureCharacter;
  const auto firstGlyph = static_cast<uint32_t>(shaped_.size());
  if (isPicture) {
    shaped_.push_back({.cluster = from, .advance = PictureAdvance});
  } else if (font != UINT16_MAX) {
    // An empty material finds the plain style, which has no name; then the shape's own setting
    // counts, as it does for an unknown style.
    const TextStyle* const style = TextStyle::Find(text_.spans[text_.spanOf[from]].material);
    const bool rounded = style && !style->Name().empty() ? style->rounded : shape.rounded;
    const Fonts::Run run{
        .font = font, .rounded = rounded, .toTheLeft = levels_[from] % 2 != 0, .kerning = shape.kerning};
    Fonts::Shape(text_.characters, from, to, run, shaped_);
  }
  for (size_t i = firstGlyph; i < shaped_.size(); ++i) {
    // A glyph without an advance, such as an accent over its letter, gets no spacing, or it would
    // push the next letter away.
    if (shaped_[i].advance > 0) shaped_[i].advance += shape.letterSpacing;
    // All glyphs of a cluster add up at its character. If "fi" at 4 and 5 becomes one glyph of 0.6
    // em, character 4 has 0.6 and character 5 has 0.
    advances_[shaped_[i].cluster] += shaped_[i].advance;
  }
  runs_.push_back({from, to, firstGlyph, static_cast<uint32_t>(shaped_.size()), levels_[from], isPicture});
}

// ---- at every size ----

float TextLayout::SizeOf(uint32_t character, float size) const {
  // At size 36 a span with scale 1.2 gives 43.2, while one with size 40 stays at 40 whatever the
  // box says.
  const TextSpan& span = text_.spans[text_.spanOf[character]];
  return span.size > 0 ? span.size : size * span.scale;
}
// Only U+0020: a no-break space isn't trimmed at the end of a line.
bool TextLayout::IsBlank(uint32_t character) const { return text_.characters[character] == ' '; }

// Blanks wait in `blanks` until a letter follows, so those at the end of a line don't count, just
// as AddLine trims them.
float TextLayout::NaturalWidth(float size) const {
  float widest = 0, width = 0, blanks = 0;
  for (uint32_t i = 0; i < text_.characters.size(); ++i) {
    if (text_.characters[i] == '\n') width = blanks = 0;
    const float advance = advances_[i] * SizeOf(i, size);
    if (IsBlank(i))
      blanks += advance;
    else
      width += std::exchange(blanks, 0) + advance;
    widest = std::max(widest, width);
  }
  return widest;
}

void TextLayout::AddLine(uint32_t from, uint32_t to, const TextBox& box) {
  uint32_t end = to;
  while (end > from && (IsBlank(end - 1) || text_.characters[end - 1] == '\n')) --end;
  // An empty line takes the size of the box, so that it keeps its height; any other starts at 0
  // and grows to its largest letters.
  Line line{from, end, 0, from < end ? 0 : box.size};
  for (uint32_t i = from; i < end; ++i) {
    const float size = SizeOf(i, box.size);
    line.width += advances_[i] * size;
    line.size = std::max(line.size, size);
  }
  lines_.push_back(line);
}

void TextLayout::BreakLines(const TextBox& box) {
  lines_.clear();
  brokeWord_ = false;
  const auto count = static_cast<uint32_t>(text_.characters.size());
  // 0 means no limit. The small surplus keeps rounding from breaking a line that fits exactly.
  const float most = box.wraps && box.width > 0 ? box.width + 0.01f : 0;
  uint32_t from = 0, mayEnd = 0;
  float width = 0, sinceMayEnd = 0;
  for (uint32_t i = 0; i < count; ++i) {
    if (text_.characters[i] == '\n') {
      AddLine(from, i + 1, box);
      from = mayEnd = i + 1, width = sinceMayEnd = 0;
      continue;
    }
    if (mayBegin_[i]) mayEnd = i, sinceMayEnd = 0;
    const float advance = advances_[i] * SizeOf(i, box.size);
    // Blanks may hang over the edge, a line takes at least one character, and a character without
    // an advance stays with the cluster before it.
    if (most > 0 && width + advance > most && !IsBlank(i) && i > from && advance > 0) {
      const bool insideWord = mayEnd <= from;  // longer than the line: it ends where it must
      const uint32_t end = insideWord ? i : mayEnd;
      brokeWord_ = brokeWord_ || insideWord;
      AddLine(from, end, box);
      // What stood after the break place moves to the new line. With letters of 10, a blank of 5
      // and a width of 40, "aa bb" overflows at the second b (35 + 10): the line ends before "bb",
      // and the new one starts with the 10 of the first b.
      from = mayEnd = end, width = insideWord ? 0 : sinceMayEnd;
    }
    width += advance, sinceMayEnd += advance;
  }
  // An empty text has one empty line, and a break at the end opens another. So lines_ is never
  // empty, which Shorten relies on.
  if (from < count || count == 0 || text_.characters.back() == '\n') AddLine(from, count, box);
}

// Leaves out what has no room, and keeps room for the "…" on the last line.
void TextLayout::Shorten(const TextBox& box) {
  if (ellipsis_.empty()) {
    const uint16_t font = Fonts::FontFor(Ellipsis, bold_, bold_ ? 1 : 0);
    Fonts::Shape({&Ellipsis, 1}, 0, 1, {.font = font, .rounded = rounded_}, ellipsis_);
    if (ellipsis_.empty()) return;
  }
  float height = 0;
  size_t fitting = 0;
  for (const Line& line : lines_) {
    height += line.size * LineHeight * (fitting ? box.lineSpacing : 1);
    // The first line stays even if it is too high for the box.
    if (box.height > 0 && height > box.height + 0.5f && fitting) break;
    ++fitting;
  }
  // Lines that don't wrap can also be too wide, without one being left out.
  shortened_ = fitting < lines_.size() || (box.width > 0 && lines_[fitting - 1].width > box.width + 0.5f);
  if (!shortened_) return;
  lines_.resize(fitting);
  Line& last = lines_.back();
  const float most = box.width - ellipsis_.front().advance * box.size;
  // Characters go from the end in the order of reading. With a box of 100 and dots of 20, a line
  // of 95 shrinks to 80 or less, and a blank before the dots goes too.
  while (last.to > last.from && (last.width > most || IsBlank(last.to - 1)))
    --last.to, last.width -= advances_[last.to] * SizeOf(last.to, box.size);
}

void TextLayout::Arrange(const TextBox& box) {
  BreakLines(box);
  shortened_ = false;
  if (box.ellipsis && box.width > 0) Shorten(box);
  glyphs_.clear();
  width_ = height_ = 0;
  uint16_t number = 0;
  for (const Line& line : lines_) {
    const float height = line.size * LineHeight, spacing = number ? height * (box.lineSpacing - 1) : 0;
    height_ += spacing;
    PlaceLine(line, -height_, box, number++);
    height_ += height;
    width_ = std::max(width_, line.width);
  }
}

// Runs stand in the order of reading; those to the left are turned round, from the deepest level up.
void TextLayout::PlaceLine(const Line& line, float top, const TextBox& box, uint16_t number) {
  static std::vector<const Run*> order;
  order.clear();
  int deepest = 0;
  const auto isOver = [&](const Run& run) { return run.to <= line.from; };
  // Runs are sorted by character, so the first that reaches into the line is found by halving. A
  // run may go on over several lines; PlaceRun picks the glyphs of this one.
  for (auto run = std::ranges::partition_point(runs_, isOver); run != runs_.end() && run->from < line.to; ++run) {
    order.push_back(&*run);
    deepest = std::max<int>(deepest, run->level);
  }
  // With runs A, B, C of levels 1, 2, 1, such as a number between Arabic words, level 2 turns B
  // alone and level 1 turns all three: C, B, A from left to right.
  for (int level = deepest; level > 0; --level)
    for (auto from = order.begin(); from != order.end();) {
      const auto belongs = [level](const Run* run) { return run->level >= level; };
      from = std::find_if(from, order.end(), belongs);
      const auto to = std::find_if_not(from, order.end(), belongs);
      std::reverse(from, to);
      from = to;
    }

  const bool startsRight = toTheLeft_[std::min<size_t>(line.from, text_.characters.size())];
  const float dots = shortened_ && number + 1u == lines_.size() ? ellipsis_.front().advance * box.size : 0;
  const float side = box.alignment < 0 ? (startsRight ? 1.0f : 0.0f) : box.alignment;
  // In a box of 200 a line of 120 with dots of 20 leaves 60, so centred it starts at 30. With
  // width 0 it lies around x = 0 instead. All sizes in the line share the base line of its largest
  // letters.
  Vector2 pen{(box.width - line.width - dots) * side, top - line.size * Fonts::Ascent};
  const auto placeDots = [&] {
    glyphs_.push_back({.key = ellipsis_.front().key,
                       .pen = pen,
                       .size = box.size,
                       .line = number,
                       .character = line.to ? line.to - 1 : 0});
    pen.x += dots;
  };
  // The dots stand where reading ends: on the left if the paragraph begins on the right.
  if (dots > 0 && startsRight) placeDots();
  for (const Run* run : order) PlaceRun(*run, line, pen, box.size, number);
  if (dots > 0 && !startsRight) placeDots();
}

void TextLayout::PlaceRun(const Run& run, const Line& line, Vector2& pen, float size, uint16_t number) {
  // One size does for the whole run, as its characters share a span.
  const float em = SizeOf(run.from, size);
  const bool toTheLeft = run.level % 2;  // then its last character comes first
  const auto isOfLineBefore = [&](const ShapedGlyph& glyph) {
    return toTheLeft ? glyph.cluster >= line.to : glyph.cluster < line.from;
  };
  const auto end = shaped_.begin() + run.lastGlyph;
  // Skips the glyphs of other lines. In a run to the left with characters 0 to 9 and a line that
  // ends at 5, clusters fall from 9 to 0: those from 9 to 5 are skipped and 4 to 0 placed.
  for (auto at = std::partition_point(shaped_.begin() + run.firstGlyph, end, isOfLineBefore); at != end; ++at) {
    const ShapedGlyph& glyph = *at;
    if (glyph.cluster < line.from || glyph.cluster >= line.to) break;
    if (!IsBlank(glyph.cluster))
      glyphs_.push_back(
          {glyph.key, pen + glyph.offset * em, em, text_.spanOf[glyph.cluster], number, glyph.cluster, run.isPicture});
    pen.x += glyph.advance * em;
  }
}

// Halves the range between the sizes, breaking lines anew at each try but shaping nothing: from 10
// to 50 that takes 7 tries after the first. A size at which a word has to be cut doesn't count as
// fitting.
float TextLayout::FittingSize(TextBox box, float smallest, float largest) {
  box.ellipsis = false;
  const auto fits = [&](float size) {
    box.size = size;
    BreakLines(box);
    float width = 0, height = 0;
    for (const Line& line : lines_) {
      width = std::max(width, line.width);
      height += line.size * LineHeight * (height > 0 ? box.lineSpacing : 1);
    }
    return !brokeWord_ && width <= box.width + 0.5f && height <= box.height + 0.5f;
  };
  if (largest <= smallest || fits(largest)) return largest;
  float low = smallest, high = largest;
  while (high - low > 0.5f) {
    const float middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  // The largest size tried that fits, less than half a unit or exactly that below one that
  // doesn't. If none did, it is `smallest`, which was never tried itself.
  return low;
}

}  // namespace engine
