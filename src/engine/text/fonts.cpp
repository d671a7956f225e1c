/*
 * Chooses a font for each character, shapes runs of text with HarfBuzz and turns letters into
 * distance fields with FreeType. FontFor gives a font number, Shape puts it into the key of every
 * glyph, and Measure and Draw find the font again by that key. Fonts open on first use and stay
 * open. The numbered fonts, the shaping buffer and the present language are shared by all calls
 * without a lock, so calls must not overlap. Emoji have a font of their own outside the numbering,
 * but go through the same buffer.
 */
#include "engine/text/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>

#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/content/files.h"
#include "engine/text/distance_field.h"

namespace engine {
namespace {

// Files of content/fonts/, in the order in which they are asked for a character. tools/make_fonts says what each has.
struct Family {
  const char* regular;
  const char* bold;
  bool canBeRounded = false;       // its strokes are thick enough
  const char* language = nullptr;  // of the forms that its Chinese characters have
};
// The order is part of the numbering: FontFor falls back to fonts 0 and 1, and Shape treats these
// two as the Latin ones, so the first family must stay first.
constexpr Family Families[] = {
    {"NotoSans-Regular.ttf", "NotoSans-Bold.ttf", true},
    {"NotoSansArabic-Regular.ttf", "NotoSansArabic-Bold.ttf"},
    {"NotoSansThai-Regular.ttf", "NotoSansThai-Bold.ttf"},
    {"NotoSansDevanagari-Regular.ttf", "NotoSansDevanagari-Bold.ttf"},
    {"NotoSansBengali-Regular.ttf", "NotoSansBengali-Bold.ttf"},
    {"NotoSansJP-Regular.otf", "NotoSansJP-Bold.otf", false, "ja"},
    {"NotoSansKR-Regular.otf", "NotoSansKR-Bold.otf", false, "ko"},
    {"NotoSansSC-Regular.otf", "NotoSansSC-Bold.otf", false, "zh"},
};
constexpr size_t FontCount = std::size(Families) * 2;  // the regular one of family n is 2n, the bold one 2n + 1

// The device's own, for what people write to each other. The game's texts have no such pictures.
#ifdef __ANDROID__
constexpr char EmojiFile[] = "/system/fonts/NotoColorEmoji.ttf";
#else
constexpr char EmojiFile[] = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
#endif

FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

struct Font {
  hb_font_t* shaping = nullptr;
  FT_Face drawing = nullptr;
  float unitsPerEm = 1;

  // Neither library copies the bytes, so the blob must live as long as the font; nothing here lets
  // go of it. Where FreeType can't open the data, as with an empty blob, both pointers stay null,
  // and the other functions check for that.
  explicit Font(hb_blob_t* blob) {
    unsigned length = 0;
    const char* const data = hb_blob_get_data(blob, &length);
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(data), length, 0, &drawing) != 0) return;
    hb_face_t* const face = hb_face_create(blob, 0);
    shaping = hb_font_create(face);
    unitsPerEm = static_cast<float>(hb_face_get_upem(face));
    // One unit of shaping is one unit of the font, so positions come back in font units. With 1000
    // to the em, an advance of 600 becomes 0.6 em in Shape.
    hb_font_set_scale(shaping, static_cast<int>(unitsPerEm), static_cast<int>(unitsPerEm));
  }
  // Glyph 0 is the font's sign for a missing character, so 0 can also answer for a font that did
  // not open.
  uint32_t GlyphOf(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return shaping && hb_font_get_nominal_glyph(shaping, character, &glyph) ? glyph : 0;
  }
};

hb_blob_t* ReadFont(const char* name) try {
  // Never freed, because the blob only points to these bytes.
  const std::string& bytes = *new std::string(ContentFiles::Read(std::string("fonts/") + name));
  return hb_blob_create(bytes.data(), static_cast<unsigned>(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
} catch (const std::exception& error) {
  Log::Error("[Fonts] {0}", error.what());
  return hb_blob_get_empty();
}

// Open from their first use to the end of the program.
Font& FontOf(size_t number) {
  static auto& open = *new std::array<std::unique_ptr<Font>, FontCount>;
  auto& font = open[number];
  // A font that failed to open is kept as well, so its file is tried and the error logged only
  // once.
  if (!font) {
    const Family& family = Families[number / 2];
    font = std::make_unique<Font>(ReadFont(number % 2 ? family.bold : family.regular));
  }
  return *font;
}

struct TextLanguage {
  std::string tag = "en";
  hb_language_t shaping = hb_language_from_string("en", -1);
  uint32_t version = 1;
};
TextLanguage& PresentLanguage() {
  static TextLanguage language;
  return language;
}
struct EachRunBegins final : RunState {
  // Goes through SetLanguage, so that the version grows on instead of returning to a number that
  // was already used.
  void Reset() override { Fonts::SetLanguage("en"); }
} eachRunBegins;

// Of the three sets of Chinese characters the language's own comes first.
bool IsOfOthers(const Family& family) {
  // Every language but Japanese and Korean counts as "zh" here: for "de" the SC family comes
  // before JP and KR. Families without a language are never of others.
  const std::string& tag = PresentLanguage().tag;
  const std::string_view wanted = tag.starts_with("ja") ? "ja" : tag.starts_with("ko") ? "ko" : "zh";
  return family.language && family.language != wanted;
}

hb_buffer_t* Buffer() {
  static hb_buffer_t* const buffer = hb_buffer_create();
  hb_buffer_reset(buffer);
  return buffer;
}

}  // namespace

void Fonts::SetLanguage(std::string_view tag) {
  TextLanguage& language = PresentLanguage();
  // Setting the same tag again leaves the version alone, so whoever compares versions sees no
  // change.
  if (language.tag == tag) return;
  language = {std::string(tag), hb_language_from_string(tag.data(), static_cast<int>(tag.size())),
              language.version + 1};
}
const std::string& Fonts::Language() { return PresentLanguage().tag; }
uint32_t Fonts::LanguageVersion() { return PresentLanguage().version; }

uint16_t Fonts::FontFor(char32_t character, bool bold, uint16_t preferred) {
  // The preferred font is kept even if its family is of another language, as long as the weight is
  // right. This keeps neighbouring characters in one font.
  if (preferred < FontCount && (preferred % 2 == 1) == bold && FontOf(preferred).GlyphOf(character)) return preferred;
  // Rare letters of names exist in one weight only.
  for (const bool inBold : {bold, !bold})
    for (const bool ofOthers : {false, true})
      for (size_t family = 0; family < std::size(Families); ++family) {
        // Weight goes before language: all families are asked in the wanted weight, the language's
        // own first, and only then in the other weight. Each question opens the font, so a
        // character that none has opens all 16.
        const size_t font = family * 2 + (inBold ? 1 : 0);
        if (IsOfOthers(Families[family]) == ofOthers && FontOf(font).GlyphOf(character))
          return static_cast<uint16_t>(font);
      }
  return bold ? 1 : 0;
}

void Fonts::Shape(std::u32string_view text, size_t from, size_t to, Run run, std::vector<ShapedGlyph>& out) {
  const Font& font = FontOf(run.font);
  if (!font.shaping) return;
  hb_buffer_t* const buffer = Buffer();
  // HarfBuzz gets the whole text and the part to shape, so letters at the edges of the run still
  // join with their neighbours outside it. Clusters therefore count from the start of the text,
  // not from `from`.
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), static_cast<int>(text.size()),
                      static_cast<unsigned>(from), static_cast<int>(to - from));
  // Only the script is left to the guess; direction and language are known and replace what it
  // found.
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, run.toTheLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_set_language(buffer, PresentLanguage().shaping);
  // Every Latin letter stays one of its own, so that effects can move it.
  hb_feature_t without[2];
  unsigned withoutCount = 0;
  // Fonts 0 and 1 are the first family's; other scripts keep their ligatures. The range from 0 to
  // the largest number covers the whole buffer.
  if (run.font < 2) without[withoutCount++] = {HB_TAG('l', 'i', 'g', 'a'), 0, 0, static_cast<unsigned>(-1)};
  if (!run.kerning) without[withoutCount++] = {HB_TAG('k', 'e', 'r', 'n'), 0, 0, static_cast<unsigned>(-1)};
  hb_shape(font.shaping, buffer, without, withoutCount);

  unsigned count = 0;
  const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer, &count);
  const float em = 1 / font.unitsPerEm;
  // Glyphs come from left to right as they are seen, also in a run to the left, where the clusters
  // then fall. `rounded` is dropped for families that can't have it, so that the same picture does
  // not get two different keys.
  for (unsigned i = 0; i < count; ++i)
    out.push_back(
        {.key = {.font = run.font,
                 .rounded = run.rounded && Families[run.font / 2].canBeRounded,
                 .glyph = glyphs[i].codepoint},
         .cluster = glyphs[i].cluster,
         .advance = static_cast<float>(places[i].x_advance) * em,
         .offset = Vector2{static_cast<float>(places[i].x_offset), static_cast<float>(places[i].y_offset)} * em});
}

// Puts the letter into its font's slot. The place of its picture is known there before it is drawn.
static FT_GlyphSlot LoadGlyph(GlyphKey key, FT_Int32 how) {
  const FT_Face face = FontOf(key.font).drawing;
  if (!face) return nullptr;
  FT_Set_Pixel_Sizes(face, 0, GlyphPicture::PixelsPerEm);
  const bool isLoaded = FT_Load_Glyph(face, key.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP | how) == 0;
  // The slot belongs to the face, and the next load overwrites it. A space has no pixels and gives
  // null, as does a font that did not open; the callers turn that into an empty picture.
  return isLoaded && face->glyph->bitmap.width > 0 && face->glyph->bitmap.rows > 0 ? face->glyph : nullptr;
}

// Adds the border of Range pixels on every side. bitmap_top is the upper edge above the baseline,
// so the lower one is at top minus height. A bitmap of 20 by 30 with left 2 and top 30 becomes 34
// by 44, with its corner at (-5, -7) pixels or about (-0.10, -0.15) ems.
static GlyphPicture PlaceOf(const FT_GlyphSlotRec& slot) {
  constexpr int Range = GlyphPicture::Range;
  const int width = static_cast<int>(slot.bitmap.width), height = static_cast<int>(slot.bitmap.rows);
  const Vector2 corner{static_cast<float>(slot.bitmap_left - Range),
                       static_cast<float>(slot.bitmap_top - height - Range)};
  return {width + 2 * Range, height + 2 * Range, corner / GlyphPicture::PixelsPerEm, {}};
}

GlyphPicture Fonts::Measure(GlyphKey key) {
  const FT_GlyphSlot slot = LoadGlyph(key, 0);
  return slot ? PlaceOf(*slot) : GlyphPicture();
}

GlyphPicture Fonts::Draw(GlyphKey key) {
  constexpr int Pixels = GlyphPicture::PixelsPerEm, Range = GlyphPicture::Range;
  const FT_GlyphSlot slot = LoadGlyph(key, FT_LOAD_RENDER);
  if (!slot) return {};
  const FT_Bitmap& bitmap = slot->bitmap;
  GlyphPicture result = PlaceOf(*slot);
  std::vector<float> covered(static_cast<size_t>(result.width * result.height));
  // The letter goes into the middle and the border stays 0, which leaves room for the distances
  // outside. Rows are found by pitch, as it can differ from the width.
  for (unsigned y = 0; y < bitmap.rows; ++y)
    for (unsigned x = 0; x < bitmap.width; ++x)
      covered[(y + Range) * static_cast<size_t>(result.width) + x + Range] =
          static_cast<float>(bitmap.buffer[static_cast<int>(y) * bitmap.pitch + static_cast<int>(x)]) / 255;
  std::vector<float> distances = DistancesToEdge(covered, result.width, result.height);
  // The radius is 48 * 0.036, about 1.7 pixels.
  if (key.rounded) distances = WithRoundCorners(std::move(distances), result.width, result.height, Pixels * 0.036f);
  result.distances.reserve(distances.size());
  // An edge at 0 gives 128, 7 pixels inside gives 255 and 7 outside gives 1; what lies further
  // away is clamped.
  for (const float outside : distances)
    result.distances.push_back(static_cast<uint8_t>(std::clamp(128 - outside * (127.0f / Range), 0.0f, 255.0f)));
  return result;
}

// ---- colour pictures ----

static Font& EmojiFont() {
  static Font& font = *new Font(hb_blob_create_from_file(EmojiFile));  // an empty one where there is none
  return font;
}

// A sequence joins to one picture when the font knows it.
static uint32_t EmojiGlyph(std::string_view sequence) {
  const Font& font = EmojiFont();
  if (!font.shaping) return 0;
  hb_buffer_t* const buffer = Buffer();
  hb_buffer_add_utf8(buffer, sequence.data(), static_cast<int>(sequence.size()), 0, -1);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(font.shaping, buffer, nullptr, 0);
  unsigned count = 0;
  const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  // Only the first glyph counts: a joined sequence has just this one, and one that the font does
  // not join is represented by its first part.
  return count ? glyphs[0].codepoint : 0;
}

bool HasEmoji(std::string_view sequence) { return EmojiGlyph(sequence) != 0; }

EmojiPicture DrawEmoji(std::string_view sequence) {
  const uint32_t glyph = EmojiGlyph(sequence);
  const FT_Face face = EmojiFont().drawing;
  // The check of the glyph must come first: it is 0 when the font did not open, and then the face
  // is null. Colour bitmaps come in fixed sizes, so the first of these is selected instead of
  // asking for a pixel size.
  if (!glyph || FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return {};
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  // The copying below counts on four bytes a pixel, which other modes don't have.
  if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};

  EmojiPicture result{static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
  result.pixels.resize(size_t{bitmap.width} * bitmap.rows * 4);
  uint8_t* to = result.pixels.data();
  for (unsigned y = 0; y < bitmap.rows; ++y) {
    const uint8_t* from = bitmap.buffer + static_cast<int>(y) * bitmap.pitch;
    // Swaps blue and red. FreeType's colours are already multiplied by alpha and stay so.
    for (unsigned x = 0; x < bitmap.width; ++x, from += 4, to += 4)
      to[0] = from[2], to[1] = from[1], to[2] = from[0], to[3] = from[3];
  }
  return result;
}

}  // namespace engine
