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
  Atlas atlas{Texture::Kind::Alpha, 1};
  uint32_t version = 0;
  std::unordered_map<GlyphKey, GlyphPlace, KeyHash> places;
};
Drawn& TheDrawn() {
  static Drawn& drawn = *new Drawn;
  return drawn;
}

}  // namespace

uint32_t Glyphs::Version() { return TheDrawn().atlas.Version(); }
const Texture* Glyphs::GetTexture() { return TheDrawn().atlas.Page(0); }

const GlyphPlace& Glyphs::Find(GlyphKey key) {
  Drawn& drawn = TheDrawn();
  if (std::exchange(drawn.version, drawn.atlas.Version()) != drawn.version) drawn.places.clear();
  if (const auto found = drawn.places.find(key); found != drawn.places.end()) return found->second;

  const GlyphPicture picture = Fonts::Draw(key);
  GlyphPlace place;
  if (picture.width > 0) {
    const Atlas::Place at = drawn.atlas.Add(picture.width, picture.height, picture.distances.data());
    if (std::exchange(drawn.version, drawn.atlas.Version()) != drawn.version) drawn.places.clear();
    constexpr float Page = Atlas::PageSize, Em = GlyphPicture::PixelsPerEm;
    const Vector2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
    place = {{static_cast<float>(at.x) / Page, static_cast<float>(at.y) / Page, size.x / Page, size.y / Page},
             picture.offset,
             size / Em};
  }
  return drawn.places.emplace(key, place).first->second;
}

}  // namespace engine
