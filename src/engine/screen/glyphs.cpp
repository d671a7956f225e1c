#include "engine/screen/glyphs.h"

#include <unordered_map>

#include "engine/picture/atlas.h"

namespace engine {
namespace {

struct KeyHash {
  size_t operator()(const GlyphKey& key) const {
    return std::hash<uint64_t>{}(uint64_t{key.glyph} << 17 | uint64_t{key.font} << 1 | uint64_t{key.rounded});
  }
};

struct Drawn {
  GlyphPlace place;
  Atlas::Place room;
};
struct Letters {
  Atlas atlas{Texture::Kind::Alpha, Glyphs::Pages};
  std::unordered_map<GlyphKey, Drawn, KeyHash> drawn;
};
Letters& TheLetters() {
  static Letters& letters = *new Letters;
  return letters;
}

Drawn Draw(Atlas& atlas, GlyphKey key) {
  const GlyphPicture picture = Fonts::Draw(key);
  if (picture.width <= 0) return {};
  const Atlas::Place at = atlas.Add(picture.width, picture.height, picture.distances.data());
  constexpr float Page = Atlas::PageSize, Em = GlyphPicture::PixelsPerEm;
  const Vector2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
  const Rect part{static_cast<float>(at.x) / Page, static_cast<float>(at.y) / Page, size.x / Page, size.y / Page};
  return {{part, picture.offset, size / Em, static_cast<uint8_t>(at.page)}, at};
}

}  // namespace

uint32_t Glyphs::Version() { return TheLetters().atlas.Version(); }
const Texture* Glyphs::Page(size_t number) { return TheLetters().atlas.Page(number); }
void Glyphs::MarkUsed(uint32_t pages) {
  for (size_t i = 0; i < Pages; ++i)
    if (pages >> i & 1) TheLetters().atlas.MarkUsed(i);
}

const GlyphPlace& Glyphs::Find(GlyphKey key) {
  auto& [atlas, drawn] = TheLetters();
  const auto [found, isNew] = drawn.try_emplace(key);
  Drawn& letter = found->second;
  const bool isBlank = !isNew && letter.place.size.x == 0;
  if (!isBlank && (isNew || !atlas.Has(letter.room))) letter = Draw(atlas, key);
  if (letter.place.size.x > 0) atlas.MarkUsed(letter.room.page);
  return letter.place;
}

}  // namespace engine
