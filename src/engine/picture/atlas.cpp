/*
 * Packs many pictures into a few large textures. Reserve finds room on shelves, rows of one height
 * filled from left to right, and gives a Place; Write or Take then fills it. When there is no page
 * to add, the one unused for longest is emptied. Versions tell old places from new ones, so a
 * Place must be checked with Has before it is used again later.
 */
#include "engine/picture/atlas.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

// Colour pictures are also drawn small. Each then begins at a whole pixel in the smaller copies, with air around it.
constexpr int SmallCopies = 2, Grid = 1 << SmallCopies, Air = Grid;

// Rounds up to a multiple of 4: 18 becomes 20, and 20 stays.
int OnGrid(int length) { return (length + Grid - 1) / Grid * Grid; }

// Averages blocks of two by two pixels; the added 2 rounds to the nearest. Both sides must be
// even, which sizes on the grid are for both halvings: 20, 10, 5.
std::vector<uint8_t> HalfSize(const std::vector<uint8_t>& pixels, int width, int height) {
  std::vector<uint8_t> result(pixels.size() / 4);
  uint8_t* to = result.data();
  const int row = width * 4;
  for (int y = 0; y < height; y += 2) {
    const uint8_t* from = pixels.data() + y * row;
    for (int x = 0; x < width; x += 2, from += 8)
      for (int part = 0; part < 4; ++part)
        *to++ = static_cast<uint8_t>((from[part] + from[part + 4] + from[part + row] + from[part + row + 4] + 2) / 4);
  }
  return result;
}

}  // namespace

int Atlas::AirAround() const { return kind_ == Texture::Kind::Color ? Air : 0; }

void Atlas::Clear() { pages_.clear(), ++version_; }

uint32_t Atlas::Version() {
  // When the window's textures are lost, all pages go, and the new version makes earlier places
  // invalid.
  if (!pages_.empty() && Gpu::IsThere() && pages_.front().texture->IsLost()) Clear();
  return version_;
}

bool Atlas::Has(const Place& place) {
  Version();  // a new window begins with empty pages
  return place.page < pages_.size() && pages_[place.page].version == place.version;
}

// ---- room ----

bool Atlas::FindRoom(ThePage& page, int width, int height, Place& place) {
  // The lowest shelf that fits is taken, but not one much too high: a height of 20 accepts shelves
  // from 20 to 34. Otherwise a new shelf is opened while the page has height left.
  Shelf* best = nullptr;
  for (Shelf& shelf : page.shelves)
    if (shelf.height >= height && shelf.height <= height * 3 / 2 + Grid && shelf.used + width <= PageSize &&
        (!best || shelf.height < best->height))
      best = &shelf;
  if (!best && page.filled + height <= PageSize) {
    best = &page.shelves.emplace_back(Shelf{page.filled, height, 0});
    page.filled += height;
  }
  if (!best) return false;
  place.x = best->used, place.y = best->y, place.version = page.version;
  best->used += width;
  return true;
}

size_t Atlas::FreePage() {
  size_t number = pages_.size();
  if (number < mostPages_) {
    const Texture::Options options{.kind = kind_, .smallCopies = AirAround() ? SmallCopies : 0};
    pages_.emplace_back().texture = std::make_unique<Texture>(PageSize, PageSize, options);
  } else {
    number = static_cast<size_t>(std::ranges::min_element(pages_, {}, &ThePage::lastUse) - pages_.begin());
    // Places given out on this page carry the older version, so Has refuses them from now on.
    ++version_;
  }
  ThePage& page = pages_[number];
  page.texture->Clear();
  page.shelves.clear();
  page.filled = 0, page.version = version_;
  return number;
}

Atlas::Place Atlas::Reserve(int width, int height) {
  const int air = AirAround();
  // A colour picture 10 wide takes 10 + 2 * 4 = 18, rounded up to 20.
  width = OnGrid(width + 2 * air), height = OnGrid(height + 2 * air);
  if (width > PageSize || height > PageSize) throw std::length_error("a picture is too large for the atlas");
  Version();
  Place place;
  while (place.page < pages_.size() && !FindRoom(pages_[place.page], width, height, place)) ++place.page;
  if (place.page == pages_.size()) {
    place.page = FreePage();
    // An empty page has room for whatever passed the size check above.
    FindRoom(pages_[place.page], width, height, place);
  }
  // The place is that of the picture itself; Write steps back by the same air to find the corner
  // of its room.
  place.x += air, place.y += air;
  MarkUsed(place.page);
  return place;
}

// ---- pictures ----

void Atlas::Write(const Place& place, int width, int height, const uint8_t* pixels) {
  Texture& texture = *pages_[place.page].texture;
  const int air = AirAround();
  if (!air) return texture.Write(place.x, place.y, width, height, pixels);
  // With its air, which goes into the smaller copies.
  int roomWidth = OnGrid(width + 2 * air), roomHeight = OnGrid(height + 2 * air);
  // The vector begins as zeros, so the air around the picture is transparent.
  std::vector<uint8_t> room(static_cast<size_t>(roomWidth * roomHeight * 4));
  for (int y = 0; y < height; ++y)
    std::copy_n(pixels + y * width * 4, width * 4, room.data() + ((y + air) * roomWidth + air) * 4);
  int x = place.x - air, y = place.y - air;
  texture.Write(x, y, roomWidth, roomHeight, room.data());
  for (int copy = 1; copy <= SmallCopies; ++copy) {
    room = HalfSize(room, roomWidth, roomHeight);
    // Divides without remainder, as shelves and rooms begin at multiples of 4.
    x /= 2, y /= 2, roomWidth /= 2, roomHeight /= 2;
    texture.Write(x, y, roomWidth, roomHeight, room.data(), copy);
  }
}

void Atlas::Take(const Place& place, RenderTarget& drawn) {
  pages_[place.page].texture->Take(drawn, place.x, place.y, AirAround());
}

}  // namespace engine
